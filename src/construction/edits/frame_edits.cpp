#include "construction/edits/frame_edits.h"

#include "construction/geometry/frame_geometry.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/threshold_rules.h"

#include <algorithm>

namespace {

// Sizes that the outline itself decides.
Construction withOutline(Construction construction, const OuterShape& outline)
{
    construction.outerShape = outline;
    if (outline.kind == OuterShapeKind::trapezoid)
        construction.height = trapezoidMaxHeight(outline, construction.height);
    return initConstruction(std::move(construction)); // a circle's
}

} // namespace

bool isReshaped(const OuterShape& before, const OuterShape& after)
{
    const bool areArches = before.kind == OuterShapeKind::arch && after.kind == OuterShapeKind::arch;
    return before.kind != after.kind
        || (areArches
            && (before.schemaVersion != after.schemaVersion || archSubtypeOf(before) != archSubtypeOf(after)));
}

Construction changeOuterShape(Construction construction, const OuterShape& outline)
{
    if (!isReshaped(construction.outerShape, outline))
        return withOutline(std::move(construction), outline);
    const bool isStraight = outline.kind == OuterShapeKind::rect || outline.kind == OuterShapeKind::trapezoid;
    construction.rootSection = initSectionNode({});
    construction.glassApplicability = ConfigApplicability::applicable;
    construction.hardwareApplicability =
        isStraight ? ConfigApplicability::applicable : ConfigApplicability::notApplicable;
    construction.hardwareSelection.reset();
    construction.hardwareSetAside = {};
    construction.glassSnapshot.reset();
    construction.doorThreshold = {};
    if (!isStraight) {
        construction.doorHardwareComponents.clear();
        construction.fillingOverrides.clear();
        construction.decorativeBars = {};
    }
    if (outline.kind != OuterShapeKind::rect) // along a slope or a bend none can be had
        construction.additionalProfiles = {};
    return withOutline(std::move(construction), outline);
}

Construction applyProfileSystemChange(Construction construction, const ConstructorCatalogItem& system)
{
    if (system.id != profileSystemIdOf(construction))
        construction.additionalProfiles = {};
    return withProfileSystem(std::move(construction), system);
}

Construction setProfileFinish(Construction construction, const std::optional<ProfileFinishOption>& finish)
{
    const bool isCoated =
        construction.profileFinish && construction.profileFinish->finishType == ProfileFinishType::acrylicCoating;
    if (finish ? !finish->isActive || !finish->isSelectable : !isCoated)
        return construction;
    construction.profileFinish = finish ? std::optional(profileFinishFromOption(*finish)) : std::nullopt;
    construction.lamination = LaminationColor::none;
    construction.laminationType = LaminationType::none;
    if (!finish || finish->finishType != ProfileFinishType::filmLamination)
        return construction;
    const auto color = finish->legacyLaminationColor.value_or(LaminationColor::none);
    const auto side = finish->legacyLaminationType.value_or(LaminationType::none);
    if (color != LaminationColor::none && side != LaminationType::none) {
        construction.lamination = color;
        construction.laminationType = side;
    }
    return construction;
}

Construction setLaminationColor(
    Construction construction, const FinishChoice& film, const QList<ProfileFinishOption>& options)
{
    construction.profileFinish.reset();
    construction.lamination = LaminationColor::none;
    construction.laminationType = LaminationType::none;
    if (film.color == LaminationColor::none || film.color == LaminationColor::white)
        return construction;
    construction.lamination = film.color;
    construction.laminationType = film.side;
    const auto chosen = std::ranges::find(options, film.code, &ProfileFinishOption::code);
    const bool isNamed = !film.code.isEmpty() && chosen != options.end();
    if (const auto option = isNamed ? std::optional(*chosen) : findLegacyFilmFinish(options, film.color, film.side))
        construction.profileFinish = profileFinishFromOption(*option);
    return construction;
}

Construction setDoorThreshold(Construction construction, DoorThresholdMode mode, const ProductionData& production)
{
    if (mode == DoorThresholdMode::aluminum && !takesAluminumThreshold(construction))
        return construction;
    construction.doorThreshold = mode == DoorThresholdMode::aluminum ? DoorThreshold::aluminum() : DoorThreshold();
    return withThresholdOfProduction(std::move(construction), production);
}
