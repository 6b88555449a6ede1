#include "constructor/canvas/canvas_state.h"

#include "construction/edits/divisions.h"
#include "constructor/canvas/canvas_targets.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

// Canvas units. A hand that clicks is not quite still, but 20 mm of a large window are no longer than this.
static constexpr double leastDrag = 5;

static double alongMm(const CanvasView& view, const CanvasHit& line, QPointF point)
{
    const QPointF mm = view.layout.mmAt(point);
    return line.direction == SplitDirection::vertical ? mm.x() : mm.y();
}

static QString dragLabel(const DivisionKey& division)
{
    switch (division.kind) {
    case DivisionKind::mullion:
        return u"Перемещение импоста"_s;
    case DivisionKind::impost:
        return division.nodeId.isEmpty() ? u"Перемещение импоста в створке штульпа"_s
                                         : u"Перемещение импоста в створке"_s;
    case DivisionKind::meetingLine:
        return u"Перемещение штульпа"_s;
    }
    return {};
}

static bool isSame(const std::optional<CanvasHit>& one, const std::optional<CanvasHit>& other)
{
    return one.has_value() == other.has_value()
        && (!one || (one->kind == other->kind && one->rect == other->rect && one->division == other->division));
}

CanvasState::CanvasState(EditedPosition& position, Notices& notices, QObject* parent)
    : State(parent), position_(position), notices_(notices)
{
}

const NonstandardProductionRules& CanvasState::rules() const
{
    return facts().production.rules.shown().nonstandard;
}

void CanvasState::setDoing(Doing doing)
{
    doing_ = std::move(doing);
    touch();
}

void CanvasState::hover(const CanvasView& view, QPointF point, bool isSelecting)
{
    const QList<CanvasHit> hits = hitsAt(view, point);
    std::optional<CanvasHit> target = pressedAmong(hits);
    if (!view.isEditable && target && target->kind != CanvasHitKind::module
        && target->kind != CanvasHitKind::moduleCaption)
        target.reset();
    if (isSelecting || doing<PickingLine>())
        target = firstHit(hits, {CanvasHitKind::division});
    if (const auto* picking = doing<PickingLine>();
        picking && target && !canAlignMullions(facts().construction(), picking->moved, target->division))
        target.reset();
    if (!isSame(target, hovered_)) {
        hovered_ = target;
        touch();
    }
}

void CanvasState::leave()
{
    if (std::exchange(hovered_, std::nullopt))
        touch();
}

Qt::CursorShape CanvasState::cursor(bool isSelecting) const
{
    if (const auto* drag = doing<Dragging>())
        return drag->line.direction == SplitDirection::vertical ? Qt::SplitHCursor : Qt::SplitVCursor;
    if (!hovered_)
        return Qt::ArrowCursor;
    if (hovered_->kind == CanvasHitKind::dimension)
        return Qt::IBeamCursor;
    if (hovered_->kind != CanvasHitKind::division)
        return Qt::PointingHandCursor;
    if (isSelecting || doing<PickingLine>())
        return Qt::CrossCursor;
    return hovered_->direction == SplitDirection::vertical ? Qt::SplitHCursor : Qt::SplitVCursor;
}

void CanvasState::press(const CanvasView& view, QPointF point, bool isSelecting)
{
    focus(std::nullopt);
    if (doing<PickingLine>())
        return pick(view, point);
    if (takeTypedSize() == Taken::refused) // beside the drawing, too: many end their typing there, only Escape drops it
        return;
    if (isSelecting && view.isEditable) {
        toggleDivisionSelection(view, point);
        return;
    }
    select({});
    hover(view, point, false);
    if (hovered_)
        setDoing(Holding{*hovered_, point});
}

void CanvasState::moveTo(const CanvasView& view, QPointF point)
{
    const auto* held = doing<Holding>();
    if (held && held->target.kind == CanvasHitKind::division && QLineF(held->from, point).length() >= leastDrag)
        startDrag(view, Holding(*held));
    if (doing<Dragging>())
        dragTo(view, point);
}

void CanvasState::startDrag(const CanvasView& view, const Holding& held)
{
    const Construction& window = facts().construction();
    const auto place = placeOf(window, held.target.division);
    if (!place)
        return setDoing(Idle());
    hovered_.reset();
    const double offset = place->positionMm() - alongMm(view, held.target, held.from);
    setDoing(Dragging{held.target, offset, place->start(), window});
}

void CanvasState::dragTo(const CanvasView& view, QPointF point)
{
    const Dragging& drag = std::get<Dragging>(doing_);
    const DivisionKey division = drag.line.division;
    const double fromStart = alongMm(view, drag.line, point) + drag.offsetMm - drag.startMm;
    const double at = drag.startMm + std::round(fromStart / 10) * 10;
    position_.store().editFurther(
        dragLabel(division), [&](const Construction& window) { return moveDivision(window, division, at, rules()); });
}

void CanvasState::release()
{
    if (doing<Dragging>()) {
        setDoing(Idle());
        position_.store().endStep();
    } else if (const auto* held = doing<Holding>()) {
        const CanvasHit target = held->target;
        setDoing(Idle());
        activate(target);
    }
}

void CanvasState::activate(const CanvasHit& hit)
{
    if (hit.kind == CanvasHitKind::dimension)
        openSizeEditor(hit);
    else if (hit.kind == CanvasHitKind::module || hit.kind == CanvasHitKind::moduleCaption)
        position_.store().activate(int(hit.index));
}

bool CanvasState::toggleDivisionSelection(const CanvasView& view, QPointF point)
{
    const auto line = firstHit(hitsAt(view, point), {CanvasHitKind::division});
    if (!line || line->division.kind == DivisionKind::meetingLine)
        return false;
    QSet<DivisionKey> selection = selection_;
    if (!selection.remove(line->division)) {
        const auto fits = [&](const DivisionKey& other) {
            const auto place = placeOf(facts().construction(), other);
            return other.kind == line->division.kind && place && place->direction == line->direction;
        };
        if (!std::ranges::all_of(selection, fits))
            selection.clear();
        selection.insert(line->division);
    }
    select(selection);
    return true;
}

void CanvasState::select(const QSet<DivisionKey>& divisions)
{
    if (selection_ == divisions)
        return;
    selection_ = divisions;
    touch();
}

void CanvasState::deleteSelectedDivisions()
{
    QList<DivisionKey> divisions = selection_.values();
    if (divisions.isEmpty() && focused_ && focused_->kind == CanvasHitKind::division)
        divisions.append(focused_->division);
    if (divisions.isEmpty() || facts().host.isViewOnly)
        return;
    select({});
    position_.store().edit(deletionLabel(divisions.size()),
        [&](const Construction& window) { return deleteDivisions(window, divisions); });
}

void CanvasState::startMullionAlignPick(const DivisionKey& mullion)
{
    setDoing(PickingLine{mullion});
}

void CanvasState::pick(const CanvasView& view, QPointF point)
{
    const DivisionKey moved = std::get<PickingLine>(doing_).moved;
    const auto line = firstHit(hitsAt(view, point), {CanvasHitKind::division});
    if (line && line->division.kind == DivisionKind::mullion
        && !canAlignMullions(facts().construction(), moved, line->division))
        return; // a mullion, but none to align with: the next one may be
    setDoing(Idle());
    if (!line || line->division.kind != DivisionKind::mullion)
        return;
    position_.store().edit(u"Выравнивание импоста"_s,
        [&](const Construction& window) { return alignMullionTo(window, moved, line->division, rules()); });
}

void CanvasState::stopEditing()
{
    if (!doing<Idle>() && !doing<PickingLine>())
        setDoing(Idle());
}

bool CanvasState::cancel()
{
    if (const auto* drag = doing<Dragging>()) {
        const QString label = dragLabel(drag->line.division);
        const Construction before = drag->before;
        setDoing(Idle());
        position_.store().editFurther(label, [&](const Construction&) { return before; });
        position_.store().endStep(); // back where it was: no step
        return true;
    }
    const bool wasPicking = doing<PickingLine>();
    if (wasPicking)
        setDoing(Idle());
    const bool wasSelecting = !selection_.isEmpty();
    select({});
    return wasPicking || wasSelecting;
}

void CanvasState::walk(const CanvasView& view, Qt::Key arrow)
{
    const QList<CanvasHit> stops = keyboardStops(view);
    const auto next = focused_ ? nextStop(stops, focused_->rect, arrow)
        : stops.isEmpty()      ? std::nullopt
                               : std::optional(stops.first());
    if (next)
        focus(next);
}

void CanvasState::focus(const std::optional<CanvasHit>& hit)
{
    if (isSame(hit, focused_))
        return;
    focused_ = hit;
    touch();
}

void CanvasState::ask(const std::optional<CanvasHit>& hit)
{
    asked_ = hit;
    touch();
}

void CanvasState::setHandleDimensionBase(HandleDimensionBase base)
{
    handleDimensionBase_ = base;
    touch();
}

void CanvasState::follow(const CanvasView& view)
{
    const int module = facts().draft.activeModule().moduleIndex;
    if (std::exchange(moduleIndex_, module) != module || facts().host.isViewOnly) {
        selection_.clear();
        focused_.reset();
        doing_ = Idle();
    }
    selection_.removeIf([&](const DivisionKey& line) { return !placeOf(facts().construction(), line); });
    if (focused_)
        focused_ = heirOf(view, *focused_);
    if (hovered_)
        hovered_ = foundAgain(view, *hovered_);
    if (asked_) // its menu or dialog is open, and moves it
        asked_ = foundAgain(view, *asked_).value_or(*asked_);
    if (auto* held = std::get_if<Holding>(&doing_); held && held->target.kind == CanvasHitKind::dimension)
        held->target = foundAgain(view, held->target).value_or(held->target); // the press took another size
    if (const auto* picking = doing<PickingLine>(); picking
        && (!placeOf(facts().construction(), picking->moved)
            || !hasMullionToAlignWith(facts().construction(), picking->moved)))
        doing_ = Idle(); // an undo took it, or the last one that it could follow
    if (auto* typing = std::get_if<TypingSize>(&doing_)) {
        if (const auto size = foundAgain(view, typing->size))
            typing->size = *size;
        else
            doing_ = Idle();
    }
    touch();
}
