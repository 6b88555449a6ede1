#pragma once

#include "assistant/contracts/create_order.h"
#include "assistant/order_actions/order_confirmation.h"

// What the member types about the client and the order.
struct NewOrderForm {
    QString name, phone, email;
    QString address, floor, notes;
    bool hasElevator = false;
    bool isInstallationRequired = false;
    bool operator==(const NewOrderForm&) const = default;
};

// How the server prepares and creates an order: from the construction of a draft, or from its calculation.
struct OrderCreationSteps {
    std::function<Task<AiCreateOrderPreparation>(AiCreateOrderRequest request, QString requestId)> prepare;
    std::function<Task<AiCreateOrderResult>(AiCreateOrderRequest request, QString requestId, QString token)> confirm;
    std::function<bool()> isCurrent; // the draft is still the one that it began with
};

// A draft on its way into a new order with a new client: the member says for whom, the server's calculator ("Core")
// prepares it, and it is created once.
class OrderCreation : public State {
    Q_OBJECT

public:
    // `subject` says which draft of which conversation it is.
    OrderCreation(AiCreateOrderRequest subject, OrderCreationSteps steps);

    const NewOrderForm& form() const { return form_; }
    void setForm(const NewOrderForm& form); // another one is another order. Nothing happens while one may exist
    const std::optional<AiCreateOrderPreparation>& preparation() const { return preparation_; }
    const OrderConfirmation& confirmation() const { return confirmation_; }
    bool isBusy() const { return isPreparing_ || confirmation_.isSending(); }
    bool isOutdated() const { return !steps_.isCurrent(); } // the draft is another one by now
    bool mayBeCreated() const { return !isPreparing_ && confirmation_.mayBeSent(); }
    QString notice() const; // what went wrong last; empty: nothing

    void endWithDraft(); // the time of the draft is over. What was typed stays, to be read and used again
    bool isDraftExpired() const { return isDraftExpired_; }

    Task<> prepare();
    Task<std::optional<AiCreateOrderResult>> create(); // nothing: the notice says why
    void goBack(); // to the form

private:
    AiCreateOrderRequest requestFor(const NewOrderForm& form) const;

    OrderCreationSteps steps_;
    NewOrderForm form_;
    AiCreateOrderRequest request_; // that was prepared: its confirmation says the same
    std::optional<AiCreateOrderPreparation> preparation_;
    OrderConfirmation confirmation_;
    bool isPreparing_ = false, isPreparationLost_ = false, isDraftExpired_ = false;
};
