#include "assistant/contracts/commercial_requests.h"

#include "assistant/contracts/contract_table.h"
#include "documents/pdf_requests.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

constexpr auto commercialPath = "/api/ai/commercial-artifacts/"_L1;

constexpr Code<AiCommercialOpenMode> openModes[] = {{AiCommercialOpenMode::frozenCurrent, "frozen_current"_L1},
    {AiCommercialOpenMode::currentPreview, "current_preview"_L1},
    {AiCommercialOpenMode::frozenVersion, "frozen_version"_L1}};
static_assert(isComplete(openModes));
constexpr Code<AiCommercialOpenStatus> openStatuses[] = {{AiCommercialOpenStatus::ready, "ready"_L1},
    {AiCommercialOpenStatus::blocked, "blocked"_L1}, {AiCommercialOpenStatus::unavailable, "unavailable"_L1}};
static_assert(isComplete(openStatuses));

bool isAnswerTo(const AiCommercialOpenQuestion& question, const AiCommercialArtifact& artifact)
{
    return artifact.orderId == question.orderId && artifact.context.correlation.tabId == question.tabId
        && (question.offerId.isEmpty() || artifact.offerId == question.offerId);
}

} // namespace

template <> QList<Field<AiCommercialArtifactOpenResponse>> Contract<AiCommercialArtifactOpenResponse>::fields()
{
    using R = AiCommercialArtifactOpenResponse;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        field("status"_L1, &R::status, openStatuses),
        keyMayLack(field("artifact"_L1, &R::artifact)),
        keyMayLack(nullIsEmpty(checkedOnly<R, QList<QJsonValue>>("issues"_L1))),
        keyMayLack(field("message"_L1, &R::message)),
        keyMayLack(checkedOnly<R, std::optional<QString>>("order_detail_route"_L1)),
    };
}

template <>
bool Contract<AiCommercialArtifactOpenResponse>::isConsistent(const AiCommercialArtifactOpenResponse& answer)
{
    return answer.artifact.has_value() == (answer.status == AiCommercialOpenStatus::ready);
}

template <> QList<Field<AiCommercialOfferVersion>> Contract<AiCommercialOfferVersion>::fields()
{
    using R = AiCommercialOfferVersion;
    return {
        uuid(field("offer_id"_L1, &R::offerId)),
        field("version"_L1, &R::version),
        field("status"_L1, &R::status),
        field("issued_at"_L1, &R::issuedAt),
        keyMayLack(field("valid_until"_L1, &R::validUntil)),
        field("total_amount"_L1, &R::totalAmount),
        field("active_line_count"_L1, &R::activeLineCount),
        field("current"_L1, &R::isCurrent),
        field("printable"_L1, &R::isPrintable),
    };
}

template <> QList<Field<AiCommercialOfferVersions>> Contract<AiCommercialOfferVersions>::fields()
{
    using R = AiCommercialOfferVersions;
    return {
        constant<R>("contract_version"_L1, u"1"_s),
        field("conversation_id"_L1, &R::conversationId),
        field("request_id"_L1, &R::requestId),
        uuid(field("order_id"_L1, &R::orderId)),
        field("order_number_display"_L1, &R::orderNumberDisplay),
        field("order_revision"_L1, &R::orderRevision),
        keyMayLack(nullIsEmpty(field("items"_L1, &R::items))),
    };
}

Task<AiCommercialArtifactOpenResponse> postOpenCommercialArtifact(ApiClient& api, AiCommercialOpenQuestion question)
{
    QJsonObject body{{u"contract_version"_s, u"1"_s}, {u"conversation_id"_s, question.conversationId},
        {u"request_id"_s, question.requestId},
        {u"correlation"_s, writeContract(AiTabCorrelation{.tabId = question.tabId})},
        {u"mode"_s, codeOf(openModes, question.mode)}, {u"order_id"_s, question.orderId}};
    insertIfSet(body, u"offer_id", question.offerId);
    insertIfSet(body, u"expected_order_revision", question.expectedOrderRevision);
    const auto answer = co_await askAi<AiCommercialArtifactOpenResponse>(
        api, {.path = commercialPath + u"open"_s, .body = body, .limit = 40s});
    if (answer.artifact && !isAnswerTo(question, *answer.artifact))
        throw FormatError(u"The offer is that of another order, or for another tab"_s);
    if (answer.artifact && answer.artifact->orderRevision)
        api.revisions().remember(question.orderId, *answer.artifact->orderRevision);
    co_return answer;
}

Task<AiCommercialOfferVersions> fetchCommercialOfferVersions(
    ApiClient& api, QString conversationId, QString requestId, QString orderId)
{
    const QJsonObject body{{u"contract_version"_s, u"1"_s}, {u"conversation_id"_s, conversationId},
        {u"request_id"_s, requestId}, {u"order_id"_s, orderId}};
    const auto versions = co_await askAi<AiCommercialOfferVersions>(
        api, {.path = commercialPath + u"versions"_s, .body = body, .limit = 30s});
    if (versions.orderId != orderId)
        throw FormatError(u"The offers are those of another order"_s);
    api.revisions().remember(orderId, versions.orderRevision);
    co_return versions;
}

Task<DownloadedFile> exportCommercialPreviewPdf(ApiClient& api, QString requestId, AiCommercialArtifactContext context)
{
    const QJsonObject body{{u"contract_version"_s, u"1"_s}, {u"conversation_id"_s, context.conversationId},
        {u"request_id"_s, requestId}, {u"artifact_context"_s, writeContract(context)}};
    return fetchPdf(api, commercialPath + u"current-preview/export-pdf"_s, body,
        u"commercial-preview-%1.pdf"_s.arg(context.orderId), 60s);
}
