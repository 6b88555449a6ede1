#pragma once

#include "construction/construction.h"

// The construction of a saved position: its `configuration`, or, when that is missing or broken, one built from the
// flat fields of older positions. Throws FormatError only when those are broken, too. Its colour is always that of the
// record's own `lamination` and `lamination_type`: without them it is white.
Construction constructionFromPositionRecord(const QJsonObject& record);

// What its `configuration` holds; nothing when that is missing or cannot be read.
std::optional<Construction> storedConstruction(const QJsonObject& record);

// A record like this one with this construction and nothing that the server adds. The constructor saves `positionBody`,
// which keeps what newer clients have stored. Throws FormatError when `sashes` or `extras` is no list.
QJsonObject positionPayloadWithConstruction(const QJsonObject& record, const Construction& construction);

std::optional<OpeningType> knownOpeningType(QStringView code); // "turn_tilt", as records of positions write it
OpeningType parseOpeningTypeCode(QStringView code); // turn-tilt for a code that we don't know
QString openingTypeCode(OpeningType type);
