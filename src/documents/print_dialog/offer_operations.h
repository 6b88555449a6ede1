#pragma once

#include "documents/issue_offer_once.h"
#include "documents/print_dialog/edited_document.h"

#include <QTimer>

// What the order gets of an offer: the options that it keeps for the next time, saved once the member has paused, and
// each version that is issued. Colleagues change the same order meanwhile.
class OfferOperations : public State {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds saveDelay{500};
    static inline std::chrono::milliseconds savePatience{5000}; // before closing and printing go on without it

    OfferOperations(ApiClient& api, Notices& notices, EditedDocument& document);

    // What a colleague has kept for this offer and the member's own would replace: with the next document, or when the
    // dialog closes. Until then it stays with the order.
    const QString& colleaguesText() const { return colleaguesText_; }
    bool hasChangedOrder() const { return hasChangedOrder_; } // or a colleague has, or perhaps
    bool hasIssued() const { return hasIssued_; } // or perhaps: its answer was lost

    Task<> saveNow(); // before a document is made, and before the dialog goes
    Task<> issueOffer(OfferTermsMode terms);

private:
    Task<bool> startSave();
    Task<bool> save(); // false: it has failed, or its answer was lost
    Task<QJsonObject> keepWithOrder();
    Task<bool> readOrderAgain();
    OfferToIssue offerWith(OfferTermsMode terms) const;
    std::optional<int> revision() const;

    ApiClient& api_;
    Notices& notices_;
    EditedDocument& document_;
    QTimer saveTimer_;
    std::optional<Task<bool>> saving_;
    QList<PrintRequest> attempts_; // to keep the offer; the answer may have got lost
    QString colleaguesText_;
    OfferIssuing issuing_ = newOfferIssuing();
    bool hasUnseenOrder_ = false; // a colleague has changed it, and the member does not know
    bool hasChangedOrder_ = false;
    bool hasIssued_ = false;
};
