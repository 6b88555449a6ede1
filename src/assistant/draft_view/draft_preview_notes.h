#pragma once

#include "assistant/contracts/product_draft.h"

// What the drawing of a draft shows although nobody has said it: a sentence for each. Without any of them the drawing
// is what was asked for.
QStringList draftPreviewNotes(const AiProductDraft& draft);
