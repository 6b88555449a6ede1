#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

struct SettlingFacts {
    const ProductionData& production;
    const Construction* opened = nullptr; // as the server had it: its choices are saved ones and stay
    QList<QJsonObject> sashes = {}; // of HardwareOffer: always all of them, with KLG where it is known
    bool isHardwareDeferred = false;
};

// The construction with everything that follows from its choices and from what the production offers: the profile
// system, its elements and their sizes, fillings that still fit, the finish, the hardware. What it settled stays as it
// is when it is settled again.
Construction settledConstruction(Construction construction, const SettlingFacts& facts);
// Also one that nobody has touched, which otherwise stays as it was stored: what its first edit brings along.
Construction renewedConstruction(Construction construction, const SettlingFacts& facts);
