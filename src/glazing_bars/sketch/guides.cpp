/*
 * Works out where the targets of an order stand between the two guides, in millimetres above the
 * green one. Nearly everything rests on the span, the base's height less the target's, and on the
 * offset that follows from it and the plan. Functions that change a plan take a copy and return
 * it, so the caller has to keep the result. The frames for the editor are built from the same
 * offsets, while the box of a distance mark is reckoned in the units of the drawing area.
 */
#include "glazing_bars/sketch/guides.h"

#include "core/json.h"

#include <algorithm>
#include <cmath>

// Heights that differ by no more than this count as equal, so that remainders of floating-point
// sums do not matter.
static constexpr double sameHeightMm = 0.01;

double layoutTargetHeight(const GlazingBarLayoutTarget& target)
{
    // The larger of the group's height and the lowest module edge, with y running downwards: a
    // group of 1400 with a module ending at 1450 is 1450 high.
    double height = numberOf(target.group, u"height_mm");
    for (const GlazingBarLayoutModule& module : target.modules)
        height = std::max(height, module.placeMm.bottom());
    return height;
}

// Falls back to the first target when the plan's key finds none, so null means an order without
// targets. The pointer leads into the order and must not outlive it.
const GlazingBarLayoutTarget* guideBaseTarget(const OrderBars& order, const LayoutPlan& plan)
{
    if (const GlazingBarLayoutTarget* base = order.target(plan.guideBaseTargetKey))
        return base;
    return order.targets.isEmpty() ? nullptr : &order.targets.first();
}

double guideHeight(const OrderBars& order, const LayoutPlan& plan)
{
    const GlazingBarLayoutTarget* base = guideBaseTarget(order, plan);
    return base ? layoutTargetHeight(*base) : 0;
}

double guideSpanFor(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target)
{
    // With a base of 1500, a target of 1200 has a span of 300 and one of 1800 has -300. The code
    // below has to work with both signs.
    return guideHeight(order, plan) - layoutTargetHeight(target);
}

double guideOffsetFor(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target)
{
    const double span = guideSpanFor(order, plan, target);
    const GuidePlace place = plan.guides.value(target.key);
    switch (place.attachment) {
    case SprossReferenceGuideAttachment::top:
        // Taken from the present heights and not from the stored offset, so the target stays on
        // the yellow line when sizes change.
        return span;
    case SprossReferenceGuideAttachment::custom:
        // The span may be negative, so the limits are sorted first. With a span of -300, a stored
        // -400 becomes -300.
        return std::clamp(place.offsetMm, std::min(span, 0.0), std::max(span, 0.0));
    case SprossReferenceGuideAttachment::bottom:
        break;
    }
    return 0;
}

LayoutPlan withGuideAction(const OrderBars& order, LayoutPlan plan, const QString& targetKey, GuideAction action)
{
    const GlazingBarLayoutTarget* target = order.target(targetKey);
    if (!target)
        return plan;
    if (action == GuideAction::base)
        plan.guideBaseTargetKey = targetKey;
    // A new base gets the default place, as does a target put on the green line. Places of other
    // targets stay as they are, though their spans now follow the new base.
    plan.guides[targetKey] = action == GuideAction::top
        ? GuidePlace{SprossReferenceGuideAttachment::top, guideSpanFor(order, plan, *target)}
        : GuidePlace{};
    return plan;
}

double guideDistance(
    const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target, GuideSide side)
{
    const double offset = guideOffsetFor(order, plan, target);
    // With a span of 300 and an offset of 100, the bottom distance is 100 and the top one 200. The
    // absolute value covers targets higher than the base.
    return std::abs(side == GuideSide::top ? guideSpanFor(order, plan, target) - offset : offset);
}

int mostGuideDistance(const OrderBars& order, const LayoutPlan& plan, const GlazingBarLayoutTarget& target)
{
    const double span = std::abs(guideSpanFor(order, plan, target));
    return span > sameHeightMm ? int(std::round(span)) : 0;
}

LayoutPlan withGuideDistance(
    const OrderBars& order, LayoutPlan plan, const GlazingBarLayoutTarget& target, GuideSide side, double distanceMm)
{
    const double span = guideSpanFor(order, plan, target);
    // People type a distance without a sign, so it takes the sign of the span after being limited
    // to its length. With a span of -300, typing 100 gives an offset of -100 from the bottom, or
    // -200 from the top.
    const double distance = std::copysign(std::clamp(distanceMm, 0.0, std::abs(span)), span);
    const double offset = side == GuideSide::top ? span - distance : distance;
    using Attachment = SprossReferenceGuideAttachment;
    // An offset that reaches a line is attached to it and follows it from then on. Bottom is
    // tested first, so it wins when the span is about 0 and both would fit.
    plan.guides[target.key] = {std::abs(offset) <= sameHeightMm ? Attachment::bottom
            : std::abs(span - offset) <= sameHeightMm           ? Attachment::top
                                                                : Attachment::custom,
        offset};
    return plan;
}

QList<double> dedupeHeightMarks(QList<double> heightsMm)
{
    constexpr double leastGapMm = 0.25;
    // Sorting lets each height be compared with the last one kept alone. Dropped heights do not
    // count: of 100, 100.2 and 100.4 the first and the last remain.
    std::ranges::sort(heightsMm);
    QList<double> kept;
    for (const double height : std::as_const(heightsMm))
        if (kept.isEmpty() || height - kept.last() > leastGapMm)
            kept << height;
    return kept;
}

GlazingBarGuideFrame buildGuideFrame(const OrderBars& order, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const GlazingBarLayoutTarget& target)
{
    const double offset = guideOffsetFor(order, plan, target);
    const double height = layoutTargetHeight(target);
    GlazingBarGuideFrame frame{
        .targetKey = target.key, .label = target.label, .attachment = plan.guides.value(target.key).attachment};
    double lowest = 0;
    for (const GlazingBarLayoutModule& module : target.modules) {
        // Before the check for an item, so that a module without one still counts for the lowest
        // edge.
        lowest = std::max(lowest, module.placeMm.bottom());
        const auto item = order.items.constFind(module.itemId);
        if (item == order.items.constEnd())
            continue;
        GlazingBarEditorModule shown{.itemId = module.itemId,
            .construction = item->construction,
            .cornerMm = module.placeMm.topLeft(),
            .sizeMm = module.placeMm.size()};
        // Replaces the item's bars with those on show; a module that has no entry in `drawn` gets
        // an empty object.
        shown.construction.decorativeBars = drawn.value(module.itemId);
        int number = 0;
        const BarAxes axes = barAxesOf(shown, BarEdge::bottom, number);
        for (const GlazingBarPane& pane : glazingBarPanes(shown, height))
            for (const GlazingBarAxisRecord& axis : axes.value(pane.ref))
                if (axis.orientation == SplitDirection::horizontal)
                    frame.barHeightsMm << offset
                            + paneToConstructionOffset(pane, axis.orientation, axis.referenceEdge, axis.offsetMm);
    }
    // Modules side by side often have bars at the same height, which become one mark here.
    frame.barHeightsMm = dedupeHeightMarks(frame.barHeightsMm);
    // The lowest module may end above the target's bottom. With an offset of 100, a height of 1400
    // and modules down to 1350, the lift is 150.
    frame.liftMm = offset + height - lowest;
    return frame;
}

// The editor counts from the lowest module that has a drawing. Below it there may be an extender, or one without.
void addGuides(BarScene& scene, const OrderBars& order, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const GlazingBarLayoutTarget& target)
{
    // Reads the scene's size, which therefore has to be set before this call. With no lift, an
    // extent of 1500 and a scene of 1400, the offset is 100.
    scene.guideOffsetMm =
        buildGuideFrame(order, plan, drawn, target).liftMm + target.extentMm().height() - scene.sizeMm.height();
    scene.guideHeightMm = guideHeight(order, plan);
    for (const GlazingBarLayoutTarget& other : order.targets)
        if (other.key != target.key)
            scene.referenceFrames << buildGuideFrame(order, plan, drawn, other);
}

GuideDistanceBox guideDistanceBox(double firstY, double secondY, double areaHeight)
{
    constexpr double leastHeight = 40;
    // Heights 100 and 110 in an area of 400 give a box of 40 at 85, with ends at 15 and 25. At the
    // edges the box is pushed inside and the ends keep their place on the screen.
    const double height = std::min(std::max(leastHeight, std::abs(firstY - secondY)), areaHeight);
    const double top = std::clamp((firstY + secondY) / 2 - height / 2, 0.0, std::max(0.0, areaHeight - height));
    return {.top = top, .height = height, .firstEnd = firstY - top, .secondEnd = secondY - top};
}
