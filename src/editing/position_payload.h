#pragma once

#include "editing/position_facts.h"

bool hasItsProfiles(const PositionFacts& facts); // those of its system have come, or could not be read

// What is sent about the construction on the canvas, to save it and for all previews. Nothing while the profiles of its
// system are still on their way: the server would judge a construction that is about to change.
std::optional<QJsonObject> editorSavePayload(const PositionFacts& facts);
std::optional<QJsonObject> hardwarePreviewPayload(const PositionFacts& facts); // of one piece, however many are ordered
