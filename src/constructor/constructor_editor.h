#pragma once

#include "editing/edited_position.h"
#include "specification/specification_state.h"

#include <QWidget>

class ConstructorCanvas;
class IconButton;
class QSettings;
class SpecificationPanel;

// Edits one construction: the canvas beside its specification. Made once; it follows its `EditedPosition` wherever that
// goes. What only a page can do it asks for by signals.
class ConstructorEditor : public QWidget {
    Q_OBJECT

public:
    explicit ConstructorEditor(EditedPosition& position, QSettings* preferences = nullptr, QWidget* parent = nullptr);

    ConstructorCanvas* canvas() const { return canvas_; }

signals:
    void saveRequested();

private:
    void refresh();

    EditedPosition& position_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    SpecificationState specification_;
    ConstructorCanvas* canvas_;
    SpecificationPanel* panel_;
    IconButton *undo_, *redo_;
};
