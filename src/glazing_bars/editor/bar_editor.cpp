/*
 * Builds the dialog around one state object and keeps the two in step. Buttons, shortcuts and the
 * menu call methods of the state; its changed signal leads to refresh, which writes captions,
 * icons and visibility anew from what the state says. The canvas works on the same state, so an
 * edit made there reaches the toolbar and the footer by the same way. Saving closes with the
 * state's result, while cancelling closes without one.
 */
#include "glazing_bars/editor/bar_editor.h"

#include "glazing_bars/editor/editor_canvas.h"
#include "glazing_bars/editor/view_settings_dialog.h"
#include "glazing_bars/place_in_turns.h"
#include "ui/controls/menu.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pages/shortcut.h"
#include "ui/theme/painting.h"

#include <QGridLayout>
#include <QPainter>

using namespace Qt::StringLiterals;

// Names the target whose bars show beside this one; long captions take two lines.
class ReferenceMenuButton : public Pressable {
public:
    ReferenceMenuButton()
    {
        setMaximumWidth(230);
        setMinimumHeight(36);
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
        // The caption already exists here: member initializers run before the body of the
        // constructor.
        auto* row = rowIn(this, 8, {10, 1, 6, 1});
        row->addWidget(new IconView(u"align_horizontal_left"_s, 18));
        row->addWidget(caption_, 1);
        row->addWidget(new IconView(u"arrow_drop_down"_s, 20));
        setHint(this, u"Показать оси другой позиции"_s);
    }
    void setCaption(const QString& caption)
    {
        // The text is in a child label and not in the button itself, so the accessible name has to
        // be set along with it.
        caption_->setText(caption);
        setAccessibleName(caption);
    }
    // The row inside decides the size, so the caption and both icons count in the fixed height.
    QSize sizeHint() const override { return layout()->sizeHint(); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        drawBox(painter, rect(), 8, stateLayer(colors.text), colors.outline);
        if (showsFocus())
            drawFocusRing(painter, rect(), 8, colors);
    }

private:
    ElidedLabel* caption_ = new ElidedLabel({}, {.size = 12, .weight = Weight::medium, .lines = 2});
};

// A line on a tinted ground.
class PromptLine : public QWidget {
protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        drawBox(painter, rect(), 8, faded(colorsOf(this).accent, choiceShare));
    }
};

// One source for both texts, because the button is measured with one of them and later shows
// either.
static QString measureText(bool isMeasuring)
{
    return isMeasuring ? u"Завершить"_s : u"Измерить"_s;
}

GlazingBarPositionEditor::GlazingBarPositionEditor(
    BarScene scene, BarDocument document, QString userId, QSettings& preferences)
    : DialogOf({.windowShare = 80, .closesOutside = false, .hasCross = false}), userId_(std::move(userId)),
      preferences_(preferences), state_(std::move(scene), std::move(document))
{
    setElementKey(this, u"spross-position-editor-shell"_s);
    setAccessibleName(u"Настройка шпросов · "_s + state_.scene().title);
    // Only the measuring part is kept between sessions; the rest of the view starts with its
    // defaults. This stands before the connection to refresh, while the widgets are still null.
    state_.setView({.measuring = loadMeasurementSettings(preferences_, userId_)});

    auto* content = new QWidget;
    auto* column = columnIn(content, 8, {16, 12, 16, 12});
    column->addLayout(buildToolbar());
    column->addWidget(buildPromptLine());
    column->addLayout(buildCanvas(), 1);
    column->addLayout(buildFooter());
    setContent(content);
    canvas_->setFocus();

    // The method pointer is copied into the shortcut, which outlives this call.
    const auto addKeys = [this](const QString& keys, void (GlazingBarPositionEditorState::*step)()) {
        addPageShortcut(
            this, QKeySequence(keys), [this, step] { (state_.*step)(); }, false);
    };
    addKeys(u"Ctrl+Z"_s, &GlazingBarPositionEditorState::undoGlazingBarEdit);
    for (const QString& keys : {u"Ctrl+Shift+Z"_s, u"Ctrl+Y"_s})
        addKeys(keys, &GlazingBarPositionEditorState::redoGlazingBarEdit);
    // Connected after the builders, since refresh uses the widgets that they create. The call
    // below it fills the widgets for the first time, as no change has led there yet.
    connect(&state_, &State::changed, this, &GlazingBarPositionEditor::refresh);
    refresh();
}

QLayout* GlazingBarPositionEditor::buildToolbar()
{
    auto* row = withGap(new QHBoxLayout, 8);
    row->addWidget(new IconView(u"grid_4x4"_s, 24));
    row->addWidget(new ElidedLabel(u"Настройка шпросов · "_s + state_.scene().title,
                       {.size = 16, .weight = Weight::bold, .lines = 2}),
        1);

    reference_ = setElementKey(new ReferenceMenuButton, u"spross-position-editor-reference-entry"_s);
    row->addWidget(reference_);
    connect(reference_, &QAbstractButton::clicked, this, &GlazingBarPositionEditor::chooseReferenceTarget);

    // Text and icon are those of the measuring state just to take the width from them; refresh
    // puts in the real ones.
    measure_ = setElementKey(new Button({.text = measureText(true), .icon = u"close"_s, .kind = ButtonKind::tonal}),
        u"spross-position-editor-measure"_s);
    measure_->setFixedWidth(measure_->sizeHint().width()); // nothing moves with its text
    row->addWidget(measure_);
    connect(measure_, &Button::clicked, this, [this] {
        state_.toggleMeasureTool();
        canvas_->setFocus(); // the arrow keys go from place to place there
    });

    const auto addIcon = [row](const QString& icon, const QString& hint, const QString& key) {
        auto* button = setElementKey(new IconButton({.icon = icon, .hint = hint}), key);
        row->addWidget(button);
        return button;
    };
    // Their hints are empty here because refresh names the step that would be undone or redone.
    undo_ = addIcon(u"undo"_s, {}, u"spross-position-editor-undo"_s);
    redo_ = addIcon(u"redo"_s, {}, u"spross-position-editor-redo"_s);
    connect(undo_, &IconButton::clicked, &state_, &GlazingBarPositionEditorState::undoGlazingBarEdit);
    connect(redo_, &IconButton::clicked, &state_, &GlazingBarPositionEditorState::redoGlazingBarEdit);
    const IconButton* view = addIcon(u"tune"_s, u"Настройка вида"_s, u"spross-position-editor-view-settings"_s);
    connect(view, &IconButton::clicked, this, &GlazingBarPositionEditor::openMeasurementViewSettings);
    const IconButton* close = addIcon(u"close"_s, u"Закрыть без сохранения"_s, {});
    // The same way out as «Отмена» in the footer: no result is handed back.
    connect(close, &IconButton::clicked, this, [this] { closeDialog(this); });
    return row;
}

// What the tool waits for takes the place of the hint, so that the drawing stays where it is.
QWidget* GlazingBarPositionEditor::buildPromptLine()
{
    auto* line = new QWidget;
    line->setMinimumHeight(32);
    hint_ = noteLabel({});
    promptLine_ = setElementKey(new PromptLine, u"spross-editor-selection-hint"_s);
    placeInTurns(line, {hint_, promptLine_});
    auto* row = rowIn(promptLine_, 8, {12, 2, 2, 2});
    row->addWidget(new IconView(u"touch_app"_s, 20, &UiColors::accent));
    prompt_ = new ElidedLabel({}, {.weight = Weight::medium, .lines = 2});
    row->addWidget(prompt_, 1);
    auto* cancel = new IconButton({.icon = u"close"_s, .hint = u"Отменить выбор"_s, .size = 28});
    row->addWidget(cancel);
    // Ends the tool and leaves the editor open, as Escape does while a tool is on.
    connect(cancel, &IconButton::clicked, &state_, &GlazingBarPositionEditorState::cancelEditorTool);
    return line;
}

// A notice lies over the lower edge of the canvas: what was refused is often tried again at the same place.
QLayout* GlazingBarPositionEditor::buildCanvas()
{
    // Canvas and notice share cell 0, 0 and therefore overlap. The stretch presses the notice
    // down, and as it lies in a bare layout without a widget of its own, the rest of the cell
    // still takes presses for the canvas.
    auto* place = withGap(new QGridLayout, 0);
    canvas_ = new GlazingBarEditorCanvas(state_);
    canvas_->setMinimumHeight(120);
    place->addWidget(canvas_, 0, 0);
    auto* above = withGap(new QVBoxLayout, 0, {8, 8, 8, 8});
    notice_ = new NoteBox;
    // An empty text is how a notice is put away: refresh hides the box for it.
    connect(notice_, &NoteBox::pressed, this, [this] { state_.tellNotice({}); });
    above->addStretch(1);
    above->addWidget(notice_);
    place->addLayout(above, 0, 0);
    return place;
}

QLayout* GlazingBarPositionEditor::buildFooter()
{
    auto* row = withGap(new QHBoxLayout, 8);
    statusIcon_ = new IconView({}, 20);
    row->addWidget(statusIcon_);
    status_ = new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 2});
    row->addWidget(status_, 1);
    auto* cancel =
        setElementKey(new Button({.text = u"Отмена"_s, .kind = ButtonKind::text}), u"spross-position-editor-cancel"_s);
    row->addWidget(cancel);
    connect(cancel, &Button::clicked, this, [this] { closeDialog(this); });
    save_ = setElementKey(new Button({.text = u"Сохранить правку"_s, .icon = u"check"_s, .kind = ButtonKind::filled}),
        u"spross-position-editor-save"_s);
    row->addWidget(save_);
    // The result is worked out at the press, from the document as opened and as it stands now.
    connect(save_, &Button::clicked, this, [this] { closeWith(state_.result()); });
    return row;
}

// Keeps nothing of its own, so it may run any number of times, but not before the builders have
// made the widgets.
void GlazingBarPositionEditor::refresh()
{
    // toolAs gives null unless this very tool is on, so the pointer serves as the flag.
    const bool isMeasuring = state_.toolAs<GlazingBarPositionEditorState::Measuring>();
    measure_->setText(measureText(isMeasuring));
    measure_->setIcon(isMeasuring ? u"close"_s : u"straighten"_s);
    undo_->setEnabled(state_.canUndo());
    undo_->setHint(state_.canUndo() ? u"Отменить: "_s + state_.undoLabel() : u"Нечего отменять"_s);
    redo_->setEnabled(state_.canRedo());
    redo_->setHint(state_.canRedo() ? u"Повторить: "_s + state_.redoLabel() : u"Нечего повторять"_s);

    reference_->setVisible(!state_.scene().referenceFrames.isEmpty());
    // Null when no target is chosen or when the chosen key is not among the frames.
    const GlazingBarGuideFrame* reference = state_.selectedReferenceFrame();
    reference_->setCaption(reference ? u"Оси: "_s + reference->label : u"Оси другой позиции"_s);
    // The first match wins: a chosen target without level bars is reported even if this one has no
    // panes.
    if (reference && reference->barHeightsMm.isEmpty())
        hint_->setText(u"В позиции «%1» нет горизонтальных шпросов."_s.arg(reference->label));
    else if (state_.scene().panes.isEmpty())
        hint_->setText(u"В этой позиции нет стеклопакетов для шпросов."_s);
    else
        hint_->setText(u"Правый клик по стеклу — добавить или выровнять. Правый клик по шпросу — удалить. Размеры "
                       u"редактируются нажатием."_s);
    // Hint and prompt hang on opposite conditions, so exactly one of them shows at a time.
    hint_->setVisible(state_.measureToolPrompt().isEmpty());
    prompt_->setText(state_.measureToolPrompt());
    promptLine_->setVisible(!state_.measureToolPrompt().isEmpty());
    notice_->setVisible(!state_.noticeText().isEmpty());
    if (!state_.noticeText().isEmpty())
        notice_->set({.text = state_.noticeText(), .tone = NoteTone::attention, .buttonText = u"Закрыть"_s});

    const bool isDirty = state_.isGlazingBarEditorDirty();
    const bool isIndividual = state_.document().individualEditRequired;
    statusIcon_->setIcon(isIndividual ? u"call_split"_s : u"linear_scale"_s);
    // Individual edits come before unsaved ones. A document opened with that flag says so at once,
    // although nothing has changed and saving is still off.
    status_->setText(isIndividual ? u"Есть индивидуальные правки отдельных стеклопакетов."_s
            : isDirty ? u"По умолчанию связанная линия меняется во всех стеклопакетах."_s
                      : u"Изменений пока нет."_s);
    save_->setEnabled(isDirty);
}

// All three tools have a prompt, so an empty one means that no tool is on. With a tool, leaving
// only cancels it and the dialog stays; the next try gets to the dialog's own way of leaving.
Task<> GlazingBarPositionEditor::leave()
{
    if (state_.measureToolPrompt().isEmpty())
        co_await DialogOf::leave();
    else
        state_.cancelEditorTool();
}

Task<> GlazingBarPositionEditor::chooseReferenceTarget()
{
    const GlazingBarGuideFrame* current = state_.selectedReferenceFrame();
    // The entry with the empty key stands for no other target; it is the current one while none is
    // found.
    QList<MenuEntry<QString>> entries{
        {{}, {.text = u"Не показывать"_s, .isCurrent = !current}}, {{}, PopupRow::divider()}};
    // The current frame is told by its address. That works because the loop goes by reference over
    // the same list into which selectedReferenceFrame points.
    for (const GlazingBarGuideFrame& frame : state_.scene().referenceFrames)
        entries.append({frame.targetKey, {.text = frame.label, .isCurrent = &frame == current}});
    // A closed menu gives no value at all, while «Не показывать» gives an empty key. The test is
    // for a value, so the empty key still gets through and clears the choice.
    if (const auto key = co_await showMenuUnder<QString>(*this, *reference_, std::move(entries)))
        state_.selectReferenceTarget(*key);
}

Task<> GlazingBarPositionEditor::openMeasurementViewSettings()
{
    const auto view = co_await openDialog(*this, new BarViewDialog(state_.view()));
    // Closed without a result: neither the state nor the preferences change.
    if (!view)
        co_return;
    state_.setView(*view);
    // Only the measuring part is stored; other view settings last as long as this editor.
    persistMeasurementSettings(preferences_, userId_, view->measuring);
}

// Scene, document and user id are taken by value, as a coroutine may go on after the caller's
// temporaries are gone. The opener and the preferences are references and must outlive the dialog.
Task<std::optional<GlazingBarEditorResult>> showGlazingBarPositionEditor(
    QWidget& opener, BarScene scene, BarDocument document, QString userId, QSettings& preferences)
{
    co_return co_await openDialog(
        opener, new GlazingBarPositionEditor(std::move(scene), std::move(document), userId, preferences));
}
