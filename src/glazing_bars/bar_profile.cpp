#include "glazing_bars/bar_profile.h"

#include "core/json.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

BarProfile BarProfile::fromJson(const QJsonObject& json)
{
    return {.id = textOf(json, u"id"),
        .kind = textOf(json, u"kind"),
        .widthMm = numberOf(json, u"width_mm", 8),
        .minEdgeAxisMm = numberOf(json, u"min_edge_axis_mm"),
        .minAxisSpacingMm = numberOf(json, u"min_axis_spacing_mm"),
        .isDefault = isTrue(json, u"is_default"),
        .json = json};
}

const BarProfile* barProfileById(const QList<BarProfile>& catalog, const QString& id)
{
    const auto found = std::ranges::find(catalog, id, &BarProfile::id);
    return found == catalog.end() ? nullptr : &*found;
}

QList<BarProfile> barProfilesOfKind(const QList<BarProfile>& catalog, const QString& kind)
{
    QList<BarProfile> profiles = catalog;
    profiles.removeIf([&](const BarProfile& profile) { return profile.kind != kind; });
    return profiles;
}

QString commonStoredBarVariantId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog)
{
    QSet<QString> ids;
    for (const QString& itemId : itemIds)
        if (const QString id = textOf(objectOf(order.items.value(itemId).storedLayout, u"variant"), u"id");
            barProfileById(catalog, id))
            ids.insert(id);
    return ids.size() == 1 ? *ids.begin() : QString();
}

QString firstBarId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog)
{
    if (const QString common = commonStoredBarVariantId(order, itemIds, catalog); !common.isEmpty())
        return common;
    const auto usual = std::ranges::find(catalog, true, &BarProfile::isDefault);
    return usual != catalog.end() ? usual->id : catalog.isEmpty() ? QString() : catalog.first().id;
}
