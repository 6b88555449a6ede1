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
    Task<> finishCreation(AiProductDraftTab* tab, std::shared_ptr<OrderCreation> creation);
    static bool isCreateOrderScopeCurrent(
        const QPointer<AiProductDraftTab>& tab, int generation, const AiProductCalculationCard& card);
    bool begins(); // false: something is under way, or this press was still meant for what has just ended
    Task<std::optional<OrderActionScope>> confirmedDraft();
    Task<std::shared_ptr<OrderAddition>> additionOf(OrderActionScope scope);

    ApiClient& api_;
    AiAssistantController& assistant_;
    QWidget& page_;
    bool isRunning_ = false;
    QElapsedTimer done_; // since the last result
    NewOrderForm interruptedForm_; // of an order whose draft went before it was created
    QList<std::shared_ptr<OrderAddition>> unansweredAdditions_; // nobody knows whether these positions exist
    QHash<QString, std::shared_ptr<OrderCreation>> unansweredOrders_; // … or these orders, by the ids of their tabs
};
