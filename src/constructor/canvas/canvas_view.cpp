#include "constructor/canvas/canvas_view.h"

#include <QPainter>

#include <algorithm>

namespace {

constexpr double besideMullion = 6, besideImpost = 8, besideMeetingLine = 10; // canvas units that still count as hit

class Hits {
public:
    Hits(const CanvasView& view, QPointF point)
        : layout_(view.layout), origin_(view.layout.origin), point_(point - view.layout.origin)
    {
    }

    QList<CanvasHit> take()
    {
        for (const MullionBand& band : layout_.panes.mullions)
            addDivision(band, {.nodeId = band.nodeId, .index = band.index}, besideMullion);
        for (const LeafArea& leaf : layout_.panes.leaves)
            addDivisionsOf(leaf);
        for (const LeafArea& leaf : layout_.panes.leaves)
            addAreasOf(leaf);
        return hits_;
    }

private:
    void add(CanvasHit hit)
    {
        hit.rect.translate(origin_);
        hits_.append(hit);
    }

    void addDivision(const MullionBand& band, const DivisionKey& key, double beside)
    {
        if (band.rect.adjusted(-beside, -beside, beside, beside).contains(point_))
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
        if (leaf.node.openingType != OpeningType::shtulp)
            return;
        const double x = leaf.rect.left() + leaf.rect.width() * std::clamp(leaf.node.shtulpRatio, 0.1, 0.9);
        const QRectF line(x - besideMeetingLine, leaf.rect.top(), 2 * besideMeetingLine, leaf.rect.height());
        if (line.contains(point_))
            add({.kind = CanvasHitKind::division,
                .rect = line,
                .division = {.kind = DivisionKind::meetingLine, .leafId = id}});
    }

    void addAreasOf(const LeafArea& leaf)
    {
        if (!leaf.rect.contains(point_))
            return;
        AreaTarget area{.leafId = leaf.node.paneId, .cellPath = QStringLiteral("0")};
        for (int sash = 0; sash < leaf.sashes.size(); ++sash) {
            if (leaf.sashes[sash].outer.contains(point_))
                area.sash = sash;
            for (const GlassCell& cell : leaf.sashes[sash].cells)
                if (cell.rect.contains(point_))
                    add({.kind = CanvasHitKind::glassCell,
                        .rect = cell.rect,
                        .area = {.leafId = area.leafId, .sash = sash, .cellId = cell.nodeId, .cellPath = cell.path}});
        }
        if (leaf.sashes.isEmpty())
            add({.kind = CanvasHitKind::glassCell, .rect = leaf.visibleRect, .area = area});
        add({.kind = CanvasHitKind::leaf, .rect = leaf.rect, .area = area});
    }

    const DrawingLayout& layout_;
    QPointF origin_;
    QPointF point_;
    QList<CanvasHit> hits_;
};

} // namespace

CanvasView canvasView(const PositionFacts& facts, QSizeF size, const DrawingColors& colors)
{
    const Construction& construction = facts.construction();
    CanvasView view{.drawing = {.construction = construction,
                        .drawingMetrics = drawingMetricsOf(construction),
                        .nonstandardRules = facts.production.rules.value.nonstandard,
                        .colors = colors},
        .size = size};
    view.layout = ConstructionPainter(view.drawing).layout(size);
    return view;
}

void paintCanvas(QPainter& painter, const CanvasView& view)
{
    ConstructionPainter(view.drawing).paint(painter, view.size);
}

QList<CanvasHit> hitsAt(const CanvasView& view, QPointF point)
{
    return Hits(view, point).take();
}

std::optional<CanvasHit> firstHit(const QList<CanvasHit>& hits, CanvasHitKind kind)
{
    const auto found = std::ranges::find(hits, kind, &CanvasHit::kind);
    return found == hits.end() ? std::nullopt : std::optional(*found);
}
