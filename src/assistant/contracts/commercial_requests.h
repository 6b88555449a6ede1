#pragma once

#include "assistant/contracts/ask_ai.h"
#include "assistant/contracts/commercial_artifact.h"

// What the tabs of commercial offers ask of the service. An answer to another question throws FormatError.

enum class AiCommercialOpenMode {
    frozenCurrent, // the order's offer that was issued last
    currentPreview, // what would be issued now
    frozenVersion, // an earlier issue
};

struct AiCommercialOpenQuestion {
    QString conversationId;
    QString requestId;
    QString tabId; // a UUID, of the tab that is about to open
    AiCommercialOpenMode mode = AiCommercialOpenMode::frozenCurrent;
    QString orderId;
    QString offerId = {}; // of an earlier issue
    std::optional<int> expectedOrderRevision = {}; // the order as the member last saw it
};

enum class AiCommercialOpenStatus { ready, blocked, unavailable };

struct AiCommercialArtifactOpenResponse {
    QString conversationId;
    QString requestId;
    AiCommercialOpenStatus status = AiCommercialOpenStatus::ready;
    std::optional<AiCommercialArtifact> artifact; // exactly when it is ready
    std::optional<QString> message; // why it is not
};

struct AiCommercialOfferVersion {
    QString offerId;
    int version = 0;
    QString status;
    QDateTime issuedAt;
    std::optional<QDateTime> validUntil;
    double totalAmount = 0;
    int activeLineCount = 0;
    bool isCurrent = false;
    bool isPrintable = false; // its document was kept
};

struct AiCommercialOfferVersions {
    QString conversationId;
    QString requestId;
    QString orderId;
    QString orderNumberDisplay;
    int orderRevision = 0;
    QList<AiCommercialOfferVersion> items;
};

Task<AiCommercialArtifactOpenResponse> postOpenCommercialArtifact(ApiClient& api, AiCommercialOpenQuestion question);
Task<AiCommercialOfferVersions> fetchCommercialOfferVersions(
    ApiClient& api, QString conversationId, QString requestId, QString orderId);
Task<DownloadedFile> exportCommercialPreviewPdf(ApiClient& api, QString requestId, AiCommercialArtifactContext context);

template <> QList<Field<AiCommercialArtifactOpenResponse>> Contract<AiCommercialArtifactOpenResponse>::fields();
template <>
bool Contract<AiCommercialArtifactOpenResponse>::isConsistent(const AiCommercialArtifactOpenResponse& answer);
template <> QList<Field<AiCommercialOfferVersion>> Contract<AiCommercialOfferVersion>::fields();
template <> QList<Field<AiCommercialOfferVersions>> Contract<AiCommercialOfferVersions>::fields();
