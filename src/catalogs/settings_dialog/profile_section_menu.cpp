#include "catalogs/settings_dialog/profile_section_menu.h"

#include "catalogs/settings/profile_settings_state.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

struct SectionRow {
    ProfileProductionSection section;
    SectionMenuEntry entry;
    std::optional<ProfileSystemElementRole> role = {};
};

SectionMenuEntry entry(const QString& key, const QString& icon, const QString& title, const QString& description,
    const QString& shortTitle = {})
{
    return {.key = key, .icon = icon, .title = title, .shortTitle = shortTitle, .description = description};
}

const QList<SectionRow>& sectionRows()
{
    using enum ProfileProductionSection;
    using Role = ProfileSystemElementRole;
    static const QList<SectionRow> rows{
        {general, entry(u"general"_s, u"tune"_s, u"Общие параметры"_s, u"Хлыст и зазор стеклопакета."_s, u"Общие"_s)},
        {supplierPrice,
            entry(u"supplier-price"_s, u"upload_file"_s, u"Прайс поставщика"_s,
                u"Рабочий ассортимент профилей поставщика."_s, u"Прайс"_s)},
        {nonstandard,
            entry(u"nonstandard"_s, u"change_history"_s, u"Нестандартные изделия"_s,
                u"Углы, гибка и технология арок."_s, u"Нестандартные"_s)},
        {strikePlates,
            entry(u"strike-plates"_s, u"account_tree"_s, u"Ответные планки"_s,
                u"Варианты включённых систем фурнитуры."_s)},
        {frames, entry(u"frames"_s, u"crop_square"_s, u"Рамы"_s, u"Только рамные профили."_s), Role::frame},
        {sashes, entry(u"sashes"_s, u"crop_portrait"_s, u"Створки"_s, u"Только створочные профили."_s), Role::sash},
        {stulps, entry(u"stulps"_s, u"vertical_split"_s, u"Штульпы"_s, u"Только штульповые профили."_s), Role::stulp},
        {mullions, entry(u"mullions"_s, u"view_column"_s, u"Импосты"_s, u"Профили и правила импостов."_s),
            Role::mullion},
        {glazingBeads, entry(u"glazing-beads"_s, u"straighten"_s, u"Штапики"_s, u"Штапики по толщине заполнения."_s),
            Role::glazingBead},
        {reinforcement,
            entry(u"reinforcement"_s, u"square_foot"_s, u"Армирование"_s, u"Артикулы и назначения армирования."_s),
            Role::reinforcement},
        {additional,
            entry(u"additional"_s, u"extension"_s, u"Дополнительные профили"_s, u"Расширители и соединители."_s,
                u"Доп. профили"_s),
            Role::additional},
        {components, entry(u"components"_s, u"build"_s, u"Комплектующие"_s, u"Артикулы и назначения комплектующих."_s),
            Role::component},
        {officeDoors,
            entry(u"office-doors"_s, u"door_front"_s, u"Двери офисные"_s, u"Порог и соединители для этой системы."_s,
                u"Двери"_s)},
    };
    return rows;
}

const SectionRow& rowOf(ProfileProductionSection section)
{
    return *std::ranges::find(sectionRows(), section, &SectionRow::section);
}

QString hardwareSystemsCountText(qsizetype count)
{
    return u"%1 %2"_s.arg(count).arg(pluralOf(count, u"система фурнитуры", u"системы фурнитуры", u"систем фурнитуры"));
}

struct OpenStrikePlates {
    int choices = 0; // the production has to make
    int systemsWithoutData = 0;
};

OpenStrikePlates openStrikePlates(const ProfileSettings& settings)
{
    OpenStrikePlates open;
    for (const ProfileStrikeHardwareSystem& system : settings.strikePlates.value.hardwareSystems) {
        open.choices += pendingStrikeChoices(settings, system);
        open.systemsWithoutData += strikeHardwareNeedsData(system);
    }
    return open;
}

QString strikePlatesSummary(const ProfileSettings& settings)
{
    const auto& plates = settings.strikePlates;
    if (plates.isLoading)
        return u"Загрузка"_s;
    if (!plates.error.isEmpty())
        return u"Ошибка загрузки"_s;
    if (plates.value.hardwareSystems.isEmpty())
        return u"Нет включённых систем"_s;
    const auto [choices, withoutData] = openStrikePlates(settings);
    QStringList parts;
    if (choices > 0)
        parts.append(choices == 1 ? u"1 требует выбора"_s : u"%1 требуют выбора"_s.arg(choices));
    if (withoutData > 0)
        parts.append(withoutData == 1 ? u"1 требует данных"_s : u"%1 требуют данных"_s.arg(withoutData));
    return parts.isEmpty() ? hardwareSystemsCountText(plates.value.hardwareSystems.size()) : parts.join(u" · "_s);
}

bool isKnown(const ProfileSettingsState& state)
{
    return !state.isLoading() && state.errorText().isEmpty();
}

QString bendingSummary(const ProfileSettingsState& state)
{
    if (!isKnown(state))
        return {};
    const QString radius = settingText(state.settings(), ProfileSetting::bendingRadius).trimmed();
    return radius.isEmpty() ? u"Гибка не задана"_s : u"Гибка от %1 мм"_s.arg(radius);
}

QString elementsSummary(const ProfileSettingsState& state, ProfileSystemElementRole role)
{
    if (!isKnown(state))
        return {};
    const auto elements = elementsOfRole(state.settings(), role);
    const auto offered = std::ranges::count_if(elements, &ProductionElement::isOffered);
    return elements.isEmpty() ? u"Нет позиций"_s : u"%1 из %2 доступны"_s.arg(offered).arg(elements.size());
}

// Empty: there is nothing to say but what the section is for.
QString profileSectionSummary(const ProfileSettingsState& state, ProfileProductionSection section)
{
    switch (section) {
    case ProfileProductionSection::general:
        return {};
    case ProfileProductionSection::supplierPrice:
        return u"Прайс и ассортимент"_s;
    case ProfileProductionSection::nonstandard:
        return bendingSummary(state);
    case ProfileProductionSection::strikePlates:
        return strikePlatesSummary(state.settings());
    case ProfileProductionSection::officeDoors:
        return u"Порог и соединители"_s;
    default:
        return elementsSummary(state, *roleOfSection(section));
    }
}

bool needsAttention(const ProfileSettingsState& state, ProfileProductionSection section)
{
    if (state.problem() && state.problem()->section == section)
        return true;
    if (section != ProfileProductionSection::strikePlates)
        return false;
    const auto [choices, withoutData] = openStrikePlates(state.settings());
    return choices > 0 || withoutData > 0 || !state.settings().strikePlates.error.isEmpty();
}

} // namespace

QList<SectionMenuEntry> profileSectionEntries(const ProfileSettingsState& state)
{
    QList<SectionMenuEntry> entries;
    for (const SectionRow& row : sectionRows()) {
        entries.append(row.entry);
        entries.last().status = profileSectionSummary(state, row.section);
        entries.last().needsAttention = needsAttention(state, row.section);
    }
    return entries;
}

QString profileSectionKey(ProfileProductionSection section)
{
    return rowOf(section).entry.key;
}

ProfileProductionSection profileSectionWithKey(const QString& key)
{
    const auto row = std::ranges::find(sectionRows(), key, [](const SectionRow& one) { return one.entry.key; });
    return row->section;
}

std::optional<ProfileSystemElementRole> roleOfSection(ProfileProductionSection section)
{
    return rowOf(section).role;
}
