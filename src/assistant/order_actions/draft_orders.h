#pragma once

#include "assistant/order_actions/order_addition.h"

class AiAssistantController;

// Takes the draft in front into the company's orders, through dialogs over the page.
class DraftOrders : public QObject {
    Q_OBJECT

public:
    DraftOrders(ApiClient& api, AiAssistantController& assistant, QWidget& page);

    Task<> addDraftToOrder();

private:
    Task<std::optional<OrderActionScope>> confirmedDraft();
    Task<std::shared_ptr<OrderAddition>> additionOf(OrderActionScope scope);

    ApiClient& api_;
    AiAssistantController& assistant_;
    QWidget& page_;
    bool isRunning_ = false;
    QList<std::shared_ptr<OrderAddition>> unanswered_; // nobody knows whether these positions exist
};
