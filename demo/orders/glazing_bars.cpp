#include "demo/orders/glazing_bars.h"
#include "construction/geometry/area_keys.h"
#include "construction/geometry/bar_placement.h"
#include "construction/position_record.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// Where the bars of an order lie. The client shows a draft by the same rules until it has this answer.

namespace {

constexpr double hiddenGlass = 15; // mm, below the glazing beads on every side
constexpr double rounding = 0.01; // mm, of places

struct Obstacle {
    QString reason;
    QString code = {};
};

// Why a piece of glass gets no bars.
std::optional<Obstacle> obstacleOf(const Construction& construction, const GlassArea& area)
{
    constexpr double leastSide = 250; // mm
    if (area.isCut)
        return Obstacle{u"Стеклопакет непрямоугольный: шпросы в нём не раскладываются"_s};
    const GlassSnapshot* own = ownFillingOf(construction, area.place);
    const std::optional<GlassSnapshot> filling = own ? std::optional(*own) : construction.glassSnapshot;
    if (!filling)
        return Obstacle{u"Заполнение ещё не выбрано"_s};
    if (filling->fillingTypeSystemCode != "glass_unit"_L1 && filling->fillingTypeSystemCode != "single_glass"_L1)
        return Obstacle{u"Здесь стоит не стекло: "_s + filling->fillingTypeName};
    if (std::min(area.rect.width(), area.rect.height()) < leastSide)
        return Obstacle{u"Стеклопакет слишком мал: нужно не меньше 250 мм"_s};
    if (construction.doorThreshold.mode == DoorThresholdMode::aluminum)
        return Obstacle{u"Размер стеклопакета над алюминиевым порогом не подтверждён"_s,
            u"spross_aluminum_threshold_geometry_unconfirmed"_s};
    return std::nullopt;
}

struct Module {
    QJsonObject item;
    QPointF corner; // in its target, y downwards
};
struct Target {
    QString key;
    QSizeF size;
    QList<Module> modules;
};

QList<Target> targetsOf(const DemoOrder& order, const QStringList& itemIds)
{
    QList<Target> targets;
    QStringList joined;
    for (const QJsonObject& group : order.groups) {
        Target target{.key = textOf(group, u"id")};
        QRectF extent;
        for (const QJsonObject& module : objectsOf(listOf(group, u"modules"))) {
            const QString id = textOf(module, u"order_item_id");
            joined << id;
            for (const QJsonObject& item : order.items)
                if (textOf(item, u"id") == id) {
                    const QRectF place(numberOf(module, u"x_mm"), numberOf(module, u"y_mm"),
                        numberOf(item, u"width_mm"), numberOf(item, u"height_mm"));
                    extent |= place;
                    target.modules.append({item, place.topLeft()});
                }
        }
        for (Module& module : target.modules)
            module.corner -= extent.topLeft();
        target.size = extent.size();
        targets << target;
    }
    for (const QJsonObject& item : order.items)
        if (const QString id = textOf(item, u"id"); !joined.contains(id))
            targets.append({id, {numberOf(item, u"width_mm"), numberOf(item, u"height_mm")}, {{item, {}}}});
    for (Target& target : targets)
        target.modules.removeIf([&](const Module& module) { return !itemIds.contains(textOf(module.item, u"id")); });
    targets.removeIf([](const Target& target) { return target.modules.isEmpty(); });
    return targets;
}

GlazingBarPane paneOf(const Target& target, const Module& module, const GlassArea& area)
{
    const QRectF unit = area.rect.adjusted(-hiddenGlass, -hiddenGlass, hiddenGlass, hiddenGlass);
    const auto turned = [&](const QRectF& box) {
        const QRectF placed = box.translated(module.corner);
        return MmBox{
            placed.left(), target.size.height() - placed.bottom(), placed.right(), target.size.height() - placed.top()};
    };
    return {{textOf(module.item, u"id"), area.key}, unit.size(), turned(unit), turned(area.rect)};
}

class Layout {
public:
    Layout(const DemoOrder& order, const QJsonObject& request, const QJsonObject& bar) : request_(request), bar_(bar)
    {
        for (const Target& target : targetsOf(order, textsOf(listOf(request, u"item_ids"))))
            addTarget(target);
    }

    QJsonObject answer()
    {
        const BarAxes placed = place();
        int applied = 0;
        int skipped = 0;
        QJsonArray items;
        for (const auto& [itemId, panes] : std::as_const(items_)) {
            QJsonArray results;
            int own = 0;
            for (const Pane& pane : panes) {
                results.append(resultOf(pane, placed.value(pane.pane.ref)));
                own += results.last()["status"_L1] == "applied"_L1;
            }
            applied += own;
            skipped += int(panes.size()) - own;
            items.append(QJsonObject{{u"item_id"_s, itemId}, {u"panes"_s, results}, {u"applied_count"_s, own},
                {u"skipped_count"_s, panes.size() - own}, {u"total_count"_s, panes.size()}});
        }
        const QString proposal = codeOf(barStrategyNamed(textOf(request_, u"proposal_id")));
        return {{u"items"_s, items}, {u"decorative_bar"_s, bar_}, {u"applied_count"_s, applied},
            {u"skipped_count"_s, skipped}, {u"selected_proposal_id"_s, proposal},
            {u"proposals"_s,
                QJsonArray{QJsonObject{{u"proposal_id"_s, proposal}, {u"title"_s, u"Ровная сетка"_s},
                    {u"items"_s, items}, {u"applied_count"_s, applied}, {u"skipped_count"_s, skipped}}}},
            {u"reference_item_id"_s, request_.value("reference_item_id"_L1)},
            {u"reference_pane_key"_s, request_.value("reference_pane_key"_L1)},
            {u"unused_horizontal_axes_mm"_s, QJsonArray()}};
    }

private:
    struct Pane {
        GlazingBarPane pane;
        QRectF bounds; // in its position, y downwards
        std::optional<Obstacle> obstacle;
        QString label;
    };

    void addTarget(const Target& target)
    {
        BarTarget bars{.key = target.key, .sizeMm = target.size};
        for (const Module& module : target.modules) {
            const Construction construction = constructionFromPositionRecord(module.item);
            QList<Pane> panes;
            for (const GlassArea& area : glassAreas(layoutPanes(construction))) {
                const GlazingBarPane pane = paneOf(target, module, area);
                panes.append({pane, area.rect.adjusted(-hiddenGlass, -hiddenGlass, hiddenGlass, hiddenGlass),
                    obstacleOf(construction, area), u"Стеклопакет %1"_s.arg(panes.size() + 1)});
                if (!panes.last().obstacle)
                    bars.panes << pane;
            }
            items_.append({textOf(module.item, u"id"), panes});
        }
        if (!bars.panes.isEmpty())
            targets_ << bars;
    }

    bool isExcluded(const PaneRef& pane) const
    {
        const QJsonValue chosen = objectOf(request_, u"selected_pane_keys_by_item").value(pane.itemId);
        return chosen.isArray() && !chosen.toArray().contains(pane.paneKey);
    }

    // In many windows with a transom no upright line fits the panes above and below: there each pane gets its own.
    BarAxes place() const
    {
        BarWish wish = this->wish();
        BarAxes axes = placeBars(targets_, wish);
        if (!wish.isContinuous)
            return axes;
        wish.isContinuous = false;
        wish.horizontalCount = 0;
        wish.horizontalCounts.clear();
        const BarAxes uprights = placeBars(targets_, wish);
        const auto isUpright = [](const GlazingBarAxisRecord& axis) {
            return axis.orientation == SplitDirection::vertical;
        };
        for (const BarTarget& target : targets_)
            if (std::ranges::none_of(target.panes,
                    [&](const GlazingBarPane& pane) { return std::ranges::any_of(axes.value(pane.ref), isUpright); }))
                for (const GlazingBarPane& pane : target.panes)
                    axes[pane.ref] = uprights.value(pane.ref) + axes.value(pane.ref);
        return axes;
    }

    BarWish wish() const
    {
        const QString mode = textOf(request_, u"reference_mode");
        BarWish wish{.verticalCount = integerOf(request_, u"vertical_count"),
            .horizontalCount = integerOf(request_, u"horizontal_count"),
            .isContinuous = textOf(request_, u"layout_mode") == "continuous"_L1,
            .referenceEdge = mode == "top"_L1 ? BarEdge::top : BarEdge::bottom,
            .isUniform = mode == "uniform"_L1,
            .strategy = barStrategyNamed(textOf(request_, u"proposal_id")),
            .barWidthMm = numberOf(bar_, u"width_mm", 8),
            .minEdgeAxisMm = numberOf(bar_, u"min_edge_axis_mm"),
            .minAxisSpacingMm = numberOf(bar_, u"min_axis_spacing_mm"),
            .reference = PaneRef{textOf(request_, u"reference_item_id"), textOf(request_, u"reference_pane_key")}};
        for (const BarTarget& target : targets_)
            for (const GlazingBarPane& pane : target.panes) {
                if (isExcluded(pane.ref))
                    wish.excludedPanes << pane.ref;
                const QJsonObject counts = objectOf(objectOf(request_, u"horizontal_counts_by_item"), pane.ref.itemId);
                if (counts.contains(pane.ref.paneKey))
                    wish.horizontalCounts.insert(pane.ref, integerOf(counts, pane.ref.paneKey));
            }
        return wish;
    }

    double edgeMarginMm() const
    {
        return std::max(numberOf(bar_, u"min_edge_axis_mm"), numberOf(bar_, u"width_mm", 8) / 2 + 1);
    }

    // A line that goes on from another pane may run along the edge of this one, where no bar has room.
    bool runsAlongTheEdge(const GlazingBarAxisRecord& axis, QSizeF paneMm) const
    {
        const double length = axis.orientation == SplitDirection::vertical ? paneMm.width() : paneMm.height();
        return std::min(axis.offsetMm, length - axis.offsetMm) < edgeMarginMm() - rounding;
    }

    // What the bar's profile forbids about its places; empty: nothing.
    QString refusalOf(const QList<GlazingBarAxisRecord>& axes, QSizeF paneMm) const
    {
        const double spacingMm = std::max(numberOf(bar_, u"min_axis_spacing_mm"), numberOf(bar_, u"width_mm", 8) + 1);
        QList<double> uprights, levels;
        for (const GlazingBarAxisRecord& axis : axes) {
            if (runsAlongTheEdge(axis, paneMm))
                return u"До края стеклопакета меньше %1 мм: подвиньте шпрос"_s.arg(edgeMarginMm());
            const bool isFromTop = axis.referenceEdge == BarEdge::top;
            (axis.orientation == SplitDirection::vertical ? uprights : levels)
                .append(isFromTop ? paneMm.height() - axis.offsetMm : axis.offsetMm);
        }
        for (QList<double>* places : {&uprights, &levels}) {
            std::ranges::sort(*places);
            for (qsizetype i = 1; i < places->size(); ++i)
                if ((*places)[i] - (*places)[i - 1] < spacingMm - rounding)
                    return u"Между шпросами меньше %1 мм: уменьшите их количество"_s.arg(spacingMm);
        }
        return {};
    }

    QJsonObject resultOf(const Pane& pane, const QList<GlazingBarAxisRecord>& placed) const
    {
        const PaneRef& ref = pane.pane.ref;
        const QJsonValue manual = objectOf(objectOf(request_, u"manual_axes_by_item"), ref.itemId).value(ref.paneKey);
        QJsonArray axes = manual.toArray();
        QList<GlazingBarAxisRecord> bars;
        for (const QJsonObject& axis : objectsOf(axes))
            bars.append(GlazingBarAxisRecord::fromJson(axis, BarEdge::bottom, 0));
        if (!manual.isArray())
            for (GlazingBarAxisRecord axis : placed) {
                if (runsAlongTheEdge(axis, pane.pane.sizeMm))
                    continue;
                axis.placementSource = u"automatic"_s;
                axes.append(axis.toJson());
                bars.append(axis);
            }
        const bool isExcludedPane = isExcluded(ref);
        std::optional<Obstacle> obstacle = pane.obstacle;
        if (const QString refusal = refusalOf(bars, pane.pane.sizeMm); !obstacle && !refusal.isEmpty())
            obstacle = Obstacle{refusal};
        const bool mayHaveBars = !obstacle && !isExcludedPane;
        const bool hasBars = mayHaveBars && !axes.isEmpty();
        const auto levels = std::ranges::count_if(
            axes, [](const QJsonValue& axis) { return axis["orientation"_L1] == "horizontal"_L1; });
        QJsonObject json{{u"pane_key"_s, ref.paneKey}, {u"section_label"_s, pane.label},
            {u"status"_s,
                hasBars           ? u"applied"_s
                    : mayHaveBars ? u"without_bars"_s
                                  : u"not_applicable"_s},
            {u"selection_status"_s, isExcludedPane ? u"excluded"_s : u"selected"_s},
            {u"width_mm"_s, pane.pane.sizeMm.width()}, {u"height_mm"_s, pane.pane.sizeMm.height()},
            {u"frame_bounds_mm"_s,
                QJsonObject{{u"x_mm"_s, pane.bounds.x()}, {u"y_mm"_s, pane.bounds.y()},
                    {u"width_mm"_s, pane.bounds.width()}, {u"height_mm"_s, pane.bounds.height()}}},
            {u"axes"_s, hasBars ? axes : QJsonArray()}, {u"horizontal_count"_s, hasBars ? qint64(levels) : 0}};
        if (obstacle) {
            json.insert("reason"_L1, obstacle->reason);
            insertIfSet(json, u"reason_code", obstacle->code);
        }
        return json;
    }

    QJsonObject request_, bar_;
    QList<BarTarget> targets_;
    QList<std::pair<QString, QList<Pane>>> items_;
};

// That may be laid there: one that is switched off only where all windows have it already.
std::optional<QJsonObject> barFor(const DemoCatalogs& catalogs, const DemoOrder& order, const QJsonObject& request)
{
    const QString id = textOf(request, u"decorative_bar_id");
    const QStringList itemIds = textsOf(listOf(request, u"item_ids"));
    const auto hasIt = [&](const QJsonObject& item) {
        const QJsonObject layout = objectOf(objectOf(item, u"configuration"), u"decorativeBars");
        return !itemIds.contains(textOf(item, u"id")) || textOf(objectOf(layout, u"variant"), u"id") == id;
    };
    for (const QJsonObject& bar : catalogs.glazingBars)
        if (textOf(bar, u"id") == id && (isTrue(bar, u"is_active") || std::ranges::all_of(order.items, hasIt)))
            return bar;
    return std::nullopt;
}

QJsonObject storedLayout(const QJsonObject& result, const QJsonObject& request, const QJsonObject& variant)
{
    QJsonObject panes;
    for (const QJsonObject& pane : objectsOf(listOf(result, u"panes"))) {
        if (pane.value("status"_L1) != "applied"_L1)
            continue;
        QJsonArray axes;
        for (const QJsonObject& axis : objectsOf(listOf(pane, u"axes")))
            axes.append(GlazingBarAxisRecord::fromJson(axis, BarEdge::bottom, 0).toStoredJson());
        panes.insert(textOf(pane, u"pane_key"),
            QJsonObject{{u"widthMm"_s, pane.value("width_mm"_L1)}, {u"heightMm"_s, pane.value("height_mm"_L1)},
                {u"frameBoundsMm"_s, pane.value("frame_bounds_mm"_L1)}, {u"axes"_s, axes}});
    }
    return {{u"schemaVersion"_s, 1}, {u"variant"_s, variant}, {u"referenceMode"_s, request.value("reference_mode"_L1)},
        {u"layoutMode"_s, request.value("layout_mode"_L1)}, {u"panes"_s, panes}};
}

// An empty layout takes the stored one away.
void storeLayout(const DemoCatalogs& catalogs, DemoOrder& order, QJsonObject& item, const QJsonObject& layout)
{
    QJsonObject configuration = objectOf(item, u"configuration");
    configuration.remove("decorativeBars"_L1);
    if (!layout.isEmpty())
        configuration.insert("decorativeBars"_L1, layout);
    changePosition(catalogs, order, item, {{u"configuration"_s, configuration}});
}

// Dimensions name bars that have gone: their records begin anew.
void dropDimensions(DemoOrder& order, const QStringList& itemIds)
{
    for (const QString& id : itemIds)
        order.barDimensions.remove(u"order_item/"_s + id);
    for (const QJsonObject& group : std::as_const(order.groups))
        if (std::ranges::any_of(moduleItemIds(group), [&](const QString& id) { return itemIds.contains(id); }))
            order.barDimensions.remove(u"assembly_group/"_s + textOf(group, u"id"));
}

void forItems(DemoOrder& order, const QStringList& itemIds, const std::function<void(QJsonObject&)>& change)
{
    for (QJsonObject& item : order.items)
        if (itemIds.contains(textOf(item, u"id")))
            change(item);
    priceAssemblies(order);
}

DemoReply noSuchBar()
{
    return DemoReply::failure(422, u"Такого шпроса нет в справочнике или он выключен"_s);
}

DemoReply changeLayouts(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject body = request.json();
    const auto bar = barFor(catalogs, order, body);
    if (!bar)
        return noSuchBar();
    storeGlazingBars(catalogs, order, body);
    dropDimensions(order, textsOf(listOf(body, u"item_ids")));
    note(order, request, {.action = u"updated"_s, .title = u"Раскладка шпросов применена"_s});
    return {.json = QJsonObject()};
}

DemoReply removeLayouts(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    const QStringList itemIds = textsOf(listOf(request.json(), u"item_ids"));
    forItems(order, itemIds, [&](QJsonObject& item) { storeLayout(catalogs, order, item, {}); });
    dropDimensions(order, itemIds);
    note(order, request, {.action = u"updated"_s, .title = u"Шпросы удалены"_s});
    return {.json = QJsonObject()};
}

QJsonObject withVariant(const QJsonObject& item, const QJsonObject& bar)
{
    QJsonObject layout = objectOf(objectOf(item, u"configuration"), u"decorativeBars");
    layout.insert("variant"_L1, glazingBarVariant(bar, constructionFromPositionRecord(item)));
    return layout;
}

DemoReply changeVariant(const DemoCatalogs& catalogs, const DemoRequest& request, DemoOrder& order)
{
    const auto bar = barFor(catalogs, order, request.json());
    if (!bar)
        return noSuchBar();
    forItems(order, textsOf(listOf(request.json(), u"item_ids")),
        [&](QJsonObject& item) { storeLayout(catalogs, order, item, withVariant(item, *bar)); });
    return {.json = QJsonObject()};
}

DemoReply previewVariant(const DemoCatalogs& catalogs, const DemoRequest& request, const DemoOrder& order)
{
    const auto bar = barFor(catalogs, order, request.json());
    if (!bar)
        return noSuchBar();
    QJsonArray items;
    for (const QJsonObject& item : order.items)
        if (listOf(request.json(), u"item_ids").contains(item.value("id"_L1)))
            items.append(
                QJsonObject{{u"item_id"_s, item.value("id"_L1)}, {u"decorative_bars"_s, withVariant(item, *bar)}});
    return {.json = QJsonObject{{u"items"_s, items}}};
}

DemoReply keepDimensions(const DemoRequest& request, DemoOrder& order)
{
    const QString key = request.id(1) + u'/' + request.id(2);
    const QJsonObject known = order.barDimensions.value(key);
    const int revision = integerOf(known, u"revision");
    if (integerOf(request.json(), u"expectedRevision", -1) != revision)
        return DemoReply::failure(409, u"Размеры уже изменил другой сотрудник"_s, u"annotation_revision_conflict"_s);
    const QString now = QDateTime::currentDateTimeUtc().toString(Qt::ISODate);
    const QJsonObject record{{u"id"_s, known.contains("id"_L1) ? known.value("id"_L1) : newDemoId()},
        {u"orderId"_s, order.id}, {u"ownerKind"_s, request.id(1)}, {u"ownerId"_s, request.id(2)},
        {u"schemaVersion"_s, 1}, {u"revision"_s, revision + 1}, {u"payload"_s, request.json().value("payload"_L1)},
        {u"updatedAt"_s, now}};
    order.barDimensions.insert(key, record);
    return {.json = record};
}

} // namespace

void storeGlazingBars(const DemoCatalogs& catalogs, DemoOrder& order, const QJsonObject& request)
{
    const auto bar = barFor(catalogs, order, request);
    if (!bar)
        return;
    const QJsonObject answer = Layout(order, request, *bar).answer();
    forItems(order, textsOf(listOf(request, u"item_ids")), [&](QJsonObject& item) {
        for (const QJsonObject& result : objectsOf(listOf(answer, u"items")))
            if (result.value("item_id"_L1) == item.value("id"_L1)) {
                const QJsonObject variant = glazingBarVariant(*bar, constructionFromPositionRecord(item));
                storeLayout(catalogs, order, item,
                    integerOf(result, u"applied_count") > 0 ? storedLayout(result, request, variant) : QJsonObject());
            }
    });
}

void addGlazingBarOperations(DemoService& service)
{
    const QString path = u"/api/orders/:id/decorative-bars/"_s;
    const auto onPreview = [&service, path](const QString& rest, auto work) {
        service.on("POST", path + rest, [&service, work](const DemoRequest& request) -> DemoReply {
            const DemoOrder* order = orderFor(service, request);
            return order ? work(service.data<DemoCatalogs>(), request, *order)
                         : DemoReply::failure(404, u"Заказ не найден"_s);
        });
    };
    onPreview(u"preview"_s, [](const DemoCatalogs& catalogs, const DemoRequest& request, const DemoOrder& order) {
        const auto bar = barFor(catalogs, order, request.json());
        return bar ? DemoReply{.json = Layout(order, request.json(), *bar).answer()} : noSuchBar();
    });
    onPreview(u"layouts/variant-preview"_s, previewVariant);
    onCatalogWrite(service, "PUT", u"decorative-bars/layouts"_s, changeLayouts);
    onCatalogWrite(service, "DELETE", u"decorative-bars/layouts"_s, removeLayouts);
    onCatalogWrite(service, "PATCH", u"decorative-bars/layouts/variant"_s, changeVariant);

    // The dimensions have revisions of their own; the order's does not count.
    service.on("GET", path + u"editor-annotations"_s, [&service](const DemoRequest& request) -> DemoReply {
        const DemoOrder* order = orderFor(service, request);
        return order ? DemoReply{.json = listToJson(order->barDimensions.values())}
                     : DemoReply::failure(404, u"Заказ не найден"_s);
    });
    service.on("PUT", path + u"editor-annotations/:id/:id"_s, [&service](const DemoRequest& request) -> DemoReply {
        DemoOrder* order = orderFor(service, request);
        return order ? keepDimensions(request, *order) : DemoReply::failure(404, u"Заказ не найден"_s);
    });
}
