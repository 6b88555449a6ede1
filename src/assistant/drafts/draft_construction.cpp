#include "assistant/drafts/draft_construction.h"

#include "assistant/drafts/editor_construction.h"
#include "assistant/drafts/product_draft_tab.h"
#include "catalog_data/constructor_requests.h"
#include "core/busy.h"

using namespace Qt::StringLiterals;

DraftConstruction::DraftConstruction(ApiClient& api, AiProductDraftTab& tab) : api_(api), tab_(tab), position_(api)
{
    renewHost();
    connect(&position_, &State::changed, this, [this] { touch(); });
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
    isOpen_ = true;
    const Construction construction = hasCatalogs_ ? editorConstructionOf(draft, position_.production().data().catalogs)
                                                   : Construction::fromJson(draft.preview.value().windowConfig);
    PositionHost host = position_.facts().host;
    host.productionId = draft.productionId;
    host.isProfileOpen = !draft.profileSystem;
    host.isHardwareDeferred = !construction.hardwareSelection;
    position_.setHost(host);
    renewHost();
    position_.open(singlePositionDraft(construction));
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
    confirmed_.reset();
    answer_.reset();
    isOpen_ = false;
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
    renewHost();
}

Task<> DraftConstruction::loadDraftTabCatalogs()
{
    isResting_ = false;
    renewHost();
    const QString productionId = tab_.productionId();
    if (hasCatalogs_ || isLoadingCatalogs_ || productionId.isEmpty())
        co_return;
    isLoadingCatalogs_ = true;
    catalogsError_.clear();
    touch();
    const BusyGuard loading(this, [this] {
        isLoadingCatalogs_ = false;
        touch();
    });
    try {
        const ConstructorCatalogs catalogs = co_await loadConstructorCatalogs(api_, productionId, true);
        position_.production().setCatalogs(productionId, catalogs);
        hasCatalogs_ = true;
        if (isOpen_)
            show(tab_.draft().value());
    } catch (const std::exception&) {
        catalogsError_ = u"Не удалось загрузить производственные каталоги конструктора."_s;
    }
}

bool DraftConstruction::hasUnconfirmedEdits() const
{
    return hasManualEdits();
}

Task<bool> DraftConstruction::syncConstructorEdits()
{
    co_return !hasUnconfirmedEdits();
}

Task<std::optional<AiWorkspaceReadResponse>> DraftConstruction::readWorkspace(QString /*question*/)
{
    co_return std::nullopt;
}
