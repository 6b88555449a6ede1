#include "catalogs/settings/link_assignments.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QString reasonOfInactiveLink(const ProfileSettings& settings, const ProductionLink& link)
{
    const auto target = elementWithId(settings, link.target.id);
    if (!target)
        return u"Назначаемый артикул отсутствует среди активных элементов каталога."_s;
    return target->isEnabled ? u"Профиль-источник выключен. Включите его в соответствующей категории."_s
                             : u"Назначаемый артикул выключен. Включите его в разделе номенклатуры."_s;
}

QString inactiveLinkNotice(const ProfileSettings& settings, const ProductionLink& link)
{
    return isLinkActive(settings, link)
        ? QString()
        : reasonOfInactiveLink(settings, link) + u" Сохранённое назначение пока не действует."_s;
}

qsizetype LinkGroup::countEnabledActiveLinks() const
{
    return std::ranges::count_if(links, &ProductionLink::isEnabled);
}

LinkAssignments linkAssignments(
    const ProfileSettings& settings, ProfileElementLinkType type, std::optional<ProfileSystemElementRole> without)
{
    LinkAssignments assignments;
    QList<LinkGroup>& groups = assignments.groups;
    for (const ProductionLink& link : settings.links) {
        if (link.type != type || (without && link.source.role == without))
            continue;
        if (!isLinkActive(settings, link)) {
            ++assignments.hiddenCount;
            continue;
        }
        const QString key = assignmentGroupKey(type, link.source.id);
        auto group = std::ranges::find(groups, key, &LinkGroup::key);
        if (group == groups.end())
            group = groups.insert(groups.end(), {.key = key, .source = link.source});
        group->links.append(asSet(settings, link));
    }
    std::ranges::sort(groups, {}, [](const LinkGroup& group) { return std::tuple(group.source.name, group.key); });
    return assignments;
}

QList<ProductionLink> componentsOfMullion(const ProfileSettings& settings, const QString& elementId)
{
    QList<ProductionLink> components;
    for (const ProductionLink& link : settings.links)
        if (link.isComponent() && link.source.id == elementId)
            components.append(asSet(settings, link));
    std::ranges::sort(components, {},
        [](const ProductionLink& link) { return std::tuple(link.sortOrder, link.target.name, link.id); });
    return components;
}
