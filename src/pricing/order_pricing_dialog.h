#pragma once

#include "pricing/order_pricing_state.h"
#include "ui/dialogs/dialog.h"

class CheckRow;
class ElidedLabel;
class LoadView;
class MarkupProfilesSection;
class NoteBox;
class PricingSummaryPanel;

// What an order costs and how it is priced. Answers what the server said to the saved terms. An empty object: the
// dialog was closed while nobody knew whether they are saved, and the order has to be read again.
class OrderPricingDialog : public DialogOf<QJsonObject> {
    Q_OBJECT

public:
    OrderPricingDialog(ApiClient& api, const QString& orderId);

    bool hasUnsavedWork() const override { return state_.hasChanges(); }
    bool isAllBeingSaved() const override { return state_.isWriting(); } // after a refusal it reads a colleague's terms
    void cancel() override;

private:
    QWidget* wholeBarsCard();
    void refresh();
    Task<> chooseTaxMode();
    Task<> save();

    OrderPricingState state_;
    NoteBox* colleagues_;
    PricingSummaryPanel* summary_;
    CheckRow* wholeBars_;
    MarkupProfilesSection* profiles_;
    ElidedLabel* newPrices_;
    LoadView* view_;
    Button *close_, *save_;
};
