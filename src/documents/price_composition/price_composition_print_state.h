#pragma once

#include "documents/document_operations.h"
#include "documents/price_composition/price_composition_options.h"
#include "documents/price_composition/price_composition_requests.h"

struct PriceCompositionPrintArgs {
    QString orderId;
    QString itemId;
    QString positionLabel;
    QString startingOfferId = {}; // whose prices are shown first; empty: those of the present calculation
};

// What the member prints of a position's price: the source of the prices, the parts of the document, the document.
class PriceCompositionPrintState : public State {
    Q_OBJECT

public:
    PriceCompositionPrintState(
        ApiClient& api, Notices& notices, DocumentOutlet& outlet, const PriceCompositionPrintArgs& args);

    // Asks the server what can be printed from the chosen source. A retry asks the same again.
    Task<> loadPriceCompositionDialogState();
    bool isLoading() const { return isLoading_; }
    const QString& loadError() const { return loadError_; }

    const PriceCompositionDialogState& dialogState() const { return dialogState_; }
    const PriceCompositionOptions& options() const { return options_; }
    QString sourceKey() const { return priceCompositionSourceKey(offerId_); }
    bool includesAllGroups() const;

    void selectPriceCompositionSource(const QString& key);
    void applyPriceCompositionPreset(PriceCompositionPreset preset);
    // One change by hand makes a set of the member's own.
    void setPriceCompositionOption(bool PriceCompositionOptions::*part, bool isShown);
    void includeGroup(const QString& key, bool isIncluded);
    void includeAllGroupsOrNone();

    bool canExportPriceComposition() const;
    Task<> runPriceCompositionAction(DocumentAction action);
    std::optional<DocumentAction> runningAction() const { return actions_.running(); }

private:
    void applyPriceCompositionDialogState(const PriceCompositionDialogState& answer);
    void changeByHand(PriceCompositionOptions options);

    ApiClient& api_;
    QString orderId_, itemId_;
    QString offerId_; // empty: the present calculation
    DocumentOperations actions_;

    bool isLoading_ = false;
    bool isLoaded_ = false; // from the chosen source
    QString loadError_;
    PriceCompositionDialogState dialogState_;
    PriceCompositionOptions options_;
};
