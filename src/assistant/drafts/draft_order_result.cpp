#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

void AiProductDraftTab::setOrderResult(const AiWorkspaceActionResult& result)
{
    orderResult_ = result;
    isOrderToldToStay_ = false;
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

// The window was changed after it had been ordered. Its card has gone by now, and the answer to "золотой дуб" sounds as
// if that had reached the order.
void AiProductDraftTab::tellOrderStays()
{
    if (orderResult_ && !std::exchange(isOrderToldToStay_, true))
        conversation_.appendMessageForTab(
            systemMessage(u"В заказе %1 позиция %2 осталась прежней. Чтобы изменить и её, откройте заказ."_s.arg(
                orderResult_->orderNumberDisplay, QString::number(orderResult_->positionNumber))),
            id());
}
