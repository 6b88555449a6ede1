#pragma once

#include "documents/price_composition/price_composition_print_state.h"
#include "documents/screen_outlet.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/notices.h"

class CheckRow;
class ChoiceChip;
class DropdownField;
class LoadView;
class NoteBox;
class SectionCard;
class SwitchRow;

// Prints what a position's price is made of. It answers nothing.
class PriceCompositionPrintDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    PriceCompositionPrintDialog(ApiClient& api, const PriceCompositionPrintArgs& args);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    struct Switch {
        SwitchRow* row;
        bool PriceCompositionOptions::*part;
    };
    struct SwitchLook;
    struct Action {
        Button* button;
        DocumentAction action;
    };

    SectionCard* buildSource();
    SectionCard* buildPresets();
    SectionCard* buildSwitches(const QString& title, const QList<SwitchLook>& looks, QWidget* trailing = nullptr);
    SectionCard* buildComponents();
    void addActions();

    void refresh();
    void refreshSource();
    void refreshPresets();
    void refreshComponents();
    void refreshActions();

    ScreenNotices notices_{*this};
    ScreenOutlet outlet_{*this};
    PriceCompositionPrintState state_;

    LoadView* view_;
    QWidget* content_;
    DropdownField* source_;
    ElidedLabel* sourceNote_;
    NoteBox* warnings_;
    ElidedLabel* warningsReason_; // why they cannot be switched off
    ChoiceChip *compact_, *full_, *custom_;
    QList<Switch> switches_;
    Button* allGroups_;
    QWidget* groups_;
    QList<ComponentGroup> shownGroups_;
    QList<CheckRow*> groupRows_;
    Button* close_;
    QList<Action> actions_;
};
