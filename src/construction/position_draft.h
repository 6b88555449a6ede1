#pragma once

#include "construction/assembly.h"

// What the constructor edits: one window or door, or several that connectors join. A single position is one module; a
// stored assembly may have only one, too.
struct PositionDraft {
    QList<AssemblyModule> modules; // never empty
    QList<AssemblyConnection> connections;
    int activeModuleIndex = 1; // the `moduleIndex` of the one on the canvas
    bool isAssembly = false;

    const AssemblyModule& activeModule() const; // the first one when the index names none
    const AssemblyModule* module(int moduleIndex) const; // or null
    const AssemblyModule* moduleWithId(const QString& id) const; // the same one, however the modules are numbered now
    const Construction& construction() const { return activeModule().construction; }
    bool operator==(const PositionDraft&) const = default;
};

PositionDraft singlePositionDraft(const Construction& construction);
// A stored position, with what older ones and those of the assistant only name: their profile system and filling.
// Settling completes it.
PositionDraft draftOfPosition(const QJsonObject& item);

// The only way to change a module's construction: its sizes and ids follow, and so do the places of all modules. A
// connector is made for one profile system: another one leaves the module's connectors without a profile.
PositionDraft withConstruction(PositionDraft draft, int moduleIndex, const Construction& construction);
