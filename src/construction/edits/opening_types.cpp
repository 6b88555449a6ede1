#include "construction/edits/opening_types.h"

#include "construction/geometry/pane_layout.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// The sash of an arch with legs is the only one there can be: with it the hardware comes and goes.
static void followArchSash(Construction& construction, bool hadOpeningLeaf)
{
    const bool hasOne = hasOpeningLeaf(construction.rootSection);
    if (!hadOpeningLeaf && hasOne)
        construction.hardwareApplicability = ConfigApplicability::applicable;
    if (hadOpeningLeaf && !hasOne) {
        construction.hardwareApplicability = ConfigApplicability::notApplicable;
        construction.hardwareSelection.reset();
    }
}

QString defaultHingeSide(const PositionDraft& draft, const QString& leafId)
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
    const PaneLayout layout = layoutPanes(construction, frameGeometry(construction, drawingMetricsOf(construction), 1));
    const LeafArea* leaf = layout.leaf(leafId);
    return !leaf || leaf->rect.center().x() > construction.width / 2 ? u"left"_s : u"right"_s;
}

Construction withOpeningType(
    Construction construction, const QString& leafId, OpeningType type, SectionProfileUsage usage, const QString& hinge)
{
    const SectionNode* archSash = archLowerSash(construction);
    const bool isArchSash = archSash && archSash->paneId == leafId;
    const bool hadOpeningLeaf = hasOpeningLeaf(construction.rootSection);
    SectionNode* leaf = findNode(construction.rootSection, leafId);
    if (!leaf || !isLeaf(*leaf))
        return construction;
    leaf->openingType = type;
    leaf->profileUsage = usage;
    if (type == OpeningType::turn || type == OpeningType::turnTilt)
        leaf->hingeSide = hinge;
    if (isArchSash)
        followArchSash(construction, hadOpeningLeaf);
    return construction;
}

Construction convertShtulpToFixed(Construction construction, const QString& leafId)
{
    SectionNode* leaf = findNode(construction.rootSection, leafId);
    if (!leaf || leaf->openingType != OpeningType::shtulp)
        return construction;
    leaf->openingType = OpeningType::fixed;
    leaf->profileUsage = SectionProfileUsage::window;
    leaf->shtulpLeftInnerRatios.clear();
    leaf->shtulpLeftInnerDirection.clear();
    leaf->shtulpRightInnerRatios.clear();
    leaf->shtulpRightInnerDirection.clear();
    if (isArchWithLegs(construction.outerShape))
        followArchSash(construction, true);
    return construction;
}
