#include "constructor/canvas/canvas_targets.h"

#include "construction/opening_words.h"
#include "ui/focus/arrow_step.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

std::optional<CanvasHit> pressedAmong(const QList<CanvasHit>& hits)
{
    using enum CanvasHitKind;
    for (const CanvasHit& hit : hits) {
        if (hit.kind == connector)
            return std::nullopt; // it lies over what is behind it and has a menu only
        if (hit.kind == dimension ? isTypedSize(hit.dimension)
                                  : hit.kind == moduleCaption || hit.kind == division || hit.kind == module)
            return hit;
    }
    return std::nullopt;
}

bool hasMenu(const CanvasView& view, const CanvasHit& hit)
{
    using enum CanvasHitKind;
    if (hit.kind == connector || hit.kind == moduleCaption || hit.kind == module)
        return true;
    if (hit.kind == dimension)
        return view.isEditable
            && (hit.dimension.kind == DimensionKind::handleHeight || isInnerChainEnd(view, hit.dimension));
    if (hit.kind == division && hit.division.kind == DivisionKind::meetingLine)
        return false; // the menu of its leaf
    return view.isEditable;
}

std::optional<OverallSizeKind> overallSizeOf(const Dimension& dimension)
{
    switch (dimension.kind) {
    case DimensionKind::width:
        return OverallSizeKind::width;
    case DimensionKind::height:
        return OverallSizeKind::height;
    case DimensionKind::leftHeight:
        return OverallSizeKind::leftHeight;
    case DimensionKind::rightHeight:
        return OverallSizeKind::rightHeight;
    default:
        return std::nullopt;
    }
}

bool isTypedSize(const Dimension& dimension)
{
    return overallSizeOf(dimension) || !dimension.moved.divisions.isEmpty();
}

static bool isInnerChain(const Dimension& dimension)
{
    return (dimension.kind == DimensionKind::innerColumns || dimension.kind == DimensionKind::innerRows)
        && !dimension.moved.divisions.isEmpty();
}

bool isInnerChainEnd(const CanvasView& view, const Dimension& dimension)
{
    if (!isInnerChain(dimension))
        return false;
    const DivisionKey& division = dimension.moved.divisions.first();
    return dimension.moved.direction < 0
        || std::ranges::none_of(view.layout.dimensions.dimensions, [&](const Dimension& other) {
               return other.kind == dimension.kind && isInnerChain(other)
                   && other.moved.divisions.first().leafId == division.leafId
                   && other.moved.divisions.first().sash == division.sash
                   && other.moved.fixedEndMm < dimension.moved.fixedEndMm;
           });
}

static void addPanes(QList<CanvasHit>& stops, const LeafArea& leaf, QPointF origin)
{
    const QString& id = leaf.node.paneId;
    if (leaf.sashes.isEmpty())
        stops.append({.kind = CanvasHitKind::leaf,
            .rect = leaf.visibleRect.translated(origin),
            .area = {.leafId = id, .cellPath = u"0"_s}});
    for (int sash = 0; sash < leaf.sashes.size(); ++sash)
        for (const GlassCell& cell : leaf.sashes[sash].cells)
            stops.append({.kind = CanvasHitKind::glassCell,
                .rect = cell.rect.translated(origin),
                .area = {.leafId = id, .sash = sash, .cellId = cell.nodeId, .cellPath = cell.path}});
}

static void addLinesOf(QList<CanvasHit>& stops, const LeafArea& leaf, QPointF origin)
{
    const QString& id = leaf.node.paneId;
    for (int sash = 0; sash < leaf.sashes.size(); ++sash)
        for (const MullionBand& band : leaf.sashes[sash].imposts)
            stops.append({.kind = CanvasHitKind::division,
                .rect = band.rect.translated(origin),
                .division = {DivisionKind::impost, id, sash, band.nodeId, band.index},
                .direction = band.direction});
    if (leaf.sashes.size() < 2)
        return;
    const QRectF& left = leaf.sashes[0].outer;
    const QRectF& right = leaf.sashes[1].outer;
    stops.append({.kind = CanvasHitKind::division,
        .rect = QRectF(QPointF(left.right(), left.top()), QPointF(right.left(), left.bottom())).translated(origin),
        .division = {.kind = DivisionKind::meetingLine, .leafId = id}});
}

QList<CanvasHit> linesOf(const CanvasView& view)
{
    QList<CanvasHit> lines;
    const QPointF origin = view.layout.origin;
    for (const MullionBand& band : view.layout.panes.mullions)
        lines.append({.kind = CanvasHitKind::division,
            .rect = band.rect.translated(origin),
            .division = {.nodeId = band.nodeId, .index = band.index},
            .direction = band.direction});
    for (const LeafArea& leaf : view.layout.panes.leaves)
        addLinesOf(lines, leaf, origin);
    return lines;
}

// Extenders have the menu of their side, which stands once.
static void addFrameStops(QList<CanvasHit>& stops, const CanvasView& view)
{
    const QList<FrameZone> zones = frameZones(view);
    for (qsizetype at = 0; at < zones.size(); ++at)
        if (zones[at].hit.kind == CanvasHitKind::cornerJoint || at >= zones.size() - 4)
            stops.append(zones[at].hit);
}

static void addAssemblyStops(QList<CanvasHit>& stops, const AssemblyCanvasLayout& assembly)
{
    for (const AssemblyModuleBox& box : assembly.moduleBoxes)
        stops.append({.kind = box.isActive ? CanvasHitKind::moduleCaption : CanvasHitKind::module,
            .rect = box.isActive ? box.labelRect : box.outerRect,
            .index = box.module.moduleIndex});
    for (qsizetype at = 0; at < assembly.connectorBoxes.size(); ++at)
        stops.append({.kind = CanvasHitKind::connector, .rect = assembly.connectorBoxes[at].rect, .index = at});
}

QList<CanvasHit> keyboardStops(const CanvasView& view)
{
    QList<CanvasHit> stops;
    const QPointF origin = view.layout.origin;
    for (const LeafArea& leaf : view.layout.panes.leaves)
        addPanes(stops, leaf, origin);
    stops += linesOf(view);
    if (view.isEditable)
        addFrameStops(stops, view);
    const auto addSizes = [&](const QList<Dimension>& dimensions, QPointF from) {
        for (const Dimension& dimension : dimensions)
            if (isTypedSize(dimension) && !dimension.text.isEmpty())
                stops.append({.kind = CanvasHitKind::dimension,
                    .rect = dimension.textBox.translated(from),
                    .dimension = dimension});
    };
    addSizes(view.layout.dimensions.dimensions, origin);
    if (view.assembly) {
        addSizes(view.assembly->dimensions, {});
        addAssemblyStops(stops, *view.assembly);
    }
    return stops;
}

// The nearest one on that side. What is not level with the place comes after all that is.
std::optional<CanvasHit> nextStop(const QList<CanvasHit>& stops, const QRectF& from, Qt::Key arrow)
{
    QList<QRectF> places;
    for (const CanvasHit& stop : stops)
        places.append(stop.rect);
    const qsizetype next = stepByArrow(places, from, arrow);
    return next < 0 ? std::nullopt : std::optional(stops[next]);
}

static bool isSameThing(const CanvasHit& one, const CanvasHit& other)
{
    const auto nameOf = [](const CanvasHit& hit) {
        return std::tuple(hit.kind, hit.dimension.kind, hit.dimension.moved.direction, hit.side, hit.corner, hit.index);
    };
    return nameOf(one) == nameOf(other) && one.division == other.division && one.area == other.area
        && one.dimension.moved.divisions == other.dimension.moved.divisions;
}

std::optional<CanvasHit> neighbourSize(const CanvasView& view, const CanvasHit& size, bool isBack)
{
    QList<CanvasHit> sizes;
    QList<CanvasHit> parts;
    for (const CanvasHit& stop : keyboardStops(view))
        if (stop.kind == CanvasHitKind::dimension)
            (overallSizeOf(stop.dimension) ? sizes : parts).append(stop);
    sizes += parts;
    const auto place = std::ranges::find_if(sizes, [&](const CanvasHit& stop) { return isSameThing(stop, size); });
    if (place == sizes.end() || sizes.size() < 2)
        return std::nullopt;
    return sizes[(place - sizes.begin() + (isBack ? sizes.size() - 1 : 1)) % sizes.size()];
}

std::optional<CanvasHit> foundAgain(const CanvasView& view, const CanvasHit& hit)
{
    const QList<CanvasHit> stops = keyboardStops(view);
    const auto found = std::ranges::find_if(stops, [&](const CanvasHit& stop) { return isSameThing(stop, hit); });
    return found == stops.end() ? std::nullopt : std::optional(*found);
}

std::optional<CanvasHit> heirOf(const CanvasView& view, const CanvasHit& hit)
{
    if (const auto same = foundAgain(view, hit))
        return same;
    const auto isPane = [](const CanvasHit& stop) {
        return stop.kind == CanvasHitKind::leaf || stop.kind == CanvasHitKind::glassCell;
    };
    const QPointF place = isPane(hit) ? hit.rect.topLeft() : hit.rect.center(); // of a divided pane the first part
    const auto wayTo = [&](const CanvasHit& stop) {
        const QPointF nearest(std::clamp(place.x(), stop.rect.left(), stop.rect.right()),
            std::clamp(place.y(), stop.rect.top(), stop.rect.bottom()));
        return (nearest - place).manhattanLength();
    };
    QList<CanvasHit> stops = keyboardStops(view);
    stops.removeIf([&](const CanvasHit& stop) { return !isPane(stop); });
    const auto heir = std::ranges::min_element(stops, {}, wayTo);
    return heir == stops.end() ? std::nullopt : std::optional(*heir);
}

QString areaLabel(const CanvasView& view, const AreaTarget& area)
{
    const LeafArea* leaf = view.layout.plan.leaf(area.leafId);
    const QString pane = u"Проём "_s + (leaf ? leaf->number : u"область"_s);
    const bool isDivided = !area.cellPath.isEmpty() && area.cellPath != "0"_L1;
    if (leaf && leaf->sashes.size() > 1) {
        const QString half = pane + (area.sash == 0 ? u", левая половина"_s : u", правая половина"_s);
        return isDivided ? half + u' ' + area.cellPath : half;
    }
    return isDivided ? pane + u", внутренняя область"_s : pane;
}

static QString spokenNameOf(const Dimension& dimension)
{
    switch (dimension.kind) {
    case DimensionKind::width:
        return u"Ширина "_s + dimension.text;
    case DimensionKind::height:
        return u"Высота "_s + dimension.text;
    case DimensionKind::leftHeight:
        return u"Высота слева "_s + dimension.text;
    case DimensionKind::rightHeight:
        return u"Высота справа "_s + dimension.text;
    default:
        return u"Размер "_s + dimension.text;
    }
}

// How it opens and what fills it.
static QString contentOf(const CanvasView& view, const AreaTarget& area)
{
    const Construction& construction = view.drawing.construction;
    QStringList parts;
    if (const LeafArea* leaf = view.layout.plan.leaf(area.leafId)) {
        const OpeningType opening = leaf->node.openingType;
        const bool isFixed = opening == OpeningType::fixed;
        parts << (isFixed ? u"глухой"_s : wordsOf(opening).sash.toString() + u" створка"_s);
    }
    if (const GlassSnapshot* own = ownFillingOf(construction, area))
        parts << own->label;
    else if (construction.glassSnapshot)
        parts << construction.glassSnapshot->label;
    return parts.join(u", "_s);
}

QString spokenName(const CanvasView& view, const CanvasHit& hit)
{
    switch (hit.kind) {
    case CanvasHitKind::dimension:
        return spokenNameOf(hit.dimension);
    case CanvasHitKind::frameSide:
        return u"Рама, "_s + sideName(hit.side).toLower();
    case CanvasHitKind::cornerJoint:
        return cornerName(hit.corner) + u" угол"_s;
    case CanvasHitKind::connector: {
        const AssemblyConnectorView& connector = view.assembly->connectorBoxes[hit.index].connector;
        return connector.profileElementId.isEmpty() ? u"Соединитель не выбран"_s
                                                    : u"Соединитель "_s + connector.connectorName;
    }
    case CanvasHitKind::moduleCaption:
    case CanvasHitKind::module:
        for (const AssemblyModuleBox& box : view.assembly->moduleBoxes)
            if (box.module.moduleIndex == hit.index)
                return box.caption;
        return {};
    case CanvasHitKind::glassCell:
    case CanvasHitKind::leaf:
        return areaLabel(view, hit.area) + u", "_s + contentOf(view, hit.area);
    case CanvasHitKind::division:
        break;
    }
    if (hit.division.kind == DivisionKind::meetingLine)
        return u"Штульп"_s;
    return hit.direction == SplitDirection::vertical ? u"Вертикальный импост"_s : u"Горизонтальный импост"_s;
}
