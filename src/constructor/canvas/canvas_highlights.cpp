#include "constructor/canvas/canvas_highlights.h"

#include "constructor/canvas/canvas_targets.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>

static constexpr QColor selectionBlue(0x15, 0x65, 0xC0);

// Glass and profiles are light in every theme: the pale accent of a dark one would not be seen on it.
static QColor accentOnDrawing(const ConstructorPalette& palette)
{
    return palette.isDark ? selectionBlue : palette.accent;
}

// Of a pane, or of the glass in a sash, that a round or slanted frame cuts: its rectangle reaches over the profiles.
static std::optional<Contour> cutContourOf(const PaneLayout& panes, const CanvasHit& hit)
{
    const LeafArea* leaf = panes.leaf(hit.area.leafId);
    if (!leaf || (hit.kind != CanvasHitKind::leaf && hit.kind != CanvasHitKind::glassCell))
        return std::nullopt;
    if (hit.kind == CanvasHitKind::leaf || hit.area.sash >= leaf->sashes.size())
        return leaf->contour;
    const QList<GlassCell>& cells = leaf->sashes[hit.area.sash].cells;
    const auto cell = std::ranges::find(cells, hit.area.cellPath, &GlassCell::path);
    return cell == cells.end() ? std::nullopt : cell->contour;
}

// A caption stands for its module.
static QRectF markedRect(const CanvasView& view, const CanvasHit& hit)
{
    if (hit.kind == CanvasHitKind::moduleCaption && view.assembly)
        for (const AssemblyModuleBox& box : view.assembly->moduleBoxes)
            if (box.module.moduleIndex == hit.index)
                return box.outerRect;
    return hit.rect;
}

static bool isActiveModule(const CanvasView& view, const CanvasHit& hit)
{
    const AssemblyModuleBox* active = view.assembly ? view.assembly->activeBox() : nullptr;
    return hit.kind == CanvasHitKind::moduleCaption && active && active->module.moduleIndex == hit.index;
}

namespace {

class Highlights {
public:
    Highlights(QPainter& painter, const CanvasView& view, const ConstructorPalette& palette)
        : painter_(painter), view_(view), palette_(palette)
    {
        painter_.setRenderHint(QPainter::Antialiasing);
    }

    void selected(const QRectF& line) { inFrame(line, withOpacity(selectionBlue, 0.2), selectionBlue, 2.5); }

    void hovered(const CanvasHit& hit)
    {
        const QColor tint = withOpacity(selectionBlue, 0.16);
        if (hit.kind == CanvasHitKind::dimension)
            drawBox(
                painter_, hit.rect.adjusted(-5, -2, 5, 2), 4, withOpacity(aside(), 0.16), withOpacity(aside(), 0.6));
        else if (hit.kind == CanvasHitKind::division)
            inFrame(hit.rect, tint, withOpacity(selectionBlue, 0.8), 1);
        else if (!isActiveModule(view_, hit)) // a click on that one changes nothing
            inAssembly(hit);
    }

    void asked(const CanvasHit& hit)
    {
        if (hit.kind == CanvasHitKind::division)
            return hovered(hit);
        if (hit.kind == CanvasHitKind::connector || hit.kind == CanvasHitKind::module
            || hit.kind == CanvasHitKind::moduleCaption)
            return inAssembly(hit);
        const bool isAside = hit.kind == CanvasHitKind::dimension;
        const QColor accent = isAside ? palette_.accent : accentOnDrawing(palette_);
        const QColor fill = withOpacity(accent, 0.16), edge = withOpacity(accent, 0.95);
        if (const std::optional<Contour> contour = cutContourOf(view_.layout.panes, hit))
            drawContour(*contour, fill, edge, 2);
        else
            inFrame(hit.rect, fill, edge, 2);
    }

    void focused(const CanvasHit& hit)
    {
        const QRectF ring = hit.kind == CanvasHitKind::dimension ? hit.rect.adjusted(-5, -2, 5, 2) : hit.rect;
        drawBox(painter_, ring.adjusted(-1, -1, 1, 1), 5, Qt::transparent, palette_.surface, 4);
        drawBox(painter_, ring, 4, Qt::transparent, hit.kind == CanvasHitKind::dimension ? aside() : selectionBlue, 2);
    }

private:
    void inAssembly(const CanvasHit& hit)
    {
        drawBox(painter_, markedRect(view_, hit).adjusted(-3, -3, 3, 3), 4, withOpacity(palette_.accent, 0.07),
            palette_.accent, 2);
    }

    // Beside the drawing, which is light in every theme.
    QColor aside() const { return palette_.isDark ? QColor(0x90, 0xCA, 0xF9) : selectionBlue; }

    // A round or slanted frame cuts off what lies outside of it.
    void inFrame(const QRectF& rect, const QColor& fill, const QColor& edge, double edgeWidth)
    {
        const FrameGeometry& frame = view_.layout.panes.frame;
        if (frame.isRectangular)
            return drawBox(
                painter_, rect.toRect(), 3, fill, edge, edgeWidth); // on whole pixels it is several times as fast
        drawContour(clipPolygonToRect(frame.outline, rect.translated(-view_.layout.origin)), fill, edge, edgeWidth);
    }

    void drawContour(const Contour& contour, const QColor& fill, const QColor& edge, double edgeWidth)
    {
        painter_.setPen(QPen(edge, edgeWidth));
        painter_.setBrush(fill);
        painter_.drawPolygon(QPolygonF(contour).translated(view_.layout.origin));
    }

    QPainter& painter_;
    const CanvasView& view_;
    const ConstructorPalette& palette_;
};

} // namespace

// The lines that are selected, or that look for another one to align with.
static QList<CanvasHit> markedLines(const CanvasView& view, const CanvasState& state)
{
    const auto* picking = state.doing<CanvasState::PickingLine>();
    if (!picking && state.selection().isEmpty())
        return {};
    QList<CanvasHit> lines = linesOf(view);
    lines.removeIf([&](const CanvasHit& line) {
        return !state.selection().contains(line.division) && !(picking && picking->moved == line.division);
    });
    return lines;
}

void paintHighlights(QPainter& painter, const CanvasView& view, const CanvasState& state,
    const ConstructorPalette& palette, bool showsFocus)
{
    Highlights highlights(painter, view, palette);
    if (const auto* typing = state.doing<CanvasState::TypingSize>())
        painter.fillRect(typing->size.rect, palette.canvasBase); // an upright size looks out of its field
    for (const CanvasHit& line : markedLines(view, state))
        highlights.selected(line.rect);
    if (state.hovered())
        highlights.hovered(*state.hovered());
    if (state.asked())
        highlights.asked(*state.asked());
    if (showsFocus && state.focused())
        highlights.focused(*state.focused());
}

QRegion highlightRegion(const CanvasView& view, const CanvasState& state)
{
    QList<CanvasHit> marked = markedLines(view, state);
    for (const std::optional<CanvasHit>* hit : {&state.hovered(), &state.asked(), &state.focused()})
        if (*hit)
            marked.append(**hit);
    if (const auto* typing = state.doing<CanvasState::TypingSize>())
        marked.append(typing->size);
    QRegion region;
    for (const CanvasHit& hit : std::as_const(marked))
        region += markedRect(view, hit).toAlignedRect().adjusted(-8, -8, 8, 8); // with its edge
    return region;
}

void paintFillingOverrides(QPainter& painter, const CanvasView& view, const ConstructorPalette& palette)
{
    const Construction& construction = view.drawing.construction;
    if (construction.fillingOverrides.isEmpty())
        return;
    for (const CanvasHit& stop : keyboardStops(view)) {
        if (stop.kind != CanvasHitKind::leaf && stop.kind != CanvasHitKind::glassCell)
            continue;
        if (ownFillingOf(construction, stop.area))
            drawBox(painter, stop.rect.adjusted(1, 1, -1, -1), 3, withOpacity(accentOnDrawing(palette), 0.07),
                withOpacity(accentOnDrawing(palette), 0.62));
    }
}
