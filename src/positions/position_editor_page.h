#pragma once

#include "positions/position_editor_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

#include <QElapsedTimer>

class ConstructorEditor;
class ModuleOperations;
class NoteBox;
class PositionPageBar;
class StatePanel;
class StepNavigationBar;
class TextField;

// A position of an order in the constructor, over the whole window.
class PositionEditorPage : public Page {
    Q_OBJECT

public:
    PositionEditorPage(const Services& services, PositionRequest request);

    PositionEditorState& state() { return state_; }
    ConstructorEditor* editor() const { return editor_; }
    ModuleOperations* modules() const { return modules_; }

    bool prepareToLeave(const std::any& result) override;
    bool hasUnsavedWork() const override;

    std::chrono::milliseconds patience{8'000}; // with a save, before there is a way out

protected:
    void resizeEvent(QResizeEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void connectModules();
    void refresh();
    void showFailure();
    void placeNotes();
    void placeRevalidation();
    void goBy(int steps);
    PictureOptions shownPicture() const;
    void leave();
    void closePositionEditor(std::any result);
    void readViewSettings();
    Task<> close(); // the cross: asks before work is lost
    Task<> leaveWithoutAnswer();
    Task<> editViewSettings();
    Task<> openStaticsSettings();

    Services services_;
    QString memberId_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    PositionEditorState state_;
    PositionPageBar* bar_;
    QWidget* notesStrip_;
    TextField* notes_;
    NoteBox *revalidation_, *readOnly_, *guessed_, *colleagues_;
    QWidget* waiting_;
    StatePanel* failure_;
    ConstructorEditor* editor_;
    StepNavigationBar* steps_;
    ModuleOperations* modules_;
    QElapsedTimer savingSince_;
    bool areViewSettingsStored_ = false;
    bool isOpeningStatics_ = false;
};
