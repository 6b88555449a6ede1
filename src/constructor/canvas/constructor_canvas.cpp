/*
 * Shows the edited position and turns mouse, touch and keyboard input into calls on the canvas
 * state. A change of the position makes the view anew and repaints the whole widget, while a
 * change of the state goes through `refresh`, which needs a new view only when the base of the
 * handle dimension differs. The size fields follow the state too: they are opened, placed and
 * hidden from what it says is being typed. Painting draws the kept picture where it can, then the
 * highlights, then the flash.
 */
#include "constructor/canvas/constructor_canvas.h"

#include "constructor/canvas/canvas_highlights.h"
#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/size_editor.h"
#include "specification/constructor_colors.h"
#include "ui/display/spoken_label.h"
#include "ui/focus/tab_order.h"
#include "ui/pages/shortcut.h"

#include <QApplication>
#include <QMouseEvent>
#include <QPaintEngine>
#include <QPainter>
#include <QPointer>
#include <QWindow>

using namespace Qt::StringLiterals;

static bool isSelecting()
{
    // Asks for the keys held at this moment, for callers that have no input event at hand. On
    // macOS Qt reports Command as Control and Control as Meta; either one counts.
    return QGuiApplication::queryKeyboardModifiers() & (Qt::ControlModifier | Qt::MetaModifier);
}

static bool isSelecting(const QInputEvent& event)
{
    return event.modifiers() & (Qt::ControlModifier | Qt::MetaModifier);
}

ConstructorCanvas::ConstructorCanvas(EditedPosition& position, Notices& notices, QWidget* parent)
    : QWidget(parent), position_(position), notices_(notices), state_(position, notices),
      sizeBox_(new InlineSizeEditorBox(this)), sizeBar_(new InlineSizeEditorBar(this))
{
    setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
    // Qt does not clear the widget before a paint event, so each one has to cover the whole area.
    // The base colour under the drawing does that.
    setAttribute(Qt::WA_OpaquePaintEvent);
    setAccessibleName(u"Чертёж"_s);
    connect(&position_, &State::changed, this, &ConstructorCanvas::renewView);
    connect(&state_, &State::changed, this, &ConstructorCanvas::refresh);
    connect(&position_.store(), &ConstructorStore::stepTaken, this, [this] {
        state_.stopEditing();
        flash();
    });
    for (InlineSizeEditor* editor : std::initializer_list<InlineSizeEditor*>{sizeBox_, sizeBar_}) {
        connect(editor, &InlineSizeEditor::typed, &state_, &CanvasState::typeSize);
        connect(editor, &InlineSizeEditor::submitted, this, [this] {
            // When the nearest possible size was taken instead of the typed one, `takeTypedSize`
            // answers false once within this time, so that the member can notice the other number.
            constexpr auto timeToSeeIt = std::chrono::milliseconds(1500);
            if (state_.takeTypedSize() == CanvasState::Taken::nearest)
                unseenSize_.setRemainingTime(timeToSeeIt);
        });
        connect(editor, &InlineSizeEditor::submittedWithTab, this, &ConstructorCanvas::typeNextSize);
        connect(editor, &InlineSizeEditor::cancelled, &state_, &CanvasState::cancelSizeEditor);
    }
    // The position may call this after the canvas is gone. The pointer is null then, and nothing
    // typed stands in the way.
    position_.takeTyped = [canvas = QPointer(this)] { return !canvas || canvas->takeTypedSize(); };
    addPageShortcut(
        this, QKeySequence(Qt::Key_Escape),
        [this] { state_.doing<CanvasState::TypingSize>() ? state_.cancelSizeEditor() : void(state_.cancel()); }, false);
    for (const Qt::Key key : {Qt::Key_Delete, Qt::Key_Backspace})
        addPageShortcut(
            this, QKeySequence(key), [this] { state_.deleteSelectedDivisions(); }, false);
}

void ConstructorCanvas::setCompact(bool isCompact)
{
    isCompact_ = isCompact;
    refresh();
}

void ConstructorCanvas::fit(QSize viewport)
{
    if (viewport == viewport_)
        return;
    viewport_ = viewport;
    renewView();
}

void ConstructorCanvas::renewView()
{
    // Until `fit` has given a viewport, the widget's own size is the room for the drawing.
    view_ = canvasView(position_.facts(), viewport_.isEmpty() ? size() : viewport_,
        {constructorPaletteOf(this).drawingColors(), state_.handleDimensionBase()});
    isPictureStale_ = true;
    if (!viewport_.isEmpty())
        resize(view_.size.toSize());
    state_.follow(view_);
    // The drawing may have moved under a pointer that stands still, so what it hovers is worked
    // out again.
    followPointer();
    update();
    const int module = view_.assembly ? position_.facts().draft.activeModule().moduleIndex : 0;
    // The new number is stored before the signal goes out, so a listener that causes another
    // renewal gets no second signal. Going from module 2 to 3 emits once; renewals that stay on 3
    // emit nothing. Without an assembly the number is 0.
    if (std::exchange(shownModule_, module) != module)
        emit activeModuleChanged();
}

bool ConstructorCanvas::event(QEvent* event)
{
    // The colours are part of the view's drawing, so a repaint alone would keep the old ones.
    if (event->type() == QEvent::PaletteChange || event->type() == QEvent::ParentChange)
        renewView();
    // The keys are watched on the window, because the canvas itself gets them only while it has
    // the keyboard. This lasts as long as the pointer is inside.
    if (event->type() == QEvent::Enter && window()->windowHandle())
        window()->windowHandle()->installEventFilter(this);
    if (event->type() == QEvent::Leave) {
        if (window()->windowHandle())
            window()->windowHandle()->removeEventFilter(this);
        state_.leave();
    }
    return QWidget::event(event);
}

// Ctrl changes what a click would do, so the cursor answers at once, not with the next movement.
bool ConstructorCanvas::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::KeyPress || event->type() == QEvent::KeyRelease) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        if (key == Qt::Key_Control || key == Qt::Key_Meta)
            QTimer::singleShot(0, this, &ConstructorCanvas::followPointer);
    }
    return QWidget::eventFilter(watched, event);
}

void ConstructorCanvas::followPointer()
{
    // While a button is held, the press or drag decides what is marked, not hovering.
    if (!underMouse() || QGuiApplication::mouseButtons())
        return;
    state_.hover(view_, mapFromGlobal(QCursor::pos()), isSelecting());
    setCursor(state_.cursor(isSelecting()));
}

void ConstructorCanvas::resizeEvent(QResizeEvent* /*event*/)
{
    // Once there is a viewport, `renewView` itself resizes the widget, and renewing from here
    // would run it again.
    if (viewport_.isEmpty())
        renewView();
    refreshSizeEditor();
}

void ConstructorCanvas::refresh()
{
    // This base is kept in the state but drawn as part of the view, so the kept picture has to be
    // made anew.
    if (view_.drawing.handleDimensionBase != state_.handleDimensionBase())
        renewView();
    refreshSizeEditor();
    const bool isPicking = state_.doing<CanvasState::PickingLine>();
    // Runs on every change of the state; the exchange lets the notice appear only when picking
    // begins and go only when it ends.
    if (std::exchange(isPickTold_, isPicking) != isPicking) {
        if (isPicking)
            notices_.tell(u"Кликните по импосту, по которому нужно выровнять"_s,
                {.action = {u"Отмена"_s, [this] { state_.cancel(); }}, .duration = std::chrono::seconds(15)});
        else
            dismissTopToast(*this);
    }
    if (state_.focused())
        setSpokenPlace(*this, spokenName(view_, *state_.focused()));
    setCursor(state_.cursor(isSelecting()));
    const QRegion highlighted = highlightRegion(view_, state_);
    // The old region is repainted along with the new one. When a highlight moves from one pane to
    // another, the first has to be cleaned and the second marked.
    update(highlighted + std::exchange(highlighted_, highlighted));
}

InlineSizeEditor* ConstructorCanvas::sizeEditor() const
{
    return isCompact_ ? static_cast<InlineSizeEditor*>(sizeBar_) : sizeBox_;
}

bool ConstructorCanvas::takeTypedSize()
{
    // The press on "Save" has taken the keyboard from the field, and with it the size, before it asks here.
    if (!std::exchange(unseenSize_, QDeadlineTimer()).hasExpired())
        return false;
    const CanvasState::Taken taken = state_.takeTypedSize();
    if (taken == CanvasState::Taken::refused)
        sizeEditor()->setFocus(Qt::OtherFocusReason);
    return taken == CanvasState::Taken::asTyped;
}

void ConstructorCanvas::refreshSizeEditor()
{
    const auto* typing = state_.doing<CanvasState::TypingSize>();
    InlineSizeEditor* editor = sizeEditor();
    InlineSizeEditor* other = isCompact_ ? static_cast<InlineSizeEditor*>(sizeBox_) : sizeBar_;
    // The layout may have become compact, or ceased to be, while a size was being typed. The field
    // of the other layout must not stay open.
    other->hide();
    if (!typing) {
        // The canvas takes the keyboard before the field is hidden, otherwise Qt would pass it on
        // to some other widget. The field does not count this focus reason as leaving, so nothing
        // is submitted.
        if (editor->isAncestorOf(window()->focusWidget()))
            setFocus(Qt::OtherFocusReason);
        return editor->hide();
    }
    // Only a hidden editor is opened. This runs again while the member types, and opening would
    // put the old number back over the typed one.
    if (editor->isHidden())
        editor->open(typing->shownMm);
    editor->setError(typing->error);
    editor->placeAt(typing->size.rect.center().toPoint(), visibleRegion().boundingRect());
}

void ConstructorCanvas::typeNextSize(bool isBack)
{
    // Needs a size that is being typed. It is copied because taking the size may end that state,
    // and the search for the neighbour starts from it.
    const CanvasHit typed = state_.doing<CanvasState::TypingSize>()->size;
    if (state_.takeTypedSize() == CanvasState::Taken::refused)
        return;
    PositionFacts facts = position_.facts(); // the canvas follows in a moment, the next size must be the new one now
    facts.draft = position_.store().draft();
    setFocus(Qt::OtherFocusReason);
    // With the box hidden, `refreshSizeEditor` opens it again with the next number instead of
    // leaving the previous text in it.
    sizeBox_->hide();
    const auto next = neighbourSize(canvasView(facts, viewport_.isEmpty() ? size() : viewport_, {}), typed, isBack);
    if (!next)
        return;
    // Sent before the editor opens, because a listener may scroll and the editor is placed within
    // the part that is visible.
    emit reached(next->rect);
    state_.openSizeEditor(*next);
}

void ConstructorCanvas::flash()
{
    const auto show = [this](double opacity) {
        flashOpacity_ = opacity;
        update();
    };
    constexpr int frame = 16; // the drawing comes first: tinting all of it takes as long as painting it
    // Strong from 16 ms, weaker from 150 ms, gone at 350 ms. With the canvas as context, the
    // timers do nothing once it is destroyed.
    QTimer::singleShot(frame, this, [=] { show(0.25); });
    QTimer::singleShot(150, this, [=] { show(0.1); });
    QTimer::singleShot(350, this, [=] { show(0); });
}

// Of the canvas's size. One that is there already is painted over: fresh memory costs as much as the drawing.
static void provide(QPixmap& picture, QSize size, qreal density)
{
    // A canvas of 800 × 600 at a density of 1.5 needs 1200 × 900 pixels. A picture that fits is
    // returned with its old content, and a new one is uninitialised, so the caller has to fill all
    // of it.
    if (picture.size() == size * density && picture.devicePixelRatio() == density)
        return;
    picture = QPixmap(size * density);
    picture.setDevicePixelRatio(density);
}

void ConstructorCanvas::paintDrawing(QPainter& painter, qreal density)
{
    const ConstructorPalette palette = constructorPaletteOf(this);
    // In a drag the neighbours come from a kept picture that includes the background. The first
    // full painting outside of a drag drops it, so a later drag starts with a fresh one.
    if (view_.assembly && state_.doing<CanvasState::Dragging>()) {
        paintKeptNeighbours(density);
        painter.drawPixmap(0, 0, neighbours_);
    } else {
        neighbours_ = {};
        painter.fillRect(rect(), palette.canvasBase);
        paintNeighbours(painter, view_);
    }
    paintEdited(painter, view_);
    if (view_.isEditable)
        paintFillingOverrides(painter, view_, palette);
}

void ConstructorCanvas::paintPicture(qreal density)
{
    provide(picture_, size(), density);
    QPainter painter(&picture_);
    paintDrawing(painter, density);
    isPictureStale_ = false;
}

// While something is dragged the modules around it stay as they are.
void ConstructorCanvas::paintKeptNeighbours(qreal density)
{
    const QList<QRectF> places = placesOf(view_);
    // The picture serves as long as no module has moved or changed its size. A drag that resizes
    // the active module can shift the others, and then they are painted again.
    if (!neighbours_.isNull() && neighbourPlaces_ == places)
        return;
    neighbourPlaces_ = places;
    provide(neighbours_, size(), density);
    QPainter painter(&neighbours_);
    painter.fillRect(rect(), constructorPaletteOf(this).canvasBase);
    paintNeighbours(painter, view_);
}

void ConstructorCanvas::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    const qreal density = painter.paintEngine()->paintDevice()->devicePixelRatio(); // of the screen, or of a picture
    // The picture stays marked as stale here, so the first painting after the drag renews it.
    if (isPictureStale_ && state_.doing<CanvasState::Dragging>()) {
        painter.save();
        paintDrawing(painter, density); // the next movement changes it again: a kept picture would be of no use
        painter.restore();
    } else {
        // The density changes when the window goes to another screen, or when the widget is
        // rendered into a picture.
        if (isPictureStale_ || picture_.devicePixelRatio() != density)
            paintPicture(density);
        painter.drawPixmap(0, 0, picture_);
    }
    paintHighlights(painter, view_, state_, constructorPaletteOf(this), showsFocusRing(*this));
    if (flashOpacity_ <= 0)
        return;
    // A smooth rounded box of this size would take several milliseconds.
    const QColor amber = withOpacity(QColor(0xFF, 0xC1, 0x07), flashOpacity_);
    constexpr int corner = 4;
    // The three rectangles do not overlap, since the colour is translucent and would be stronger
    // where two of them meet. At 100 × 50 the middle one covers rows 4 to 45 and the strips are 92
    // wide, which leaves the corners free.
    painter.fillRect(rect().adjusted(0, corner, 0, -corner), amber);
    painter.fillRect(QRect(corner, 0, width() - 2 * corner, corner), amber);
    painter.fillRect(QRect(corner, height() - corner, width() - 2 * corner, corner), amber);
}

void ConstructorCanvas::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    state_.press(view_, event->position(), isSelecting(*event));
    if (state_.doing<CanvasState::TypingSize>())
        return sizeEditor()->setFocus(Qt::OtherFocusReason); // what was typed is refused: it has to be put right
    // A touch can also arrive as a mouse event that was synthesised from it, so the source is
    // looked at as well.
    const bool isFinger =
        event->pointerType() == QPointingDevice::PointerType::Finger || event->source() != Qt::MouseEventNotSynthesized;
    pressedAt_ = event->position().toPoint();
    if ((isCompact_ || isFinger) && !state_.doing<CanvasState::PickingLine>())
        longPress_.start(QApplication::startDragTime(), this);
}

// Fingers have no right button.
void ConstructorCanvas::timerEvent(QTimerEvent* event)
{
    // Other timers belong to the base class.
    if (event->timerId() != longPress_.timerId())
        return QWidget::timerEvent(event);
    longPress_.stop();
    state_.stopEditing(); // letting go is no click any more
    openMenuAt(pressedAt_);
}

void ConstructorCanvas::mouseMoveEvent(QMouseEvent* event)
{
    // A finger is never quite still. Only a movement as long as a drag ends the long press: with a
    // distance of 10, 4 across and 5 down still count as holding.
    if ((event->position().toPoint() - pressedAt_).manhattanLength() >= QApplication::startDragDistance())
        longPress_.stop();
    if (event->buttons() & Qt::LeftButton)
        return state_.moveTo(view_, event->position());
    if (state_.doing<CanvasState::Dragging>())
        state_.release(); // the button went up somewhere else
    else
        state_.hover(view_, event->position(), isSelecting(*event));
    setCursor(state_.cursor(isSelecting(*event)));
}

void ConstructorCanvas::mouseReleaseEvent(QMouseEvent* event)
{
    longPress_.stop();
    if (event->button() == Qt::LeftButton)
        state_.release();
}

// With Ctrl, a double click on a pane chooses its filling; without, it is two clicks.
void ConstructorCanvas::mouseDoubleClickEvent(QMouseEvent* event)
{
    // Lines are asked for too, so that one lying over a pane is found first and the pane beneath
    // it does not open its fillings.
    const auto pane = firstHit(
        hitsAt(view_, event->position()), {CanvasHitKind::division, CanvasHitKind::glassCell, CanvasHitKind::leaf});
    if (isSelecting(*event) && view_.isEditable && pane && pane->kind != CanvasHitKind::division)
        emit areaFillingRequested(pane->area, areaLabel(view_, pane->area));
    else
        mousePressEvent(event);
}

void ConstructorCanvas::focusInEvent(QFocusEvent* event)
{
    QWidget::focusInEvent(event);
    const QList<CanvasHit> stops = keyboardStops(view_);
    // Gives the arrows a place to start from when the keyboard arrives. A thing that is focused
    // already is kept.
    if (showsFocusRing(*this) && !state_.focused() && !stops.isEmpty())
        state_.focus(stops.first());
}

void ConstructorCanvas::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Up:
    case Qt::Key_Down:
        state_.walk(view_, Qt::Key(event->key()));
        if (state_.focused())
            emit reached(state_.focused()->rect);
        return;
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Space:
        return pressFocused();
    default:
        QWidget::keyPressEvent(event);
    }
}

// A size opens, a line is selected, another module is the one to edit. What else there is shows its menu.
void ConstructorCanvas::pressFocused()
{
    const std::optional<CanvasHit> hit = state_.focused();
    // Comes before the check for editing: in a view-only position one can still go to another
    // module.
    if (hit && hit->kind == CanvasHitKind::module)
        return position_.store().activate(int(hit->index));
    if (!hit || !view_.isEditable)
        return;
    if (hit->kind == CanvasHitKind::dimension)
        state_.openSizeEditor(*hit);
    else if (hit->kind == CanvasHitKind::division)
        state_.toggleDivisionSelection(view_, hit->rect.center());
    else
        openMenu(*hit, hit->rect.center().toPoint());
}

void ConstructorCanvas::contextMenuEvent(QContextMenuEvent* event)
{
    // The menu key is about the focused thing, wherever the pointer is, and does nothing without
    // one.
    if (event->reason() == QContextMenuEvent::Keyboard) {
        if (state_.focused())
            openMenu(*state_.focused(), state_.focused()->rect.center().toPoint());
        return;
    }
    if (state_.doing<CanvasState::Dragging>())
        return;
    // The typed size is settled before a menu opens. When it is refused, the member goes back to
    // the field and no menu appears.
    if (state_.takeTypedSize() == CanvasState::Taken::refused)
        return sizeEditor()->setFocus(Qt::OtherFocusReason);
    // If there is no line to toggle at this point, the menu opens as usual.
    if (isSelecting(*event) && view_.isEditable && state_.toggleDivisionSelection(view_, event->pos()))
        return;
    openMenuAt(event->pos());
}
