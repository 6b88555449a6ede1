#pragma once

#include "assistant/contracts/product_draft.h"

// What the assistant asks next about a draft.

// Which question the draft's plan asks: the same key is the same question. Empty without a plan.
QString questionKey(const AiProductDraft& draft);

// Empty when there is nothing to ask. While the member is asked to say a change in other words, only the plain wording
// of the plan counts.
QString draftFollowUpQuestion(const AiProductDraft& draft, bool isClarifying);
QString clarificationQuestion(const AiProductDraft& draft); // after a change that nobody understood
