/*
 * Finds panes in one row of a ticked target whose horizontal bars differ in height by more than a
 * millimetre. For each target barHeightsOf() turns the stored axes into heights in the target's
 * coordinates, and compare() goes through the pairs of panes and collects the differing bars by
 * item and pane. Targets without such a bar get no entry.
 */
#include "glazing_bars/sketch/sketch_mismatches.h"

#include "construction/geometry/glazing_bar_geometry.h"
#include "core/strict_json.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr double toleranceMm = 1;

struct LevelBar {
    int index = 0; // among the level bars of its pane, as it is stored
    double y = 0; // in the target, downwards
};

struct PaneBarHeights {
    QString itemId, paneKey;
    QRectF place; // in the target
    QList<LevelBar> bars; // from the top
};

QList<LevelBar> levelBarsOf(const QJsonObject& pane, const QRectF& place)
{
    // A missing or unreadable height becomes 0 and yields no bars, which also keeps the division
    // below from dividing by zero.
    const double height = parseNumericText(valueOf(pane, u"heightMm", u"height_mm")).value_or(0);
    QList<LevelBar> bars;
    if (height <= 0)
        return bars;
    for (const QJsonObject& json : objectsOf(listOf(pane, u"axes"))) {
        const auto axis = GlazingBarAxisRecord::fromJson(json, BarEdge::bottom, 0);
        if (axis.orientation != SplitDirection::horizontal)
            continue;
        // Offsets count from either edge, so they are first turned into a height above the bottom.
        // In a pane 1000 mm high whose place ends at 1200, a bar 300 below the top is 700 up and
        // gets y = 500.
        const double up = axis.referenceEdge == BarEdge::top ? height - axis.offsetMm : axis.offsetMm;
        // The index counts horizontal bars only and is set before sorting, so it still names the
        // stored bar afterwards.
        bars << LevelBar{int(bars.size()), place.bottom() - up * place.height() / height};
    }
    std::ranges::sort(bars, {}, [](const LevelBar& bar) { return std::pair(bar.y, bar.index); });
    return bars;
}

// Takes only panes that are selected, have a frame and were answered with "applied". An item
// without an entry in `selectedPanes` counts as wholly selected; one without a result is skipped
// by the loop's condition.
QList<PaneBarHeights> barHeightsOf(const GlazingBarLayoutTarget& target, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const LayoutResult& answer)
{
    QList<PaneBarHeights> heights;
    const QPointF corner = target.extentMm().topLeft();
    for (const GlazingBarLayoutModule& module : target.modules) {
        const ItemResult* item = answer.item(module.itemId);
        const auto selected = plan.selectedPanes.constFind(module.itemId);
        const QJsonObject panes = objectOf(drawn.value(module.itemId), u"panes");
        for (auto stored = panes.begin(); item && stored != panes.end(); ++stored) {
            const PaneResult* result = item->pane(stored.key());
            const bool isLeftOut = selected != plan.selectedPanes.constEnd() && !selected->contains(stored.key());
            const auto bounds = paneFrameBounds(stored->toObject(), 1);
            if (isLeftOut || !bounds || !result || result->status != "applied"_L1)
                continue;
            const QRectF place = bounds->translated(module.placeMm.topLeft() - corner);
            if (const QList<LevelBar> bars = levelBarsOf(stored->toObject(), place); !bars.isEmpty())
                heights << PaneBarHeights{module.itemId, stored.key(), place, bars};
        }
    }
    return heights;
}

// Asks for the same row, not for touching: the gap between the panes may be of any width, and an
// overlap of up to 1 mm still counts as apart.
bool standSideBySide(const QRectF& a, const QRectF& b)
{
    const bool isApart = a.right() <= b.left() + toleranceMm || b.right() <= a.left() + toleranceMm;
    return isApart && std::abs(a.center().y() - b.center().y()) <= toleranceMm;
}

// Bars are paired by rank from the top, which only makes sense for equal counts.
void compare(const PaneBarHeights& a, const PaneBarHeights& b, HorizontalMismatch& mismatch)
{
    if (a.bars.size() != b.bars.size() || !standSideBySide(a.place, b.place))
        return;
    for (qsizetype i = 0; i < a.bars.size(); ++i) {
        const double difference = std::abs(a.bars[i].y - b.bars[i].y);
        // The small addition absorbs rounding, so bars exactly 1 mm apart pass. Heights of 500 and
        // 502 mark both bars with a difference of 2.
        if (difference <= toleranceMm + 1e-6)
            continue;
        mismatch.bars[a.itemId][a.paneKey].insert(a.bars[i].index);
        mismatch.bars[b.itemId][b.paneKey].insert(b.bars[i].index);
        mismatch.differenceMm = std::max(mismatch.differenceMm, difference);
    }
}

} // namespace

QList<HorizontalMismatch> findHorizontalMismatches(const OrderBars& order, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const LayoutResult& answer)
{
    QList<HorizontalMismatch> mismatches;
    for (const GlazingBarLayoutTarget& target : order.targets) {
        if (!plan.targetKeys.contains(target.key))
            continue;
        const QList<PaneBarHeights> panes = barHeightsOf(target, plan, drawn, answer);
        HorizontalMismatch mismatch{.targetKey = target.key};
        for (qsizetype i = 0; i < panes.size(); ++i)
            for (qsizetype j = i + 1; j < panes.size(); ++j)
                compare(panes[i], panes[j], mismatch);
        if (!mismatch.bars.isEmpty())
            mismatches << mismatch;
    }
    return mismatches;
}
