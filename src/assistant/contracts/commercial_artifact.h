#pragma once

#include "assistant/contracts/artifact_context.h"

// A commercial offer that the assistant opens in a tab: an issued one, which never changes, or a preview of what would
// be issued as the order stands now.

enum class AiCommercialArtifactKind { preview, frozen };

// Ties the document to its tab; it goes back to the service with each message while the tab is open.
struct AiCommercialArtifactContext {
    AiCommercialArtifactKind kind = AiCommercialArtifactKind::preview;
    AiTabCorrelation correlation;
    QString conversationId;
    QString orderId;
    int observedOrderRevision = 0; // these two of a preview
    QString currentStateFingerprint;
    QString offerId; // these three of an issued offer
    int offerVersion = 0;
    QString artifactFingerprint;
    QString receipt;
    QString expiresAt; // as it came: the receipt belongs to it, and a time here has no microseconds
};

struct AiCommercialArtifactLine {
    int positionNumber = 0;
};

struct AiCommercialBaseOffer { };

struct AiCommercialArtifact {
    AiCommercialArtifactKind kind = AiCommercialArtifactKind::preview;
    QString orderId;
    QString orderNumberDisplay; // "ФП-14280"
    QString status;
    QString currency;
    double totalAmount = 0;
    int activeLineCount = 0;
    QList<AiCommercialArtifactLine> lines;
    QString fileName;
    std::optional<int> orderRevision; // from here on of a preview
    std::optional<AiCommercialBaseOffer> baseOffer; // the offer that it would replace
    int changedLineCount = 0;
    int removedLineCount = 0;
    QString offerId; // from here on of an issued offer
    int offerVersion = 0;
    QDateTime issuedAt;
    std::optional<QDateTime> validUntil;
    AiCommercialArtifactContext context; // of the same kind
};

template <> QList<Field<AiCommercialArtifactContext>> Contract<AiCommercialArtifactContext>::fields();
template <> bool Contract<AiCommercialArtifactContext>::isConsistent(const AiCommercialArtifactContext& context);
template <> QList<Field<AiCommercialArtifactLine>> Contract<AiCommercialArtifactLine>::fields();
template <> QList<Field<AiCommercialBaseOffer>> Contract<AiCommercialBaseOffer>::fields();
template <> QList<Field<AiCommercialArtifact>> Contract<AiCommercialArtifact>::fields();
template <> bool Contract<AiCommercialArtifact>::isConsistent(const AiCommercialArtifact& artifact);
