#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

// Which elements of its profile system a construction takes.

// What stiffens a frame, sash or mullion: the one with this id, else the one with this article, else the usual one,
// else the first.
std::optional<ProfileCatalogElement> resolveReinforcementFor(const ProfileCatalogElement& element,
    const QList<ProfileCatalogElement>& elements, const QString& id = {}, const QString& article = {});

// The glazing bead of each thickness in use, as far as there is one. What `saved` names stays while it fits.
QMap<int, ProfileCatalogElement> resolveGlazingBeadsByThickness(const Construction& construction,
    const QList<ProfileCatalogElement>& elements, const QMap<int, ProfileElementSnapshot>& saved = {});

// Whether each of its parts has a profile and each filling its bead, if only as they were saved.
bool hasNeededProfiles(const Construction& construction, const Construction* opened);

// Puts frame, sash, stulp, mullion, their reinforcements and the glazing beads into `profiles`, as far as the
// construction needs them. `opened` are the profiles of the saved position, `system` those that go with every element.
// Answers which of the profiles came from the catalog; the others are as they were stored.
QList<ProfileSystemElementRole> chooseProfiles(ProfileSnapshot& profiles, const Construction& construction,
    const ProductionData& production, const ProfileSnapshot* opened, const ProfileSnapshot& system);
