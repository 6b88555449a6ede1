/*
 * Adds a mullion to the section tree or an impost inside a sash, then evens out the glass if the
 * new line joined others. The section edits change the tree in place; what is left to do here is
 * to find out which line is new, name it by a DivisionKey and hand that to distributeEqualGlass.
 * The ids passed in must exist in the tree, since the nodes found for them are used without a
 * check.
 */
#include "construction/edits/split_edits.h"

#include "construction/edits/distribution.h"
#include "construction/edits/section_edits.h"

#include <algorithm>

namespace {

struct ChildPlace {
    SectionNode* parent = nullptr;
    int index = 0;
};

// Searches depth first and answers the direct parent with the child's index. The root has no
// parent, so its id gives an empty place, as does an unknown one. The pointer leads into the given
// tree and is good only while that node stays where it is.
ChildPlace placeInParent(SectionNode& section, const QString& childId)
{
    for (int i = 0; i < int(section.children.size()); ++i) {
        if (section.children[i].paneId == childId)
            return {&section, i};
        if (const ChildPlace place = placeInParent(section.children[i], childId); place.parent)
            return place;
    }
    return {};
}

// A part at the frame has one mullion less to share its room with than the one beside it, so that the halves of a half
// would show different glass. The field counts, not the sash that one of them may hold.
Construction withEqualFields(
    Construction construction, const DivisionKey& added, const NonstandardProductionRules& rules)
{
    // Looked up anew at each call: the construction is moved away and assigned again between the
    // two uses, so a reference kept across that would dangle.
    const auto partBefore = [&]() -> SectionNode& {
        return findNode(construction.rootSection, added.nodeId)->children[size_t(added.index)];
    };
    // The part before the cut is swapped for an empty one while the glass is measured, and put
    // back afterwards with all it holds.
    SectionNode held = std::exchange(partBefore(), initSectionNode({}));
    construction = distributeEqualGlass(std::move(construction), {added}, rules);
    partBefore() = std::move(held);
    return construction;
}

using CutsOfNodes = QHash<QString, QList<double>>;

void collectCuts(const InnerLayoutNode& node, CutsOfNodes& cuts)
{
    cuts.insert(node.paneId, node.splitRatios);
    for (const InnerLayoutNode& child : node.children)
        collectCuts(child, cuts);
}

CutsOfNodes cutsInSash(const SectionNode& leaf, int sash)
{
    CutsOfNodes cuts;
    // A shtulp half has a single list of cuts and no nodes, so it goes under an empty id, which
    // then also becomes the nodeId of the key.
    if (leaf.openingType == OpeningType::shtulp)
        cuts.insert({}, sash == 0 ? leaf.shtulpLeftInnerRatios : leaf.shtulpRightInnerRatios);
    else if (leaf.innerLayout)
        collectCuts(*leaf.innerLayout, cuts);
    return cuts;
}

// The impost that joined others of its node.
std::optional<DivisionKey> joinedImpost(const SectionNode& before, const SectionNode& after, int sash)
{
    const CutsOfNodes older = cutsInSash(before, sash);
    const CutsOfNodes newer = cutsInSash(after, sash);
    for (auto [nodeId, cuts] : newer.asKeyValueRange()) {
        const QList<double> old = older.value(nodeId);
        // A node without older cuts has just got its first impost, which stays where it was put.
        // An equal number of cuts means that nothing joined, for instance when a half started anew
        // in the other direction.
        if (old.isEmpty() || cuts.size() != old.size() + 1)
            continue;
        // The new cut is where the lists first differ: {0.5} against {0.25, 0.5} gives 0, and
        // against {0.5, 0.75} it gives 1, the end of the older list.
        const auto index = std::ranges::mismatch(cuts, old).in1 - cuts.begin();
        return DivisionKey{
            .kind = DivisionKind::impost, .leafId = after.paneId, .sash = sash, .nodeId = nodeId, .index = int(index)};
    }
    return std::nullopt;
}

} // namespace

Construction withSplitLeaf(Construction construction, const QString& leafId, SplitDirection direction,
    double firstRatio, const NonstandardProductionRules& rules)
{
    const ChildPlace place = placeInParent(construction.rootSection, leafId);
    if (place.parent && place.parent->splitDirection == direction) {
        splitChildSegment(*place.parent, place.index);
        // The key takes its own copy of the id before the construction is moved on, as the parent
        // pointer must not be used after that. The part that was halved keeps its index, so the
        // cut behind it has the same one.
        const DivisionKey added{.nodeId = place.parent->paneId, .index = place.index};
        return withEqualFields(std::move(construction), added, rules);
    }
    SectionNode& leaf = *findNode(construction.rootSection, leafId);
    splitSection(leaf, direction);
    // Only a lone cut takes the given ratio; beside neighbours, above, it is not used at all.
    if (leaf.splitRatios.size() == 1)
        leaf.splitRatios = {firstRatio};
    return construction;
}

Construction withSplitGlass(Construction construction, const AreaTarget& area, SplitDirection direction,
    const NonstandardProductionRules& rules)
{
    SectionNode& leaf = *findNode(construction.rootSection, area.leafId);
    // The split works in place, so the older state has to be copied first to tell the new impost
    // from those already there.
    const SectionNode before = leaf;
    if (leaf.openingType == OpeningType::shtulp)
        splitShtulpHalf(leaf, area.sash == 0, direction);
    else if (area.cellId.isEmpty())
        splitLeafInnerArea(leaf, direction);
    else
        splitInnerCell(leaf, area.cellId, direction);
    const auto joined = joinedImpost(before, leaf, area.sash);
    return joined ? distributeEqualGlass(std::move(construction), {*joined}, rules) : construction;
}
