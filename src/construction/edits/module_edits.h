#pragma once

#include "construction/position_draft.h"
#include "construction/production_data.h"
#include "construction/profiles/connector_profile.h"

#include <QSet>

// What joins windows and doors to an assembled position and takes them apart again. A change that is not possible
// gives back the draft as it was.

enum class AssemblyModuleSeedMode { mirroredCopy, fixed };

QString connectorSide(AdditionalProfileSide frameSide); // "left", "right", "top"; empty for the bottom
QString connectorFinishOf(const Construction& construction); // which connectors suit it: "white", "matching_frame"
// A connector of white frames joins no coloured ones, nor the other way round: it has to be chosen again. One that was
// chosen otherwise on purpose stays. `chosenIn`: the draft that it comes from.
AssemblyConnection withColorOfFrames(
    AssemblyConnection connection, const PositionDraft& chosenIn, const PositionDraft& now);

// The sides of the active module on which another one stands already.
QSet<AdditionalProfileSide> occupiedModuleSides(const PositionDraft& draft);
// Why nothing can be joined to that side of the active module; empty when it can.
QString whyNoModuleOnSide(const PositionDraft& draft, AdditionalProfileSide side);

// Whether the active module would keep a straight side for each of its connectors.
bool suitsConnectors(const PositionDraft& draft, const OuterShape& outline);

// A new module starts from the one that it is joined to, without extenders between the two.
Construction seedNewModuleConstruction(
    AdditionalProfileSide side, AssemblyModuleSeedMode mode, const Construction& source);

// Joins a new module to the active one and makes it the active one. The first one turns a single position into an
// assembled one.
PositionDraft addAssemblyModule(PositionDraft draft, AdditionalProfileSide side,
    const ConnectorProfileOption& connector, AssemblyModuleSeedMode mode);

// The module with all that hang on it, itself first; empty for the one on which the others hang.
QList<int> assemblyBranch(const PositionDraft& draft, int moduleIndex);
// What deleting it takes along, for the question before: "Будет удалена Позиция 3 и её соединитель".
QString branchRemovalText(const PositionDraft& draft, int moduleIndex);
// Shows the module on which the branch hung. The last one that is left is a single position again.
PositionDraft deleteAssemblyBranch(PositionDraft draft, int moduleIndex);

struct ConnectorKey {
    int fromModuleIndex = 0;
    int toModuleIndex = 0;
};
const AssemblyConnection* findConnection(const PositionDraft& draft, ConnectorKey key); // or null
PositionDraft changeConnector(PositionDraft draft, ConnectorKey key, const ConnectorProfileOption& connector);
PositionDraft changeConnectorEnds(
    PositionDraft draft, ConnectorKey key, AssemblyPortPolicy start, AssemblyPortPolicy end);
int calculatedConnectorLength(const PositionDraft& draft, const AssemblyConnection& connection); // mm, with extenders

// An assembled position has one profile system in one colour.
bool hasSingleSystemAndFinish(const PositionDraft& draft);
PositionDraft withConnectorsOfColor(PositionDraft draft, const PositionDraft& before); // that of the frames
Construction builtLike(const AssemblyModule& module, const AssemblyModule& model, const ProductionData& production);
// Gives all modules those of the active one. The connectors have to be chosen again, and extenders of another system
// go.
PositionDraft withSystemOfActiveModule(PositionDraft draft, const ProductionData& production);
