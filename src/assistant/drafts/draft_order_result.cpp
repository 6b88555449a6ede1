#include "assistant/drafts/product_draft_tab.h"

void AiProductDraftTab::setOrderResult(const AiWorkspaceActionResult& result)
{
    orderResult_ = result;
    orderedFingerprint_ = construction_.confirmedWorkspace().value().candidateFingerprint;
    touch();
}

std::optional<AiWorkspaceActionResult> AiProductDraftTab::orderResult() const
{
    const auto& workspace = construction_.confirmedWorkspace();
    const bool isSameWindow =
        workspace && workspace->candidateFingerprint == orderedFingerprint_ && !construction_.hasUnconfirmedEdits();
    return isSameWindow ? orderResult_ : std::nullopt;
}
