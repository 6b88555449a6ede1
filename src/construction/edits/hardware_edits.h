#pragma once

#include "construction/hardware/hardware_rules.h"

// What members choose of a window's hardware. Each function answers the construction as it was where the choice is not
// possible: nothing happens then.

Construction setAutomaticHardware(Construction construction, const HardwareOffer& offer); // the server puts it together
Construction setWithoutHardware(Construction construction);
Construction setHardwareSystem(Construction construction, const HardwareOffer& offer, const QString& systemCode);
Construction setHandleMode(Construction construction, const HardwareOffer& offer, HardwareHandleMode mode);
Construction setShtulpPassiveStrategy(
    Construction construction, const HardwareOffer& offer, HardwareShtulpPassiveStrategy strategy);
Construction setHingeCoverFinish(Construction construction, const HardwareOffer& offer, const QString& code);

Construction setAntiBurglary(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setMicrovent(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setTiltFirst(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setHiddenHinges(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setMishandlingDevice(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setAdjustableTiltHinge(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setMacoFanlightFourCams(Construction construction, const HardwareOffer& offer, bool isOn);
Construction setMacoOption(Construction construction, const HardwareOffer& offer, const QString& code, bool isOn);

bool antiBurglaryAvailable(const HardwareSelection& selection, const OpeningLeaves& leaves);
bool hiddenHingesAvailable(const HardwareSelection& selection, const OpeningLeaves& leaves); // of Futuruss

// The sliding kit. The server has to offer it for just this layout; it can always be taken off.
bool isPatioAvailable(const Construction& construction, const QJsonObject& patioPreview);
Construction setPatioEnabled(
    Construction construction, const HardwareOffer& offer, const QJsonObject& patioPreview, bool isOn);
