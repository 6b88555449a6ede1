#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

struct SettlingFacts {
    const ProductionData& production;
    const Construction* opened = nullptr; // as the server had it: its choices are saved ones and stay
    bool isCopy = false; // of `opened`: hardware that it hasn't taken over is chosen as for a new one
    QList<QJsonObject> sashes = {}; // of HardwareOffer: always all of them, with KLG where it is known
    bool isHardwareDeferred = false;
    QList<Construction> openedBeside = {}; // the modules of its position: a colour that one of them had stays possible
};

// Nobody has chosen window hardware for it yet, so the company's defaults hold: a new construction, or a stored one
// that had no sash to carry any.
bool takesHardwareDefaults(const Construction* opened);

// What of the production's data has yet to come that decides something in a construction.
struct AwaitedData {
    bool isOnItsWay = false; // the construction is about to change by it: nobody saves or judges it before
    QStringList failures; // in words. Nothing changes by what failed, so the construction isn't complete
    bool isLacking = false; // and has no older choice in its place: as it is it can't be saved

    bool operator==(const AwaitedData&) const = default;
};
AwaitedData awaitedBy(const Construction& construction, const SettlingFacts& facts);

// The construction with everything that follows from its choices and from what the production offers: the profile
// system, its elements and their sizes, fillings that still fit, the finish, the hardware. What it settled stays as it
// is when it is settled again.
Construction settledConstruction(Construction construction, const SettlingFacts& facts);
// Also one that nobody has touched, which otherwise stays as it was stored: what its first edit brings along.
Construction renewedConstruction(Construction construction, const SettlingFacts& facts);
