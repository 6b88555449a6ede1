#pragma once

#include "editing/position_facts.h"

// Whether the position can be built, as a map of the server's kind: `status` ("ready", "input_required", "review",
// "blocked"), `reasons`, `reason_codes`, `info_messages`, `statics_analysis` ... An empty one: nothing is known.

// The only reason while it is being checked: nobody has anything to enter.
inline const QString checkUnderWay = QStringLiteral("Проверяем позицию после изменения данных.");

// For who may only look: the position stays as it was judged when it was saved.
QJsonObject savedStatusWithStatics(const PositionFacts& facts, const QJsonObject& statics);
// The server's word on the construction as it is now, or that it is being checked.
QJsonObject interimPositionStatus(const PositionFacts& facts);
// With what the client knows by itself. Saving follows this one.
QJsonObject positionStatusWithBlockers(const PositionFacts& facts);
// For people: who still chooses the frame is not told that the hardware is missing.
QJsonObject effectivePositionStatus(const PositionFacts& facts);

// Whether people read there why something could not be loaded. Else it has to be told where it is missed.
bool isToldByStatus(const PositionFacts& facts, const QString& failure);

// An arch with legs is welded as the production's settings say. Without them it would be saved wrongly.
bool archTechnologyMissing(const PositionFacts& facts);

QJsonObject staticsAnalysisOf(const QJsonObject& status); // the check against the wind
bool shouldShowStaticsCard(const PositionFacts& facts);
