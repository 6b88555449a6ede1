#include "assistant/drafts/product_draft_tab.h"

// What the member decides about a draft by a button instead of words.

Task<> AiProductDraftTab::resolveDraftChoice(AiProductCatalogField /*field*/, QString /*candidateId*/)
{
    co_return;
}

void AiProductDraftTab::promptExactChoice() { }

void AiProductDraftTab::editDraftByText() { }
