#include "catalogs/settings_dialog/general_section.h"

#include "catalogs/settings_dialog/setting_field.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

GeneralSection::GeneralSection(ProfileSettingsState& state)
    : ProfileSection(state, u"profile-production-general-content"_s), withoutRole_(new NoteBox)
{
    content()->addWidget(headingLabel(u"Общие параметры"_s));
    content()->addWidget(new ElidedLabel(u"Складская длина профиля"_s, {.weight = Weight::medium}));
    addNarrowField(content(),
        setElementKey(new SettingField(state, ProfileSetting::stockLength, Digits::only,
                          {.label = u"Длина хлыста"_s,
                              .hint = u"6500"_s,
                              .help = u"Используется в сборочной спецификации для раскроя заказа."_s,
                              .suffix = u"мм"_s}),
            u"profile-stock-length-field"_s));
    content()->addWidget(new ElidedLabel(u"Расчёт стеклопакета"_s, {.weight = Weight::medium}));
    addNarrowField(content(),
        setElementKey(new SettingField(state, ProfileSetting::glazingGap, Digits::only,
                          {.label = u"Зазор на стеклопакет"_s,
                              .hint = u"5"_s,
                              .help = u"Отнимается с каждой стороны для этой профильной системы."_s,
                              .suffix = u"мм"_s}),
            u"profile-glazing-gap-field"_s));
    content()->addWidget(withoutRole_);
}

void GeneralSection::refresh()
{
    const auto count = elementsOfRole(state().settings(), std::nullopt).size();
    withoutRole_->set(
        {.text = u"Не распределено по категориям: %1. Проверьте роли этих элементов в мастер-каталоге."_s.arg(count),
            .tone = NoteTone::attention});
    withoutRole_->setVisible(count > 0);
}
