#pragma once

#include "glazing_bars/bar_scene.h"

#include <QPointF>

// Two level lines run through the sketch of an order: the green one under one target, the base, and the yellow one over
// it. Every other target stands on the green line, hangs from the yellow one, or lies at a distance in between.

double layoutTargetHeight(const GlazingBarLayoutTarget& target); // mm, with what the group says
const GlazingBarLayoutTarget* guideBaseTarget(const OrderBars& order, const LayoutPlan& plan); // or null
double guideHeight(const OrderBars& order, const LayoutPlan& plan); // of the yellow line above the green one

// How much higher the base is than this target; below 0 when it is lower.
double guideSpanFor(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target);
// How far the target's bottom lies above the green line.
double guideOffsetFor(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target);

enum class GuideAction { base, bottom, top };
LayoutPlan withGuideAction(const OrderBars& order, LayoutPlan plan, const QString& targetKey, GuideAction action);

// The distance of a target from one of the lines, as people type it: in whole millimetres.
enum class GuideSide { top, bottom };
double guideDistance(
    const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target, GuideSide side);
int mostGuideDistance(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target);
LayoutPlan withGuideDistance(
    const OrderBars& order, LayoutPlan plan, const GlazingBarLayoutTarget& target, GuideSide side, double distanceMm);

// The level bars of a target as the editor of another one shows them. `drawn` are the `decorativeBars` on show.
GlazingBarGuideFrame buildGuideFrame(const OrderBars& order, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const GlazingBarLayoutTarget& target);
// Gives the editor of a target the guides, and the level bars of all others as they hang on them.
void addGuides(BarScene& scene, const OrderBars& order, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const GlazingBarLayoutTarget& target);
QList<double> dedupeHeightMarks(QList<double> heightsMm); // those that nobody could tell apart are one

// The box of a distance mark beside a target, between two heights of a card's drawing area. It stays high enough to be
// pressed; both ends count from its top.
struct GuideDistanceBox {
    double top = 0, height = 0;
    double firstEnd = 0, secondEnd = 0;
};
GuideDistanceBox guideDistanceBox(double firstY, double secondY, double areaHeight);
