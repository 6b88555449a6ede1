#pragma once

#include "orders/list/order_form.h"
#include "ui/dialogs/sending_dialog.h"

class TextField;

// Client, address and notes of an order. It answers when the server has everything.
class OrderFormDialog : public SendingDialog<OrderForm> {
    Q_OBJECT

protected:
    struct Words {
        QString title;
        QString nameHint;
        QString submit;
        QString failure; // when the server has no words of its own
    };
    using Send = std::function<Task<>(OrderForm)>;
    OrderFormDialog(const Words& words, const OrderForm& values, Send send,
        std::function<QString(const OrderForm&)> colleaguesText = {});
    void setProduction(const QString& id) { productionId_ = id; }

private:
    Task<> save();
    Task<bool> sendForm(OrderForm form); // else `problem_` says why not
    bool validate();

    Send send_;
    QString failureText_, problem_;
    QString productionId_;
    QList<TextField*> inputs_; // one for each of `orderFormFields`
};

class NewOrderDialog : public OrderFormDialog {
    Q_OBJECT

public:
    NewOrderDialog(ApiClient& api, const std::shared_ptr<OrderInMaking>& made);

private:
    Task<> chooseProduction(ApiClient& api);
};

class EditOrderDialog : public OrderFormDialog {
    Q_OBJECT

public:
    EditOrderDialog(ApiClient& api, const QJsonObject& order);

private:
    EditOrderDialog(ApiClient& api, const std::shared_ptr<OrderEditing>& editing);
};
