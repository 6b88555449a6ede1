#pragma once

#include "construction/profiles/profile_element.h"

#include <QJsonValue>

// The notes of an element carry marks for programs between the lines for people.

bool isTemporarilyUnavailable(const ProfileCatalogElement& element); // out of production until it is delivered again
bool hasNoReinforcementMarker(const ProfileCatalogElement& element);
QString cleanedElementNotes(const QString& notes); // what is left for people
// For an element that is delivered again; null when nothing else was noted.
QJsonValue rewriteNotesWithoutUnavailableMarker(const ProfileCatalogElement& element);
