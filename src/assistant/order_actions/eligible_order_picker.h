#pragma once

#include "assistant/order_actions/eligible_orders.h"
#include "ui/dialogs/dialog.h"

class ElidedLabel;
class KeyedRows;
class LoadView;
class SearchField;

// Asks which order a draft goes into.
class AiEligibleOrderPicker : public DialogOf<AiEligibleOrder> {
    Q_OBJECT

public:
    AiEligibleOrderPicker(ApiClient& api, const QString& productionId);

private:
    void buildSearch();
    void buildList();
    void search();
    void choose(const QString& orderId);
    void refresh();

    EligibleOrders orders_;
    SearchField* typed_;
    IconButton* find_;
    LoadView* view_;
    KeyedRows* rows_;
    ElidedLabel* error_;
    Button* more_;
};
