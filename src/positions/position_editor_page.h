#pragma once

#include "positions/position_editor_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class ConstructorEditor;
class LoadView;
class PageBar;

// A position of an order in the constructor, over the whole window.
class PositionEditorPage : public Page {
    Q_OBJECT

public:
    PositionEditorPage(const Services& services, PositionRequest request);

    PositionEditorState& state() { return state_; }
    ConstructorEditor* editor() const { return editor_; }

private:
    void refresh();

    Navigation& navigation_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    PositionEditorState state_;
    PageBar* bar_;
    Button* save_;
    ConstructorEditor* editor_;
    LoadView* view_;
};
