/*
 * Carries out the menu commands of an area on a copy of the draft's construction.
 * `applyAreaMenuAction` finds the section by its id, refuses what cannot be done, and passes the
 * work to the editing functions. A new mullion first needs a place from `firstSplitRatio`, while a
 * division inside a sash is tried out and measured afterwards. Commands that add or remove
 * divisions end by matching the fillings against the construction in the draft, which therefore
 * serves as the state before the edit.
 */
#include "construction/edits/area_actions.h"

#include "construction/edits/cut_geometry.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/opening_types.h"
#include "construction/edits/section_edits.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Points into the section tree of one construction, so it is good only while that construction
// lives and the lists of children on the way keep their size. `index` has a meaning only together
// with `parent`.
struct LeafPlace {
    SectionNode* parent = nullptr; // none for a construction of one pane
    SectionNode* leaf = nullptr;
    int index = 0;
};

// Searches depth first and compares a section before its children, so the id of a divided section
// is found as well. The match itself comes back without a parent; the caller one level up adds
// itself and the index, and those above pass the result on. The second child of the root gives the
// root, the child and 1.
LeafPlace placeOfLeaf(SectionNode& section, const QString& leafId)
{
    if (section.paneId == leafId)
        return {.leaf = &section};
    for (int i = 0; i < int(section.children.size()); ++i) {
        const LeafPlace place = placeOfLeaf(section.children[i], leafId);
        if (place.leaf)
            return place.parent ? place : LeafPlace{&section, place.leaf, i};
    }
    return {};
}

// How a sash is divided that only a newer client knows, nobody here can tell.
bool canDivide(const SectionNode& leaf, AreaCommand command)
{
    using enum AreaCommand;
    const bool isDivision = command == splitIntoRows || command == splitIntoColumns || command == divideSashIntoRows
        || command == divideSashIntoColumns;
    return !isDivision || leaf.openingType != OpeningType::unknown;
}

// Beside its neighbours where they are cut the same way, else within itself.
void splitLeaf(const LeafPlace& place, SplitDirection direction, double firstRatio)
{
    // Here the new segment is made by `splitChildSegment`, and `firstRatio` has no influence on
    // it.
    if (place.parent && place.parent->splitDirection == direction) {
        splitChildSegment(*place.parent, place.index);
        return;
    }
    splitSection(*place.leaf, direction);
    // The ratio is replaced only where the section has exactly one line; with more, one number
    // could not describe them.
    if (place.leaf->splitRatios.size() == 1)
        place.leaf->splitRatios = {firstRatio};
}

// In a pair the sash number selects the half, 0 being the first, and the cell is not looked at. In
// other leaves an empty cell id means that the inner area is not divided by a chosen cell, so the
// area as a whole is split.
void splitGlass(SectionNode& leaf, const AreaTarget& area, SplitDirection direction)
{
    if (leaf.openingType == OpeningType::shtulp)
        splitShtulpHalf(leaf, area.sash == 0, direction);
    else if (area.cellId.isEmpty())
        splitLeafInnerArea(leaf, direction);
    else
        splitInnerCell(leaf, area.cellId, direction);
}

// An impost leaves glass on both of its sides, enough for it to be moved later.
bool hasRoomInSashes(const Construction& construction, const QString& leafId)
{
    // Meant to be asked after the division has been made, since it measures the cells of the
    // finished layout. One cell 49 mm wide is enough for a no, and so is a leaf that the layout
    // does not contain.
    constexpr double leastGlassMm = 50;
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(leafId);
    return leaf && std::ranges::all_of(leaf->sashes, [](const SashArea& sash) {
        return std::ranges::all_of(sash.cells, [](const GlassCell& cell) {
            return cell.rect.width() >= leastGlassMm && cell.rect.height() >= leastGlassMm;
        });
    });
}

} // namespace

// Goes from a type to its command with the usage of a window; the office door shares its type with
// `openTurn` and is therefore never answered here.
AreaCommand commandFor(OpeningType type)
{
    switch (type) {
    case OpeningType::fixed:
        return AreaCommand::openFixed;
    case OpeningType::turn:
        return AreaCommand::openTurn;
    case OpeningType::tilt:
        return AreaCommand::openTilt;
    case OpeningType::turnTilt:
        return AreaCommand::openTurnTilt;
    case OpeningType::shtulp:
        return AreaCommand::openShtulp;
    case OpeningType::unknown: // nobody is offered it
        break;
    }
    return AreaCommand::openFixed;
}

Construction applyAreaMenuAction(
    const PositionDraft& draft, const AreaTarget& area, AreaCommand command, const NonstandardProductionRules& rules)
{
    using enum AreaCommand;
    Construction construction = draft.construction();
    // `place` points into the local copy, so edits through `leaf` change `construction` and leave
    // the draft alone.
    const LeafPlace place = placeOfLeaf(construction.rootSection, area.leafId);
    if (!place.leaf || !canDivide(*place.leaf, command))
        return construction;
    SectionNode& leaf = *place.leaf;
    const auto opened = [&](OpeningType type, SectionProfileUsage usage) {
        return withOpeningType(construction, area.leafId, type, usage, defaultHandleSide(draft, area.leafId));
    };

    switch (command) {
    case chooseFilling:
        break;
    case splitIntoRows:
    case splitIntoColumns: {
        const auto direction = command == splitIntoRows ? SplitDirection::horizontal : SplitDirection::vertical;
        // The ratio is also the permission: it is asked for even when `splitLeaf` goes on to add a
        // segment beside the neighbours and does not use the number. Without it the sections stay
        // undivided.
        if (const auto ratio = firstSplitRatio(construction, area, direction, rules))
            splitLeaf(place, direction, *ratio);
        return withFillingsOfPlaces(construction, draft.construction());
    }
    case unsplit:
        // The section has to be a leaf again before the two calls below compare the new tree with
        // the one in the draft.
        resetSectionToLeaf(leaf);
        followLeaves(construction, draft.construction());
        return withFillingsOfPlaces(construction, draft.construction());
    case divideSashIntoRows:
    case divideSashIntoColumns:
        splitGlass(leaf, area, command == divideSashIntoRows ? SplitDirection::horizontal : SplitDirection::vertical);
        // The division is already in the copy at this point, so a refusal has to answer with the
        // draft's construction instead.
        if (!hasRoomInSashes(construction, area.leafId))
            return draft.construction();
        return withFillingsOfPlaces(construction, draft.construction());
    case handleLeft:
    case handleRight:
        leaf.handleSide = command == handleLeft ? u"left"_s : u"right"_s;
        break;
    case leadLeft:
    case leadRight:
        leaf.shtulpLeadingSide = command == leadLeft ? u"left"_s : u"right"_s;
        break;
    case pairToFixed:
        return convertShtulpToFixed(construction, area.leafId);
    case openOfficeDoor:
        // Differs from `openTurn` only in the profile usage, not in the opening type.
        return opened(OpeningType::turn, SectionProfileUsage::officeDoor);
    case openFixed:
        return opened(OpeningType::fixed, SectionProfileUsage::window);
    case openTurn:
        return opened(OpeningType::turn, SectionProfileUsage::window);
    case openTilt:
        return opened(OpeningType::tilt, SectionProfileUsage::window);
    case openTurnTilt:
        return opened(OpeningType::turnTilt, SectionProfileUsage::window);
    case openShtulp:
        return opened(OpeningType::shtulp, SectionProfileUsage::window);
    }
    return construction;
}

// Both directions or sides of a command share one label. The leaf matters only for the division of
// a sash, where a pair is named differently.
QString historyLabelOf(AreaCommand command, const SectionNode& leaf)
{
    using enum AreaCommand;
    switch (command) {
    case splitIntoRows:
    case splitIntoColumns:
        return u"Добавление импоста"_s;
    case unsplit:
        return u"Удаление разделения"_s;
    case divideSashIntoRows:
    case divideSashIntoColumns:
        return traitsOf(leaf.openingType).isPair() ? u"Импост в створке штульпа"_s : u"Импост в створке"_s;
    case handleLeft:
    case handleRight:
        return u"Изменение стороны петель"_s;
    case leadLeft:
    case leadRight:
        return u"Изменение ведущей створки"_s;
    case pairToFixed:
        return u"Преобразование в глухое"_s;
    default:
        return u"Изменение типа открывания"_s;
    }
}

// Outlines other than an arch get the middle, 0.5, or nothing.
std::optional<double> firstSplitRatio(const Construction& construction, const AreaTarget& area,
    SplitDirection direction, const NonstandardProductionRules& rules)
{
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(area.leafId);
    if (!leaf)
        return std::nullopt;
    if (construction.outerShape.kind == OuterShapeKind::arch) {
        // An arch takes its first mullion only while it is one fixed pane, and only a level one,
        // because its top has to remain a half circle.
        const bool isWhole = leaf->parentId.isEmpty() && leaf->node.openingType == OpeningType::fixed;
        const auto range = isWhole && direction == SplitDirection::horizontal
            ? archSpringCutRange(construction, leaf->rect)
            : std::nullopt;
        // The middle of the range leaves the mullion room to move both ways: limits of 0.4 and 0.8
        // give 0.6.
        return range ? std::optional((range->least + range->most) / 2) : std::nullopt;
    }
    const bool isFree = canSplitAtHalf(construction, {&leaf->node, leaf->rect, direction}, rules);
    return isFree ? std::optional(0.5) : std::nullopt;
}
