#pragma once

#include "construction/geometry/pane_layout.h"
#include "construction/profiles/nonstandard_rules.h"

// What the outline of a frame allows its mullions. Everything is in mm from the frame's top-left corner.

struct SectionCut {
    const SectionNode* section = nullptr; // that the mullion divides
    QRectF area; // its place
    SplitDirection direction = SplitDirection::vertical; // `vertical` is an upright mullion
    double ratio = 0.5; // 0..1 of the area
};

// Only one mullion of an arch ever moves: the one between its round top and the sash on straight legs. The top stays a
// half circle, so the mullion has a range below it; nothing when the legs are too short for a sash.
struct RatioRange {
    double least = 0;
    double most = 1;
};
std::optional<RatioRange> archSpringCutRange(const Construction& construction, const QRectF& area);
// The half circle follows the size and the frame of the arch, and the mullion below it gives way as
// long as it has to. False when it cannot.
bool keepArchLegsDivision(Construction& arch);
bool isArchSpringCut(const Construction& construction, const SectionCut& cut);

// The nearest ratio that an arch allows; the same one for every other outline.
double clampCutToGeometry(const Construction& construction, const SectionCut& cut);

// Whether a mullion may stand there. In a rectangle that is everywhere, in a triangle or circle nowhere.
bool checkCutGeometry(
    const Construction& construction, const SectionCut& cut, const NonstandardProductionRules& rules = {});

// Whether a pane has room for its first mullion in the middle.
bool canSplitAtHalf(
    const Construction& construction, const SectionCut& cut, const NonstandardProductionRules& rules = {});
