#include "construction/edits/opening_types.h"

#include "construction/edits/cut_geometry.h"
#include "construction/filling/filling_rules.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// A leaf that becomes fixed or a pair loses the cells of its sash. What filled them comes back with them.
static void followCells(Construction& construction)
{
    const FillingKeys keys(construction.rootSection);
    QMap<QString, GlassSnapshot>& setAside = construction.setAside.fillings;
    QMap<QString, GlassSnapshot> fillings;
    for (const auto* from : {&setAside, &construction.fillingOverrides})
        for (auto filling = from->begin(); filling != from->end(); ++filling)
            fillings.insert(filling.key(), *filling);
    construction.fillingOverrides.clear();
    setAside.clear();
    for (auto filling = fillings.begin(); filling != fillings.end(); ++filling)
        (keys.contains(filling.key()) ? construction.fillingOverrides : setAside).insert(filling.key(), *filling);
}

// The sash of an arch with legs is the only one there can be: with it the hardware comes and goes.
static void followArchSash(Construction& construction, bool hadSash)
{
    const bool hasSash = hasOpeningLeaf(construction);
    if (!hadSash && hasSash)
        construction.hardwareApplicability = ConfigApplicability::applicable;
    if (hadSash && !hasSash)
        construction.hardwareApplicability = ConfigApplicability::notApplicable;
}

void followLeaves(Construction& construction, const Construction& before)
{
    if (isArchWithLegs(construction.outerShape))
        followArchSash(construction, hasOpeningLeaf(before));
    // With its last door a construction loses the door's profile. It would stay a door, and its sashes become doors
    // again when it is read.
    if (containsOfficeDoorLeaf(before.rootSection) && !containsOfficeDoorLeaf(construction.rootSection)
        && isDoorConstruction(construction)) {
        ProfileSnapshot& profiles = *construction.profileSnapshot;
        profiles.setAside.doorSash = {profiles.sashElement, profiles.sashReinforcementElement};
        profiles.sashElement.reset();
    }
}

QString defaultHandleSide(const PositionDraft& draft, const QString& leafId)
{
    const Construction& construction = draft.construction();
    if (draft.isAssembly && isLeaf(construction.rootSection)) {
        const auto joint =
            std::ranges::find(draft.connections, draft.activeModule().moduleIndex, &AssemblyConnection::toModuleIndex);
        if (joint != draft.connections.end() && joint->side == "right"_L1)
            return u"left"_s;
        if (joint != draft.connections.end() && joint->side == "left"_L1)
            return u"right"_s;
    }
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(leafId);
    constexpr double tolerance = 0.01; // a pane in the middle stands there only as exactly as its ratios are stored
    return !leaf || leaf->rect.center().x() > construction.width / 2 + tolerance ? u"left"_s : u"right"_s;
}

Construction withOpeningType(
    Construction construction, const QString& leafId, OpeningType type, SectionProfileUsage usage, const QString& hinge)
{
    const Construction before = construction;
    SectionNode* leaf = findNode(construction.rootSection, leafId);
    if (!leaf || !isLeaf(*leaf))
        return construction;
    const auto hasOneHandleAtSide = [](OpeningType one) {
        return traitsOf(one).isHungAtSide && !traitsOf(one).isPair();
    };
    QMap<QString, QString>& handleSides = construction.setAside.handleSides;
    if (hasOneHandleAtSide(leaf->openingType))
        handleSides.insert(leafId, leaf->handleSide);
    else if (hasOneHandleAtSide(type))
        leaf->handleSide = handleSides.value(leafId, hinge);
    leaf->openingType = type;
    leaf->stored = {};
    leaf->profileUsage = usage;
    followLeaves(construction, before);
    followCells(construction);
    return construction;
}

Construction convertShtulpToFixed(Construction construction, const QString& leafId)
{
    const Construction before = construction;
    SectionNode* leaf = findNode(construction.rootSection, leafId);
    if (!leaf || leaf->openingType != OpeningType::shtulp)
        return construction;
    leaf->openingType = OpeningType::fixed;
    leaf->profileUsage = SectionProfileUsage::window;
    leaf->shtulpLeftInnerRatios = {};
    leaf->shtulpLeftInnerDirection.clear();
    leaf->shtulpRightInnerRatios = {};
    leaf->shtulpRightInnerDirection.clear();
    followLeaves(construction, before);
    return construction;
}
