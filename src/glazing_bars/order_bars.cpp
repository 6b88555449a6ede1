#include "glazing_bars/order_bars.h"

#include "construction/geometry/bar_glass.h"
#include "construction/geometry/frame_geometry.h"
#include "construction/profiles/threshold_rules.h"
#include "core/text.h"
#include "order_data/order_record.h"

#include <QSet>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QString positionLabelOf(const QJsonObject& item, const QString& fallback)
{
    return textOr(firstOf(item, {"position_display_label"_L1, "position_number"_L1}), fallback);
}

GlazingBarLayoutModule moduleOf(const QJsonObject& json, const QJsonObject& item, int place)
{
    const auto size = [&](QStringView key) { return numberOf(json, key, numberOf(item, key)); };
    return {.itemId = textOf(item, u"id"),
        .item = item,
        .index = integerOf(json, u"module_index", place),
        .placeMm = {numberOf(json, u"x_mm"), numberOf(json, u"y_mm"), size(u"width_mm"), size(u"height_mm")}};
}

QString assemblyLabel(const GlazingBarLayoutTarget& target, int number)
{
    const QString name = trimmedTextOf(target.group, u"name");
    const bool isNamed = !name.isEmpty() && name.toLower() != u"сборная позиция";
    const QString title =
        isNamed ? u"Сборка %1 · "_s.arg(number) + name : u"Сборная позиция "_s + QString::number(number);
    QStringList positions;
    double height = numberOf(target.group, u"height_mm");
    for (const GlazingBarLayoutModule& module : target.modules) {
        positions << positionLabelOf(module.item, u"—"_s);
        height = std::max(height, module.placeMm.bottom());
    }
    positions.removeDuplicates(); // mostly the modules have the number of the whole
    return title + u" · поз. "_s + positions.join(u", "_s) + u" · "_s + formatNumber(target.widthMm(), 0, 0, false)
        + u'×' + formatNumber(height, 0, 0, false) + u" мм · "_s + QString::number(target.modules.size()) + u" мод."_s;
}

std::optional<ItemBars> barsOf(const QJsonObject& item)
{
    if (!item.value("configuration"_L1).isObject())
        return std::nullopt;
    try {
        const Construction construction = Construction::fromJson(objectOf(item, u"configuration"));
        return ItemBars{.construction = construction,
            .storedLayout = construction.decorativeBars,
            .metrics = drawingMetricsOf(construction),
            .areasWithoutBars = areasWithoutBars(construction)};
    } catch (const FormatError&) {
        return std::nullopt; // the position stays in the list; it has no drawing and gets no bars
    }
}

} // namespace

QRectF GlazingBarLayoutTarget::extentMm() const
{
    QRectF extent;
    for (const GlazingBarLayoutModule& module : modules)
        extent |= module.placeMm;
    return extent;
}

double GlazingBarLayoutTarget::widthMm() const
{
    double width = numberOf(group, u"width_mm");
    for (const GlazingBarLayoutModule& module : modules)
        width = std::max(width, module.placeMm.right());
    return width;
}

OrderBars OrderBars::fromOrder(const QJsonObject& order)
{
    OrderBars bars{.orderId = orderIdOf(order), .revision = readRevision(order)};
    QHash<QString, QJsonObject> items;
    for (const QJsonObject& item : orderItemsOf(order))
        items.insert(textOf(item, u"id"), item);
    QSet<QString> joined; // also those that the order no longer has
    int number = 0;
    for (const QJsonObject& group : assemblyGroupsOf(order)) {
        ++number; // also of a group that shows nothing
        GlazingBarLayoutTarget target{.key = u"group:"_s + textOf(group, u"id"), .group = group};
        for (const QJsonObject& module : objectsOf(listOf(group, u"modules"))) {
            const QString id = textOr(module.value("order_item_id"_L1), textOf(objectOf(module, u"item"), u"id"));
            joined.insert(id);
            if (items.contains(id))
                target.modules.append(moduleOf(module, items.value(id), int(target.modules.size())));
        }
        if (target.modules.isEmpty())
            continue;
        target.label = assemblyLabel(target, number);
        bars.targets.append(target);
    }
    for (const QJsonObject& item : orderItemsOf(order)) {
        const QString id = textOf(item, u"id");
        if (!joined.contains(id))
            bars.targets.append(
                {.key = id, .label = u"Позиция "_s + positionLabelOf(item, {}), .modules = {moduleOf({}, item, 0)}});
        if (const auto read = barsOf(item))
            bars.items.insert(id, *read);
    }
    return bars;
}

void OrderBars::settleThresholds(const ProductionData& production)
{
    for (ItemBars& item : items)
        item.construction = withThresholdOfProduction(std::move(item.construction), production);
}

const GlazingBarLayoutTarget* OrderBars::target(const QString& key) const
{
    const auto found = std::ranges::find(targets, key, &GlazingBarLayoutTarget::key);
    return found == targets.end() ? nullptr : &*found;
}

const GlazingBarLayoutTarget* OrderBars::targetOfItem(const QString& itemId) const
{
    const auto found = std::ranges::find_if(targets, [&](const GlazingBarLayoutTarget& target) {
        return std::ranges::find(target.modules, itemId, &GlazingBarLayoutModule::itemId) != target.modules.end();
    });
    return found == targets.end() ? nullptr : &*found;
}

QRectF OrderBars::coveredMm(const GlazingBarLayoutTarget& target) const
{
    QRectF covered(0, 0, target.widthMm(), std::max(numberOf(target.group, u"height_mm"), target.extentMm().bottom()));
    for (const GlazingBarLayoutModule& module : target.modules)
        if (const auto item = items.constFind(module.itemId); item != items.constEnd())
            covered |= withExtenders(module.placeMm, item->construction);
    return covered;
}

double OrderBars::widestTargetMm() const
{
    double widest = 1;
    for (const GlazingBarLayoutTarget& target : targets) {
        const QRectF covered = coveredMm(target);
        const double width = target.widthMm();
        widest = std::max(widest, width + 2 * std::max(-covered.left(), covered.right() - width));
    }
    return widest;
}

std::optional<QString> OrderBars::commonStoredLayoutValue(
    const QStringList& itemIds, QStringView key, const QStringList& allowed) const
{
    QSet<QString> values;
    for (const QString& id : itemIds)
        if (const QString value = textOf(items.value(id).storedLayout, key); allowed.contains(value))
            values.insert(value);
    return values.size() == 1 ? std::optional(*values.begin()) : std::nullopt;
}

QStringList itemIdsOf(const GlazingBarLayoutTarget& target)
{
    QStringList ids;
    for (const GlazingBarLayoutModule& module : target.modules)
        ids << module.itemId;
    return ids;
}

QRectF withExtenders(const QRectF& placeMm, const Construction& construction)
{
    const auto width = [&](AdditionalProfileSide side) {
        return additionalProfilesWidthOnSide(construction.additionalProfiles, side);
    };
    return placeMm.adjusted(-width(AdditionalProfileSide::left), -width(AdditionalProfileSide::top),
        width(AdditionalProfileSide::right), width(AdditionalProfileSide::bottom));
}

bool hasSameGlass(const OrderBars& one, const OrderBars& other, const GlazingBarLayoutTarget& target)
{
    const GlazingBarLayoutTarget* there = one.target(target.key);
    const GlazingBarLayoutTarget* here = other.target(target.key);
    if (!there || !here || itemIdsOf(*there) != itemIdsOf(*here))
        return false;
    for (qsizetype i = 0; i < here->modules.size(); ++i) {
        const GlazingBarLayoutModule& module = here->modules[i];
        const auto before = one.items.constFind(module.itemId), now = other.items.constFind(module.itemId);
        if (there->modules[i].placeMm != module.placeMm
            || (before == one.items.constEnd()) != (now == other.items.constEnd()))
            return false;
        if (now != other.items.constEnd() && barGlassOf(before->construction) != barGlassOf(now->construction))
            return false;
    }
    return true;
}
