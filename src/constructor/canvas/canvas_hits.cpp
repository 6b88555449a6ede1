#include "constructor/canvas/canvas_view.h"
#include "drawing/dimension_layout.h"
#include "drawing/frame/extenders.h"

#include <QPolygonF>

#include <algorithm>

// Canvas units that still count as hit, around what is drawn.
static constexpr double besideMullion = 6, besideImpost = 8, besideMeetingLine = 10, besideExtender = 2,
                        besideCaption = 4, besideModule = 6, besideText = 6;
static constexpr double leastSide = 10, leastCorner = 28;

static QRectF grown(const QRectF& rect, double by)
{
    return rect.adjusted(-by, -by, by, by);
}

// Corners come before the sides that meet there, extenders before the frame behind them.
QList<FrameZone> frameZones(const CanvasView& view)
{
    const QPointF origin = view.layout.origin;
    const QRectF frame = view.layout.panes.frame.outer.translated(origin);
    const double scale = view.layout.scale();
    const QRectF outer = boundsWithExtenders(view.drawing.construction, frame, scale);
    QList<FrameZone> zones;
    const auto addCorner = [&](AdditionalProfileCorner corner, QPointF outside, QPointF inside) {
        const QRectF block = QRectF(outside, inside).normalized();
        if (!(block.width() > 0 && block.height() > 0))
            return;
        QRectF place(0, 0, std::max(block.width() + 8, leastCorner), std::max(block.height() + 8, leastCorner));
        place.moveCenter(block.center());
        zones.append({place, {.kind = CanvasHitKind::cornerJoint, .rect = block, .corner = corner}});
    };
    addCorner(AdditionalProfileCorner::topLeft, outer.topLeft(), frame.topLeft());
    addCorner(AdditionalProfileCorner::topRight, outer.topRight(), frame.topRight());
    addCorner(AdditionalProfileCorner::bottomLeft, outer.bottomLeft(), frame.bottomLeft());
    addCorner(AdditionalProfileCorner::bottomRight, outer.bottomRight(), frame.bottomRight());

    const auto addSide = [&](AdditionalProfileSide side, const QRectF& rect, double beside = 0) {
        zones.append({grown(rect, beside), {.kind = CanvasHitKind::frameSide, .rect = rect, .side = side}});
    };
    for (const auto& [item, rect] : additionalProfileRects(view.drawing.construction, scale))
        addSide(item.side, rect.translated(origin), besideExtender);
    const double deep = std::max(view.layout.panes.frame.frameBand(), leastSide);
    const QSizeF level(frame.width(), deep);
    const QSizeF upright(deep, frame.height());
    addSide(AdditionalProfileSide::top, QRectF(frame.topLeft(), level) & frame);
    addSide(AdditionalProfileSide::right, QRectF(frame.topRight() - QPointF(deep, 0), upright) & frame);
    addSide(AdditionalProfileSide::bottom, QRectF(frame.bottomLeft() - QPointF(0, deep), level) & frame);
    addSide(AdditionalProfileSide::left, QRectF(frame.topLeft(), upright) & frame);
    return zones;
}

namespace {

class CanvasHits {
public:
    CanvasHits(const CanvasView& view, QPointF point)
        : view_(view), layout_(view.layout), origin_(view.layout.origin), point_(point - origin_)
    {
    }

    QList<CanvasHit> take()
    {
        if (view_.assembly)
            addConnectorsAndCaptions();
        addFrame();
        addDimensions();
        const FrameGeometry& frame = layout_.panes.frame;
        if (frame.isRectangular || QPolygonF(frame.outline).containsPoint(point_, Qt::OddEvenFill)) {
            for (const MullionBand& band : layout_.panes.mullions)
                addDivision(band, {.nodeId = band.nodeId, .index = band.index}, besideMullion);
            for (const LeafArea& leaf : layout_.panes.leaves)
                addDivisionsOf(leaf);
        }
        for (const LeafArea& leaf : layout_.panes.leaves)
            addAreasOf(leaf);
        if (view_.assembly)
            addModules();
        return hits_;
    }

private:
    void add(CanvasHit hit) // in the units of the layout
    {
        hit.rect.translate(origin_);
        hits_.append(hit);
    }

    void addConnectorsAndCaptions()
    {
        const QPointF point = point_ + origin_;
        for (const AssemblyConnectorBox& box : view_.assembly->connectorBoxes)
            if (box.hitRect.contains(point))
                hits_.append({.kind = CanvasHitKind::connector,
                    .rect = box.rect,
                    .index = &box - view_.assembly->connectorBoxes.data()});
        for (const AssemblyModuleBox& box : view_.assembly->moduleBoxes)
            if (grown(box.labelRect, besideCaption).contains(point))
                hits_.append(
                    {.kind = CanvasHitKind::moduleCaption, .rect = box.labelRect, .index = box.module.moduleIndex});
    }

    void addModules()
    {
        const QPointF point = point_ + origin_;
        const AssemblyModuleBox* active = view_.assembly->activeBox();
        if (active && active->outerRect.contains(point))
            return;
        for (const AssemblyModuleBox& box : view_.assembly->moduleBoxes)
            if (!box.isActive && grown(box.outerRect, besideModule).contains(point))
                hits_.append({.kind = CanvasHitKind::module, .rect = box.outerRect, .index = box.module.moduleIndex});
    }

    void addFrame()
    {
        // Beside a slope or a bend there is air within the frame's rectangle.
        const FrameGeometry& frame = layout_.panes.frame;
        const bool isInAir = !frame.isRectangular && frame.outer.contains(point_)
            && !QPolygonF(frame.outline).containsPoint(point_, Qt::OddEvenFill);
        for (const FrameZone& zone : frameZones(view_))
            if (zone.place.contains(point_ + origin_) && !(isInAir && zone.hit.kind == CanvasHitKind::frameSide))
                hits_.append(zone.hit);
    }

    // Texts stand close to each other: the one under the point comes before those that are only near.
    void addDimensions()
    {
        QList<CanvasHit> near;
        const auto look = [&](const QList<Dimension>& dimensions, QPointF origin) {
            for (const Dimension& dimension : dimensions) {
                const QRectF text = dimension.textBox.translated(origin);
                const QPointF point = point_ + origin_;
                if (dimension.text.isEmpty() || !grown(text, besideText).contains(point))
                    continue;
                const CanvasHit hit{.kind = CanvasHitKind::dimension, .rect = text, .dimension = dimension};
                (text.contains(point) ? hits_ : near).append(hit);
            }
        };
        look(layout_.dimensions.dimensions, origin_);
        if (view_.assembly)
            look(view_.assembly->dimensions, {});
        hits_ += near;
    }

    void addDivision(const MullionBand& band, const DivisionKey& key, double beside)
    {
        if (grown(band.rect, beside).contains(point_))
            add({.kind = CanvasHitKind::division, .rect = band.rect, .division = key, .direction = band.direction});
    }

    void addDivisionsOf(const LeafArea& leaf)
    {
        const QString& id = leaf.node.paneId;
        for (int sash = 0; sash < leaf.sashes.size(); ++sash)
            for (const MullionBand& band : leaf.sashes[sash].imposts)
                addDivision(band,
                    {.kind = DivisionKind::impost,
                        .leafId = id,
                        .sash = sash,
                        .nodeId = band.nodeId,
                        .index = band.index},
                    besideImpost);
        if (leaf.sashes.size() < 2)
            return;
        const double x = meetingLineOf(leaf);
        const QRectF line(x - besideMeetingLine, leaf.rect.top(), 2 * besideMeetingLine, leaf.rect.height());
        if (line.contains(point_))
            add({.kind = CanvasHitKind::division,
                .rect = line.adjusted(5, 0, -5, 0),
                .division = {.kind = DivisionKind::meetingLine, .leafId = id}});
    }

    static double meetingLineOf(const LeafArea& leaf)
    {
        return (leaf.sashes[0].outer.right() + leaf.sashes[1].outer.left()) / 2;
    }

    bool isInside(const QRectF& rect, const std::optional<Contour>& contour) const
    {
        return contour ? QPolygonF(*contour).containsPoint(point_, Qt::OddEvenFill) : rect.contains(point_);
    }

    void addAreasOf(const LeafArea& leaf)
    {
        if (!isInside(leaf.rect, leaf.contour))
            return;
        AreaTarget area{.leafId = leaf.node.paneId, .cellPath = QStringLiteral("0")};
        if (leaf.sashes.size() > 1)
            area.sash = point_.x() < meetingLineOf(leaf) ? 0 : 1;
        for (int sash = 0; sash < leaf.sashes.size(); ++sash)
            for (const GlassCell& cell : leaf.sashes[sash].cells)
                if (isInside(cell.rect, cell.contour))
                    add({.kind = CanvasHitKind::glassCell,
                        .rect = cell.rect,
                        .area = {.leafId = area.leafId, .sash = sash, .cellId = cell.nodeId, .cellPath = cell.path}});
        if (leaf.sashes.isEmpty())
            add({.kind = CanvasHitKind::glassCell, .rect = leaf.visibleRect, .area = area});
        add({.kind = CanvasHitKind::leaf, .rect = leaf.rect, .area = area});
    }

    const CanvasView& view_;
    const DrawingLayout& layout_;
    QPointF origin_;
    QPointF point_;
    QList<CanvasHit> hits_;
};

} // namespace

QList<CanvasHit> hitsAt(const CanvasView& view, QPointF point)
{
    return CanvasHits(view, point).take();
}

std::optional<CanvasHit> firstHit(const QList<CanvasHit>& hits, std::initializer_list<CanvasHitKind> kinds)
{
    const auto isWanted = [&](const CanvasHit& hit) { return std::ranges::find(kinds, hit.kind) != kinds.end(); };
    const auto found = std::ranges::find_if(hits, isWanted);
    return found == hits.end() ? std::nullopt : std::optional(*found);
}
