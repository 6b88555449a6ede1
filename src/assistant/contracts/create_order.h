#pragma once

#include "assistant/contracts/workspace_action.h"

// A draft whose preliminary calculation is complete becomes a new order with a new client.

struct AiCreateOrderRequest {
    QString conversationId;
    QString productionId;
    QString draftId;
    QString idempotencyKey; // whatever is sent with the same one is done once
    AiProductIntent intent;
    QList<AiDraftSelection> selections;
    AiCustomerInput customer;
    AiOrderDetailsInput order;
};

struct AiCreateOrderEffect {
    bool createsClient = false;
    bool createsOrder = false;
    bool createsFirstItem = false;
    bool issuesCommercialOffer = false;
    bool changesExistingOrders = false;
    QString message;
};

struct AiCreateOrderPreparation {
    QString conversationId;
    QString requestId;
    QString draftId;
    QString productionId;
    QString idempotencyKey;
    AiOrderCreationConfirmationStatus status = AiOrderCreationConfirmationStatus::blocked;
    AiCustomerInput customer;
    AiOrderDetailsInput order;
    std::optional<AiPreparedProduct> product;
    AiProductCalculationCard calculation;
    AiCreateOrderEffect effect;
    std::optional<QString> confirmationToken;
    std::optional<QDateTime> expiresAt;
};

struct AiCreateOrderResult {
    bool isReplayed = false; // an earlier request had created it
    QString idempotencyKey;
    QString orderId;
    QString orderNumberDisplay; // "ФП-14280"
    QString route; // of the order's page
};

bool isCreateOrderPreparationReady(const AiCreateOrderPreparation& preparation); // it may be confirmed

template <> QList<Field<AiCreateOrderRequest>> Contract<AiCreateOrderRequest>::fields();
template <> QList<Field<AiCreateOrderEffect>> Contract<AiCreateOrderEffect>::fields();
template <> bool Contract<AiCreateOrderEffect>::isConsistent(const AiCreateOrderEffect& effect);
template <> QList<Field<AiCreateOrderPreparation>> Contract<AiCreateOrderPreparation>::fields();
template <> bool Contract<AiCreateOrderPreparation>::isConsistent(const AiCreateOrderPreparation& preparation);
template <> QList<Field<AiCreateOrderResult>> Contract<AiCreateOrderResult>::fields();
template <> bool Contract<AiCreateOrderResult>::isConsistent(const AiCreateOrderResult& result);
