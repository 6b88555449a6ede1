#include "construction/profiles/chosen_profiles.h"

#include "construction/profiles/element_lists.h"
#include "construction/profiles/profile_places.h"
#include "core/numbers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Role = ProfileSystemElementRole;

// A system as it is before any of its elements is chosen.
ProfileSnapshot snapshotOfSystem(const ConstructorCatalogItem& system)
{
    ProfileSnapshot snapshot{
        .id = system.id,
        .label = system.name,
        .systemType = system.systemType,
        .frameArticle = system.frameArticle,
        .mullionArticle = system.mullionArticle,
        .profileStrikeGeometryCode = system.profileStrikeGeometryCode,
        .profileStrikeGeometry = system.profileStrikeGeometry,
        .hardwareGrooveAxisMm = system.hardwareGrooveAxisMm,
        .profileHardwareCouplingKey = system.profileHardwareCouplingKey,
        .frameWidthMm = system.frameWidthMm,
        .sashWidthMm = system.sashWidthMm,
        .mullionWidthMm = system.mullionWidthMm,
        .drawing = system.drawingMetrics,
    };
    if (system.glazingGapMm)
        snapshot.drawing.glazingGapMm = *system.glazingGapMm;
    return snapshot;
}

// The drawing sizes that belong to one profile.
QList<double ProfileDrawingMetrics::*> sizesOf(Role role)
{
    using Sizes = ProfileDrawingMetrics;
    if (role == Role::frame)
        return {&Sizes::frameVisibleMm, &Sizes::frameGlazingBeadMm};
    if (role == Role::sash)
        return {&Sizes::sashTotalMm, &Sizes::sashOverlapMullionMm, &Sizes::sashOverlapFrameMm};
    if (role == Role::mullion)
        return {&Sizes::mullionHalfMm, &Sizes::mullionGlazingBeadMm};
    return {};
}

// What the catalog tells of an element comes before what it tells of the whole system.
void fitDrawing(ProfileDrawingMetrics& drawing, Role role, const ProfileElementSnapshot& element)
{
    constexpr double beadMm = 20;
    if (role == Role::frame) {
        drawing.frameGlazingBeadMm = beadMm;
        if (element.glazingBeadMm)
            drawing.frameVisibleMm = *element.glazingBeadMm + beadMm;
    } else if (role == Role::mullion) {
        drawing.mullionGlazingBeadMm = beadMm;
        double visibleMm = 0; // the least
        for (const auto& sizeMm : {element.widthMm, element.profileVisibleMm, element.glazingBeadMm})
            if (sizeMm && *sizeMm > 0)
                visibleMm = visibleMm > 0 ? std::min(visibleMm, *sizeMm) : *sizeMm;
        if (visibleMm > 0)
            drawing.mullionHalfMm = visibleMm / 2;
    } else if (role == Role::sash) {
        drawing.sashTotalMm = element.profileVisibleMm.value_or(drawing.sashTotalMm);
        drawing.sashOverlapMullionMm = element.overlapMm.value_or(drawing.sashOverlapMullionMm);
    }
}

// A profile that the catalog doesn't supply keeps the sizes that were stored with it: the glass was ordered by them.
void settleDrawing(ProfileSnapshot& profiles, const QList<Role>& supplied, const ProfileSnapshot* opened,
    const ProfileDrawingMetrics& ofSystem)
{
    for (const ProfilePlace& place : profilePlaces) {
        const auto& element = profiles.*place.element;
        const bool isSupplied = supplied.contains(place.role);
        const bool isAsOpened =
            opened && element == opened->*place.element && profiles.*place.article == opened->*place.article;
        for (const auto size : sizesOf(place.role))
            if (isSupplied)
                profiles.drawing.*size = ofSystem.*size;
            else if (isAsOpened)
                profiles.drawing.*size = opened->drawing.*size;
        if (isSupplied)
            fitDrawing(profiles.drawing, place.role, *element);
    }
    profiles.drawing.glazingGapMm = ofSystem.glazingGapMm;
}

} // namespace

QString profileSystemIdOf(const Construction& construction)
{
    return construction.profileSnapshot ? construction.profileSnapshot->id : QString();
}

bool hasProfiles(const Construction& construction)
{
    const auto& snapshot = construction.profileSnapshot;
    return snapshot && *snapshot != ProfileSnapshot{.id = snapshot->id};
}

const ProfileSnapshot* snapshotForSystem(const Construction& construction, const QString& systemId)
{
    const auto& snapshot = construction.profileSnapshot;
    return snapshot && snapshot->id == systemId ? &*snapshot : nullptr;
}

// Also of a door that is a window at the moment; nothing when it never was one.
static std::optional<bool> isDoorInward(const ProfileSnapshot& profiles)
{
    if (profiles.setAside.isDoorInward)
        return profiles.setAside.isDoorInward;
    for (const auto& sash : {profiles.sashElement, profiles.setAside.doorSash.element})
        if (sash && isDoorSashElement(*sash))
            return !isOutwardDoorSashElement(*sash);
    return std::nullopt;
}

void takeOtherSystem(Construction& construction, std::optional<ProfileSnapshot> profiles)
{
    if (const auto& before = construction.profileSnapshot; before && profiles) {
        construction.setAside.profiles.insert(before->id, *before);
        if (const auto isInward = isDoorInward(*before)) {
            if (isDoorInward(*profiles) != isInward) {
                profiles->setAside.doorSash = {};
                if (profiles->sashElement && isDoorSashElement(*profiles->sashElement)) {
                    profiles->sashElement.reset();
                    profiles->sashArticle.clear();
                }
            }
            profiles->setAside.isDoorInward = isInward;
        }
    }
    construction.profileSnapshot = std::move(profiles);
}

bool opensOtherThanWanted(const Construction& door)
{
    if (!door.profileSnapshot || !door.profileSnapshot->sashElement)
        return false;
    const ProfileElementSnapshot& sash = *door.profileSnapshot->sashElement;
    return isDoorSashElement(sash) && door.profileSnapshot->setAside.isDoorInward == isOutwardDoorSashElement(sash);
}

Construction withProfileSystem(Construction construction, const ConstructorCatalogItem& system)
{
    if (!snapshotForSystem(construction, system.id))
        takeOtherSystem(construction, construction.setAside.profiles.value(system.id, snapshotOfSystem(system)));
    return construction;
}

Construction withProfileElement(Construction construction, const ProfileCatalogElement& element, int fillingThicknessMm)
{
    if (!construction.profileSnapshot)
        return construction;
    ProfileSnapshot& profiles = *construction.profileSnapshot;
    if (element.role == ProfileSystemElementRole::glazingBead && beadFitsThickness(element, fillingThicknessMm))
        profiles.glazingBeadElementsByThickness.insert(fillingThicknessMm, snapshotOf(element));
    for (const ProfilePlace& place : profilePlaces)
        if (place.role == element.role)
            profiles.*place.element = snapshotOf(element);
    if (isDoorSashElement(element))
        profiles.setAside.isDoorInward = !isOutwardDoorSashElement(snapshotOf(element));
    return construction;
}

std::optional<ConstructorCatalogItem> effectiveProfileSystem(
    const Construction& construction, const ProductionData& production)
{
    if (!construction.profileSnapshot)
        return std::nullopt;
    const ConstructorCatalogItem* offered = production.profileSystem(construction.profileSnapshot->id);
    return offered ? *offered : profileSystemFromSnapshot(*construction.profileSnapshot);
}

ConstructorCatalogItem profileSystemFromSnapshot(const ProfileSnapshot& snapshot)
{
    const auto whole = [](std::optional<double> mm) {
        return mm ? std::optional(wholeNumber(std::round(*mm))) : std::nullopt;
    };
    return {
        .id = snapshot.id,
        .name = snapshot.label,
        .systemType = snapshot.systemType,
        .frameArticle = snapshot.frameArticle,
        .mullionArticle = snapshot.mullionArticle,
        .profileStrikeGeometryCode = snapshot.profileStrikeGeometryCode,
        .profileStrikeGeometry = snapshot.profileStrikeGeometry,
        .hardwareGrooveAxisMm = whole(snapshot.hardwareGrooveAxisMm),
        .profileHardwareCouplingKey = snapshot.profileHardwareCouplingKey,
        .frameWidthMm = whole(snapshot.frameWidthMm),
        .sashWidthMm = whole(snapshot.sashWidthMm),
        .mullionWidthMm = whole(snapshot.mullionWidthMm),
        .glazingGapMm = whole(snapshot.drawing.glazingGapMm),
        .drawingMetrics = snapshot.drawing,
    };
}

ProfileSnapshot buildProfileSnapshot(
    const Construction& construction, const ProductionData& production, const Construction* opened)
{
    if (!construction.profileSnapshot)
        return {};
    ProfileSnapshot profiles = *construction.profileSnapshot;
    const ConstructorCatalogItem* offered = production.profileSystem(profiles.id);
    const ProfileSnapshot system = offered ? snapshotOfSystem(*offered) : profiles;
    const ProfileSnapshot* before = opened ? snapshotForSystem(*opened, profiles.id) : nullptr;

    profiles.label = system.label;
    profiles.systemType = system.systemType;
    profiles.profileHardwareCouplingKey = system.profileHardwareCouplingKey;
    if (!system.profileStrikeGeometryCode.isEmpty())
        profiles.profileStrikeGeometryCode = system.profileStrikeGeometryCode;
    if (!system.profileStrikeGeometry.isEmpty())
        profiles.profileStrikeGeometry = system.profileStrikeGeometry;
    if (system.hardwareGrooveAxisMm)
        profiles.hardwareGrooveAxisMm = system.hardwareGrooveAxisMm;

    const QList<Role> supplied = chooseProfiles(profiles, construction, production, before, system);
    settleDrawing(profiles, supplied, before, system.drawing);
    return profiles;
}

Construction withSettledSystem(Construction construction, const ProductionData& production, const Construction* opened)
{
    if (hasProfiles(construction))
        return construction;
    const QList<ConstructorCatalogItem>& systems = production.catalogs.profileSystems;
    const ConstructorCatalogItem* system = nullptr;
    if (construction.profileSnapshot) {
        system = production.profileSystem(construction.profileSnapshot->id);
    } else if (!systems.isEmpty()) {
        const bool isNew = !opened && !construction.hardwareSelection;
        const auto usual = std::ranges::find(systems, true, &ConstructorCatalogItem::isDefault);
        system = isNew && usual != systems.end() ? &*usual : &systems.first();
    }
    if (system)
        construction.profileSnapshot = snapshotOfSystem(*system);
    return construction;
}

Construction withSettledProfiles(
    Construction construction, const ProductionData& production, const Construction* opened)
{
    if (!construction.profileSnapshot)
        return construction;
    construction.profileSnapshot = buildProfileSnapshot(construction, production, opened);
    const ProfileSnapshot& profiles = *construction.profileSnapshot;
    construction.frameWidth = profiles.frameWidthMm.value_or(construction.frameWidth);
    construction.sashWidth = profiles.sashWidthMm.value_or(construction.sashWidth);
    construction.mullionWidth = profiles.mullionWidthMm.value_or(construction.mullionWidth);
    return construction;
}
