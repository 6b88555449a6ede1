#pragma once

#include "documents/document_operations.h"
#include "documents/print_dialog/offer_operations.h"

// What the order's page has to know afterwards.
struct DocumentDialogOutcome {
    bool mustReadOrder = false; // it has changed, or perhaps
    bool offerIssued = false; // or perhaps
};

// What is done with the document: while the member changes it, the server is asked what it says to that, once he has
// paused and never twice at a time. Then it is looked at, printed, saved or issued.
class PrintOptionsDialogController : public State {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds stateDelay{200};

    PrintOptionsDialogController(ApiClient& api, Notices& notices, DocumentOutlet& outlet, EditedDocument& document);

    const EditedDocument& document() const { return document_; }
    const QString& colleaguesText() const { return offer_.colleaguesText(); }

    Task<> loadPrintDialogState() { return ask(false); } // at once; edits bring the next one about by themselves
    bool isLoading() const { return !document_.printState() && asking_ && !asking_->isReady(); }
    const QString& loadError() const { return loadError_; }

    std::optional<DocumentAction> runningAction() const { return actions_.running(); }
    bool isIssuing() const { return isIssuing_; }
    bool isBusy() const { return isIssuing_ || actions_.running(); }
    bool canRunActions() const;
    bool canIssueOffer() const;
    Task<> runDocumentAction(DocumentAction action);
    Task<> issueOfferFromPrintDialog(OfferTermsMode terms); // the member has been asked
    Task<DocumentDialogOutcome> closePrintOptionsDialog(); // before the dialog goes, whatever closes it

private:
    Task<> ask(bool isPausing);
    Task<> keepStateCurrent(bool isPausing);
    Task<> askForState(int edits);
    Task<DownloadedFile> fetchDocument();
    bool printsFormerOrder() const;
    QString doneText(DocumentAction action) const;

    ApiClient& api_;
    EditedDocument& document_;
    OfferOperations offer_;
    DocumentOperations actions_;
    std::optional<Task<>> asking_;
    QString loadError_;
    bool isIssuing_ = false;
    bool hasPrintedOffer_ = false;
};
