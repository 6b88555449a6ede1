#pragma once

#include "editing/position_facts.h"

// Everything that follows from its choices has followed, and nothing is missing for want of an answer.
bool isSettled(const PositionFacts& facts);

// What is sent about the construction on the canvas, to save it and for all previews. Nothing before it is settled: the
// server would judge a construction that is about to change.
std::optional<QJsonObject> editorSavePayload(const PositionFacts& facts);
std::optional<QJsonObject> hardwarePreviewPayload(const PositionFacts& facts); // of one piece, however many are ordered
