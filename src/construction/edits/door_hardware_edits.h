#pragma once

#include "construction/construction.h"

// The hardware of a door, picked part by part from the production's catalog. On a window nothing happens.

QString doorComponentKey(const DoorHardwareComponent& component); // old ones have no id: then by what they are

// `entry` is the catalog's. One part of each kind at most, but any number of custom ones.
Construction toggleDoorComponent(Construction construction, const QJsonObject& entry, bool isPicked);
// Picked once more, a custom part goes.
Construction pickDoorComponent(Construction construction, const QJsonObject& entry);
Construction setDoorComponentQuantity(Construction construction, const QString& key, double quantity);
Construction setHingePlacement(Construction construction, const QString& key, const HingePlacement& placement);
Construction removeDoorComponent(Construction construction, const QString& key);
