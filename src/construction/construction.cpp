#include "construction/construction.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

Construction initConstruction(Construction given)
{
    given.additionalProfiles.items = normalizeAdditionalProfiles(given.additionalProfiles.items);
    if (given.outerShape.kind == OuterShapeKind::circle) {
        const double diameterMm = circleDiameterMm(given.outerShape, std::min(given.width, given.height));
        given.outerShape = circleOuterShape(diameterMm);
        given.width = given.height = diameterMm;
    }
    return given;
}

bool hasOpeningLeaf(const Construction& construction)
{
    return hasOpeningLeaf(construction.rootSection);
}

bool isDoorConstruction(const Construction& construction)
{
    const auto& profile = construction.profileSnapshot;
    return containsOfficeDoorLeaf(construction.rootSection)
        || (profile && profile->sashElement && isDoorSashElement(*profile->sashElement));
}

QString productTypeCode(const Construction& construction)
{
    return isDoorConstruction(construction) ? u"door"_s : u"window"_s;
}

double overallWidthMm(const Construction& construction)
{
    const AdditionalProfiles& extenders = construction.additionalProfiles;
    return construction.width + additionalProfilesWidthOnSide(extenders, AdditionalProfileSide::left)
        + additionalProfilesWidthOnSide(extenders, AdditionalProfileSide::right);
}

double overallHeightMm(const Construction& construction)
{
    const AdditionalProfiles& extenders = construction.additionalProfiles;
    return construction.height + additionalProfilesWidthOnSide(extenders, AdditionalProfileSide::top)
        + additionalProfilesWidthOnSide(extenders, AdditionalProfileSide::bottom);
}

double sideTopMm(const Construction& construction, bool onLeft)
{
    const OuterShape& shape = construction.outerShape;
    const double height = construction.height;
    switch (shape.kind) {
    case OuterShapeKind::trapezoid:
        return std::max(
            height - (onLeft ? trapezoidLeftHeight(shape, height) : trapezoidRightHeight(shape, height)), 0.0);
    case OuterShapeKind::arch:
        return archRiseMm(shape, construction.width, height); // its legs end where it begins to bend
    case OuterShapeKind::triangle:
        return triangleApexRatio(shape) == (onLeft ? 0 : 1) ? 0 : height; // upright only below the apex
    case OuterShapeKind::circle:
        return height;
    case OuterShapeKind::rect:
        break;
    }
    return 0;
}

bool hasStraightSide(const Construction& construction, AdditionalProfileSide side)
{
    const OuterShapeKind shape = construction.outerShape.kind;
    if (side == AdditionalProfileSide::top)
        return shape == OuterShapeKind::rect
            || (shape == OuterShapeKind::trapezoid && sideTopMm(construction, true) == sideTopMm(construction, false));
    if (side == AdditionalProfileSide::bottom)
        return shape != OuterShapeKind::circle;
    return sideTopMm(construction, side == AdditionalProfileSide::left) < construction.height;
}

const SectionNode* archLowerSash(const Construction& construction)
{
    const SectionNode& root = construction.rootSection;
    if (!isArchWithLegs(construction.outerShape) || root.splitDirection != SplitDirection::horizontal
        || root.splitRatios.size() != 1 || root.children.size() != 2)
        return nullptr;
    const SectionNode& top = root.children[0];
    const SectionNode& sash = root.children[1];
    const bool hasFixedTop = isLeaf(top) && top.openingType == OpeningType::fixed && !leafHasInnerDivision(top);
    const bool hasWholeSash =
        isLeaf(sash) && sash.profileUsage == SectionProfileUsage::window && !leafHasInnerDivision(sash);
    return hasFixedTop && hasWholeSash ? &sash : nullptr;
}

QJsonObject selectedElementIdsOf(const Construction& construction)
{
    if (!construction.profileSnapshot)
        return {};
    const ProfileSnapshot& profile = *construction.profileSnapshot;
    const auto idOf = [](const std::optional<ProfileElementSnapshot>& element) {
        return element ? element->id : QString();
    };

    const int thicknessMm = construction.glassSnapshot ? construction.glassSnapshot->thicknessMm.value_or(0) : 0;
    const QString beadId = profile.glazingBeadElementsByThickness.value(thicknessMm).id;

    QJsonObject ids;
    insertIfSet(ids, u"frame", idOf(profile.frameElement));
    insertIfSet(ids, u"sash", idOf(profile.sashElement));
    insertIfSet(ids, u"stulp", idOf(profile.stulpElement));
    insertIfSet(ids, u"mullion", idOf(profile.mullionElement));
    insertIfSet(ids, u"glazing_bead", beadId.isEmpty() ? idOf(profile.glazingBeadElement) : beadId);
    insertIfSet(ids, u"frame_reinforcement", idOf(profile.frameReinforcementElement));
    insertIfSet(ids, u"sash_reinforcement", idOf(profile.sashReinforcementElement));
    insertIfSet(ids, u"mullion_reinforcement", idOf(profile.mullionReinforcementElement));
    return ids;
}
