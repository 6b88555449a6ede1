#pragma once

#include "orders/list/order_form.h"
#include "ui/dialogs/dialog.h"

class TextField;

// Client, address and notes of an order. It sends by itself and stays open with what was typed when that fails; its
// answer is true when the server has everything.
class OrderFormDialog : public DialogOf<bool> {
    Q_OBJECT

protected:
    struct Words {
        QString title;
        QString nameHint;
        QString submit;
        QString failure; // when the server has no words of its own
    };
    using Send = std::function<Task<>(OrderForm)>;
    OrderFormDialog(ApiClient& api, const Words& words, const OrderForm& values, Send send);

private:
    Task<> chooseProduction(ApiClient& api);
    Task<> submit();
    bool validate();

    Send send_;
    QString failureText_;
    QString productionId_;
    TextField *name_, *address_, *phone_, *notes_;
};

class NewOrderDialog : public OrderFormDialog {
    Q_OBJECT

public:
    explicit NewOrderDialog(ApiClient& api);
};

class EditOrderDialog : public OrderFormDialog {
    Q_OBJECT

public:
    EditOrderDialog(ApiClient& api, const QJsonObject& order);
};
