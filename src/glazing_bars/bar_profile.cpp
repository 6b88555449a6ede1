#include "glazing_bars/bar_profile.h"

#include "core/json.h"
#include "core/text.h"

#include <QMap>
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
        .isOffered = json.value("is_active"_L1) != QJsonValue(false),
        .json = json};
}

QString barChoiceText(const BarProfile& bar)
{
    QString text = textOf(bar.json, u"article") + u" · "_s + formatMillimetres(bar.widthMm) + u" мм"_s;
    if (bar.kind != "overlay"_L1)
        text += u" · "_s + textOr(bar.json.value("color"_L1), u"без цвета"_s);
    return bar.isOffered ? text : text + u" · выключен"_s;
}

static BarProfile barOfVariant(QJsonObject variant)
{
    variant.insert("width_mm"_L1, variant.value("widthMm"_L1));
    return BarProfile::fromJson(variant);
}

QList<BarProfile> barCatalogFor(const OrderBars& order, const QList<QJsonObject>& bars)
{
    QMap<QString, QJsonObject> used; // in an order of their own: the positions lie in a hash
    for (const ItemBars& item : order.items)
        if (const QJsonObject variant = objectOf(item.storedLayout, u"variant"); !textOf(variant, u"id").isEmpty())
            used.insert(textOf(variant, u"id"), variant);
    QList<BarProfile> catalog;
    for (const QJsonObject& json : bars)
        if (const BarProfile bar = BarProfile::fromJson(json); bar.isOffered || used.contains(bar.id))
            catalog << bar;
    for (auto variant = used.begin(); variant != used.end(); ++variant)
        if (!barProfileById(catalog, variant.key())) {
            catalog << barOfVariant(*variant);
            catalog.last().isOffered = false; // it has been deleted
        }
    return catalog;
}

const BarProfile* barProfileById(const QList<BarProfile>& catalog, const QString& id)
{
    const auto found = std::ranges::find(catalog, id, &BarProfile::id);
    return found == catalog.end() ? nullptr : &*found;
}

QList<BarProfile> barProfilesOfKind(const QList<BarProfile>& catalog, const QString& kind)
{
    QList<BarProfile> profiles = catalog;
    profiles.removeIf([&](const BarProfile& profile) { return profile.kind != kind || !profile.isOffered; });
    return profiles;
}

BarProfile storedBar(const OrderBars& order, const QString& itemId)
{
    return barOfVariant(objectOf(order.items.value(itemId).storedLayout, u"variant"));
}

QString storedBarId(const OrderBars& order, const QString& itemId)
{
    return textOf(objectOf(order.items.value(itemId).storedLayout, u"variant"), u"id");
}

QString commonStoredBarVariantId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog)
{
    QSet<QString> ids;
    for (const QString& itemId : itemIds)
        if (const QString id = storedBarId(order, itemId); barProfileById(catalog, id))
            ids.insert(id);
    return ids.size() == 1 ? *ids.begin() : QString();
}

QString firstBarId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog)
{
    if (const QString common = commonStoredBarVariantId(order, itemIds, catalog); !common.isEmpty())
        return common;
    return usualBarId(catalog);
}

QString usualBarId(const QList<BarProfile>& catalog)
{
    QList<BarProfile> offered = catalog;
    offered.removeIf([](const BarProfile& bar) { return !bar.isOffered; });
    const auto usual = std::ranges::find(offered, true, &BarProfile::isDefault);
    return usual != offered.end() ? usual->id : offered.value(0).id;
}
