#include "construction/geometry/bar_placement.h"

#include "core/codes.h"

#include <algorithm>
#include <cmath>
#include <tuple>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<BarStrategy> strategies[] = {
    {BarStrategy::fixedCurrent, "fixed_current"_L1},
    {BarStrategy::localUniform, "local_uniform"_L1},
    {BarStrategy::matchedCellHeight, "matched_cell_height"_L1},
    {BarStrategy::adaptiveRhythm, "adaptive_rhythm"_L1},
    {BarStrategy::balancedCommonLine, "balanced_common_line"_L1},
    {BarStrategy::manualGlobal, "manual_global"_L1},
};
static_assert(isComplete(strategies));

constexpr int mostBars = 20; // of one direction in a pane
constexpr double nothing = 1e-6; // mm: less than any rounding
constexpr double sameEdge = 1; // mm: panes that people see in one line are never exactly so

// The lines of the pane that the others follow.
struct CommonReferenceLines {
    PaneRef pane;
    double paneHeight = 0;
    QList<double> lines; // from the reference edge of its target, or of itself where each pane is laid out by itself
    std::optional<double> rhythmStep;
};

BarEdge levelEdge(const BarWish& wish)
{
    return wish.referenceEdge == BarEdge::top ? BarEdge::top : BarEdge::bottom;
}

// From the reference edge of the target to the same edge of the pane.
std::optional<double> offsetInTarget(const GlazingBarPane& pane, const BarTarget& target, BarEdge edge)
{
    if (pane.bounds.height() <= 0)
        return std::nullopt;
    return edge == BarEdge::top ? target.sizeMm.height() - pane.bounds.top : pane.bounds.bottom;
}

// The rhythm of lines: the usual gap between them.
std::optional<double> rhythmOf(const QList<double>& lines, double barWidth)
{
    if (lines.isEmpty())
        return std::nullopt;
    double step = lines.first() + barWidth / 2;
    if (lines.size() > 1) {
        QList<double> gaps;
        for (qsizetype i = 1; i < lines.size(); ++i)
            gaps << lines[i] - lines[i - 1];
        std::ranges::sort(gaps);
        step = (gaps[(gaps.size() - 1) / 2] + gaps[gaps.size() / 2]) / 2;
    }
    step = roundAxisMm(step);
    return step > 0 ? std::optional(step) : std::nullopt;
}

class LevelBars {
public:
    LevelBars(const QList<BarTarget>& targets, const BarWish& wish) : wish_(wish)
    {
        smallest_ = 0;
        for (const BarTarget& target : targets) {
            if (wish.isContinuous)
                noteHeight(target.sizeMm.height());
            for (const GlazingBarPane& pane : target.panes)
                if (!wish.isContinuous)
                    noteHeight(pane.sizeMm.height());
        }
        if (wish.horizontalCount > 0)
            findReference(targets);
    }

    QList<GlazingBarAxisRecord> in(const GlazingBarPane& pane, const BarTarget& target) const
    {
        const double height = wish_.isContinuous ? target.sizeMm.height() : pane.sizeMm.height();
        const int count = countFor(pane.ref, height);
        const QList<double> lines = positions(count, height);
        if (wish_.strategy == BarStrategy::matchedCellHeight && lines.size() != count)
            return {};
        const BarEdge edge = levelEdge(wish_);
        const auto offset = wish_.isContinuous ? offsetInTarget(pane, target, edge) : 0;
        QList<GlazingBarAxisRecord> bars;
        if (!offset)
            return bars;
        for (const double line : lines) {
            const double place = line - *offset;
            if (wish_.isContinuous && (place <= nothing || place >= pane.sizeMm.height() - nothing))
                continue; // goes past this pane
            bars.append({.orientation = SplitDirection::horizontal,
                .referenceEdge = edge,
                .offsetMm = roundAxisMm(place),
                .lengthMm = pane.sizeMm.width(),
                .placementSource = u"local_draft"_s,
                .constructionOffsetMm = wish_.isContinuous ? std::optional(roundAxisMm(line)) : std::nullopt});
        }
        return bars;
    }

private:
    void noteHeight(double height)
    {
        if (height > 0 && (smallest_ == 0 || height < smallest_))
            smallest_ = height;
    }

    void findReference(const QList<BarTarget>& targets)
    {
        const BarTarget* target = nullptr;
        const GlazingBarPane* found = nullptr;
        const QString itemId = wish_.reference ? wish_.reference->itemId : QString();
        const QString paneKey = wish_.reference ? wish_.reference->paneKey : QString();
        QString firstItem = itemId;
        for (const BarTarget& candidate : targets)
            for (const GlazingBarPane& pane : candidate.panes) {
                if (firstItem.isEmpty())
                    firstItem = pane.ref.itemId;
                if (pane.ref.itemId != firstItem || wish_.excludedPanes.contains(pane.ref)
                    || (!paneKey.isEmpty() && pane.ref.paneKey != paneKey))
                    continue;
                const auto rank = [](const GlazingBarPane& one) {
                    return std::tuple(one.sizeMm.width() * one.sizeMm.height(), one.ref.paneKey);
                };
                if (!found || rank(pane) > rank(*found)) {
                    found = &pane;
                    target = &candidate;
                }
            }
        if (!found || found->sizeMm.height() <= 0)
            return;
        const int count = std::clamp(wish_.horizontalCounts.value(found->ref, wish_.horizontalCount), 0, mostBars);
        const QList<double> own = equalSpacingPositions(count, found->sizeMm.height());
        const auto offset = wish_.isContinuous ? offsetInTarget(*found, *target, levelEdge(wish_)) : 0;
        if (!offset)
            return;
        CommonReferenceLines reference{
            .pane = found->ref, .paneHeight = found->sizeMm.height(), .rhythmStep = rhythmOf(own, wish_.barWidthMm)};
        for (const double line : own)
            reference.lines << roundAxisMm(line + *offset);
        reference_ = reference;
    }

    int countFor(const PaneRef& pane, double height) const
    {
        const int all = wish_.horizontalCount;
        if (wish_.horizontalCounts.contains(pane))
            return std::clamp(wish_.horizontalCounts.value(pane), 0, mostBars);
        if (!reference_ || wish_.strategy == BarStrategy::fixedCurrent || wish_.strategy == BarStrategy::localUniform)
            return all;
        const int lines = int(reference_->lines.size());
        const bool isReference = pane == reference_->pane;
        if (wish_.strategy == BarStrategy::matchedCellHeight) {
            const double cell = (reference_->paneHeight - lines * wish_.barWidthMm) / (lines + 1);
            return isReference ? (lines > 0 ? lines : all) : cell > 0 ? matchedCellCount(lines, height, cell) : all;
        }
        if (!reference_->rhythmStep || (isReference && lines == 0))
            return all;
        const double fitting = std::floor((height + wish_.barWidthMm) / *reference_->rhythmStep - 1 + 0.5);
        return isReference ? lines : int(std::clamp(fitting, 1.0, double(mostBars)));
    }

    // The count whose cells come closest to those of the reference pane.
    int matchedCellCount(int referenceCount, double height, double referenceCell) const
    {
        using Rank = std::tuple<bool, double, int, int>; // breaks limits, difference of the cells, of the counts, count
        std::optional<Rank> best;
        for (int count = 1; count <= mostBars; ++count) {
            const double cell = (height - count * wish_.barWidthMm) / (count + 1);
            if (cell <= 0)
                break;
            const Rank rank{!respectsLimits(equalCellPositions(count, height, wish_.barWidthMm), height),
                std::abs(cell - referenceCell), std::abs(count - referenceCount), count};
            best = best ? std::min(*best, rank) : rank;
        }
        return best ? std::get<3>(*best) : std::clamp(referenceCount, 0, mostBars);
    }

    bool respectsLimits(const QList<double>& positions, double height) const
    {
        if (positions.isEmpty())
            return true;
        if (wish_.minEdgeAxisMm > std::min(positions.first(), height - positions.last()) + nothing)
            return false;
        for (qsizetype i = 1; i < positions.size(); ++i)
            if (wish_.minAxisSpacingMm > positions[i] - positions[i - 1] + nothing)
                return false;
        return true;
    }

    QList<double> positions(int count, double height) const
    {
        if (count <= 0 || wish_.strategy == BarStrategy::manualGlobal)
            return {};
        switch (wish_.strategy) {
        case BarStrategy::fixedCurrent:
            return equalSpacingPositions(count, wish_.isUniform ? height : smallest_);
        case BarStrategy::localUniform:
            return equalSpacingPositions(count, height);
        case BarStrategy::matchedCellHeight:
            return equalCellPositions(count, height, wish_.barWidthMm);
        default:
            break;
        }
        if (!reference_ || reference_->lines.isEmpty())
            return {};
        if (wish_.strategy == BarStrategy::balancedCommonLine)
            return balancedCommonLinePositions(count, wish_.barWidthMm, reference_->lines.first(), height);
        return wish_.isContinuous ? adaptiveRhythmLines(reference_->lines, reference_->rhythmStep, height)
                                  : continuedRhythm(count);
    }

    QList<double> continuedRhythm(int count) const
    {
        QList<double> lines = reference_->lines.first(std::min<qsizetype>(count, reference_->lines.size()));
        while (lines.size() < count && reference_->rhythmStep)
            lines << roundAxisMm(lines.last() + *reference_->rhythmStep);
        return lines.size() == count ? lines : QList<double>();
    }

    const BarWish& wish_;
    double smallest_ = 0; // of all targets, or of all panes
    std::optional<CommonReferenceLines> reference_;
};

// Upright bars that go on through the panes above and below.

bool isSameSpan(const MmBox& a, const MmBox& b)
{
    return std::abs(a.left - b.left) <= sameEdge && std::abs(a.right - b.right) <= sameEdge;
}

bool spans(const MmBox& wide, const MmBox& narrow)
{
    return wide.left <= narrow.left + sameEdge && wide.right >= narrow.right - sameEdge;
}

QList<GlazingBarPane> continuousPanes(const BarTarget& target, const BarWish& wish)
{
    QList<GlazingBarPane> panes;
    for (GlazingBarPane pane : target.panes) {
        if (wish.excludedPanes.contains(pane.ref) || pane.sizeMm.width() <= sameEdge
            || std::abs(pane.bounds.width() - pane.sizeMm.width()) > sameEdge)
            continue;
        pane.bounds.right = pane.bounds.left + pane.sizeMm.width(); // in which the bars' offsets count
        if (pane.bounds.left >= -sameEdge && pane.bounds.right <= target.sizeMm.width() + sameEdge)
            panes << pane;
    }
    for (const GlazingBarPane& a : std::as_const(panes))
        for (const GlazingBarPane& b : std::as_const(panes)) {
            const bool overlap = a.bounds.right > b.bounds.left + sameEdge && b.bounds.right > a.bounds.left + sameEdge;
            if (overlap && !spans(a.bounds, b.bounds) && !spans(b.bounds, a.bounds))
                return {}; // no line could go through both
        }
    std::ranges::sort(panes, {},
        [](const GlazingBarPane& pane) { return std::tuple(pane.bounds.left, pane.bounds.right, pane.ref); });
    return panes;
}

// The narrowest columns of glass, each as narrow as its narrowest pane.
QList<MmBox> innermostColumns(const QList<GlazingBarPane>& panes)
{
    struct Column {
        MmBox first, common;
    };
    QList<Column> columns;
    for (const GlazingBarPane& pane : panes) {
        const auto column =
            std::ranges::find_if(columns, [&](const Column& known) { return isSameSpan(known.first, pane.bounds); });
        if (column == columns.end()) {
            columns.append({pane.bounds, pane.bounds});
        } else {
            column->common.left = std::max(column->common.left, pane.bounds.left);
            column->common.right = std::min(column->common.right, pane.bounds.right);
        }
    }
    QList<MmBox> innermost;
    for (const Column& column : std::as_const(columns))
        if (std::ranges::none_of(columns, [&](const Column& other) {
                return spans(column.common, other.common) && !isSameSpan(column.common, other.common);
            }))
            innermost << column.common;
    return innermost;
}

void addContinuousUprights(BarAxes& axes, const BarTarget& target, const BarWish& wish)
{
    const QList<GlazingBarPane> panes = continuousPanes(target, wish);
    QMap<PaneRef, QList<double>> lines;
    for (const MmBox& column : innermostColumns(panes)) {
        MmBox common = column;
        for (const GlazingBarPane& pane : panes)
            if (spans(pane.bounds, column)) {
                common.left = std::max(common.left, pane.bounds.left);
                common.right = std::min(common.right, pane.bounds.right);
            }
        if (common.width() <= sameEdge)
            continue;
        for (const double place : equalSpacingPositions(wish.verticalCount, common.width()))
            for (const GlazingBarPane& pane : panes)
                if (const double line = roundAxisMm(place + common.left);
                    spans(pane.bounds, column) && !lines[pane.ref].contains(line))
                    lines[pane.ref] << line;
    }
    for (const GlazingBarPane& pane : panes) {
        QList<double> own = lines.value(pane.ref);
        std::ranges::sort(own);
        if (own.size() > mostBars)
            continue;
        for (const double line : std::as_const(own))
            axes[pane.ref].append({.offsetMm = roundAxisMm(line - pane.bounds.left),
                .lengthMm = pane.sizeMm.height(),
                .placementSource = u"local_draft"_s,
                .constructionOffsetMm = line});
    }
}

} // namespace

QString codeOf(BarStrategy strategy)
{
    return codeOf(strategies, strategy);
}

BarStrategy barStrategyNamed(QStringView code)
{
    return memberOf(strategies, code).value_or(BarStrategy::fixedCurrent);
}

BarAxes placeBars(const QList<BarTarget>& targets, const BarWish& wish)
{
    BarAxes axes;
    const LevelBars levelBars(targets, wish);
    for (const BarTarget& target : targets) {
        if (wish.isContinuous)
            addContinuousUprights(axes, target, wish);
        for (const GlazingBarPane& pane : target.panes) {
            if (wish.excludedPanes.contains(pane.ref))
                continue;
            QList<GlazingBarAxisRecord>& bars = axes[pane.ref];
            if (!wish.isContinuous)
                for (const double place : equalSpacingPositions(wish.verticalCount, pane.sizeMm.width()))
                    bars.append(
                        {.offsetMm = place, .lengthMm = pane.sizeMm.height(), .placementSource = u"local_draft"_s});
            bars << levelBars.in(pane, target);
        }
    }
    return axes;
}

double roundAxisMm(double mm)
{
    constexpr double half = 1e-9; // so close to the middle counts as the middle
    const double hundredths = mm * 100;
    const double below = std::floor(hundredths);
    if (std::abs(hundredths - below - 0.5) > half)
        return std::round(hundredths) / 100;
    return (std::fmod(below, 2) == 0 ? below : below + 1) / 100;
}

QList<double> equalSpacingPositions(int count, double lengthMm)
{
    QList<double> positions;
    for (int i = 1; i <= count && lengthMm > 0; ++i)
        positions << roundAxisMm(i * lengthMm / (count + 1));
    return positions;
}

QList<double> equalCellPositions(int count, double heightMm, double barWidthMm)
{
    QList<double> positions;
    const double cell = (heightMm - count * barWidthMm) / (count + 1);
    for (int i = 0; i < count && cell > 0; ++i)
        positions << roundAxisMm(cell + barWidthMm / 2 + i * (cell + barWidthMm));
    return positions;
}

QList<double> balancedCommonLinePositions(int count, double barWidthMm, double commonLineMm, double heightMm)
{
    if (count == 1)
        return {roundAxisMm(commonLineMm)};
    const double half = barWidthMm / 2;
    std::optional<double> leastSpread;
    QList<double> best;
    for (int below = 0; below < count; ++below) {
        const int above = count - 1 - below;
        const double lowerCell = (commonLineMm - half - below * barWidthMm) / (below + 1);
        const double upperCell = (heightMm - commonLineMm - half - above * barWidthMm) / (above + 1);
        const double spread = std::abs(upperCell - lowerCell);
        if (lowerCell < 0 || upperCell < 0 || (leastSpread && spread >= *leastSpread - nothing))
            continue;
        leastSpread = spread;
        best.clear();
        for (int i = 0; i < below; ++i)
            best << roundAxisMm(lowerCell + half + i * (lowerCell + barWidthMm));
        for (int i = 0; i <= above; ++i)
            best << roundAxisMm(commonLineMm + i * (upperCell + barWidthMm));
    }
    return best;
}

QList<double> adaptiveRhythmLines(const QList<double>& lines, std::optional<double> stepMm, double heightMm)
{
    QList<double> found;
    const auto add = [&](double line) {
        constexpr double sameLine = 0.5; // mm: rounded lines of one rhythm differ by hundredths
        const auto isSame = [&](double known) { return std::abs(known - line) < sameLine; };
        if (line > nothing && line < heightMm - nothing && found.size() < mostBars
            && std::ranges::none_of(found, isSame))
            found << roundAxisMm(line);
    };
    for (const double line : lines)
        add(line);
    for (const double line : lines) {
        if (!stepMm || *stepMm <= 0)
            break;
        double place = std::fmod(line, *stepMm);
        for (int i = 0; i < mostBars; ++i, place += *stepMm)
            add(place);
    }
    std::ranges::sort(found);
    return found;
}
