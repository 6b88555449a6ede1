#pragma once

#include "orders/statuses/order_status_design.h"
#include "ui/dialogs/dialog.h"

class KeyedRows;

// Edits copies; nothing is sent before the answer.
class OrderStatusesEditor : public DialogOf<OrderStatusDesign> {
    Q_OBJECT

public:
    OrderStatusesEditor(
        const OrderStatusDesign& design, const OrderStatusDesign& saved, const QString& colleaguesText = {});
    bool hasUnsavedWork() const override { return design_ != saved_; }

private:
    void refresh();
    Task<> changeStage(QString code);
    Task<> addSubstatus(QString stageCode);
    Task<> changeSubstatus(QString id);
    void removeSubstatus(const QString& id);
    int indexOfStage(const QString& code) const;

    OrderStatusDesign design_, saved_;
    KeyedRows* rows_;
};

// The button of the orders list: edits, saves and tells. What could not be saved is there to be edited again.
// True when all of it is saved.
Task<bool> editOrderStatuses(QWidget& screen, ApiClient& api, OrderStatusCatalog catalog);
