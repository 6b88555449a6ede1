#pragma once

#include "core/state.h"
#include "documents/document_operations.h"
#include "documents/issue_offer_once.h"
#include "documents/print_dialog/kept_offer.h"
#include "documents/print_dialog/print_dialog_state.h"

#include <QTimer>

struct PrintOptionsDialogArgs {
    QString orderId;
    DocumentFamily family = DocumentFamily::production;
    bool isReadOnly = false;
    bool mayPrice = true; // issue offers, and give a discount in them
    // Of the order as the member sees it.
    QList<QJsonObject> items = {};
    QList<QJsonObject> assemblies = {};
    QJsonObject savedOptions = {}; // its `financial_print_options`
    bool hasActiveOffer = false;
    bool hasIssuedOfferWithLines = false;
    QHash<QString, QString> lineStates = {}; // what has become of the positions since then
    QString offerVersion = {};
    std::optional<int> revision = {};

    void take(const QJsonObject& order);
};

// What the order's page has to know afterwards.
struct DocumentDialogOutcome {
    bool mustReadOrder = false; // it has changed, or perhaps
    bool offerIssued = false; // or perhaps: its answer was lost
};

// The document that a member puts together. While he changes it, the server is asked what it says to that, and the
// options of an offer are kept with the order; each once he has paused, and never twice at a time.
class PrintOptionsDialogController : public State {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds stateDelay{200};
    static inline std::chrono::milliseconds saveDelay{500};
    static inline std::chrono::milliseconds savePatience{5000}; // before closing and printing go on without it

    PrintOptionsDialogController(ApiClient& api, Notices& notices, DocumentOutlet& outlet, PrintOptionsDialogArgs args);

    const PrintOptionsDialogArgs& args() const { return args_; }
    const PrintRequest& request() const { return request_; }
    const PrintOptions& options() const { return request_.options; }
    const KnownPrintState& printState() const { return state_; }
    bool isLoading() const { return !state_ && asking_ && !asking_->isReady(); }
    const QString& loadError() const { return loadError_; }
    const QString& discountText() const { return discountText_; } // of its field
    QString discountProblem() const; // why that is no discount: nothing is printed or issued without the one he meant
    // What a colleague has kept for this offer and the member's own would replace: with the next document, or when the
    // dialog closes. Until then it stays with the order.
    const QString& colleaguesText() const { return colleaguesText_; }

    // The positions of an offer.
    QStringList allOrderItemIds() const { return itemIdsOf(args_.items); }
    bool showsOfferPositionSelection() const { return isOffer() && allOrderItemIds().size() > 1; }
    bool isInOffer(const QString& itemId) const { return request_.isWholeOrder() || request_.itemIds.contains(itemId); }
    int selectedCount() const { return int(request_.itemIds.size()); }

    // What is possible now.
    std::optional<DocumentAction> runningAction() const { return actions_.running(); }
    bool isIssuing() const { return isIssuing_; }
    bool isBusy() const { return isIssuing_ || actions_.running(); }
    bool canRunActions() const;
    bool canIssueOffer() const;

    void changeDocumentType(DocumentType type);
    void setSectionOption(bool PrintOptions::*part, bool isOn);
    void setAssemblySketchMode(const QString& mode);
    void setCustomerDiscount(bool isOn);
    void typeDiscountPercent(const QString& text);
    void showDiscountPercent(); // as it counts, in place of what was typed
    void setFooterText(const QString& text);
    void changePrintScope(const QString& scope);
    void toggleOfferPosition(const QString& itemId, bool isTicked);

    Task<> loadPrintDialogState() { return ask(false); } // at once; edits bring the next one about by themselves
    Task<> runDocumentAction(DocumentAction action);
    Task<> issueOfferFromPrintDialog(OfferTermsMode terms); // the member has been asked
    Task<DocumentDialogOutcome> closePrintOptionsDialog(); // before the dialog goes, whatever closes it

private:
    void change();
    void reshape(); // by more than a discount or a closing text: the server has to be asked anew
    void leavePreset(); // for the member's own parts, with a discount that is possible with them
    void setDiscount(bool isOn, double percent);

    Task<> ask(bool isPausing);
    Task<> keepStateCurrent(bool isPausing);
    Task<> askForState(int edits);
    void adoptState(const PrintDialogState& state);

    bool isOffer() const { return options().documentType == DocumentType::commercialProposal; }
    bool isKeptWithOrder() const { return isOffer() && !args_.isReadOnly; }
    QStringList positionOf(const QString& itemId) const; // all that is joined with it
    QStringList wholePositions(const QStringList& chosen) const;
    PrintRequest offerOfOrder() const; // that it keeps
    std::optional<int> revision() const;
    Task<bool> startSave();
    Task<bool> syncFinancialPrintOptions();
    Task<> flushFinancialPrintOptions();
    Task<bool> readOrderAgain();
    void takeOrder(const QJsonObject& order);
    Task<> issueOffer(OfferTermsMode terms);
    void noteIssued(const QString& version);
    OfferToIssue offerWith(OfferTermsMode terms) const;
    Task<DownloadedFile> fetchDocument();
    bool printsFormerOrder() const;
    QString doneText(DocumentAction action) const;

    ApiClient& api_;
    Notices& notices_;
    PrintOptionsDialogArgs args_;
    DocumentOperations actions_;
    PrintRequest request_;
    KnownPrintState state_;
    QString discountText_;
    QString loadError_;

    PrintRequest kept_; // by the order, as the member saw it before the edits that are not kept yet
    QList<PrintRequest> attempts_; // to keep them; the answer may have got lost
    QString colleaguesText_;
    int edits_ = 0; // by the member
    int keptEdits_ = 0; // how many of them are kept with the order
    std::optional<Task<>> asking_;
    std::optional<Task<bool>> saving_;
    QTimer saveTimer_;
    bool isIssuing_ = false;
    bool hasUnseenOrder_ = false; // a colleague has changed it, and the member does not know
    OfferIssuing issuing_ = newOfferIssuing();
    double issuedDiscount_ = 0; // the client's personal one before it was changed here, per cent
    DocumentDialogOutcome outcome_;
};
