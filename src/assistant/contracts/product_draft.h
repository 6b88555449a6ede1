#pragma once

#include "assistant/contracts/product_intent.h"
#include "core/codes.h"

// A window that is being described: what the service made of the words, what is missing, and a drawing of it. It stands
// in the answers to turns and choices, and in cards of the chat.

enum class AiProductDraftStatus { collecting, ambiguous, invalid, valid };
enum class AiProductCatalogField { profileSystem, glassType, hardwareSystem };
enum class AiProductPreviewGeometrySource { neutralDraft, catalog };

inline constexpr Code<AiProductCatalogField> productCatalogFields[] = {
    {AiProductCatalogField::profileSystem, QLatin1StringView("profile_system")},
    {AiProductCatalogField::glassType, QLatin1StringView("glass_type")},
    {AiProductCatalogField::hardwareSystem, QLatin1StringView("hardware_system")},
};
static_assert(isComplete(productCatalogFields));

// An entry of the catalog that fits the words.
struct AiCatalogMatch {
    QString id;
    QString label;
    bool isExplicit = false; // the member named or chose it
};

struct AiMissingField {
    QString code; // "width_mm"
    QString question;
};

struct AiCatalogCandidate {
    QString id;
    QString label;
};

struct AiAmbiguousField {
    AiProductCatalogField field = AiProductCatalogField::profileSystem;
    QString label;
    QString query;
    QList<AiCatalogCandidate> candidates; // 1 to 5
};

struct AiDraftIssue {
    QString message;
    bool isWarning = false; // else an error
};

struct AiQuestionBatch {
    QString batchId;
    QStringList constraintIds; // 1 to 3: "missing:width_mm", "ambiguous:glass_type"
    QString text; // for the member: plain, without addresses
    QString phrasingSource; // "deterministic", "provider"
};

struct AiQuestionPlan {
    QString planId;
    QString draftFingerprint;
    AiQuestionBatch batch;
};

struct AiDraftPreview {
    AiProductPreviewGeometrySource geometrySource = AiProductPreviewGeometrySource::catalog;
    QJsonObject windowConfig; // for Construction::fromJson
    QJsonObject profileDrawing; // for ProfileDrawing::fromJson
};

struct AiProductDraft {
    int contractVersion = 4;
    QString draftId;
    QString conversationId;
    QString productionId;
    AiProductIntent intent;
    std::optional<AiCatalogMatch> profileSystem;
    std::optional<AiCatalogMatch> glassType;
    std::optional<AiCatalogMatch> hardwareSystem;
    QString finishLabel;
    QList<AiMissingField> missingFields;
    QList<AiAmbiguousField> ambiguousFields;
    QList<AiDraftIssue> validationIssues;
    AiProductDraftStatus status = AiProductDraftStatus::collecting;
    std::optional<AiQuestionPlan> questionPlan; // since version 3
    std::optional<AiDraftPreview> preview;
    QDateTime expiresAt;
};

// There is a plan exactly while something is to be asked, and it asks only for what the draft lacks.
bool isQuestionPlanConsistent(const AiProductDraft& draft);

template <> QList<Field<AiCatalogMatch>> Contract<AiCatalogMatch>::fields();
template <> QList<Field<AiMissingField>> Contract<AiMissingField>::fields();
template <> QList<Field<AiCatalogCandidate>> Contract<AiCatalogCandidate>::fields();
template <> QList<Field<AiAmbiguousField>> Contract<AiAmbiguousField>::fields();
template <> bool Contract<AiAmbiguousField>::isConsistent(const AiAmbiguousField& field);
template <> QList<Field<AiDraftIssue>> Contract<AiDraftIssue>::fields();
template <> QList<Field<AiQuestionBatch>> Contract<AiQuestionBatch>::fields();
template <> bool Contract<AiQuestionBatch>::isConsistent(const AiQuestionBatch& batch);
template <> QList<Field<AiQuestionPlan>> Contract<AiQuestionPlan>::fields();
template <> QList<Field<AiDraftPreview>> Contract<AiDraftPreview>::fields();
template <> QList<Field<AiProductDraft>> Contract<AiProductDraft>::fields();
template <> bool Contract<AiProductDraft>::isConsistent(const AiProductDraft& draft);
