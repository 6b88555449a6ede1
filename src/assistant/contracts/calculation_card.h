#pragma once

#include "assistant/contracts/contract.h"

// The preliminary calculation of a draft: whether the construction could be built and priced, and the amount once
// everything is complete.

enum class AiProductCalculationStatus { ready, partial, incomplete };
enum class AiProductResolvedStatus { ready, needsReview, blocked, notBuilt };
enum class AiProductPricingStatus { ready, partial, incomplete, notCalculated };

struct AiCalculationAmount {
    double totalPrice = 0; // roubles
};

struct AiCalculationReason {
    QString message;
    bool isError = false; // else a warning
};

QString reasonLines(const QList<AiCalculationReason>& reasons); // for the member: "• " and the message of each

struct AiCalculationProvenance {
    QString resolvedBuilderVersion;
    QString pricingCategory;
    QString productionId;
};

struct AiProductCalculationCard {
    QString conversationId;
    QString requestId;
    QString draftId;
    QString productionId;
    AiProductCalculationStatus status = AiProductCalculationStatus::incomplete;
    AiProductResolvedStatus resolvedStatus = AiProductResolvedStatus::notBuilt;
    AiProductPricingStatus pricingStatus = AiProductPricingStatus::notCalculated;
    std::optional<AiCalculationAmount> amount; // exactly when all is ready and nothing blocks
    QList<AiCalculationReason> warnings;
    QList<AiCalculationReason> blockers;
    std::optional<AiCalculationProvenance> provenance;
};

template <> QList<Field<AiCalculationAmount>> Contract<AiCalculationAmount>::fields();
template <> QList<Field<AiCalculationReason>> Contract<AiCalculationReason>::fields();
template <> QList<Field<AiCalculationProvenance>> Contract<AiCalculationProvenance>::fields();
template <> QList<Field<AiProductCalculationCard>> Contract<AiProductCalculationCard>::fields();
template <> bool Contract<AiProductCalculationCard>::isConsistent(const AiProductCalculationCard& card);
