#pragma once

#include "construction/construction.h"

// The left-right mirror image of a construction. Panes keep their ids, so what is stored by pane stays with its pane.
Construction mirrorConstruction(const Construction& construction);

void mirrorSectionTree(SectionNode& node);
OuterShape mirrorOuterShape(const OuterShape& shape, double heightMm);
AdditionalProfiles mirrorAdditionalProfiles(const AdditionalProfiles& profiles);

// Puts these in place of the extenders of one side; at most five are taken.
void replaceSideAdditionalProfiles(
    AdditionalProfiles& profiles, AdditionalProfileSide side, const QList<AdditionalProfileItem>& items);

OuterShape triangleOuterShape(double apexRatio = 0.5); // 0..1 from the left
// Without heights of its own the left side is as high as the construction, the right one lower.
OuterShape trapezoidOuterShape(
    double heightMm, std::optional<double> leftHeightMm = {}, std::optional<double> rightHeightMm = {});
