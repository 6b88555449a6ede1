#pragma once

#include "assistant/contracts/artifact_context.h"

// The answer to one message about a window: whether the draft changed, or what keeps it from changing.

enum class AiProductTurnOutcome { applied, clarification, noChange, unavailable };
enum class AiProviderStatus { available, degraded, unavailable };

struct AiTurnUnavailable {
    QString code;
    QString message;
    bool retryable = false;
};

struct AiAppliedReceipt {
    QString conversationId;
    QString turnRequestId;
    QString productionId;
    QString draftId;
};

struct AiProductTurnResponse {
    int contractVersion = 2;
    QString conversationId;
    QString requestId;
    QString productionId;
    AiProductTurnOutcome outcome = AiProductTurnOutcome::noChange;
    AiProviderStatus providerStatus = AiProviderStatus::available;
    std::optional<QString> assistantText;
    std::optional<AiProductDraft> draft;
    std::optional<AiAppliedReceipt> appliedReceipt;
    QStringList acceptedFields;
    QStringList rejectedFields; // and remarks on the turn, see below
    std::optional<AiTurnUnavailable> unavailable;
    std::optional<AiArtifactOrigin> origin; // since version 2
};

std::optional<QString> clarificationIdOf(const AiProductTurnResponse& turn); // "clarification_id:" and 32 digits
bool hasClarificationRequired(const AiProductTurnResponse& turn);
bool hasCoreValidationBlocked(const AiProductTurnResponse& turn);

// Never fails: a status that nobody knows is none to rely on.
AiProviderStatus parseAiProviderStatus(const QJsonValue& value);

template <> QList<Field<AiTurnUnavailable>> Contract<AiTurnUnavailable>::fields();
template <> QList<Field<AiAppliedReceipt>> Contract<AiAppliedReceipt>::fields();
template <> QList<Field<AiProductTurnResponse>> Contract<AiProductTurnResponse>::fields();
template <> bool Contract<AiProductTurnResponse>::isConsistent(const AiProductTurnResponse& turn);
