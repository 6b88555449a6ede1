#pragma once

#include "core/state.h"
#include "documents/print_dialog/kept_offer.h"
#include "documents/print_dialog/print_dialog_state.h"

class Notices;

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

// The document that a member puts together, with all that follows from a choice. It asks nobody: others bring what the
// server says to it, and keep an offer with the order.
class EditedDocument : public State {
    Q_OBJECT

public:
    EditedDocument(Notices& notices, PrintOptionsDialogArgs args);

    const PrintOptionsDialogArgs& args() const { return args_; }
    const PrintRequest& request() const { return request_; }
    const PrintOptions& options() const { return request_.options; }
    bool isOffer() const { return options().documentType == DocumentType::commercialProposal; }
    int edits() const { return edits_; } // so far: while it stays the same, so does the document

    void changeDocumentType(DocumentType type);
    void setSectionOption(bool PrintOptions::*part, bool isOn);
    void setAssemblySketchMode(const QString& mode);
    void setFooterText(const QString& text);

    // The client's personal discount in an offer.
    const QString& discountText() const { return discountText_; } // of its field
    QString discountProblem() const; // why that is no discount: nothing is printed or issued without the one he meant
    double discountPercent() const { return options().hasCustomerDiscount ? options().customerDiscountPercent : 0; }
    bool hasUnissuedDiscount() const { return isOffer() && discountPercent() != issuedDiscount_; }
    void setCustomerDiscount(bool isOn);
    void typeDiscountPercent(const QString& text);
    void showDiscountPercent(); // as it counts, in place of what was typed

    // The positions of an offer.
    QStringList allOrderItemIds() const { return itemIdsOf(args_.items); }
    bool showsOfferPositionSelection() const { return isOffer() && allOrderItemIds().size() > 1; }
    bool isInOffer(const QString& itemId) const { return request_.isWholeOrder() || request_.itemIds.contains(itemId); }
    int selectedCount() const { return int(request_.itemIds.size()); }
    void changePrintScope(const QString& scope);
    void toggleOfferPosition(const QString& itemId, bool isTicked);

    // What the server says to it.
    const KnownPrintState& printState() const { return state_; }
    void takePrintState(const PrintDialogState& state);
    void dropForeignPrintState(); // of another document: nobody would learn why nothing can be printed

    // An offer and its order, which keeps it for the next time that it is printed.
    bool isKeptWithOrder() const { return isOffer() && !args_.isReadOnly; }
    bool hasUnkeptEdits() const { return keptEdits_ != edits_; }
    const PrintRequest& kept() const { return kept_; }
    PrintRequest offerToKeep() const; // who may give no discount leaves that of the order, however much is printed
    void noteKept(const PrintRequest& offer, int edits);
    void noteIssued(const QString& version);
    // A colleague has changed the order: what only he has changed comes into the offer, what the member has changed
    // stays. Answers what that replaces of the colleague's, in words. `attempts`: to keep the offer, perhaps
    // successful.
    QStringList takeOrder(const QJsonObject& order, const QList<PrintRequest>& attempts);

signals:
    void edited();
    void reshaped(); // by more than a discount or a closing text: the server has to be asked anew

private:
    void change();
    void reshape();
    void leavePreset(); // for the member's own parts, with a discount that is possible with them
    void setDiscount(bool isOn, double percent);
    QStringList positionOf(const QString& itemId) const; // all that is joined with it
    QStringList wholePositions(const QStringList& chosen) const;
    PrintRequest offerOfOrder() const; // that it keeps

    Notices& notices_;
    PrintOptionsDialogArgs args_;
    PrintRequest request_;
    PrintRequest kept_; // by the order, as the member saw it before the edits that are not kept yet
    int edits_ = 0;
    int keptEdits_ = 0;
    KnownPrintState state_;
    QString discountText_;
    double issuedDiscount_ = 0; // before it was changed here, per cent
};
