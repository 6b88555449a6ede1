/*
 * Holds a laid-out picture of the editor's state and turns pointer and keyboard input into
 * selections, edits and menus. Each change of the state and each resize runs renew, which rebuilds
 * the layout, snap places, dimension drawings and parts together, because the parts are indexes
 * into those lists. Pointers into them therefore end with the next renew, while focusedKey_
 * outlasts it as a string. A left press lives in press_ until its release, which makes it either
 * the end of a dimension line drag or a tap.
 */
#include "glazing_bars/editor/editor_canvas.h"

#include "glazing_bars/editor/alignment.h"
#include "glazing_bars/editor/canvas_menus.h"
#include "glazing_bars/editor/dimension_edits.h"
#include "glazing_bars/editor/dimension_menus.h"
#include "ui/display/spoken_label.h"
#include "ui/element_key.h"
#include "ui/focus/arrow_step.h"
#include "ui/focus/tab_order.h"
#include "ui/overlays/hint.h"

#include <QApplication>
#include <QHelpEvent>
#include <QMouseEvent>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr double labelReach = 6; // around the label of a dimension

GlazingBarEditorCanvas::GlazingBarEditorCanvas(GlazingBarPositionEditorState& state, QWidget* parent)
    : QWidget(parent), state_(state)
{
    setElementKey(this, u"spross-position-editor-canvas"_s);
    setAccessibleName(u"Чертёж"_s);
    // Without it Qt sends moves only while a button is down, and hovering needs them all the time.
    setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
    connect(&state_, &State::changed, this, &GlazingBarEditorCanvas::renew);
}

void GlazingBarEditorCanvas::renew()
{
    // Taken before the lists are replaced, as the old place of a dragged dimension has to be
    // painted over too.
    const QRegion before = dimensionRegion();
    const GlazingBarCanvasPart* focused = partWithKey(focusedKey_);
    // The focused part goes away with the old list, so its middle is kept to find what lies there
    // afterwards.
    const QPointF focusedAt = focused ? focused->place.center() : QPointF();
    layout_ = layoutGlazingBarCanvas(
        state_.scene(), state_.document(), state_.view(), state_.selectedReferenceFrame(), size());
    candidates_ = glazingBarSnapCandidates(state_.scene(), state_.document());
    dimensions_ = visibleMeasurementDrawings(state_.document(), state_.view(), candidates_, layout_);
    parts_ = canvasPartsOf(layout_, dimensions_);
    if (!partWithKey(focusedKey_)) { // a bar that was deleted leaves the keyboard to its pane
        // The search runs forwards and panes come first in the list, so a pane wins over the bars
        // and chips inside it.
        const auto below = std::ranges::find_if(
            parts_, [&](const GlazingBarCanvasPart& part) { return part.place.contains(focusedAt); });
        focusedKey_ = below == parts_.end() ? QString() : below->key;
    }
    if (!isMeasuring())
        measureHover_.reset();
    // The hovered chip is remembered as a rectangle only, so it is dropped when no chip covers its
    // middle any more.
    if (!chipAt(hoveredChip_.center()))
        hoveredChip_ = {};
    // The exchange returns the old mark: the first renew of a drag finds false and paints
    // everything, and later ones paint only the old and new regions of the dimensions.
    if (press_ && press_->isDrag && std::exchange(press_->isMarked, true))
        paintAnew(before + dimensionRegion());
    else
        paintAnew(rect());
}

const GlazingBarCanvasPart* GlazingBarEditorCanvas::partWithKey(const QString& key) const
{
    const auto found = std::ranges::find(parts_, key, &GlazingBarCanvasPart::key);
    return found == parts_.end() ? nullptr : &*found;
}

// An unknown key gives an empty PaintedPart. The rectangle is rounded outwards, so fractional
// edges stay inside it.
PaintedPart GlazingBarEditorCanvas::findPart(const QString& key)
{
    const GlazingBarCanvasPart* part = partWithKey(key);
    return part ? PaintedPart{this, part->place.toAlignedRect()} : PaintedPart{};
}

// While a press is awaited the sizes inside of the panes leave it to what lies under them.
const GlazingBarCanvasPart* GlazingBarEditorCanvas::chipAt(QPointF point) const
{
    const bool isPressAwaited = !state_.measureToolPrompt().isEmpty();
    // Backwards, so the part on top is met first: where a chain chip and a cell chip overlap, the
    // chain chip wins.
    for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
        const bool isChip = part->kind == GlazingBarCanvasPart::Kind::chain
            || (part->kind == GlazingBarCanvasPart::Kind::cell && !isPressAwaited);
        if (isChip && part->place.contains(point))
            return &*part;
    }
    return nullptr;
}

bool GlazingBarEditorCanvas::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::PaletteChange:
    case QEvent::ParentChange:
        modules_ = {};
        paintAnew(rect());
        break;
    case QEvent::Leave:
        setHoveredChip({});
        clearMeasureHover();
        break;
    case QEvent::ToolTip: {
        const QPoint at = static_cast<QHelpEvent*>(event)->pos();
        if (const GlazingBarCanvasPart* chip = chipAt(at))
            showHint(this, chip->place.toAlignedRect(),
                chip->kind == GlazingBarCanvasPart::Kind::chain ? u"Нажмите, чтобы изменить размер"_s
                                                                : u"Нажмите, чтобы изменить размер ячейки"_s);
        // Taken even where no chip lies, so QWidget does nothing with the tooltip. The other
        // events here still go on to it.
        return true;
    }
    default:
        break;
    }
    return QWidget::event(event);
}

void GlazingBarEditorCanvas::resizeEvent(QResizeEvent* /*event*/)
{
    // The layout is made for size(), so the old one doesn't fit any more.
    renew();
}

// Pointer

const GlazingBarSnapCandidate* GlazingBarEditorCanvas::firstPoint() const
{
    const auto* measuring = state_.toolAs<GlazingBarPositionEditorState::Measuring>();
    return measuring && measuring->firstPoint ? resolveAnchor(*measuring->firstPoint, candidates_) : nullptr;
}

void GlazingBarEditorCanvas::updateMeasureHover(QPointF point)
{
    // The reach is a distance on the canvas, and dividing by the scale turns it into millimetres.
    // So it feels the same at any zoom: a reach of 10 at a scale of 0.5 is 20 mm.
    setMeasureHover(bestSnapHit(
        firstPoint(), layout_.canvasToMm(point), snapReach / layout_.scale, state_.view().measuring.snap, candidates_));
}

void GlazingBarEditorCanvas::clearMeasureHover()
{
    setMeasureHover({});
}

void GlazingBarEditorCanvas::hover(QPointF point)
{
    const GlazingBarCanvasPart* chip = chipAt(point);
    const QRectF place = chip ? chip->place : QRectF();
    if (hoveredChip_ != place)
        setHoveredChip(place);
    // While measuring, a press on a label takes a point and doesn't open the dimension, so the
    // label gets no hand.
    const bool isLabel = !isMeasuring() && measurementLabelAt(point, dimensions_, labelReach);
    setCursor(chip || isLabel ? Qt::PointingHandCursor : isMeasuring() ? Qt::CrossCursor : Qt::ArrowCursor);
    if (isMeasuring())
        updateMeasureHover(point);
}

void GlazingBarEditorCanvas::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    // Kept for a press on a chip or on nothing as well, because the release counts as a tap only
    // if there was a press.
    press_ = Press{event->position()};
    if (!isMeasuring() && !chipAt(event->position()))
        startDimensionLineDrag(event->position());
}

// Needs press_ to be set. The offset at the start is stored, so later moves are counted from it
// and no rounding or limit adds up on the way.
void GlazingBarEditorCanvas::startDimensionLineDrag(QPointF point)
{
    constexpr double reach = 8;
    if (const GlazingBarMeasurementDrawing* label = measurementLabelAt(point, dimensions_, reach)) {
        press_->measurementId = label->measurement.id;
        press_->lineOffsetMm = label->measurement.dimensionLineOffsetMm;
    }
}

void GlazingBarEditorCanvas::mouseMoveEvent(QMouseEvent* event)
{
    if (press_ && !(event->buttons() & Qt::LeftButton))
        finishDimensionLineDrag(); // the button went up somewhere else
    // An empty id means that the press took no dimension line, so the move only hovers.
    if (!press_ || press_->measurementId.isEmpty())
        return hover(event->position());
    const QPointF travel = event->position() - press_->point;
    // The threshold keeps a shaky click from becoming a drag. Once passed it no longer counts, so
    // the line can be brought back to where it started.
    if (!press_->isDrag && travel.manhattanLength() < QApplication::startDragDistance())
        return;
    press_->isDrag = true;
    setCursor(Qt::ClosedHandCursor);
    updateDimensionLineDrag(event->position());
}

void GlazingBarEditorCanvas::updateDimensionLineDrag(QPointF point)
{
    // The dimension can be gone while the button is still down.
    const GlazingBarMeasurement* dragged = measurementWithId(state_.document(), press_->measurementId);
    if (!dragged)
        return;
    const QPointF travel = point - press_->point;
    const bool isLevel = dragged->orientation == SprossMeasurementOrientation::horizontal;
    // Canvas y grows downwards but the offset grows upwards, hence the minus. From an offset of 40
    // at a scale of 0.5, dragging a horizontal dimension 30 down gives 40 - 60 = -20, and 30 up
    // gives 100. It is worked out before the edit, as the edit replaces the document into which
    // dragged points.
    const double offset =
        dimensionLineOffsetWithin(press_->lineOffsetMm - (isLevel ? travel.y() : travel.x()) / layout_.scale);
    state_.editFurther(u"перемещение размерной линии"_s, [&](const BarDocument& document) {
        return replaceMeasurement(
            document, press_->measurementId, [=](GlazingBarMeasurement& one) { one.dimensionLineOffsetMm = offset; });
    });
    state_.select({.measurementId = press_->measurementId});
}

void GlazingBarEditorCanvas::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !press_)
        return;
    // Read first, because finishing the drag clears press_.
    const bool isDrag = press_->isDrag;
    finishDimensionLineDrag();
    if (isDrag)
        hover(event->position());
    else
        handleCanvasTap(event->position());
}

// Harmless without a press, so the callers needn't check. endStep closes what the editFurther
// calls of the drag began, and a plain click has nothing to close.
void GlazingBarEditorCanvas::finishDimensionLineDrag()
{
    if (press_ && press_->isDrag)
        state_.endStep();
    press_.reset();
}

// The order decides who gets the press: chips first, even while measuring, then the measure tool,
// then labels, and what is left goes to alignBars.
void GlazingBarEditorCanvas::handleCanvasTap(QPointF point)
{
    if (const GlazingBarCanvasPart* chip = chipAt(point))
        return pressChip(*chip);
    if (isMeasuring()) {
        updateMeasureHover(point); // what is marked is what is taken
        placeMeasurePoint(*this, state_, measureHover_, point.toPoint());
        return;
    }
    if (const GlazingBarMeasurementDrawing* label = measurementLabelAt(point, dimensions_, labelReach)) {
        // Copied before the selection, since a change of the state rebuilds dimensions_, into
        // which the label points.
        const QString id = label->measurement.id;
        state_.select({.measurementId = id});
        editMeasurementValue(*this, state_, id);
        return;
    }
    alignBars(state_, layout_, point);
}

// A plain press changes the whole linked line without asking; the scope menus open from the
// secondary press or the menu key.
void GlazingBarEditorCanvas::pressChip(const GlazingBarCanvasPart& chip)
{
    focusedKey_ = chip.key;
    if (chip.kind == GlazingBarCanvasPart::Kind::chain)
        editChainSegmentSize(*this, state_, layout_.chainSegments[chip.index], Scope::wholeLinkedLine);
    else
        editCellSize(*this, state_, layout_.cellDimensions[chip.index], Scope::wholeLinkedLine);
}

void GlazingBarEditorCanvas::contextMenuEvent(QContextMenuEvent* event)
{
    // A drag ends here, and the release of the left button that follows finds no press and does
    // nothing.
    finishDimensionLineDrag();
    // The menu key has no useful pointer place, so the menu opens over the middle of the focused
    // part.
    if (event->reason() != QContextMenuEvent::Keyboard)
        return handleCanvasSecondaryTap(event->pos());
    if (const GlazingBarCanvasPart* part = partWithKey(focusedKey_); part && !isMeasuring())
        openMenuOf(*part, part->place.center().toPoint());
}

void GlazingBarEditorCanvas::handleCanvasSecondaryTap(QPointF point)
{
    using enum GlazingBarCanvasPart::Kind;
    // The result is used without a check for the end. That holds because canvasPartsOf makes one
    // part for each entry of these lists and renew rebuilds them together.
    const auto partOf = [this](GlazingBarCanvasPart::Kind kind, qsizetype index) {
        return std::ranges::find_if(
            parts_, [=](const GlazingBarCanvasPart& part) { return part.kind == kind && part.index == index; });
    };
    const QPoint at = point.toPoint();
    if (const GlazingBarCanvasPart* chip = chipAt(point))
        return openMenuOf(*chip, at);
    // The label points into dimensions_, so the distance from its start is the index that the part
    // carries.
    if (const GlazingBarMeasurementDrawing* label = measurementLabelAt(point, dimensions_, labelReach))
        return openMenuOf(*partOf(dimension, label - dimensions_.constData()), at);
    // Bars are asked before panes, since the pane under a bar would otherwise take the press.
    if (const GlazingBarAxisBox* box = nearestAxisBox(layout_, point))
        return openMenuOf(*partOf(bar, box - layout_.axisBoxes.constData()), at);
    if (const GlazingBarPaneBox* box = paneAtPoint(layout_, point)) {
        focusedKey_ = partOf(pane, box - layout_.paneBoxes.constData())->key;
        // Called directly and not through openMenuOf, because the pane menu should get the very
        // point that was pressed and not the middle of the pane.
        showPaneMenu(*this, state_, box->pane, layout_.canvasToMm(point), at);
    }
}

void GlazingBarEditorCanvas::openMenuOf(const GlazingBarCanvasPart& part, QPoint at)
{
    focusedKey_ = part.key; // the keyboard goes on from where the pointer was
    switch (part.kind) {
    case GlazingBarCanvasPart::Kind::pane:
        showPaneMenu(*this, state_, layout_.paneBoxes[part.index].pane, layout_.canvasToMm(part.place.center()), at);
        break;
    case GlazingBarCanvasPart::Kind::bar:
        showBarMenu(*this, state_, layout_.axisBoxes[part.index].barId, at);
        break;
    case GlazingBarCanvasPart::Kind::cell:
        showCellScopeMenu(*this, state_, layout_.cellDimensions[part.index], at);
        break;
    case GlazingBarCanvasPart::Kind::chain:
        showChainSegmentScopeMenu(*this, state_, layout_.chainSegments[part.index], at);
        break;
    case GlazingBarCanvasPart::Kind::dimension:
        showMeasurementMenu(*this, state_, dimensions_[part.index].measurement.id, at);
        break;
    // A mark of another position can take the focus but has no menu.
    case GlazingBarCanvasPart::Kind::referenceMark:
        break;
    }
}

// Keyboard

void GlazingBarEditorCanvas::focusInEvent(QFocusEvent* event)
{
    QWidget::focusInEvent(event);
    // Only a focus that shows its ring picks a first part, so a mouse click doesn't mark one. A
    // key that still names a part is kept.
    if (showsFocusRing(*this) && !partWithKey(focusedKey_) && !parts_.isEmpty())
        focusedKey_ = parts_.first().key;
    update();
}

void GlazingBarEditorCanvas::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Up:
    case Qt::Key_Down:
        return walk(Qt::Key(event->key()));
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        return pressFocused();
    default:
        // Keys that aren't used here must reach QWidget, which leaves them to the parent.
        QWidget::keyPressEvent(event);
    }
}

// The measure tool goes from place to place and takes their middles; else the keys go from part to part.
void GlazingBarEditorCanvas::walk(Qt::Key arrow)
{
    QList<QRectF> places;
    if (!isMeasuring()) {
        for (const GlazingBarCanvasPart& part : std::as_const(parts_))
            places.append(part.place);
        const GlazingBarCanvasPart* from = partWithKey(focusedKey_);
        // Without a focused part the walk starts at the first one. The check below also covers an
        // empty list, where 0 is already past the end, and an arrow with nothing in its direction.
        const qsizetype next = from ? stepByArrow(places, from->place, arrow) : 0;
        if (next < 0 || next >= parts_.size())
            return;
        focusedKey_ = parts_[next].key;
        setSpokenPlace(*this, spokenName(parts_[next], layout_, dimensions_));
        return update();
    }
    // Grows in step with places, so the index that stepByArrow returns fits both lists.
    QList<const GlazingBarSnapCandidate*> offered;
    for (const GlazingBarSnapCandidate& candidate : std::as_const(candidates_))
        if (isOffered(candidate, firstPoint(), state_.view().measuring.snap)) {
            offered.append(&candidate);
            places.append(QRectF(layout_.mmToCanvas(candidate.placeMm).center(), QSizeF()));
        }
    // The walk goes on from the marked point, also when the mouse set it, and starts from the
    // middle of the canvas when there is none.
    const QPointF from = measureHover_ ? layout_.mmToCanvas(measureHover_->pointMm) : QRectF(rect()).center();
    const qsizetype next = stepByArrow(places, QRectF(from, QSizeF()), arrow);
    if (next < 0)
        return;
    // Sets measureHover_, which the next line reads and which pressFocused later takes as the
    // point.
    setMeasureHover(projectOnSnapCandidate(offered[next]->placeMm.center(), *offered[next]));
    setSpokenPlace(*this, measureHover_->candidate.label);
}

void GlazingBarEditorCanvas::pressFocused()
{
    if (isMeasuring()) {
        // With nothing marked the place doesn't matter: placeMeasurePoint only shows its notice
        // then.
        const QPointF at = measureHover_ ? layout_.mmToCanvas(measureHover_->pointMm) : QPointF();
        placeMeasurePoint(*this, state_, measureHover_, at.toPoint());
        return;
    }
    const GlazingBarCanvasPart* part = partWithKey(focusedKey_);
    if (!part)
        return;
    if (part->kind == GlazingBarCanvasPart::Kind::cell || part->kind == GlazingBarCanvasPart::Kind::chain)
        return pressChip(*part);
    if (part->kind == GlazingBarCanvasPart::Kind::dimension) {
        editMeasurementValue(*this, state_, dimensions_[part->index].measurement.id);
        return;
    }
    // Measuring was handled above, so a prompt here is from something else that awaits a press.
    // The middle of the part stands in for the pressed point, and alignBars gets it as it would
    // from a tap.
    if (!state_.measureToolPrompt().isEmpty())
        return alignBars(state_, layout_, part->place.center());
    openMenuOf(*part, part->place.center().toPoint());
}
