#pragma once

#include "constructor/canvas/canvas_view.h"
#include "editing/edited_position.h"

#include <QSet>

#include <variant>

// What the pointer is doing on the canvas, and what is selected there. One thing at a time: a drag, a mullion to align
// with, a size that is being typed.
class CanvasState : public State {
    Q_OBJECT

public:
    explicit CanvasState(EditedPosition& position, QObject* parent = nullptr);

    struct Idle { };
    struct Dragging {
        CanvasHit grabbed;
        double offsetMm = 0; // from the pointer to the line's middle: it does not jump when it is grabbed
    };
    using Doing = std::variant<Idle, Dragging>;

    const PositionFacts& facts() const { return position_.facts(); }
    const Doing& doing() const { return doing_; }
    const QSet<DivisionKey>& selection() const { return selection_; }

    void startDrag(const CanvasView& view, QPointF point); // nothing when there is no line
    void dragTo(const CanvasView& view, QPointF point);
    void endDrag();

private:
    EditedPosition& position_;
    Doing doing_;
    QSet<DivisionKey> selection_;
};

Qt::CursorShape cursorOver(const QList<CanvasHit>& hits); // what a press would do
