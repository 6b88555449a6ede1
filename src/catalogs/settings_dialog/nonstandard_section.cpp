#include "catalogs/settings_dialog/nonstandard_section.h"

#include "catalogs/settings_dialog/setting_choice.h"
#include "catalogs/settings_dialog/setting_field.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

NonstandardSection::NonstandardSection(ProfileSettingsState& state)
    : ProfileSection(state, u"profile-production-nonstandard-content"_s)
{
    QVBoxLayout* heading = addColumn(content(), 4);
    heading->addWidget(headingLabel(u"Нестандартные изделия"_s));
    heading->addWidget(
        noteLabel(u"Ограничения сохраняются для %1. Они не меняют настройки других профильных систем."_s.arg(
            state.profileSystemName())));
    addAngles();
    addArches();
}

void NonstandardSection::addAngles()
{
    content()->addWidget(new ElidedLabel(u"Углы и реакция конструктора"_s, {.weight = Weight::medium}));
    auto* angles = new QWidget;
    constexpr int leastForThree = 780;
    auto* columns = new EvenColumns(angles, {.columns = [](int width) { return width < leastForThree ? 1 : 3; }});
    const auto add = [&](ProfileSetting setting, const QString& key, const QString& label, const QString& help) {
        auto* cell = new QWidget;
        addNarrowField(columnIn(cell),
            setElementKey(new SettingField(
                              state(), setting, Digits::withDecimals, {.label = label, .help = help, .suffix = u"°"_s}),
                key));
        columns->addWidget(cell);
    };
    const QString notBelowSystem = u"Не может быть меньше системного минимума."_s;
    add(ProfileSetting::systemMinAngle, u"profile-nonstandard-system-min-angle"_s, u"Системный минимум острого угла"_s,
        u"Жёсткий предел для всей конструкции."_s);
    add(ProfileSetting::mullionMinAngle, u"profile-nonstandard-mullion-min-angle"_s, u"Минимальный угол импоста"_s,
        notBelowSystem);
    add(ProfileSetting::sashMinAngle, u"profile-nonstandard-sash-min-angle"_s, u"Минимальный угол створки"_s,
        notBelowSystem);
    content()->addWidget(angles);
    addNarrowField(content(),
        setElementKey(
            new SettingChoice(state(), ProfileSetting::validationMode), u"profile-nonstandard-validation-mode"_s));
}

void NonstandardSection::addArches()
{
    QVBoxLayout* heading = addColumn(content(), 2);
    heading->addWidget(new ElidedLabel(u"Арки и гибка"_s, {.weight = Weight::medium}));
    heading->addWidget(noteLabel(u"Радиус проверяется по внутреннему контуру реза ПВХ-рамы. Пусто — подтверждённый "
                                 "предел для этой системы пока не задан."_s));
    addNarrowField(content(),
        setElementKey(new SettingField(state(), ProfileSetting::bendingRadius, Digits::withDecimals,
                          {.label = u"Минимальный радиус гибки ПВХ-рамы"_s,
                              .help = u"Меньший радиус арки блокирует сохранение позиции. Пусто — без ограничения."_s,
                              .suffix = u"мм"_s}),
            u"profile-nonstandard-min-bending-radius"_s));
    addNarrowField(content(),
        setElementKey(new SettingChoice(state(), ProfileSetting::archFabrication),
            u"profile-nonstandard-arch-fabrication-mode"_s));
    archReinforcement_ =
        addSwitch(ProfileSetting::archReinforcement, u"profile-nonstandard-continuous-arch-reinforcement"_s);
    hardwareWarning_ = addSwitch(ProfileSetting::hardwareWarning, u"profile-nonstandard-hardware-warning"_s);
    hardwareWarning_->setHint(
        u"Показывает предупреждение, если каталог не подтверждает фурнитуру для формы створки."_s);
}

SwitchRow* NonstandardSection::addSwitch(ProfileSetting setting, const QString& key)
{
    auto* control = setElementKey(new SwitchRow({.text = keyOf(setting).name}), key);
    addNarrowField(content(), control);
    connect(control, &SwitchRow::clicked, this,
        [this, setting](bool isOn) { state().change(withSetting(state().settings(), setting, isOn)); });
    return control;
}

void NonstandardSection::refresh()
{
    const ProfileSettings& settings = state().settings();
    const bool mayReinforce = hasArchesWithLegs(settings);
    archReinforcement_->setChecked(isSettingOn(settings, ProfileSetting::archReinforcement));
    archReinforcement_->setEnabled(mayReinforce);
    archReinforcement_->setHint(mayReinforce ? u"Доступно только для цельногнутой детали."_s
                                             : u"Для отдельного сегмента армирование в этом правиле недоступно."_s);
    hardwareWarning_->setChecked(isSettingOn(settings, ProfileSetting::hardwareWarning));
}
