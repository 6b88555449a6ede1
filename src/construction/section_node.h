#pragma once

#include "construction/geometry/inner_layout.h"

#include <QJsonArray>

enum class OpeningType { fixed, turn, tilt, turnTilt, shtulp, unknown }; // the last one only to a newer client

// What follows from a kind of opening: ask here, so that a further kind is described in one place. Compare with a kind
// itself only where exactly this kind is meant, as when its own fields are read.
struct OpeningTraits {
    int sashCount = 0;
    bool isHungAtSide = false; // hinges on one side, the handle on the other
    bool isTilting = false; // of a pair the leading sash

    constexpr bool isPair() const { return sashCount == 2; }
    constexpr bool hasHandleOnTop() const { return isTilting && !isHungAtSide; }
    constexpr bool hasHandle() const { return isTilting || isHungAtSide; } // and hinges, as far as this client knows
};
constexpr OpeningTraits traitsOf(OpeningType type)
{
    switch (type) {
    case OpeningType::fixed:
        return {};
    case OpeningType::turn:
        return {.sashCount = 1, .isHungAtSide = true};
    case OpeningType::tilt:
        return {.sashCount = 1, .isTilting = true};
    case OpeningType::turnTilt:
        return {.sashCount = 1, .isHungAtSide = true, .isTilting = true};
    case OpeningType::shtulp:
        return {.sashCount = 2, .isHungAtSide = true, .isTilting = true};
    case OpeningType::unknown:
        return {.sashCount = 1};
    }
    return {};
}

enum class SectionProfileUsage { window, officeDoor };

// What the server has of a leaf that opens in a way which only a newer client knows. It goes back as it came, with what
// was changed of it here.
struct UnknownOpening {
    QJsonObject section;
    QJsonArray sashes; // its entries in the list of the position, as far as that was read

    bool operator==(const UnknownOpening& other) const { return section == other.section; }
};

QLatin1StringView nameOf(OpeningType type); // "turnTilt"
std::optional<OpeningType> openingTypeNamed(QStringView name);
QList<OpeningType> allOpeningTypes(); // as people are offered them

// The inside of a frame is a tree: a node with children is cut by mullions, one without is a leaf, that is a fixed
// pane or a sash.
//
// Children are held by value: copying a tree copies everything and shares nothing but texts and lists, which Qt copies
// only when one of them changes. So a reference or pointer to a node lives until the next change of the tree. Whatever
// outlives that (a selection, a map, an undo step) keeps the `paneId`, which is unique within a tree, and looks the
// node up with `findNode`.
//
// The server may hold a tree whose number of children is not the number of ratios + 1, and ratios outside of 0..1:
// they are kept as they are, so never index one list by the length of the other.
struct SectionNode {
    QString paneId = generatedNodeId(u"section");

    // Of a split.
    std::optional<SplitDirection> splitDirection;
    QList<double> splitRatios; // cut positions 0..1 of the node's own extent from its left or top edge, ascending
    QList<int> mullionCutLengthAdjustmentsMm; // one per ratio, -50..50
    std::vector<SectionNode> children;

    // Of a leaf.
    OpeningType openingType = OpeningType::fixed;
    SectionProfileUsage profileUsage = SectionProfileUsage::window;
    bool hasMosquitoNet = false;
    QString handleSide = QStringLiteral("left"); // the edge with the handle; the hinges are on the opposite one

    // The inner division of a leaf. `innerLayout` is the truth, the other four are how older clients read it:
    // `initSectionNode` builds the layout from them, `normalizeInnerSplit` makes them follow an edited layout.
    std::optional<InnerLayoutNode> innerLayout; // nothing for an undivided leaf
    QString innerSplitDirection; // "horizontal", "vertical" or empty
    QList<double> innerSplitRatios;
    QList<double> innerHorizontalSplitRatios;
    QList<double> innerVerticalSplitRatios;
    QString innerDimMode = QStringLiteral("frame"); // inner dimensions count from the edge of the "frame" or "sash"

    // Of a shtulp leaf: two sashes that close on each other without a mullion.
    double shtulpRatio = 0.5; // the meeting line, 0..1 of the leaf's width from its left edge
    QString shtulpLeadingSide = QStringLiteral("right"); // the half that opens first
    QList<double> shtulpLeftInnerRatios;
    QString shtulpLeftInnerDirection; // "horizontal", "vertical" or empty
    QString shtulpLeftInnerDimMode = QStringLiteral("frame");
    QList<double> shtulpRightInnerRatios;
    QString shtulpRightInnerDirection;
    QString shtulpRightInnerDimMode = QStringLiteral("frame");

    UnknownOpening stored; // of a leaf whose opening is unknown

    // Throws FormatError where the tree cannot be understood; nothing is returned in part.
    static SectionNode fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const SectionNode&) const = default;
};

// Completes what was given: one cut adjustment per ratio, and an inner layout that agrees with the inner ratio lists.
// initSectionNode({.openingType = OpeningType::turn, .innerSplitDirection = u"horizontal"_s, .innerSplitRatios =
// {0.5}})
SectionNode initSectionNode(SectionNode given);

// As many as `count`, each -50..50; all 0 when the given ones are not one per ratio.
QList<int> normalizeMullionCutAdjustments(const QList<int>& adjustments, qsizetype count);

// Call it after each change of a leaf's `innerLayout`. A layout without cuts is dropped.
void normalizeInnerSplit(SectionNode& leaf);

// The leaf's inner layout when it is divided, else null. It lives as long as the leaf stays unchanged.
const InnerLayoutNode* effectiveInnerLayout(const SectionNode& leaf);

bool isLeaf(const SectionNode& node);
bool isOpeningLeaf(const SectionNode& node); // a leaf that is not fixed
bool hasOpeningLeaf(const SectionNode& node); // the node or a descendant
int sashEntriesOf(const SectionNode& leaf); // in the server's list of sashes, which has the fixed panes, too
bool containsShtulpLeaf(const SectionNode& node); // the node or a descendant
bool isOfficeDoorLeaf(const SectionNode& node); // a `turn` leaf of a door
bool containsOfficeDoorLeaf(const SectionNode& node); // the node or a descendant
void markOfficeDoorLeaves(SectionNode& node); // every leaf that is neither fixed nor shtulp becomes a door's

bool leafHasInnerDivision(const SectionNode& node); // anything inside of it is cut, the halves of a shtulp included

// The node with this id in a section tree or an inner layout, or null.
template <typename Node> Node* findNode(Node& root, QStringView paneId)
{
    if (root.paneId == paneId)
        return &root;
    for (auto& child : root.children)
        if (Node* found = findNode<Node>(child, paneId))
            return found;
    return nullptr;
}
