#include "assistant/drafts/product_draft_tab.h"

#include "assistant/conversation/local_id.h"

#include <QUuid>

using namespace std::chrono_literals;

AiProductDraftTab::AiProductDraftTab(ApiClient& api, Conversation& conversation, Origin origin)
    : AiWorkspaceTab(QUuid::createUuid().toString(QUuid::WithoutBraces)), api_(api), conversation_(conversation),
      draftNumber_(origin.draftNumber), line_(origin.succeeds.isEmpty() ? id() : origin.succeeds),
      productionId_(std::move(origin.productionId)), construction_(api, *this)
{
    connect(&construction_, &State::changed, this, [this] { touch(); });
    connect(&construction_, &DraftConstruction::edited, this, [this] {
        dropWork();
        removeCalculation(); // it was that of another window
        tellOrderStays();
        endClarification();
    });
    expiry_.setSingleShot(true);
    connect(&expiry_, &QTimer::timeout, this, [this] {
        if (hasUnexpiredDraft())
            scheduleDraftExpiry();
        else if (work_ != DraftWork::none)
            expiry_.start(200ms); // the answer may bring a new draft, or the text back
        else if (draft_)
            tellExpiry();
    });
}

bool AiProductDraftTab::hasUnsavedWork() const
{
    return AiWorkspaceTab::hasUnsavedWork() || isDrawingUnsaved();
}

bool AiProductDraftTab::isDrawingUnsaved() const
{
    return (hasUnexpiredDraft() || construction_.hasManualEdits()) && !orderResult(); // an order keeps its window
}

bool AiProductDraftTab::hasLiveDraft() const
{
    return hasUnexpiredDraft() && draft_->conversationId == conversation_.id()
        && (productionId_.isEmpty() || productionId_ == draft_->productionId);
}

void AiProductDraftTab::leaveProductMode()
{
    isProductMode_ = false;
    touch();
}

int AiProductDraftTab::begin(DraftWork work)
{
    construction_.noteEdits();
    work_ = work;
    touch();
    return renew();
}

BusyGuard AiProductDraftTab::ending(int work)
{
    return {this, [this, work] {
                if (!isCurrent(work))
                    return;
                work_ = DraftWork::none;
                touch();
            }};
}

void AiProductDraftTab::leave()
{
    construction_.rest();
    emit dialogsOutdated();
}

void AiProductDraftTab::cancelPendingWork()
{
    construction_.rest();
    dropWork();
}

// The draft is no longer what the work was about. It comes with each movement of a drag.
void AiProductDraftTab::dropWork()
{
    renew();
    emit dialogsOutdated();
    if (work_ != DraftWork::none || calculation_)
        touch();
    work_ = DraftWork::none;
}

Task<std::optional<bool>> AiProductDraftTab::confirmFor(int work)
{
    const bool isConfirmed = co_await construction_.syncConstructorEdits();
    co_return isCurrent(work) ? std::optional(isConfirmed) : std::nullopt;
}

AiDraftScope AiProductDraftTab::scopeFor(QStringView requestPrefix) const
{
    return {.conversationId = conversation_.id(),
        .requestId = makeLocalId(requestPrefix),
        .productionId = productionId_,
        .draftId = draft_ ? draft_->draftId : QString()};
}

AiDraftArtifactContext AiProductDraftTab::artifactContext() const
{
    const auto& confirmed = construction_.confirmedWorkspace();
    return buildDraftArtifactContext({.tabId = id(), .workspaceGeneration = generation()}, draft_, stateFingerprint_,
        confirmed ? confirmed->candidateFingerprint : QString());
}

void AiProductDraftTab::noteConfirmedState(const std::optional<AiDraftStateRef>& state)
{
    stateFingerprint_ = state ? state->stateFingerprint : QString();
}

void AiProductDraftTab::removeMessages(std::initializer_list<AiMessageGroup> groups)
{
    for (const AiMessageGroup group : groups)
        conversation_.removeActiveTabMessages(id(), group);
}

// Whatever was asked about the change before is settled by the drawing, and cannot be answered in words any more.
void AiProductDraftTab::endClarification()
{
    if (std::exchange(isClarificationPending_, false))
        removeMessages({AiMessageGroup::unclearChanges});
}

// What the member has typed since is his.
void AiProductDraftTab::restoreText(const QString& text)
{
    if (unsentText().trimmed().isEmpty())
        setUnsentText(text.trimmed());
}

void AiProductDraftTab::clearActiveDraft()
{
    dropWork();
    expiry_.stop();
    draft_.reset();
    calculation_.reset();
    orderResult_.reset();
    construction_.forget();
    stateFingerprint_.clear();
    isClarificationPending_ = false;
    isProductMode_ = false;
    productionId_.clear();
    conversation_.removePendingQuestion(id());
    removeMessages({AiMessageGroup::draftCards});
    conversation_.forgetHistory(id());
}

bool AiProductDraftTab::isClarificationPending() const
{
    return isClarificationPending_ && (!draft_ || draft_->ambiguousFields.isEmpty());
}

bool AiProductDraftTab::resumePreviousDraft()
{
    if (!hasLiveDraft())
        return false;
    cancelPendingWork();
    conversation_.removePendingQuestion(id());
    isClarificationPending_ = false;
    productionId_ = draft_->productionId;
    isProductMode_ = true;
    construction_.loadDraftTabCatalogs();
    scheduleDraftExpiry();
    return true;
}
