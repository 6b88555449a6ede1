#pragma once

#include "construction/geometry/glazing_bars.h"

// Lays bars evenly over the panes of many targets: for the drafts that show while the server calculates, and for the
// demo service's answers.

// How the level bars of different panes go together.
enum class BarStrategy {
    fixedCurrent, // the same places everywhere
    localUniform, // evenly over each pane
    matchedCellHeight, // cells as high as those of the reference pane
    adaptiveRhythm, // the reference pane's rhythm goes on
    balancedCommonLine, // one common line, the others spread around it
    manualGlobal // no bars of their own
};
QString codeOf(BarStrategy strategy); // "fixed_current"
BarStrategy barStrategyNamed(QStringView code); // `fixedCurrent` for any other

struct BarTarget {
    QString key;
    QSizeF sizeMm;
    QList<GlazingBarPane> panes; // one without bounds is laid out by itself only
};

struct BarWish {
    int verticalCount = 0;
    int horizontalCount = 0;
    bool isContinuous = true; // bars go on through the panes of a target; else each pane is laid out by itself
    BarEdge referenceEdge = BarEdge::bottom; // of the target, or of the pane, from which level bars count
    bool isUniform = false; // evenly over each height, not over the smallest one
    BarStrategy strategy = BarStrategy::fixedCurrent;
    double barWidthMm = 8;
    double minEdgeAxisMm = 0;
    double minAxisSpacingMm = 0;
    std::optional<PaneRef> reference =
        {}; // whose lines the others follow; nothing: the largest one of the first target
    QMap<PaneRef, int> horizontalCounts = {}; // of single panes, in place of the count for all
    QList<PaneRef> excludedPanes = {}; // get no bars
};

BarAxes placeBars(const QList<BarTarget>& targets, const BarWish& wish);

double roundAxisMm(double mm); // 12.345 is 12.34, 12.355 is 12.36: as the server rounds
QList<double> equalSpacingPositions(int count, double lengthMm);
QList<double> equalCellPositions(int count, double heightMm, double barWidthMm); // with equal glass between the bars
// One bar stands on the common line, the others on both sides of it, with cells as equal as can be.
QList<double> balancedCommonLinePositions(int count, double barWidthMm, double commonLineMm, double heightMm);
// The lines of a reference pane, and the rhythm that goes on through them over the whole height.
QList<double> adaptiveRhythmLines(const QList<double>& lines, std::optional<double> stepMm, double heightMm);
