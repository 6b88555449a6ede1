/*
 * Opens commercial offers as workspace tabs. Three entry points each build a question with its own
 * mode, and openCommercialArtifact() gives it fresh ids, sends it and turns the answer into a tab
 * or a notice. opening_ holds the request under way with the tab it was asked from; an answer
 * counts only while that request is the newest and that tab is still in front. The list of issued
 * versions follows the same rule about the tab in front.
 */
#include "assistant/assistant_controller.h"

#include "assistant/conversation/local_id.h"
#include "core/busy.h"

#include <QUuid>

using namespace Qt::StringLiterals;

// How commercial offers open beside the chat.

// The order may have changed since its revision was seen: a preview is wanted all the same.
static Task<AiCommercialArtifactOpenResponse> openAsItStands(ApiClient& api, AiCommercialOpenQuestion question)
{
    try {
        co_return co_await postOpenCommercialArtifact(api, question);
    } catch (const ApiException& refusal) {
        // Only a 409 to a question that named a revision is tried again; the frozen modes name
        // none, so their refusals go straight to the caller.
        if (refusal.statusCode != 409 || !question.expectedOrderRevision)
            throw;
    }
    // The second try stands outside the handler because co_await is not allowed inside a catch
    // block. It goes out as a new request, without the revision that was refused.
    question.expectedOrderRevision.reset();
    question.requestId = makeLocalId(u"request");
    co_return co_await postOpenCommercialArtifact(api, question);
}

Task<> AiAssistantController::openFrozenCommercialArtifact(QString orderId)
{
    return openCommercialArtifact(
        {.mode = AiCommercialOpenMode::frozenCurrent, .orderId = orderId}, u"У заказа нет доступного выданного КП."_s);
}

Task<> AiAssistantController::openCurrentCommercialPreview(QString orderId, std::optional<int> observedRevision)
{
    return openCommercialArtifact(
        {.mode = AiCommercialOpenMode::currentPreview, .orderId = orderId, .expectedOrderRevision = observedRevision},
        u"Предпросмотр КП недоступен."_s);
}

Task<> AiAssistantController::openCommercialOfferVersion(QString offerId, QString orderId)
{
    return openCommercialArtifact({.mode = AiCommercialOpenMode::frozenVersion, .orderId = orderId, .offerId = offerId},
        u"Версия КП недоступна."_s);
}

const AiCommercialOpenQuestion* AiAssistantController::openingOffer() const
{
    // An opening begun on another tab reads as none here, so the pointer is null there although
    // opening_ is still set.
    return opening_ && opening_->tabId == tabs_.activeTabId() ? &opening_->question : nullptr;
}

// Only for the place where it was asked for: who has turned to another tab meanwhile is not called away from it.
Task<> AiAssistantController::openCommercialArtifact(AiCommercialOpenQuestion question, QString fallbackText)
{
    if (openingOffer()) // pressed twice
        co_return;
    if (tabs_.isFull()) {
        postTabLimitNotice();
        co_return;
    }
    question.conversationId = conversation_.id();
    question.requestId = makeLocalId(u"request");
    question.tabId = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // From another tab a second opening may start and replace this record. The first one then
    // fails isLatest() and its answer is dropped.
    opening_ = OfferOpening{question, tabs_.activeTabId()};
    touch();
    // Compares the id given above. A retry in openAsItStands() changes the id only in its own copy
    // of the question, so it still counts as the same opening.
    const auto isLatest = [this, id = question.requestId] { return opening_ && opening_->question.requestId == id; };
    const BusyGuard opening(this, [this, isLatest] {
        // An older opening that ends late must not erase the record of a newer one.
        if (isLatest())
            opening_.reset();
        touch();
    });
    try {
        const AiCommercialArtifactOpenResponse answer = co_await openAsItStands(api_, question);
        if (!isLatest() || !openingOffer())
            co_return;
        if (answer.artifact)
            openArtifactTab(*answer.artifact);
        else
            notices_.tell(answer.message.value_or(fallbackText), TopToastType::warning);
    } catch (const std::exception& failure) {
        if (isLatest() && openingOffer())
            notices_.tell(commercialArtifactErrorText(failure), TopToastType::error);
    }
}

void AiAssistantController::openArtifactTab(const AiCommercialArtifact& artifact, bool isInFront)
{
    // Asked again although the caller has checked: tabs may have been added while the answer was
    // awaited.
    if (tabs_.isFull()) {
        postTabLimitNotice();
        return;
    }
    if (tabs_.tab(artifact.context.correlation.tabId))
        return;
    const bool isIssued = artifact.kind == AiCommercialArtifactKind::frozen;
    // Only an issued offer takes a number from tabs_; a preview leaves the count alone.
    auto tab = std::make_unique<AiCommercialArtifactTab>(
        api_, artifact, isIssued ? std::optional(tabs_.nextOfferNumber()) : std::nullopt);
    connect(tab.get(), &State::changed, this, [this] { touch(); });
    // Taken before the move, after which `tab` is null.
    const QString id = tab->id();
    tabs_.addWorkspaceTab(std::move(tab), isInFront);
    if (id == tabs_.activeTabId())
        welcomeActiveTab();
}

Task<std::optional<AiCommercialOfferVersions>> AiAssistantController::loadCommercialOfferVersions()
{
    const AiCommercialArtifactTab* tab = activeArtifactTab();
    if (!tab)
        co_return std::nullopt;
    // The id is copied because the tab may be closed during the wait; after it only the id is
    // compared and `tab` is not touched.
    const QString tabId = tab->id();
    std::optional<AiCommercialOfferVersions> versions;
    try {
        versions = co_await fetchCommercialOfferVersions(
            api_, conversation_.id(), makeLocalId(u"request"), tab->artifact().orderId);
    } catch (const std::exception& failure) {
        if (tabId == tabs_.activeTabId())
            notices_.tell(commercialArtifactErrorText(failure), TopToastType::error);
    }
    // An empty result stands for a failure, already told, as well as for a list that came after
    // the user had turned to another tab.
    co_return tabId == tabs_.activeTabId() ? versions : std::nullopt;
}
