#pragma once

#include "documents/print_dialog/print_options_controller.h"
#include "documents/screen_outlet.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/notices.h"

class DropdownField;
class LabeledValue;
class LoadView;
class NoteBox;
class OfferPositionChoice;
class PrintButtons;
class PrintSections;
class QBoxLayout;

// Chooses a document of an order and its parts; previews, prints and saves it, or issues an offer.
class PrintOptionsDialog : public DialogOf<DocumentDialogOutcome> {
    Q_OBJECT

public:
    PrintOptionsDialog(ApiClient& api, const PrintOptionsDialogArgs& args);

    // What is typed is kept with the order, or concerns one print.
    bool hasUnsavedWork() const override { return false; }
    void cancel() override { close(); }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* documentHeader();
    void refresh();
    Task<> close();
    Task<> issueOffer();

    ScreenNotices notices_{*this};
    ScreenOutlet outlet_{*this};
    EditedDocument document_;
    PrintOptionsDialogController controller_;
    QBoxLayout* documentRow_ = nullptr;
    DropdownField* choice_;
    LabeledValue* scope_;
    OfferPositionChoice* positions_;
    PrintSections* sections_;
    NoteBox* colleagues_;
    LoadView* view_;
    PrintButtons* buttons_;
    bool isClosing_ = false;
};
