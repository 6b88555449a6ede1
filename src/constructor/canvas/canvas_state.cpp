#include "constructor/canvas/canvas_state.h"

#include "construction/edits/divisions.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

double alongMm(const CanvasView& view, const CanvasHit& line, QPointF point)
{
    const QPointF place = point - view.layout.origin;
    return (line.direction == SplitDirection::vertical ? place.x() : place.y()) / view.layout.scale();
}

QString dragLabel(const DivisionKey& division)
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

} // namespace

CanvasState::CanvasState(EditedPosition& position, QObject* parent) : State(parent), position_(position) { }

void CanvasState::startDrag(const CanvasView& view, QPointF point)
{
    const std::optional<CanvasHit> line = firstHit(hitsAt(view, point), CanvasHitKind::division);
    const auto place = line ? placeOf(facts().construction(), line->division) : std::nullopt;
    if (!place)
        return;
    doing_ = Dragging{*line, place->positionMm() - alongMm(view, *line, point)};
    touch();
}

void CanvasState::dragTo(const CanvasView& view, QPointF point)
{
    const auto* drag = std::get_if<Dragging>(&doing_);
    if (!drag)
        return;
    const DivisionKey division = drag->grabbed.division;
    const double at = alongMm(view, drag->grabbed, point) + drag->offsetMm;
    position_.store().editFurther(dragLabel(division), [&](const Construction& window) {
        const auto place = placeOf(window, division);
        const double start = place ? place->start() : 0;
        return moveDivision(window, division, start + std::round((at - start) / 10) * 10); // from its section's edge
    });
}

void CanvasState::endDrag()
{
    if (std::holds_alternative<Idle>(doing_))
        return;
    doing_ = Idle();
    position_.store().endStep();
    touch();
}

Qt::CursorShape cursorOver(const QList<CanvasHit>& hits)
{
    if (const auto line = firstHit(hits, CanvasHitKind::division))
        return line->direction == SplitDirection::vertical ? Qt::SplitHCursor : Qt::SplitVCursor;
    return Qt::ArrowCursor;
}
