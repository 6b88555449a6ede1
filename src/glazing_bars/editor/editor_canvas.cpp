#include "glazing_bars/editor/editor_canvas.h"

#include "drawing/glazing_bars/decorative_bars.h"
#include "glazing_bars/editor/alignment.h"
#include "glazing_bars/editor/canvas_menus.h"
#include "glazing_bars/editor/dimension_edits.h"
#include "glazing_bars/editor/dimension_menus.h"
#include "glazing_bars/layout_colors.h"
#include "ui/element_key.h"
#include "ui/focus/arrow_step.h"
#include "ui/focus/tab_order.h"
#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <QApplication>
#include <QHelpEvent>
#include <QMouseEvent>
#include <QPaintEngine>
#include <QPainter>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int canvasRadius = 12;
static constexpr double labelReach = 6; // around the label of a dimension

GlazingBarEditorCanvas::GlazingBarEditorCanvas(GlazingBarPositionEditorState& state, QWidget* parent)
    : QWidget(parent), state_(state)
{
    setElementKey(this, u"spross-position-editor-canvas"_s);
    setAccessibleName(u"Чертёж"_s);
    setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
    connect(&state_, &State::changed, this, &GlazingBarEditorCanvas::renew);
}

// The line of a caught place, its point and the label beside that.
static QRegion regionOf(const GlazingBarSnapMark& mark)
{
    constexpr QRectF pointAndLabel(-12, -32, 270, 44);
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

void GlazingBarEditorCanvas::paintAnew(const QRegion& region)
{
    stale_ += region;
    update(region);
}

void GlazingBarEditorCanvas::setMeasureHover(std::optional<GlazingBarSnapHit> hit)
{
    for (const auto* one : {&measureHover_, &hit})
        if (*one)
            update(regionOf(snapMarkOf(**one, layout_)));
    measureHover_ = std::move(hit);
}

void GlazingBarEditorCanvas::setHoveredChip(const QRectF& place)
{
    paintAnew(hoveredChip_.toAlignedRect());
    paintAnew(place.toAlignedRect());
    hoveredChip_ = place;
}

void GlazingBarEditorCanvas::renew()
{
    const QRegion before = dimensionRegion();
    layout_ = layoutGlazingBarCanvas(
        state_.scene(), state_.document(), state_.view(), state_.selectedReferenceFrame(), size());
    candidates_ = glazingBarSnapCandidates(state_.scene(), state_.document());
    dimensions_ = visibleMeasurementDrawings(state_.document(), state_.view(), candidates_, layout_);
    listParts();
    if (!isMeasuring())
        measureHover_.reset();
    if (!chipAt(hoveredChip_.center()))
        hoveredChip_ = {};
    if (press_ && press_->isDrag && std::exchange(press_->isMarked, true))
        paintAnew(before + dimensionRegion());
    else
        paintAnew(rect());
}

void GlazingBarEditorCanvas::listParts()
{
    using enum Part::Kind;
    const auto barKey = [](const GlazingBarAxisBox& bar) {
        const QString orientation = bar.orientation == SplitDirection::vertical ? u"vertical"_s : u"horizontal"_s;
        return QStringList{bar.pane.itemId, bar.pane.paneKey, orientation, bar.barId}.join(u'-');
    };
    const auto around = [](const QLineF& line, double margin) {
        return QRectF(line.p1(), line.p2()).normalized().adjusted(-margin, -margin, margin, margin);
    };
    parts_ = {};
    const auto add = [this](Part::Kind kind, qsizetype index, const QString& key, const QRectF& place) {
        parts_.append({kind, index, key, place});
    };
    for (qsizetype i = 0; i < layout_.paneBoxes.size(); ++i) {
        const GlazingBarPaneBox& pane = layout_.paneBoxes[i];
        add(Part::Kind::pane, i, u"spross-position-editor-pane-"_s + pane.pane.itemId + u'-' + pane.pane.paneKey,
            pane.lightRect);
    }
    for (qsizetype i = 0; i < layout_.axisBoxes.size(); ++i)
        add(bar, i, u"spross-position-editor-axis-"_s + barKey(layout_.axisBoxes[i]),
            around(layout_.axisBoxes[i].line, 8));
    for (qsizetype i = 0; i < layout_.referenceMarks.size(); ++i)
        add(referenceMark, i, u"spross-position-reference-axis-"_s + layout_.referenceMarks[i].key,
            around(layout_.referenceMarks[i].line, 10));
    for (qsizetype i = 0; i < dimensions_.size(); ++i)
        add(dimension, i, u"spross-user-measurement-"_s + dimensions_[i].measurement.id, dimensions_[i].labelRect);
    for (qsizetype i = 0; i < layout_.cellDimensions.size(); ++i)
        add(cell, i, u"spross-position-cell-dimension-"_s + layout_.cellDimensions[i].key,
            layout_.cellDimensions[i].chipRect);
    for (qsizetype i = 0; i < layout_.chainSegments.size(); ++i)
        add(chain, i,
            u"spross-position-axis-dimension-"_s + barKey(layout_.chainSegments[i].bar) + u'-'
                + layout_.chainSegments[i].key,
            layout_.chainSegments[i].chipRect);
}

const GlazingBarEditorCanvas::Part* GlazingBarEditorCanvas::partWithKey(const QString& key) const
{
    const auto found = std::ranges::find(parts_, key, &Part::key);
    return found == parts_.end() ? nullptr : &*found;
}

PaintedPart GlazingBarEditorCanvas::findPart(const QString& key)
{
    const Part* part = partWithKey(key);
    return part ? PaintedPart{this, part->place.toAlignedRect()} : PaintedPart{};
}

// While a press is awaited the sizes inside of the panes leave it to what lies under them.
const GlazingBarEditorCanvas::Part* GlazingBarEditorCanvas::chipAt(QPointF point) const
{
    const bool isPressAwaited = !state_.measureToolPrompt().isEmpty();
    for (auto part = parts_.rbegin(); part != parts_.rend(); ++part) {
        const bool isChip = part->kind == Part::Kind::chain || (part->kind == Part::Kind::cell && !isPressAwaited);
        if (isChip && part->place.contains(point))
            return &*part;
    }
    return nullptr;
}

QString GlazingBarEditorCanvas::hintAt(const Part& chip) const
{
    return chip.kind == Part::Kind::chain ? u"Нажмите, чтобы изменить размер"_s
                                          : u"Нажмите, чтобы изменить размер ячейки"_s;
}

QString GlazingBarEditorCanvas::spokenName(const Part& part) const
{
    switch (part.kind) {
    case Part::Kind::pane:
        return u"Стеклопакет %1"_s.arg(part.index + 1);
    case Part::Kind::bar:
        return layout_.axisBoxes[part.index].orientation == SplitDirection::vertical ? u"Вертикальный шпрос"_s
                                                                                     : u"Горизонтальный шпрос"_s;
    case Part::Kind::referenceMark:
        return u"Ось другой позиции"_s;
    case Part::Kind::cell:
        return u"Размер ячейки %1 мм"_s.arg(formatWholeMm(layout_.cellDimensions[part.index].sizeMm));
    case Part::Kind::chain:
        return u"Размер %1 мм"_s.arg(formatWholeMm(layout_.chainSegments[part.index].lengthMm));
    case Part::Kind::dimension:
        return u"Пользовательский размер "_s + dimensions_[part.index].label;
    }
    return {};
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
        if (const Part* chip = chipAt(at))
            showHint(this, chip->place.toAlignedRect(), hintAt(*chip));
        return true;
    }
    default:
        break;
    }
    return QWidget::event(event);
}

void GlazingBarEditorCanvas::resizeEvent(QResizeEvent* /*event*/)
{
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
    measureHover_ = bestSnapHit(
        firstPoint(), layout_.canvasToMm(point), snapReach / layout_.scale, state_.view().measuring.snap, candidates_);
    update();
}

void GlazingBarEditorCanvas::clearMeasureHover()
{
    setMeasureHover({});
}

void GlazingBarEditorCanvas::hover(QPointF point)
{
    const Part* chip = chipAt(point);
    const QRectF place = chip ? chip->place : QRectF();
    if (hoveredChip_ != place)
        setHoveredChip(place);
    const bool isLabel = !isMeasuring() && measurementLabelAt(point, dimensions_, labelReach);
    setCursor(chip || isLabel ? Qt::PointingHandCursor : isMeasuring() ? Qt::CrossCursor : Qt::ArrowCursor);
    if (isMeasuring())
        updateMeasureHover(point);
}

void GlazingBarEditorCanvas::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    press_ = Press{event->position()};
    if (!isMeasuring() && !chipAt(event->position()))
        startDimensionLineDrag(event->position());
}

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
        press_.reset(); // the button went up somewhere else
    if (!press_ || press_->measurementId.isEmpty())
        return hover(event->position());
    const QPointF travel = event->position() - press_->point;
    if (!press_->isDrag && travel.manhattanLength() < QApplication::startDragDistance())
        return;
    press_->isDrag = true;
    setCursor(Qt::ClosedHandCursor);
    updateDimensionLineDrag(event->position());
}

void GlazingBarEditorCanvas::updateDimensionLineDrag(QPointF point)
{
    const GlazingBarMeasurement* dragged = measurementWithId(state_.document(), press_->measurementId);
    if (!dragged)
        return;
    const QPointF travel = point - press_->point;
    const bool isLevel = dragged->orientation == SprossMeasurementOrientation::horizontal;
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
    const Press ended = *std::exchange(press_, std::nullopt);
    if (!ended.isDrag)
        return handleCanvasTap(event->position());
    state_.endStep();
    hover(event->position());
}

void GlazingBarEditorCanvas::handleCanvasTap(QPointF point)
{
    if (const Part* chip = chipAt(point))
        return pressChip(*chip);
    if (isMeasuring()) {
        updateMeasureHover(point); // what is marked is what is taken
        placeMeasurePoint(*this, state_, measureHover_, point.toPoint());
        return;
    }
    if (const GlazingBarMeasurementDrawing* label = measurementLabelAt(point, dimensions_, labelReach)) {
        const QString id = label->measurement.id;
        state_.select({.measurementId = id});
        editMeasurementValue(*this, state_, id);
        return;
    }
    alignBars(state_, layout_, point);
}

void GlazingBarEditorCanvas::pressChip(const Part& chip)
{
    if (chip.kind == Part::Kind::chain)
        editChainSegmentSize(*this, state_, layout_.chainSegments[chip.index], Scope::wholeLinkedLine);
    else
        editCellSize(*this, state_, layout_.cellDimensions[chip.index], Scope::wholeLinkedLine);
}

void GlazingBarEditorCanvas::contextMenuEvent(QContextMenuEvent* event)
{
    press_.reset();
    if (event->reason() != QContextMenuEvent::Keyboard)
        return handleCanvasSecondaryTap(event->pos());
    if (const Part* part = partWithKey(focusedKey_); part && !isMeasuring())
        openMenuOf(*part, part->place.center().toPoint());
}

void GlazingBarEditorCanvas::handleCanvasSecondaryTap(QPointF point)
{
    using enum Part::Kind;
    const auto partOf = [this](Part::Kind kind, qsizetype index) {
        return std::ranges::find_if(parts_, [=](const Part& part) { return part.kind == kind && part.index == index; });
    };
    const QPoint at = point.toPoint();
    if (const Part* chip = chipAt(point))
        return openMenuOf(*chip, at);
    if (const GlazingBarMeasurementDrawing* label = measurementLabelAt(point, dimensions_, labelReach))
        return openMenuOf(*partOf(dimension, label - dimensions_.constData()), at);
    if (const GlazingBarAxisBox* box = nearestAxisBox(layout_, point))
        return openMenuOf(*partOf(bar, box - layout_.axisBoxes.constData()), at);
    if (const GlazingBarPaneBox* box = paneAtPoint(layout_, point))
        showPaneMenu(*this, state_, box->pane, layout_.canvasToMm(point), at);
}

void GlazingBarEditorCanvas::openMenuOf(const Part& part, QPoint at)
{
    switch (part.kind) {
    case Part::Kind::pane:
        showPaneMenu(*this, state_, layout_.paneBoxes[part.index].pane, layout_.canvasToMm(part.place.center()), at);
        break;
    case Part::Kind::bar:
        showBarMenu(*this, state_, layout_.axisBoxes[part.index].barId, at);
        break;
    case Part::Kind::cell:
        showCellScopeMenu(*this, state_, layout_.cellDimensions[part.index], at);
        break;
    case Part::Kind::chain:
        showChainSegmentScopeMenu(*this, state_, layout_.chainSegments[part.index], at);
        break;
    case Part::Kind::dimension:
        showMeasurementMenu(*this, state_, dimensions_[part.index].measurement.id, at);
        break;
    case Part::Kind::referenceMark:
        break;
    }
}

// Keyboard

void GlazingBarEditorCanvas::focusInEvent(QFocusEvent* event)
{
    QWidget::focusInEvent(event);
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
        QWidget::keyPressEvent(event);
    }
}

// The measure tool goes from place to place and takes their middles; else the keys go from part to part.
void GlazingBarEditorCanvas::walk(Qt::Key arrow)
{
    QList<QRectF> places;
    if (!isMeasuring()) {
        for (const Part& part : std::as_const(parts_))
            places.append(part.place);
        const Part* from = partWithKey(focusedKey_);
        const qsizetype next = from ? stepByArrow(places, from->place, arrow) : 0;
        if (next < 0 || next >= parts_.size())
            return;
        focusedKey_ = parts_[next].key;
        setAccessibleName(spokenName(parts_[next]));
        return update();
    }
    QList<const GlazingBarSnapCandidate*> offered;
    for (const GlazingBarSnapCandidate& candidate : std::as_const(candidates_))
        if (isOffered(candidate, firstPoint(), state_.view().measuring.snap)) {
            offered.append(&candidate);
            places.append(QRectF(layout_.mmToCanvas(candidate.placeMm).center(), QSizeF()));
        }
    const QPointF from = measureHover_ ? layout_.mmToCanvas(measureHover_->pointMm) : QRectF(rect()).center();
    const qsizetype next = stepByArrow(places, QRectF(from, QSizeF()), arrow);
    if (next < 0)
        return;
    setMeasureHover(projectOnSnapCandidate(offered[next]->placeMm.center(), *offered[next]));
    setAccessibleName(measureHover_->candidate.label);
}

void GlazingBarEditorCanvas::pressFocused()
{
    if (isMeasuring()) {
        const QPointF at = measureHover_ ? layout_.mmToCanvas(measureHover_->pointMm) : QPointF();
        placeMeasurePoint(*this, state_, measureHover_, at.toPoint());
        return;
    }
    const Part* part = partWithKey(focusedKey_);
    if (!part)
        return;
    if (part->kind == Part::Kind::cell || part->kind == Part::Kind::chain)
        return pressChip(*part);
    if (part->kind == Part::Kind::dimension) {
        editMeasurementValue(*this, state_, dimensions_[part->index].measurement.id);
        return;
    }
    if (!state_.measureToolPrompt().isEmpty())
        return alignBars(state_, layout_, part->place.center());
    openMenuOf(*part, part->place.center().toPoint());
}

// Painting

// Of the canvas's size; one that is there already is painted over.
static bool providePicture(QPixmap& picture, QSize size, qreal density)
{
    if (picture.size() == size * density && picture.devicePixelRatio() == density)
        return false;
    picture = QPixmap(size * density);
    picture.setDevicePixelRatio(density);
    return true;
}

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
    modules_.fill(colors.surface);
    QPainter painter(&modules_);
    drawBox(painter, rect(), canvasRadius, colors.page, colors.outline);
    for (const GlazingBarEditorModule& module : state_.scene().modules) {
        Construction construction = module.construction;
        construction.decorativeBars =
            withBarAxes(construction.decorativeBars, module.itemId, drawnAxes_, state_.scene().bar.widthMm);
        painter.save();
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
    const QRect changed = std::exchange(stale_, {}).boundingRect(); // a single box is clipped several times as fast
    QPainter painter(&resting_);
    painter.setClipRect(changed);
    painter.drawPixmap(0, 0, modules_);
    painter.setClipRect(changed & rect().adjusted(1, 1, -1, -1));
    painter.setRenderHint(QPainter::Antialiasing);
    paintLines(painter);
    paintChips(painter, changed);
}

void GlazingBarEditorCanvas::paintLines(QPainter& painter)
{
    const UiColors& colors = colorsOf(this);
    const GlazingBarPositionEditorState::Selection& selection = state_.selection();
    GlazingBarCanvasOverlayPainter overlay{.accentColor = colors.accent};
    for (const GlazingBarPaneBox& pane : std::as_const(layout_.paneBoxes))
        if (selection.pane == pane.pane) {
            overlay.panes.append({pane.pane.itemId, pane.pane.paneKey, pane.lightRect});
            overlay.highlightedPanes.insert(joinWithNul(pane.pane.itemId, pane.pane.paneKey));
        }
    for (const GlazingBarAxisBox& bar : std::as_const(layout_.axisBoxes))
        if (selection.barId == bar.barId) {
            overlay.axes.append({bar.barId, bar.line});
            overlay.highlightedAxes.insert(bar.barId);
        }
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
        .pinnedColor = colors.accent,
        .temporaryColor = colors.secondaryText,
        .labelFillColor = colors.surface,
        .labelTextColor = colors.text}
        .paint(painter);
}

void GlazingBarEditorCanvas::paintChips(QPainter& painter, const QRectF& exposed)
{
    GlazingBarSizeChipPainter chips{.accentColor = colorsOf(this).accent, .hovered = hoveredChip_};
    for (const GlazingBarCellDimension& cell : std::as_const(layout_.cellDimensions))
        if (cell.chipRect.intersects(exposed))
            chips.cells.append({cell.chipRect, formatWholeMm(cell.sizeMm), cell.edge != BarEdge::left});
    for (const GlazingBarChainSegment& segment : std::as_const(layout_.chainSegments))
        if (segment.chipRect.intersects(exposed))
            chips.chains.append({segment.chipRect, formatWholeMm(segment.lengthMm) + u" мм"_s,
                segment.bar.orientation == SplitDirection::horizontal});
    chips.paint(painter);
}

void GlazingBarEditorCanvas::paintMeasurePoints(QPainter& painter)
{
    GlazingBarMeasurePainter points;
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
    paintResting(painter.paintEngine()->paintDevice()->devicePixelRatio()); // of the screen, or of a picture
    const QRect exposed = event->rect();
    painter.setClipRect(exposed);
    painter.drawPixmap(0, 0, resting_);
    painter.setRenderHint(QPainter::Antialiasing);
    paintMeasurePoints(painter);
    const Part* focused = partWithKey(focusedKey_);
    if (focused && !isMeasuring() && hasFocus() && showsFocusRing(*this))
        drawFocusRing(painter, focused->place.adjusted(-2, -2, 2, 2), 4, colorsOf(this));
}
