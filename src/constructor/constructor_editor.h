#pragma once

#include "construction/edits/area_actions.h"
#include "editing/edited_position.h"
#include "specification/specification_state.h"

#include <QWidget>

class CanvasColumn;
class ConstructorCanvas;
class EditorLayout;
class QuickEstimateCards;
class SpecificationStepBar;
class SelectedProfilesMenuButton;
class SelectedProfilesStrip;
class QSettings;
class SpecificationPanel;

// Edits one construction: the canvas beside its specification. Made once; it follows its `EditedPosition` wherever that
// goes. What only a page can do it asks for by signals. `preferences` keep the member's recent fillings.
class ConstructorEditor : public QWidget {
    Q_OBJECT

public:
    explicit ConstructorEditor(EditedPosition& position, QSettings* preferences = nullptr, QWidget* parent = nullptr);

    ConstructorCanvas* canvas() const;
    void toggleSpecification(); // where it slides in over the canvas

signals:
    void staticsSettingsRequested();

private:
    void refresh();
    void openStep(SpecStep step); // in the drawer, where the specification has no column
    Task<> changeOutline();
    Task<> fillArea(AreaTarget area, QString name);

    EditedPosition& position_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    SpecificationState specification_;
    CanvasColumn* column_;
    SpecificationStepBar* steps_; // of a narrow editor
    QuickEstimateCards* cards_;
    SelectedProfilesStrip* strip_;
    SelectedProfilesMenuButton* profiles_;
    EditorLayout* layout_;
};
