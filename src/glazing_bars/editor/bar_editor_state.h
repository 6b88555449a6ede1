#pragma once

#include "core/state.h"
#include "glazing_bars/editor/bar_edits.h"
#include "glazing_bars/editor/bar_view.h"

#include <functional>
#include <variant>

// The bars of one target while a member works on them. The server hears of nothing here.
class GlazingBarPositionEditorState : public State {
    Q_OBJECT

public:
    struct Measuring {
        std::optional<GlazingBarMeasurementAnchor> firstPoint = {};
    };
    struct AligningBar { // to the bar that is pressed next
        QString barId;
    };
    struct AligningPane { // its level bars, to those of the pane that is pressed next
        PaneRef pane;
    };
    using Tool = std::variant<std::monostate, Measuring, AligningBar, AligningPane>;

    GlazingBarPositionEditorState(BarScene scene, BarDocument document, QObject* parent = nullptr);

    const BarScene& scene() const { return scene_; }
    const BarDocument& document() const { return document_; }
    const QString& noticeText() const { return noticeText_; } // why the last edit was refused
    void tellNotice(const QString& text);

    // One step of the history, unless it changes nothing that would be saved. A refusal shows in the notice.
    // True: the edit was done.
    bool applyUndoableEdit(const QString& label, const std::function<BarEdit(BarDocument)>& edit);
    // Together one step, as a drag is; `endStep` ends it.
    void editFurther(const QString& label, const std::function<BarEdit(BarDocument)>& edit);
    void endStep();

    bool canUndo() const { return !undo_.isEmpty(); }
    bool canRedo() const { return !redo_.isEmpty(); }
    QString undoLabel() const { return canUndo() ? undo_.last().label : QString(); }
    QString redoLabel() const { return canRedo() ? redo_.last().label : QString(); }
    void undoGlazingBarEdit();
    void redoGlazingBarEdit();
    bool isGlazingBarEditorDirty() const { return savedPartOf(document_) != savedPartOf(first_); }
    GlazingBarEditorResult result() const { return editorResultOf(scene_, first_, document_); }

    const Tool& tool() const { return tool_; }
    template <typename Wanted> const Wanted* toolAs() const { return std::get_if<Wanted>(&tool_); }
    void setTool(Tool tool); // what was chosen before goes
    void toggleMeasureTool();
    void cancelEditorTool() { setTool({}); }
    QString measureToolPrompt() const; // what the tool waits for; empty without one

    const BarView& view() const { return view_; }
    void setView(const BarView& view);

    // What is marked on the canvas; empty: nothing.
    struct Selection {
        QString barId = {};
        std::optional<PaneRef> pane = {};
        QString measurementId = {};
        QString referenceMark = {}; // by its key, with which a bar was lined up

        bool operator==(const Selection&) const = default;
    };
    const Selection& selection() const { return selection_; }
    void select(const Selection& selection);

    // Another target whose bars show beside this one.
    const GlazingBarGuideFrame* selectedReferenceFrame() const; // or null
    void selectReferenceTarget(const QString& key); // empty: none

private:
    struct Step {
        QString label;
        BarDocument document;
    };
    void restore(QList<Step>& from, QList<Step>& to);
    static void push(QList<Step>& stack, Step step);

    BarScene scene_;
    BarDocument first_, document_;
    QList<Step> undo_, redo_; // newest last
    std::optional<Step> open_; // of a drag
    QString noticeText_;
    BarView view_;
    Tool tool_;
    Selection selection_;
    QString referenceTargetKey_;
};
