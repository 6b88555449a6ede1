#include "assistant/drafts/draft_construction.h"

#include "assistant/drafts/product_draft_tab.h"

DraftConstruction::DraftConstruction(ApiClient& api, AiProductDraftTab& tab) : api_(api), tab_(tab), position_(api)
{
    position_.setHost({.isViewOnly = true}); // nothing is asked about it while no constructor stands in the tab
    connect(&position_, &State::changed, this, [this] { touch(); });
}

void DraftConstruction::open(const AiProductDraft& draft)
{
    std::optional<PositionDraft> opened; // a faulty one throws before anything has changed
    if (draft.preview)
        opened = singlePositionDraft(Construction::fromJson(draft.preview->windowConfig));
    forget();
    if (opened)
        position_.open(*std::move(opened));
}

void DraftConstruction::forget()
{
    confirmed_.reset();
    answer_.reset();
    setNotice({});
}

void DraftConstruction::setNotice(const QString& notice)
{
    notice_ = notice;
    touch();
}

Task<> DraftConstruction::loadDraftTabCatalogs()
{
    co_return;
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
