#pragma once

#include "documents/offer_versions/offer_version.h"
#include "ui/dialogs/dialog.h"

#include <functional>

class KeyedRows;
class LoadView;

// All versions of an order's offer. A press on one opens it and closes the dialog.
class CommercialOfferVersionsDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    using Open = std::function<Task<>(QString offerId)>; // tells its failures itself

    // `currentOfferId` marks the current version where the list itself does not.
    CommercialOfferVersionsDialog(ApiClient& api, const QString& orderId, const QString& currentOfferId, Open open);

private:
    Task<> load(ApiClient& api, QString orderId);
    Task<> openOfferVersion(QString offerId);
    void refresh();

    QString currentOfferId_;
    Open open_;
    std::optional<QList<OfferVersion>> versions_; // nothing: not here yet
    QString openingOfferId_;
    KeyedRows* rows_;
    LoadView* view_;
    Button* close_;
};
