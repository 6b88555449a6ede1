#pragma once

#include "editing/position_facts.h"

// What has to be in order before a position may be saved, and before it counts as finished.

// False after a failed check, and for constructions that nobody can build. While one is under way a save may go: the
// press that saves may have ended a typed size, and the server has the last word.
bool isSaveAllowedByStatus(const PositionFacts& facts);
bool hasNonstandardReason(const QJsonObject& status); // an outline or an angle that the production can't make
bool hasSupplierAssortmentReason(const QJsonObject& status); // a profile that its supplier doesn't keep

// The active module as a whole: an assembled position is finished when each of its modules is.
bool editorReadyForCompletion(const PositionFacts& facts);
bool positionStatusReady(const PositionFacts& facts);
bool hardwareReadyForSave(const PositionFacts& facts);
bool assemblyConnectorsComplete(const PositionDraft& draft); // each joint has its profile
