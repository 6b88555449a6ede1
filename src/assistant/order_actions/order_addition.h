#pragma once

#include "assistant/order_actions/order_action_scope.h"
#include "assistant/order_actions/order_confirmation.h"

// A draft on its way into an order that exists: the server's calculator ("Core") prepares it, the member reads what
// would change, and it is added once.
class OrderAddition : public State {
    Q_OBJECT

public:
    OrderAddition(ApiClient& api, OrderActionScope scope, AiEligibleOrder order);

    const OrderActionScope& scope() const { return scope_; }
    void resume(OrderActionScope scope); // the member has come back to the same window
    const AiEligibleOrder& order() const { return order_; }
    const std::optional<AiWorkspaceActionPreparation>& preparation() const { return preparation_; }
    const OrderConfirmation& confirmation() const { return confirmation_; }
    bool isBusy() const { return isPreparing_ || confirmation_.isSending(); }
    bool mayBeAdded() const { return !isPreparing_ && confirmation_.mayBeSent(); }
    bool mayBePrepared() const; // once more: the present preparation leads nowhere
    QString notice() const; // what went wrong last; empty: nothing

    void endWithDraft(); // the time of the draft is over

    Task<> prepare();
    Task<std::optional<AiWorkspaceActionResult>> add(); // nothing: the notice says why

private:
    Task<> askToPrepare();
    Task<> lookAtOrder();

    ApiClient& api_;
    OrderActionScope scope_;
    AiEligibleOrder order_;
    AiWorkspaceActionRequest request_; // that was prepared: its confirmation says the same
    std::optional<AiWorkspaceActionPreparation> preparation_;
    OrderConfirmation confirmation_;
    bool isPreparing_ = false, wasPrepared_ = false, isDraftExpired_ = false;
};
