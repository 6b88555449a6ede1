#pragma once

#include "assistant/order_actions/order_addition.h"
#include "assistant/order_actions/order_creation.h"

#include <QElapsedTimer>

class AiAssistantController;

// Takes the draft in front into the company's orders, through dialogs over the page.
class DraftOrders : public QObject {
    Q_OBJECT

public:
    DraftOrders(ApiClient& api, AiAssistantController& assistant, QWidget& page);

    Task<> createOrderFromDraft();
    Task<> addDraftToOrder();

    // The way from a complete preliminary calculation. No view leads here yet: beside its draft the chat hides the
    // card of the calculation.
    bool isCalculationCardCurrent(const AiProductCalculationCard& card) const;
    Task<> prepareOrderActionFromCalculation(AiProductCalculationCard card);

private:
    Task<AiCreateOrderResult> createFromConstruction(
        OrderActionScope scope, AiCreateOrderRequest order, QString requestId, QString token);
    Task<AiCreateOrderResult> createFromCalculation(
        QPointer<AiProductDraftTab> tab, AiCreateOrderRequest order, QString requestId, QString token);
    struct NewOrder {
        std::shared_ptr<OrderActionScope> ordered; // the window that it was last prepared for
        std::shared_ptr<OrderCreation> creation;
    };
    std::optional<NewOrder> unansweredOrderOf(const OrderActionScope& window) const;
    Task<> finishCreation(NewOrder order);
    static bool isCreateOrderScopeCurrent(
        const QPointer<AiProductDraftTab>& tab, int generation, const AiProductCalculationCard& card);
    bool tryBegin(); // false: something is under way, or this press was still meant for what has just ended
    Task<std::optional<OrderActionScope>> confirmedDraft();
    Task<std::shared_ptr<OrderAddition>> additionOf(OrderActionScope scope);

    ApiClient& api_;
    AiAssistantController& assistant_;
    QWidget& page_;
    bool isRunning_ = false;
    QElapsedTimer done_; // since the last result
    QHash<QString, NewOrderForm>
        interruptedForms_; // of orders whose draft went before they were created; by its `line`
    QList<std::shared_ptr<OrderAddition>> unansweredAdditions_; // nobody knows whether these positions exist
    QList<NewOrder> unansweredOrders_; // … or these orders
};
