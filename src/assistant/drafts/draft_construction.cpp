#include "assistant/drafts/draft_construction.h"

#include "assistant/drafts/editor_construction.h"
#include "assistant/drafts/product_draft_tab.h"
#include "catalog_data/constructor_requests.h"
#include "core/busy.h"

using namespace Qt::StringLiterals;

// What stands in the constructor. The exchange with Core stands in core_confirmation.cpp.

DraftConstruction::DraftConstruction(ApiClient& api, AiProductDraftTab& tab) : api_(api), tab_(tab), position_(api)
{
    renewHost();
    quiet_.setSingleShot(true);
    connect(&quiet_, &QTimer::timeout, this, [this] {
        if (!position_.store().isStepOpen()) // a drag has just begun, and is confirmed after its end
            syncConstructorEdits();
    });
    connect(&position_, &State::changed, this, &DraftConstruction::follow);
}

void DraftConstruction::open(const AiProductDraft& draft)
{
    if (draft.preview)
        Construction::fromJson(draft.preview->windowConfig); // a faulty one throws before anything has changed
    forget();
    if (draft.preview)
        show(draft);
}

// Until the catalogs have come it is only a drawing.
void DraftConstruction::show(const AiProductDraft& draft)
{
    const Construction construction = hasCatalogs_ ? editorConstructionOf(draft, position_.production().data().catalogs)
                                                   : Construction::fromJson(draft.preview.value().windowConfig);
    isOpen_ = true;
    PositionHost host = position_.facts().host;
    host.productionId = draft.productionId;
    host.isProfileOpen = !draft.profileSystem;
    host.isHardwareDeferred = !construction.hardwareSelection;
    position_.setHost(host);
    renewHost();
    position_.open(singlePositionDraft(construction));
    isJustOpened_ = true;
    position_.setProgress({}); // it begins with its frame, like any new window
    touch();
}

void DraftConstruction::renewHost()
{
    PositionHost host = position_.facts().host;
    host.viewSettings = {.showSelectedProfiles = false,
        .showPositionPreview = false,
        .showPositionStatus = false,
        .showInformationMessages = false,
        .showDiagnosticCodes = false,
        .showStatics = false};
    host.isExisting = true; // what the draft came with stays chosen
    host.isQuickEstimate = true;
    host.isViewOnly = !hasCatalogs_ || !isOpen_ || isResting_;
    position_.setHost(host);
}

void DraftConstruction::forget()
{
    ++openings_;
    isOpen_ = false;
    confirmed_.reset();
    answer_.reset();
    seen_.reset();
    quiet_.stop();
    renewHost();
    position_.open(singlePositionDraft(Construction()));
    setNotice({});
}

void DraftConstruction::setNotice(const QString& notice)
{
    notice_ = notice;
    touch();
}

void DraftConstruction::rest()
{
    isResting_ = true;
    position_.store().endStep(); // nobody lets go of a drawing that has gone
    seen_.reset();
    quiet_.stop();
    renewHost();
}

Task<> DraftConstruction::loadDraftTabCatalogs()
{
    if (std::exchange(isResting_, false))
        renewHost();
    const QString productionId = tab_.productionId();
    if (isLoadingCatalogs_ || productionId.isEmpty())
        co_return;
    isLoadingCatalogs_ = true;
    haveCatalogsFailed_ = false;
    touch();
    const BusyGuard loading(this, [this] {
        isLoadingCatalogs_ = false;
        touch();
    });
    try {
        co_await api_.finishChanges();
        const ConstructorCatalogs catalogs = co_await loadConstructorCatalogs(api_, productionId, true);
        position_.production().setCatalogs(productionId, catalogs);
        if (!std::exchange(hasCatalogs_, true) && isOpen_)
            show(tab_.draft().value());
    } catch (const std::exception&) {
        haveCatalogsFailed_ = !hasCatalogs_; // else the last ones still do
        if (readiness_)
            readiness_->give(false);
    }
}

// A drag changes the position with every movement of the mouse: only what somebody reads here is told on.
void DraftConstruction::noteEdits()
{
    const int revision = position_.store().revision();
    if (std::exchange(seenRevision_, revision) == revision)
        return;
    if (answer_ || !notice_.isEmpty())
        touch();
    answer_.reset();
    notice_.clear();
    seen_.reset();
    lostInTurn_ = 0;
    emit edited();
}

void DraftConstruction::follow()
{
    isJustOpened_ = false;
    noteEdits();
    const ConstructorStore& store = position_.store();
    const bool isUnconfirmed = hasUnconfirmedEdits();
    if (std::exchange(wasUnconfirmed_, isUnconfirmed) != isUnconfirmed)
        touch();
    if (store.isStepOpen()) {
        quiet_.stop();
        seen_.reset();
        return;
    }
    if (readiness_ && canBeSent())
        readiness_->give(true);
    if (!isOpen_ || !hasCatalogs_ || isResting_ || seen_ == store.construction())
        return;
    seen_ = store.construction();
    if (!isConfirmed())
        return quiet_.start(confirmationPause);
    if (confirmedContent_ == content())
        settled_ = *seen_;
    quiet_.stop();
    if (!answer_ && !isReading()) // an edit was taken back, or the tab was left before the answer came
        readSummary();
}

ConstructorMullionDistributionResult DraftConstruction::distributeMullions(ConstructorMullionDistribution distribution)
{
    const auto result =
        position_.store().distributeRootMullions(distribution, position_.facts().production.rules.shown().nonstandard);
    seenRevision_ = position_.store().revision();
    distributed_ = content();
    return result;
}

bool DraftConstruction::takeBack(const QJsonObject& configuration)
{
    if (distributed_ != content())
        return false;
    position_.store().restoreStoreConfiguration(configuration);
    quiet_.stop();
    setNotice({});
    return true;
}
