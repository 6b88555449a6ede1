#pragma once

#include "construction/catalog_item.h"
#include "construction/construction.h"
#include "construction/summary_block.h"

// What a glass unit is, in words: its thickness, kind and formula. Without a given glass the construction's own is
// described; nothing when there is none.
std::optional<SummaryBlock> glassUnitSummary(
    const Construction& construction, const std::optional<GlassSnapshot>& glass = {});

// The glass to describe while another one may be chosen in the editor.
std::optional<GlassSnapshot> effectiveGlassSnapshot(
    const Construction& construction, const std::optional<ConstructorCatalogItem>& chosen);
