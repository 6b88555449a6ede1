#pragma once

#include "assistant/contracts/artifact_context.h"
#include "assistant/contracts/calculation_card.h"
#include "assistant/contracts/order_form.h"
#include "assistant/contracts/workspace_configuration.h"

// The confirmed construction of a draft becomes a new order, or a position of one that exists. The server first
// prepares it and says what it would do and for how much; only the token of that answer lets it be done.

enum class AiWorkspaceOrderOperation { createOrder, addToOrder };
enum class AiOrderCreationConfirmationStatus { ready, blocked };

struct AiWorkspaceActionRequest {
    AiWorkspaceOrderOperation operation = AiWorkspaceOrderOperation::createOrder;
    QString conversationId;
    QString productionId;
    QString draftId;
    AiDraftArtifactContext artifactContext;
    QString baseFingerprint; // of the draft's confirmed state
    QString candidateFingerprint; // these two of its confirmed construction
    QString projectionFingerprint;
    AiWorkspaceConfiguration replacement; // that construction, as it came
    QString idempotencyKey; // whatever is sent with the same one is done once
    std::optional<AiCustomerInput> customer; // these two of a new order
    std::optional<AiOrderDetailsInput> order;
    std::optional<QString> targetOrderId; // these two of an order that exists
    std::optional<int> expectedOrderRevision;
};

struct AiPreparedProduct {
    int widthMm = 0;
    int heightMm = 0;
    QString profileLabel;
    QString glassLabel;
    std::optional<QString> hardwareLabel;
    QString finishLabel;
};

struct AiEligibleOrder { // the draft may be added to it
    QString orderId;
    QString orderNumberDisplay; // "ФП-14280"
    QString clientDisplayName;
    QString status;
    QString productionId;
    int revision = 0;
};

struct AiEligibleOrdersPage {
    QList<AiEligibleOrder> items;
    int total = 0;
    int skip = 0;
};

struct AiWorkspaceActionCalculation {
    AiOrderCreationConfirmationStatus status = AiOrderCreationConfirmationStatus::blocked;
    AiProductResolvedStatus resolvedStatus = AiProductResolvedStatus::blocked;
    AiProductPricingStatus pricingStatus = AiProductPricingStatus::incomplete;
    std::optional<double> unitPrice; // roubles
    std::optional<double> lineTotal;
    std::optional<double> orderTotal;
    QList<AiCalculationReason> blockers;
};

struct AiWorkspaceActionEffect {
    QString message;
};

struct AiWorkspaceActionPreparation {
    AiWorkspaceOrderOperation operation = AiWorkspaceOrderOperation::createOrder;
    QString conversationId;
    QString requestId;
    QString productionId;
    QString draftId;
    QString idempotencyKey;
    AiArtifactOrigin origin;
    QString candidateFingerprint;
    QString projectionFingerprint;
    AiOrderCreationConfirmationStatus status = AiOrderCreationConfirmationStatus::blocked;
    AiPreparedProduct product;
    AiWorkspaceActionCalculation calculation;
    std::optional<AiEligibleOrder> target;
    AiWorkspaceActionEffect effect;
    std::optional<QString> confirmationToken;
    std::optional<QDateTime> expiresAt;
};

enum class AiWorkspaceActionStatus { created, added, replayed }; // replayed: an earlier request had done it

struct AiWorkspaceActionResult {
    AiWorkspaceOrderOperation operation = AiWorkspaceOrderOperation::createOrder;
    AiWorkspaceActionStatus status = AiWorkspaceActionStatus::created;
    QString idempotencyKey;
    std::optional<QString> clientId; // of a new order
    QString orderId;
    QString orderItemId;
    int orderNumber = 0;
    QString orderNumberDisplay;
    int positionNumber = 0;
    int orderRevision = 0;
    QString route; // of the order's page
    QDateTime createdAt;
};

bool isActionCalculationReady(const AiWorkspaceActionCalculation& calculation);
bool isPreparationReady(const AiWorkspaceActionPreparation& preparation); // it may be confirmed

template <> QList<Field<AiWorkspaceActionRequest>> Contract<AiWorkspaceActionRequest>::fields();
template <> bool Contract<AiWorkspaceActionRequest>::isConsistent(const AiWorkspaceActionRequest& request);
template <> QList<Field<AiPreparedProduct>> Contract<AiPreparedProduct>::fields();
template <> bool Contract<AiPreparedProduct>::isConsistent(const AiPreparedProduct& product);
template <> QList<Field<AiEligibleOrder>> Contract<AiEligibleOrder>::fields();
template <> QList<Field<AiEligibleOrdersPage>> Contract<AiEligibleOrdersPage>::fields();
template <> bool Contract<AiEligibleOrdersPage>::isConsistent(const AiEligibleOrdersPage& page);
template <> QList<Field<AiWorkspaceActionCalculation>> Contract<AiWorkspaceActionCalculation>::fields();
template <> bool Contract<AiWorkspaceActionCalculation>::isConsistent(const AiWorkspaceActionCalculation& calculation);
template <> QList<Field<AiWorkspaceActionEffect>> Contract<AiWorkspaceActionEffect>::fields();
template <> QList<Field<AiWorkspaceActionPreparation>> Contract<AiWorkspaceActionPreparation>::fields();
template <> bool Contract<AiWorkspaceActionPreparation>::isConsistent(const AiWorkspaceActionPreparation& preparation);
template <> QList<Field<AiWorkspaceActionResult>> Contract<AiWorkspaceActionResult>::fields();
template <> bool Contract<AiWorkspaceActionResult>::isConsistent(const AiWorkspaceActionResult& result);
