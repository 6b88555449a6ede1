#pragma once

#include "glazing_bars/editor/bar_editor_state.h"
#include "ui/dialogs/dialog.h"

class ElidedLabel;
class GlazingBarEditorCanvas;
class IconView;
class NoteBox;
class QSettings;
class ReferenceMenuButton;

// The editor of one target's glazing bars: tools above, the canvas, what has changed below.
class GlazingBarPositionEditor : public DialogOf<GlazingBarEditorResult> {
    Q_OBJECT

public:
    GlazingBarPositionEditor(BarScene scene, BarDocument document, QString userId, QSettings& preferences);

    // Escape ends the tool first, then the editor; it asks before edits are lost, "Отмена" does not.
    bool hasUnsavedWork() const override { return state_.isGlazingBarEditorDirty(); }
    Task<> leave() override;

protected:
    void paintEvent(QPaintEvent* /*event*/) override { }

private:
    QLayout* buildToolbar();
    QWidget* buildPromptLine();
    QLayout* buildCanvas();
    QLayout* buildFooter();
    void refresh();
    Task<> chooseReferenceTarget();
    Task<> openMeasurementViewSettings();

    QString userId_;
    QSettings& preferences_;
    GlazingBarPositionEditorState state_;

    ReferenceMenuButton* reference_ = nullptr;
    Button* measure_ = nullptr;
    IconButton *undo_ = nullptr, *redo_ = nullptr;
    ElidedLabel* hint_ = nullptr;
    QWidget* promptLine_ = nullptr;
    ElidedLabel* prompt_ = nullptr;
    NoteBox* notice_ = nullptr;
    GlazingBarEditorCanvas* canvas_ = nullptr;
    IconView* statusIcon_ = nullptr;
    ElidedLabel* status_ = nullptr;
    Button* save_ = nullptr;
};

// Nothing when it was closed without saving. What the member wants to see there is kept in the preferences, by user.
//
//     const auto result = co_await showGlazingBarPositionEditor(*this, scene,
//         firstBarDocument(scene, measurements, isIndividual), userId, preferences);
Task<std::optional<GlazingBarEditorResult>> showGlazingBarPositionEditor(
    QWidget& opener, BarScene scene, BarDocument document, QString userId, QSettings& preferences);
