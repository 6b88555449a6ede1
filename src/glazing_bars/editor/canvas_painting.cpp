/*
 * Paints the editor's canvas in layers. The constructions with their bars are kept in modules_;
 * resting_ holds a copy of that with the lines, guides, measurements and chips on top; the
 * measuring points and the focus ring are drawn straight onto the widget at each paint event.
 * stale_ gathers the places where resting_ is out of date, and they are repaired at the next paint
 * event. A change to what resting_ shows therefore has to go through paintAnew, while a plain
 * update is enough for what is drawn above it.
 */
#include "drawing/glazing_bars/decorative_bars.h"
#include "glazing_bars/editor/editor_canvas.h"
#include "glazing_bars/layout_colors.h"
#include "ui/focus/tab_order.h"
#include "ui/theme/painting.h"

#include <QPaintEngine>
#include <QPainter>
#include <QPaintEvent>

using namespace Qt::StringLiterals;

static constexpr int canvasRadius = 12;

// The line of a caught place, its point and the label beside that.
static QRegion regionOf(const GlazingBarSnapMark& mark)
{
    // Relative to the point: from 12 left of it to 258 right, and from 32 above to 12 below. A
    // label reaching further would leave traces when the mark moves.
    constexpr QRectF pointAndLabel(-12, -32, 270, 44);
    // Normalized, as the line may run leftwards or upwards. The margin also gives a level or
    // upright line an area, without which its region would be empty.
    const QRectF line = QRectF(mark.highlight.p1(), mark.highlight.p2()).normalized().adjusted(-4, -4, 4, 4);
    return QRegion(line.toAlignedRect()) + pointAndLabel.translated(mark.point).toAlignedRect();
}

QRegion GlazingBarEditorCanvas::dimensionRegion() const
{
    QRegion region;
    for (const GlazingBarMeasurementDrawing& one : dimensions_) {
        region += one.labelRect.adjusted(-2, -2, 2, 2).toAlignedRect();
        for (const QLineF& line : {one.line, one.firstExtension, one.secondExtension})
            region += QRectF(line.p1(), line.p2()).normalized().adjusted(-10, -10, 10, 10).toAlignedRect();
    }
    return region;
}

// Both steps are needed: without stale_ the old picture would merely be copied again, and without
// update no paint event would be asked for.
void GlazingBarEditorCanvas::paintAnew(const QRegion& region)
{
    stale_ += region;
    update(region);
}

void GlazingBarEditorCanvas::setMeasureHover(std::optional<GlazingBarSnapHit> hit)
{
    // The old mark has to be erased and the new one drawn, so both places are updated while
    // measureHover_ still holds the old hit. The marks are not part of resting_, which can stay as
    // it is.
    for (const auto* one : {&measureHover_, &hit})
        if (*one)
            update(regionOf(snapMarkOf(**one, layout_)));
    measureHover_ = std::move(hit);
}

// The hovered look of a chip is painted into resting_, so the chip left behind and the new one
// both go stale. An empty place means that no chip is hovered.
void GlazingBarEditorCanvas::setHoveredChip(const QRectF& place)
{
    paintAnew(hoveredChip_.toAlignedRect());
    paintAnew(place.toAlignedRect());
    hoveredChip_ = place;
}

// Of the canvas's size; one that is there already is painted over.
static bool providePicture(QPixmap& picture, QSize size, qreal density)
{
    if (picture.size() == size * density && picture.devicePixelRatio() == density)
        return false;
    // In device pixels: a canvas of 800 by 600 at density 1.5 takes 1200 by 900. The ratio set
    // next lets painters go on in canvas units. The new picture has no defined content, so true
    // obliges the caller to paint all of it.
    picture = QPixmap(size * density);
    picture.setDevicePixelRatio(density);
    return true;
}

// Draws the constructions again only when the axes, scale, origin, size or density differ from the
// last time. A redraw here does not touch stale_: resting_ takes the new picture over only where
// it has been marked as well.
void GlazingBarEditorCanvas::paintModules(qreal density)
{
    const bool isNew = providePicture(modules_, size(), density);
    if (!isNew && drawnAxes_ == state_.document().axes && drawnScale_ == layout_.scale
        && drawnOrigin_ == layout_.origin)
        return;
    drawnAxes_ = state_.document().axes;
    drawnScale_ = layout_.scale;
    drawnOrigin_ = layout_.origin;
    const UiColors& colors = colorsOf(this);
    // The box has rounded corners; what lies outside them would otherwise stay undefined.
    modules_.fill(colors.surface);
    QPainter painter(&modules_);
    drawBox(painter, rect(), canvasRadius, colors.page, colors.outline);
    for (const GlazingBarEditorModule& module : state_.scene().modules) {
        // A copy, so that the scene keeps its own bars while the picture shows them at the
        // document's current axes.
        Construction construction = module.construction;
        construction.decorativeBars =
            withBarAxes(construction.decorativeBars, module.itemId, drawnAxes_, state_.scene().bar.widthMm);
        painter.save();
        // The corner is added without turning y over, so it counts down from the target's top,
        // unlike the millimetres that mmToCanvas takes.
        painter.translate(layout_.origin + module.cornerMm * layout_.scale);
        constructionGeometry(construction, layout_.scale, 0).paint(painter, module.sizeMm * layout_.scale);
        painter.restore();
    }
}

void GlazingBarEditorCanvas::paintResting(qreal density)
{
    paintModules(density);
    if (providePicture(resting_, size(), density))
        stale_ = rect();
    if (stale_.isEmpty())
        return;
    // Emptied as it is taken. The box may cover more than was stale, which does no harm, as
    // everything inside it is painted from the bottom layer up.
    const QRect changed = std::exchange(stale_, {}).boundingRect(); // a single box is clipped several times as fast
    QPainter painter(&resting_);
    painter.setClipRect(changed);
    // Wipes out the old lines and chips, so that nothing half-transparent is painted twice over
    // itself.
    painter.drawPixmap(0, 0, modules_);
    // Replaces the clip above and spares the outermost unit, so that lines and chips never cover
    // the canvas's outline.
    painter.setClipRect(changed & rect().adjusted(1, 1, -1, -1));
    painter.setRenderHint(QPainter::Antialiasing);
    paintLines(painter);
    paintChips(painter, changed);
}

void GlazingBarEditorCanvas::paintLines(QPainter& painter)
{
    const UiColors& colors = colorsOf(this);
    const GlazingBarPositionEditorState::Selection& selection = state_.selection();
    // Painted before the other overlay, so that chains and cell dimensions lie over the marked
    // pane and bar. The loops do not stop at the first match: a bar with several axis boxes is
    // marked in each.
    GlazingBarCanvasOverlayPainter chosen{.accentColor = colorOverWindow(colors.accent, colors)};
    for (const GlazingBarPaneBox& pane : std::as_const(layout_.paneBoxes))
        if (selection.pane == pane.pane) {
            chosen.panes.append({pane.pane.itemId, pane.pane.paneKey, pane.lightRect});
            chosen.highlightedPanes.insert(joinWithNul(pane.pane.itemId, pane.pane.paneKey));
        }
    for (const GlazingBarAxisBox& bar : std::as_const(layout_.axisBoxes))
        if (selection.barId == bar.barId) {
            chosen.axes.append({bar.barId, bar.line});
            chosen.highlightedAxes.insert(bar.barId);
        }
    chosen.paint(painter);
    GlazingBarCanvasOverlayPainter overlay{.accentColor = colors.accent};
    for (const GlazingBarChainSegment& segment : std::as_const(layout_.chainSegments))
        overlay.chains.append(segment.lines);
    for (const GlazingBarCellDimension& cell : std::as_const(layout_.cellDimensions))
        overlay.cellDimensions.append(cell.line);
    overlay.paint(painter);

    GlazingBarGuidePainter guides{.guides = layout_.guideMarkers,
        .heightColor = colors.secondaryText,
        .bottomGuideColor = bottomGuideColor(colors),
        .topGuideColor = topGuideColor(colors),
        .highlightedHeightMarkKey = selection.referenceMark};
    for (const GlazingBarReferenceMark& mark : std::as_const(layout_.referenceMarks))
        guides.heights.append({mark.key, mark.line});
    guides.paint(painter);

    GlazingBarMeasurePainter{.dimensions = dimensions_,
        .selectedMeasurementId = selection.measurementId,
        .pinnedColor = colorOverWindow(colors.accent, colors),
        .temporaryColor = colorOverWindow(colors.secondaryText, colors),
        .labelFillColor = colors.surface,
        .labelTextColor = colors.text}
        .paint(painter);
}

// Chips that merely touch the exposed box are painted whole and cut by the clip. The last value of
// each entry is true for sizes measured up the canvas: heights of cells, and segments between
// horizontal bars.
void GlazingBarEditorCanvas::paintChips(QPainter& painter, const QRectF& exposed)
{
    GlazingBarSizeChipPainter chips{.accentColor = colorsOf(this).accent, .hovered = hoveredChip_};
    for (const GlazingBarCellDimension& cell : std::as_const(layout_.cellDimensions))
        if (cell.chipRect.intersects(exposed))
            chips.cells.append({cell.chipRect, formatWholeMm(cell.sizeMm), cell.edge != BarEdge::left});
    for (const GlazingBarChainSegment& segment : std::as_const(layout_.chainSegments))
        if (segment.chipRect.intersects(exposed))
            chips.chains.append(
                {segment.chipRect, formatWholeMm(segment.lengthMm) + (segment.hasUnit ? u" мм"_s : QString()),
                    segment.bar.orientation == SplitDirection::horizontal});
    chips.paint(painter);
}

void GlazingBarEditorCanvas::paintMeasurePoints(QPainter& painter)
{
    GlazingBarMeasurePainter points;
    // The tool and its first point are used below without a check, so firstPoint() may return a
    // candidate only while both are there.
    if (const GlazingBarSnapCandidate* first = firstPoint()) {
        const auto* measuring = state_.toolAs<GlazingBarPositionEditorState::Measuring>();
        const double fraction = measuring->firstPoint->fraction.value_or(0.5);
        points.firstPoint = snapMarkOf({*first, first->placeMm.pointAt(fraction)}, layout_);
    }
    if (measureHover_)
        points.hoveredPoint = snapMarkOf(*measureHover_, layout_);
    points.paint(painter);
}

void GlazingBarEditorCanvas::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    // Has to come before resting_ is copied. It repairs everything stale, even beyond the exposed
    // part, so a later event can copy the rest as it is.
    paintResting(painter.paintEngine()->paintDevice()->devicePixelRatio()); // of the screen, or of a picture
    const QRect exposed = event->rect();
    painter.setClipRect(exposed);
    painter.drawPixmap(0, 0, resting_);
    painter.setRenderHint(QPainter::Antialiasing);
    paintMeasurePoints(painter);
    // The key may no longer belong to any part, and then there is no ring. Nor is there one during
    // measuring.
    const GlazingBarCanvasPart* focused = partWithKey(focusedKey_);
    if (focused && !isMeasuring() && hasFocus() && showsFocusRing(*this))
        drawFocusRing(painter, focused->place.adjusted(-2, -2, 2, 2), 4, colorsOf(this));
}
