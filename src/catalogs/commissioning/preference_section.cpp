/*
 * Sorts the slots of a hardware maker into the fixed groups of the menu. A slot is first given its
 * group, and preferenceSections then collects the finished rows group by group. The two are tied
 * together by the enum, whose values serve as indexes into the list of groups.
 */
#include "catalogs/commissioning/preference_section.h"

using namespace Qt::StringLiterals;

HardwarePreferenceSection hardwarePreferenceSectionOf(const ArticleSlot& slot)
{
    using enum HardwarePreferenceSection;
    static const QHash<QString, HardwarePreferenceSection> types{{u"drive"_s, drives},
        {u"corner_transfer"_s, cornerTransfers}, {u"scissors"_s, scissors}, {u"hinge"_s, hinges},
        {u"strike_plate"_s, strikes}};
    // A strike geometry outweighs the component type: a "hinge" with one goes to the strikes.
    // Otherwise the type decides, in any letter case, and an unknown type lands in the
    // accessories.
    return slot.strikeGeometry.isEmpty() ? types.value(slot.componentType.toLower(), accessories) : strikes;
}

QList<OnboardingSection> preferenceSections(const QList<PreferenceRow>& rows, const QString& note)
{
    // In the order of HardwarePreferenceSection.
    static const QList<OnboardingSection> groups{
        {.key = u"drives"_s,
            .title = u"Приводы"_s,
            .description = u"Основные запоры для разных типов и размеров створок."_s,
            .icon = u"open_with"_s,
            .heading = u"Приводы и основные запоры"_s},
        {.key = u"corner-transfers"_s,
            .title = u"Угловые передачи"_s,
            .description = u"Верхние, нижние и специальные угловые узлы."_s,
            .icon = u"turn_right"_s,
            .heading = u"Угловые передачи"_s},
        {.key = u"scissors"_s,
            .title = u"Ножницы"_s,
            .description = u"Ножницы для створок нужной ширины и режима открывания."_s,
            .icon = u"content_cut"_s,
            .heading = u"Ножницы и дополнительные ножницы"_s},
        {.key = u"hinges"_s,
            .title = u"Петли"_s,
            .description = u"Верхние и нижние петлевые узлы рамы и створки."_s,
            .icon = u"link"_s,
            .heading = u"Петли и петлевые узлы"_s},
        {.key = u"strikes"_s,
            .title = u"Ответные планки"_s,
            .description = u"Планки, подходящие к геометрии выбранного профиля."_s,
            .icon = u"account_tree"_s,
            .heading = u"Ответные планки для профиля"_s},
        {.key = u"accessories"_s,
            .title = u"Другие узлы"_s,
            .description = u"Дополнительные прижимы и специальные комплектующие."_s,
            .icon = u"tune"_s,
            .heading = u"Другие настраиваемые узлы"_s},
    };
    // Rows go into a copy, so the static groups stay empty for the next call.
    QList<OnboardingSection> sections = groups;
    for (const PreferenceRow& row : rows) {
        // A new enum value needs a group at the same position, or this index picks the wrong one
        // or runs past the end.
        OnboardingSection& section = sections[int(row.section)];
        section.note = note;
        section.rows.append(row.row);
        // One row that needs attention marks the whole section.
        section.needsAttention |= row.needsAttention;
    }
    // Empty groups go only after the loop; removed earlier, they would shift the indexes.
    sections.removeIf([](const OnboardingSection& section) { return section.rows.isEmpty(); });
    return sections;
}
