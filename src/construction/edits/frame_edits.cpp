#include "construction/edits/frame_edits.h"

#include "construction/geometry/frame_geometry.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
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

bool isStraight(const OuterShape& outline)
{
    return outline.kind == OuterShapeKind::rect || outline.kind == OuterShapeKind::trapezoid;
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
    construction = withSizeBeforeCircle(std::move(construction));
    construction.rootSection = initSectionNode({});
    construction.glassApplicability = ConfigApplicability::applicable;
    if (!isStraight(outline))
        construction.hardwareApplicability = ConfigApplicability::notApplicable;
    else if (!isStraight(construction.outerShape)) // else none is there only where nobody wants any
        construction.hardwareApplicability = ConfigApplicability::applicable;
    HardwareSetAside& setAside = construction.hardwareSetAside; // what was chosen comes back with the next sash
    if (construction.hardwareSelection != setAside.settled)
        setAside.chosen = construction.hardwareSelection;
    setAside.settled.reset();
    construction.hardwareSelection.reset();
    construction.glassSnapshot.reset();
    if (!isStraight(outline)) {
        construction.doorHardwareComponents.clear();
        construction.fillingOverrides.clear();
        construction.decorativeBars = {};
    }
    if (outline.kind != OuterShapeKind::rect) // along a slope or a bend none can be had
        construction.additionalProfiles = {};
    const double width = construction.width, height = construction.height;
    construction = withOutline(std::move(construction), outline);
    if (outline.kind == OuterShapeKind::circle)
        construction.setAside.beforeCircle = {width, height, construction.width};
    return construction;
}

Construction withSizeBeforeCircle(Construction construction)
{
    const auto& before = construction.setAside.beforeCircle;
    if (construction.outerShape.kind == OuterShapeKind::circle && construction.width == before.diameter) {
        construction.width = before.width;
        construction.height = before.height;
    }
    return construction;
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
    FrameColor color;
    if (finish) {
        color.finish = profileFinishFromOption(*finish);
        const auto film = finish->legacyLaminationColor.value_or(LaminationColor::none);
        const auto side = finish->legacyLaminationType.value_or(LaminationType::none);
        if (finish->finishType == ProfileFinishType::filmLamination && film != LaminationColor::none
            && side != LaminationType::none) {
            color.lamination = film;
            color.laminationType = side;
        }
    }
    takeFrameColor(construction, color);
    return construction;
}

Construction setLaminationColor(
    Construction construction, const FinishChoice& film, const QList<ProfileFinishOption>& options)
{
    FrameColor color;
    if (film.color != LaminationColor::none && film.color != LaminationColor::white) {
        color = {film.color, film.side};
        const auto chosen = std::ranges::find(options, film.code, &ProfileFinishOption::code);
        const bool isNamed = !film.code.isEmpty() && chosen != options.end();
        if (const auto option = isNamed ? std::optional(*chosen) : findLegacyFilmFinish(options, film.color, film.side))
            color.finish = profileFinishFromOption(*option);
    }
    takeFrameColor(construction, color);
    return construction;
}

Construction setDoorThreshold(Construction construction, DoorThresholdMode mode, const ProductionData& production)
{
    if (mode == DoorThresholdMode::aluminum && !takesAluminumThreshold(construction))
        return construction;
    construction.doorThreshold = mode == DoorThresholdMode::aluminum ? DoorThreshold::aluminum() : DoorThreshold();
    return withThresholdOfProduction(std::move(construction), production);
}
