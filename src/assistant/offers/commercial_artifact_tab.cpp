/*
 * Keeps one commercial offer and loads its PDF on request. loadCommercialArtifactPdf() guards
 * against parallel loads, fetchPdf() picks the source by kind and checks the bytes, and the
 * outcome lands in pdf_, errorText_ and isStale_, which the view reads after touch(). Failures
 * become texts for the user through commercialArtifactErrorText(), which the controller uses as
 * well.
 */
#include "assistant/offers/commercial_artifact_tab.h"

#include "assistant/contracts/commercial_requests.h"
#include "assistant/conversation/local_id.h"
#include "documents/files/pdf_file.h"
#include "documents/offer_versions/offer_version.h"

using namespace Qt::StringLiterals;

namespace {

bool isOutdated(const std::exception& failure)
{
    // The pointer form of dynamic_cast gives null for other exceptions, so a damaged file or a
    // lost connection does not count as outdated.
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && (refusal->statusCode == 409 || refusal->statusCode == 422);
}

} // namespace

QString commercialArtifactErrorText(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    if (refusal && refusal->statusCode == 403)
        return u"Недостаточно прав для просмотра КП."_s;
    if (refusal && refusal->statusCode == 404)
        return u"КП больше недоступно."_s;
    // What is left after 403 and 404: a 409 or 422 asks for a new preview, while a 500 or a
    // FormatError gets the general text.
    return isOutdated(failure) ? u"Состояние заказа изменилось. Откройте новый предпросмотр."_s
                               : u"Не удалось загрузить PDF. Предыдущие вкладки не изменены."_s;
}

// The base is initialised first, so the tab id is read from `artifact` before its contents are
// moved into artifact_.
AiCommercialArtifactTab::AiCommercialArtifactTab(
    ApiClient& api, AiCommercialArtifact artifact, std::optional<int> offerNumber)
    : AiWorkspaceTab(artifact.context.correlation.tabId), api_(api), artifact_(std::move(artifact)),
      offerNumber_(offerNumber)
{
}

QString AiCommercialArtifactTab::title() const
{
    return offerNumber_ ? u"КП %1"_s.arg(*offerNumber_) : u"Предпросмотр КП"_s;
}

void AiCommercialArtifactTab::takeContext(const AiCommercialArtifactContext& context)
{
    const AiCommercialArtifactContext& own = artifact_.context;
    // A context of another kind, correlation or conversation is ignored, so that an answer about
    // one offer cannot relabel another.
    if (context.kind == own.kind && context.correlation == own.correlation
        && context.conversationId == own.conversationId)
        artifact_.context = context;
}

bool AiCommercialArtifactTab::isStale() const
{
    // A preview of revision 5 is stale once revision 7 of the order is known, even if its PDF
    // loaded well. An issued offer goes by the flag alone.
    return isStale_ || (isPreview() && artifact_.orderRevision < api_.revisions().of(artifact_.orderId));
}

Task<> AiCommercialArtifactTab::lookWhetherItIsStale()
{
    if (pdf_.isEmpty())
        co_return;
    try {
        const AiCommercialOfferVersions versions = co_await fetchCommercialOfferVersions(
            api_, artifact_.context.conversationId, makeLocalId(u"request"), artifact_.orderId);
        for (const AiCommercialOfferVersion& version : versions.items)
            if (version.offerId == artifact_.offerId)
                artifact_.status = version.status; // another one may have been issued
    } catch (const std::exception&) { // nobody has asked for it
    }
    touch();
}

Task<QByteArray> AiCommercialArtifactTab::fetchPdf()
{
    // A copy, since takeContext() may replace the tab's context while the request is under way.
    const AiCommercialArtifactContext context = artifact_.context;
    const DownloadedFile file = isPreview()
        ? co_await exportCommercialPreviewPdf(api_, makeLocalId(u"request"), context)
        : co_await fetchCommercialOfferPdf(api_, context.orderId, context.offerId);
    // Unreadable bytes are thrown as a failure, so they do not reach pdf_.
    if (!PdfFile(file.bytes).isReadable())
        throw FormatError(u"The document is damaged"_s);
    co_return file.bytes;
}

Task<> AiCommercialArtifactTab::loadCommercialArtifactPdf(bool isForced)
{
    if (isLoading_ || (!pdf_.isEmpty() && !isForced))
        co_return;
    // Remembered before the wait: if the generation has moved on by the time the load ends, its
    // result is dropped, be it pages or an error.
    const int load = generation();
    isLoading_ = true;
    errorText_.clear();
    touch();
    try {
        const QByteArray pdf = co_await fetchPdf();
        if (!isCurrent(load))
            co_return;
        // Pages once shown are not replaced. A forced load that succeeds then only clears the
        // stale flag and the error.
        if (pdf_.isEmpty())
            pdf_ = pdf;
        isStale_ = false;
    } catch (const std::exception& failure) {
        if (!isCurrent(load))
            co_return;
        isStale_ = isOutdated(failure);
        errorText_ = commercialArtifactErrorText(failure);
    }
    isLoading_ = false;
    touch();
}
