#include "construction/edits/section_edits.h"

#include <algorithm>

namespace {

double middleOf(const QList<double>& cuts, int segment)
{
    const double from = segment > 0 ? cuts[segment - 1] : 0;
    const double to = segment < cuts.size() ? cuts[segment] : 1;
    return (from + to) / 2;
}

InnerLayoutNode innerCell()
{
    return {};
}

void splitInnerSegment(InnerLayoutNode& node, int segment)
{
    node.splitRatios.insert(segment, middleOf(node.splitRatios, segment));
    node.children.insert(node.children.begin() + segment + 1, innerCell());
}

void splitInnerNode(InnerLayoutNode& node, SplitDirection direction)
{
    if (node.children.empty()) {
        node.splitDirection = direction;
        node.splitRatios = {0.5};
        node.children = {innerCell(), innerCell()};
    } else if (node.splitDirection == direction) {
        splitInnerSegment(node, int(node.splitRatios.size()));
    }
}

struct CellPlace {
    InnerLayoutNode* holder = nullptr; // none for the whole glass
    InnerLayoutNode* cell = nullptr;
    int index = 0;
};

CellPlace placeOfCell(InnerLayoutNode& node, const QString& cellId)
{
    if (node.paneId == cellId)
        return {.cell = &node};
    for (int i = 0; i < int(node.children.size()); ++i) {
        CellPlace place = placeOfCell(node.children[i], cellId);
        if (!place.cell)
            continue;
        return place.holder ? place : CellPlace{&node, place.cell, i};
    }
    return {};
}

} // namespace

void resetSectionToLeaf(SectionNode& section)
{
    section.splitDirection.reset();
    section.splitRatios = {};
    section.mullionCutLengthAdjustmentsMm = {};
    section.children.clear();
    section.openingType = OpeningType::fixed;
    section.stored = {};
    section.profileUsage = SectionProfileUsage::window;
}

void splitSection(SectionNode& section, SplitDirection direction)
{
    if (isLeaf(section)) {
        SectionNode first = initSectionNode({.openingType = section.openingType, .profileUsage = section.profileUsage});
        section.splitDirection = direction;
        section.splitRatios = {0.5};
        section.mullionCutLengthAdjustmentsMm = {0};
        section.children = {std::move(first), initSectionNode({})};
    } else if (section.splitDirection == direction) {
        splitChildSegment(section, int(section.splitRatios.size()));
    }
}

void splitChildSegment(SectionNode& parent, int child)
{
    if (child < 0 || child > parent.splitRatios.size() || child >= int(parent.children.size()))
        return;
    QList<int> adjustments =
        normalizeMullionCutAdjustments(parent.mullionCutLengthAdjustmentsMm, parent.splitRatios.size());
    adjustments.insert(child, 0);
    parent.splitRatios.insert(child, middleOf(parent.splitRatios, child));
    parent.mullionCutLengthAdjustmentsMm = adjustments;
    parent.children.insert(parent.children.begin() + child + 1, initSectionNode({}));
}

void removeSectionDivision(SectionNode& section, int cut)
{
    if (cut < 0 || cut >= section.splitRatios.size())
        return;
    section.splitRatios.removeAt(cut);
    if (cut < section.mullionCutLengthAdjustmentsMm.size())
        section.mullionCutLengthAdjustmentsMm.removeAt(cut);
    if (cut + 1 < int(section.children.size()))
        section.children.erase(section.children.begin() + cut + 1);
    if (section.splitRatios.isEmpty())
        resetSectionToLeaf(section);
}

void splitLeafInnerArea(SectionNode& leaf, SplitDirection direction)
{
    if (!leaf.innerLayout)
        leaf.innerLayout = innerCell();
    InnerLayoutNode& layout = *leaf.innerLayout;
    if (layout.children.empty() || layout.splitDirection == direction)
        splitInnerNode(layout, direction);
    else
        splitInnerNode(layout.children.back(), direction);
    normalizeInnerSplit(leaf);
}

void splitInnerCell(SectionNode& leaf, const QString& cellId, SplitDirection direction)
{
    if (!leaf.innerLayout)
        return;
    const CellPlace place = placeOfCell(*leaf.innerLayout, cellId);
    if (!place.cell)
        return;
    if (place.holder && place.holder->splitDirection == direction)
        splitInnerSegment(*place.holder, place.index);
    else
        splitInnerNode(*place.cell, direction);
    normalizeInnerSplit(leaf);
}

void removeInnerDivision(SectionNode& leaf, const QString& nodeId, int cut)
{
    InnerLayoutNode* node = leaf.innerLayout ? findNode(*leaf.innerLayout, nodeId) : nullptr;
    if (!node || cut < 0 || cut >= node->splitRatios.size())
        return;
    node->splitRatios.removeAt(cut);
    if (cut + 1 < int(node->children.size()))
        node->children.erase(node->children.begin() + cut + 1);
    if (node->splitRatios.isEmpty())
        *node = {.paneId = node->paneId}; // one cell again
    normalizeInnerSplit(leaf);
}

void splitShtulpHalf(SectionNode& leaf, bool isLeft, SplitDirection direction)
{
    QString& stored = isLeft ? leaf.shtulpLeftInnerDirection : leaf.shtulpRightInnerDirection;
    QList<double>& cuts = isLeft ? leaf.shtulpLeftInnerRatios : leaf.shtulpRightInnerRatios;
    if (stored != nameOf(direction))
        cuts.clear();
    stored = nameOf(direction);
    std::ranges::sort(cuts);
    cuts.append(cuts.isEmpty() ? 0.5 : (cuts.last() + 1) / 2);
}

void removeShtulpHalfDivision(SectionNode& leaf, bool isLeft, int cut)
{
    QList<double>& cuts = isLeft ? leaf.shtulpLeftInnerRatios : leaf.shtulpRightInnerRatios;
    if (cut < 0 || cut >= cuts.size())
        return;
    cuts.removeAt(cut);
    if (cuts.isEmpty()) {
        cuts = {};
        (isLeft ? leaf.shtulpLeftInnerDirection : leaf.shtulpRightInnerDirection).clear();
    }
}
