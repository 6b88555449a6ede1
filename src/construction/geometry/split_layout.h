#pragma once

#include "construction/geometry/drawing_metrics.h"
#include "construction/section_node.h"

#include <QRectF>

// How cuts divide one rectangle, in mm. The layout of a whole construction is in pane_layout.h.

struct EdgeFlags {
    bool left = false;
    bool top = false;
    bool right = false;
    bool bottom = false;
};

struct SectionSplitLayout {
    QList<double> cuts; // centre lines: x of upright mullions, else y
    QList<QRectF> children; // a part without room has a width or height of 0 or less
};

// Cuts a rectangle at the ratios; each part keeps `halfWidth` away from the centre of a cut. A stored tree may have
// another number of parts than its ratios make: the last part takes what is left.
SectionSplitLayout cutRect(const QRectF& rect, std::optional<SplitDirection> direction, const QList<double>& ratios,
    qsizetype parts, double halfWidth);

// One level of the section tree. `isBeadVisible`: fixed glass beside a mullion also loses the mullion's glazing bead.
SectionSplitLayout layoutSectionSplit(
    const QRectF& rect, const SectionNode& split, bool isBeadVisible, const ProfileDrawingMetrics& metrics);

// Takes the bead off the edges that face a cut and are not made of sashes only.
void insetByBeads(
    QList<QRectF>& children, std::optional<SplitDirection> direction, const QList<EdgeFlags>& opening, double bead);

// Which edges of a section are made of sashes only.
EdgeFlags openingEdges(const SectionNode& node);
EdgeFlags openingEdges(std::optional<SplitDirection> direction, const QList<EdgeFlags>& children);
