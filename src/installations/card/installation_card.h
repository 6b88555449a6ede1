#pragma once

#include "installations/card/installation_card_state.h"
#include "ui/dialogs/dialog.h"

class LoadView;
class NoteBox;

// The work order of one installation, as those who plan see and change it. However it closes, unsaved changes are asked
// about, and it answers true when the server has something new: whoever opened it reads its list again.
class InstallationCard : public DialogOf<bool> {
    Q_OBJECT

public:
    // `opened` is what the list knew of it; one without an id makes a new installation.
    InstallationCard(ApiClient& api, InstallationSummary opened, QList<InstallationAssignee> installers);

    bool hasUnsavedWork() const override { return state_.hasUnsavedChanges(); }
    Task<> leave() override { return requestCardClose(); }
    void cancel() override { requestCardClose(); }

private:
    QWidget* buildInstallationCard();
    void buildFooter();
    void refresh();
    Task<> requestCardClose();

    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    InstallationCardState state_;
    NoteBox* colleagues_; // what one of them has written meanwhile
    LoadView* view_;
    ElidedLabel* status_;
    Button *close_, *save_;
};

// In a dialog, or over the whole of a narrow window. True: read the list again.
Task<bool> showInstallationCard(
    QWidget& opener, ApiClient& api, InstallationSummary opened, QList<InstallationAssignee> installers);
