#pragma once

#include "construction/profiles/element_choice.h"

// The profiles that a construction is built from. Its snapshot is the only place where they are chosen: change it with
// `withProfileSystem` and `withProfileElement`, and what belongs to them follows when the construction is settled.

QString profileSystemIdOf(const Construction& construction); // empty while none is chosen
bool hasProfiles(const Construction& construction); // older positions only name their system, or not even that
// The snapshot, when it is one of this system; else null.
const ProfileSnapshot* snapshotForSystem(const Construction& construction, const QString& systemId);

// A door goes on opening to the same side.
void takeOtherSystem(Construction& construction, std::optional<ProfileSnapshot> profiles);
// Whether it can't, as the profile system has no sash for that.
bool opensOtherThanWanted(const Construction& door);
// With the profiles that were chosen in it before, else with those that it brings.
Construction withProfileSystem(Construction construction, const ConstructorCatalogItem& system);
Construction withProfileElement(
    Construction construction, const ProfileCatalogElement& element, int fillingThicknessMm = 0); // of a glazing bead

// The catalog's record of the chosen system, else what the construction remembers of it; nothing while none is chosen.
std::optional<ConstructorCatalogItem> effectiveProfileSystem(
    const Construction& construction, const ProductionData& production);
ConstructorCatalogItem profileSystemFromSnapshot(const ProfileSnapshot& snapshot);

// The system with the profiles that the construction needs as it is now: those that it has, those with which it was
// opened, else the usual ones. One that the catalog lacks stays until the member replaces it.
ProfileSnapshot buildProfileSnapshot(
    const Construction& construction, const ProductionData& production, const Construction* opened = nullptr);

Construction withSettledSystem( // chooses one where there is none
    Construction construction, const ProductionData& production, const Construction* opened);
Construction withSettledProfiles( // with the widths of the construction
    Construction construction, const ProductionData& production, const Construction* opened);
