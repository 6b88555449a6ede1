#include "construction/section_node.h"

#include "core/codes.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<OpeningType> openingTypes[] = {
    {OpeningType::fixed, "fixed"_L1},
    {OpeningType::turn, "turn"_L1},
    {OpeningType::tilt, "tilt"_L1},
    {OpeningType::turnTilt, "turnTilt"_L1},
    {OpeningType::shtulp, "shtulp"_L1},
    {OpeningType::unknown, "unknown"_L1},
};
static_assert(isComplete(openingTypes));

// Older clients store only ratio lists. A single list may stand under the name of its direction or of none.
std::optional<InnerLayoutNode> layoutOfRatios(const SectionNode& leaf)
{
    const auto direction = splitDirectionNamed(leaf.innerSplitDirection);
    const auto ratiosAlong = [&](SplitDirection along, const QList<double>& own) {
        return own.isEmpty() && direction == along ? leaf.innerSplitRatios : own;
    };
    return buildInnerLayoutGrid(ratiosAlong(SplitDirection::horizontal, leaf.innerHorizontalSplitRatios),
        direction.value_or(SplitDirection::horizontal),
        ratiosAlong(SplitDirection::vertical, leaf.innerVerticalSplitRatios), leaf.paneId + ":inner"_L1);
}

// In a grid every part of the layout is cut alike, across the layout's own cuts.
bool isGrid(const InnerLayoutNode& layout)
{
    if (layout.children.empty())
        return false;
    const InnerLayoutNode& first = layout.children.front();
    return first.splitDirection && first.splitDirection != layout.splitDirection && !first.splitRatios.isEmpty()
        && std::ranges::all_of(layout.children, [&](const InnerLayoutNode& part) {
               return part.splitDirection == first.splitDirection && part.splitRatios == first.splitRatios
                   && std::ranges::all_of(part.children, [](const auto& cell) { return cell.children.empty(); });
           });
}

} // namespace

QLatin1StringView nameOf(OpeningType type)
{
    return codeOf(openingTypes, type);
}
std::optional<OpeningType> openingTypeNamed(QStringView name)
{
    return memberOf(openingTypes, name);
}
QList<OpeningType> allOpeningTypes()
{
    QList<OpeningType> types;
    for (const auto& code : openingTypes)
        if (code.member != OpeningType::unknown)
            types.append(code.member);
    return types;
}

SectionNode initSectionNode(SectionNode given)
{
    given.mullionCutLengthAdjustmentsMm =
        normalizeMullionCutAdjustments(given.mullionCutLengthAdjustmentsMm, given.splitRatios.size());
    if (!effectiveInnerLayout(given))
        given.innerLayout = layoutOfRatios(given);
    normalizeInnerSplit(given);
    return given;
}

QList<int> normalizeMullionCutAdjustments(const QList<int>& adjustments, qsizetype count)
{
    if (adjustments.size() != count)
        return QList<int>(count, 0);
    QList<int> normalized = adjustments;
    for (int& adjustment : normalized)
        adjustment = std::clamp(adjustment, -50, 50);
    return normalized;
}

void normalizeInnerSplit(SectionNode& leaf)
{
    leaf.innerSplitDirection.clear();
    leaf.innerSplitRatios = {};
    leaf.innerHorizontalSplitRatios = {};
    leaf.innerVerticalSplitRatios = {};
    if (!effectiveInnerLayout(leaf)) {
        leaf.innerLayout.reset();
        return;
    }
    const InnerLayoutNode& layout = *leaf.innerLayout;
    const auto takeRatios = [&](const InnerLayoutNode& node) {
        if (node.splitDirection == SplitDirection::horizontal)
            leaf.innerHorizontalSplitRatios = node.splitRatios;
        else if (node.splitDirection == SplitDirection::vertical)
            leaf.innerVerticalSplitRatios = node.splitRatios;
    };
    leaf.innerSplitRatios = layout.splitRatios;
    if (layout.splitDirection)
        leaf.innerSplitDirection = nameOf(*layout.splitDirection);
    takeRatios(layout);
    if (isGrid(layout))
        takeRatios(layout.children.front());
}

const InnerLayoutNode* effectiveInnerLayout(const SectionNode& leaf)
{
    return leaf.innerLayout && innerLayoutHasSplits(*leaf.innerLayout) ? &*leaf.innerLayout : nullptr;
}

bool isLeaf(const SectionNode& node)
{
    return node.children.empty();
}

bool isOpeningLeaf(const SectionNode& node)
{
    return isLeaf(node) && node.openingType != OpeningType::fixed;
}

bool hasOpeningLeaf(const SectionNode& node)
{
    return isOpeningLeaf(node)
        || std::ranges::any_of(node.children, [](const SectionNode& child) { return hasOpeningLeaf(child); });
}

int sashEntriesOf(const SectionNode& leaf)
{
    if (leaf.openingType == OpeningType::unknown)
        return std::max(1, int(leaf.stored.sashes.size()));
    return traitsOf(leaf.openingType).isPair() ? 2 : 1;
}

bool containsShtulpLeaf(const SectionNode& node)
{
    return (isLeaf(node) && node.openingType == OpeningType::shtulp)
        || std::ranges::any_of(node.children, containsShtulpLeaf);
}

bool isOfficeDoorLeaf(const SectionNode& node)
{
    return isLeaf(node) && node.openingType == OpeningType::turn
        && node.profileUsage == SectionProfileUsage::officeDoor;
}

bool containsOfficeDoorLeaf(const SectionNode& node)
{
    return isOfficeDoorLeaf(node) || std::ranges::any_of(node.children, containsOfficeDoorLeaf);
}

void markOfficeDoorLeaves(SectionNode& node)
{
    if (isLeaf(node) && traitsOf(node.openingType).sashCount == 1)
        node.profileUsage = SectionProfileUsage::officeDoor;
    for (SectionNode& child : node.children)
        markOfficeDoorLeaves(child);
}

bool leafHasInnerDivision(const SectionNode& node)
{
    if (!node.splitRatios.isEmpty() || std::ranges::any_of(node.children, leafHasInnerDivision))
        return true;
    // A leaf that opens in another way than before, or not at all, remembers its former division until it is stored.
    if (node.openingType == OpeningType::shtulp)
        return !node.shtulpLeftInnerRatios.isEmpty() || !node.shtulpRightInnerRatios.isEmpty();
    return isOpeningLeaf(node) && effectiveInnerLayout(node);
}
