#include "assistant/drafts/product_draft_tab.h"

Task<> AiProductDraftTab::calculateDraft()
{
    co_return;
}
