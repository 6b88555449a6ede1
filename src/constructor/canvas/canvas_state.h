#pragma once

#include "constructor/canvas/canvas_view.h"
#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

#include <QSet>

#include <variant>

// What the pointer and the keyboard are doing on the canvas, and what is selected there. One thing at a time: a line is
// held, another one is looked for to align with, or a size is typed.
class CanvasState : public State {
    Q_OBJECT

public:
    CanvasState(EditedPosition& position, Notices& notices, QObject* parent = nullptr);

    struct Idle { };
    struct Holding { // pressed, but not moved yet: a click on a line changes nothing
        CanvasHit target;
        QPointF from;
    };
    struct Dragging {
        CanvasHit line;
        double offsetMm = 0; // from the pointer to the line's middle: it does not jump when it is grabbed
        double startMm = 0; // of what it divides: from there it moves in whole centimetres
        Construction before;
    };
    struct PickingLine { // the next mullion that is pressed says where this one goes
        DivisionKey moved;
    };
    struct TypingSize {
        CanvasHit size;
        int shownMm = 0;
        QString text = {}; // as it was typed
        QString error = {};
    };
    using Doing = std::variant<Idle, Holding, Dragging, PickingLine, TypingSize>;

    const PositionFacts& facts() const { return position_.facts(); }
    const Doing& doing() const { return doing_; }
    template <typename What> const What* doing() const { return std::get_if<What>(&doing_); }
    const QSet<DivisionKey>& selection() const { return selection_; }
    const std::optional<CanvasHit>& hovered() const { return hovered_; } // what a click would act on
    const std::optional<CanvasHit>& focused() const { return focused_; } // by the keyboard
    const std::optional<CanvasHit>& asked() const { return asked_; } // whose menu or dialog is open
    HandleDimensionBase handleDimensionBase() const { return handleDimensionBase_; }

    // `isSelecting`: with Ctrl, a press selects lines instead of moving them.
    void hover(const CanvasView& view, QPointF point, bool isSelecting);
    void leave();
    void press(const CanvasView& view, QPointF point, bool isSelecting);
    void moveTo(const CanvasView& view, QPointF point); // while the button is down
    void release();
    Qt::CursorShape cursor(bool isSelecting) const; // says what a press would do

    bool toggleDivisionSelection(const CanvasView& view, QPointF point); // false: there is no line to select
    void select(const QSet<DivisionKey>& divisions);
    void deleteSelectedDivisions();
    void startMullionAlignPick(const DivisionKey& mullion);

    void openSizeEditor(const CanvasHit& size);
    void typeSize(const QString& text);
    bool hasTypedSize() const; // another one than is drawn, and not taken yet
    enum class Taken { asTyped, nearest, refused }; // refused: the editor stays open and says why
    Taken takeTypedSize();
    void cancelSizeEditor();

    void stopEditing(); // a step of the history was taken under the pointer's hands
    bool cancel(); // one step back: of a drag, a pick or the selection; false when there was none
    void walk(const CanvasView& view, Qt::Key arrow);
    void focus(const std::optional<CanvasHit>& hit);
    void ask(const std::optional<CanvasHit>& hit);
    void setHandleDimensionBase(HandleDimensionBase base);

    void follow(const CanvasView& view); // the construction has changed: what is gone is neither selected nor focused

private:
    const NonstandardProductionRules& rules() const;
    void pick(const CanvasView& view, QPointF point);
    void startDrag(const CanvasView& view, const Holding& held);
    void dragTo(const CanvasView& view, QPointF point);
    void activate(const CanvasHit& hit);
    void setDoing(Doing doing);
    bool tellNearestSize(const CanvasHit& size, double typedMm); // false: it is the one that was typed

    EditedPosition& position_;
    Notices& notices_;
    Doing doing_;
    QSet<DivisionKey> selection_;
    std::optional<CanvasHit> hovered_, focused_, asked_;
    HandleDimensionBase handleDimensionBase_ = HandleDimensionBase::sashBottom;
    int moduleIndex_ = 0; // that all of this belongs to
};
