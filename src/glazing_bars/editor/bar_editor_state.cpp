/*
 * Holds the document under edit with its undo and redo stacks, and the tool, selection, notice and
 * view around it. An edit is a function that gets the current document and returns a new one or a
 * refusal; editFurther runs it, and endStep decides whether the step enters the history.
 */
#include "glazing_bars/editor/bar_editor_state.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// Members are set in the order of their declaration, so first_ gets its copy before the parameter
// is moved away.
GlazingBarPositionEditorState::GlazingBarPositionEditorState(BarScene scene, BarDocument document, QObject* parent)
    : State(parent), scene_(std::move(scene)), first_(document), document_(std::move(document))
{
}

void GlazingBarPositionEditorState::tellNotice(const QString& text)
{
    noticeText_ = text;
    touch();
}

bool GlazingBarPositionEditorState::applyUndoableEdit(
    const QString& label, const std::function<BarEdit(BarDocument)>& edit)
{
    // A drag still open would take this edit into its own step, so it is ended first.
    endStep();
    editFurther(label, edit);
    // No refusal counts as done, even if the edit left the document as it was.
    const bool isDone = noticeText_.isEmpty();
    endStep();
    return isDone;
}

void GlazingBarPositionEditorState::editFurther(const QString& label, const std::function<BarEdit(BarDocument)>& edit)
{
    // Kept once per step, so undoing a drag returns to where it began.
    if (!open_)
        open_ = Step{label, document_};
    const BarEdit done = edit(document_);
    noticeText_ = done.refusal;
    if (done.refusal.isEmpty())
        document_ = done.document;
    touch();
}

void GlazingBarPositionEditorState::endStep()
{
    // A change outside the saved part stays in the document but makes no step. A real step ends
    // what could be redone.
    if (open_ && savedPartOf(open_->document) != savedPartOf(document_)) {
        push(undo_, *open_);
        redo_.clear();
    }
    open_.reset();
    touch();
}

void GlazingBarPositionEditorState::push(QList<Step>& stack, Step step)
{
    constexpr int mostSteps = 20;
    stack.append(std::move(step));
    if (stack.size() > mostSteps)
        stack.removeFirst();
}

void GlazingBarPositionEditorState::restore(QList<Step>& from, QList<Step>& to)
{
    // An open drag becomes a step first and is what undo then takes back. For redo, that new step
    // empties the stack, and nothing happens.
    endStep();
    if (from.isEmpty())
        return;
    const Step step = from.takeLast();
    // The current document goes to the other stack under the same label.
    push(to, {step.label, std::exchange(document_, step.document)});
    noticeText_.clear();
    // Bars and panes marked before may not fit the restored document; a marked measurement stays.
    selection_ = {.measurementId = selection_.measurementId};
    if (!toolAs<Measuring>())
        tool_ = {};
    touch();
}

void GlazingBarPositionEditorState::undoGlazingBarEdit()
{
    restore(undo_, redo_);
}

void GlazingBarPositionEditorState::redoGlazingBarEdit()
{
    restore(redo_, undo_);
}

void GlazingBarPositionEditorState::setTool(Tool tool)
{
    tool_ = std::move(tool);
    selection_ = {};
    noticeText_.clear();
    touch();
}

void GlazingBarPositionEditorState::toggleMeasureTool()
{
    setTool(toolAs<Measuring>() ? Tool() : Measuring());
}

QString GlazingBarPositionEditorState::measureToolPrompt() const
{
    if (const auto* measuring = toolAs<Measuring>())
        return measuring->firstPoint ? u"Измерить: выберите вторую точку. Первая точка подсвечена. Esc — отмена."_s
                                     : u"Измерить: выберите первую точку привязки. Esc — отмена."_s;
    if (toolAs<AligningBar>()) {
        const GlazingBarGuideFrame* reference = selectedReferenceFrame();
        return reference ? u"Выберите шпрос в текущем окне или пунктирную ось позиции «%1»."_s.arg(reference->label)
                         : u"Выберите шпрос, по которому нужно выровнять подсвеченную линию."_s;
    }
    if (toolAs<AligningPane>())
        return u"Выберите стеклопакет, по которому нужно выровнять горизонтальные шпросы."_s;
    return {};
}

void GlazingBarPositionEditorState::setView(const BarView& view)
{
    view_ = view;
    touch();
}

void GlazingBarPositionEditorState::select(const Selection& selection)
{
    selection_ = selection;
    touch();
}

const GlazingBarGuideFrame* GlazingBarPositionEditorState::selectedReferenceFrame() const
{
    const auto frame = std::ranges::find(scene_.referenceFrames, referenceTargetKey_, &GlazingBarGuideFrame::targetKey);
    return frame == scene_.referenceFrames.end() ? nullptr : &*frame;
}

void GlazingBarPositionEditorState::selectReferenceTarget(const QString& key)
{
    referenceTargetKey_ = key;
    selection_.referenceMark.clear();
    noticeText_.clear();
    touch();
}
