#pragma once

#include "construction/construction.h"
#include "construction/hardware/hardware_settings.h"
#include "construction/hardware/opening_leaves.h"

// Which hardware options go together, and which of them a construction can carry.

// Fields that are given replace those of a selection; an empty `hingeCoverFinish` clears the finish.
struct HardwareChanges {
    std::optional<QString> systemCode;
    std::optional<HardwareHandleMode> handleMode;
    std::optional<bool> antiBurglary;
    std::optional<bool> microvent;
    std::optional<bool> tiltFirst;
    std::optional<bool> hiddenHinges;
    std::optional<bool> mishandlingDevice;
    std::optional<bool> adjustableTiltHinge;
    std::optional<bool> macoFanlightDriveFourCams;
    std::optional<QStringList> macoOptions;
    std::optional<QString> hingeCoverFinish;
    std::optional<HardwareShtulpPassiveStrategy> shtulpPassiveStrategy;
    std::optional<QList<OverlaySelection>> overlaySelections;
};

// Every change of a selection goes through here: options that exclude each other are never left on together.
HardwareSelection copyHardwareSelection(const HardwareSelection& selection, const HardwareChanges& changes);

// What the production offers, and what the server said about the sashes.
struct HardwareOffer {
    HandleModeSettings handleModes;
    HingeCoverFinishSettings hingeCoverFinishes = hingeCoverFinishTable();
    QList<QJsonObject> systems; // the production's hardware systems, as loaded
    bool areDefaultsWanted = false; // a new construction starts with the production's own defaults
    QList<QJsonObject> sashes; // {"opening_type", "klg_mm"} of each sash; KLG is the width inside of its rebate
    // What is stored stays until somebody chooses, also when the production has stopped offering it; with another
    // system than the stored one somebody has.
    std::optional<HardwareHandleMode> storedHandleMode = {};
    QString storedHingeCoverFinish = {};
    QString storedSystemCode = {};
};

// The selection of the construction, or a default one, without the options that its system and leaves rule out.
HardwareSelection normalizeHardwareSelection(const Construction& construction, const HardwareOffer& offer);

// The same with the handle and the cover colour that the construction holds now, offered or not: for whatever shows the
// hardware or starts from it.
HardwareSelection shownHardwareSelection(const Construction& construction, HardwareOffer offer);

// What a construction without a selection gets.
HardwareSelection defaultHardwareSelection(const Construction& construction, const HardwareOffer& offer);
QString defaultHardwareSystemCode(const Construction& construction, const HardwareOffer& offer);
bool productionDefaultMicrovent(const Construction& construction, const HardwareOffer& offer);

// What the production's settings make of a selection.
HardwareSelection applyHandleModeSettings(const HandleModeSettings& settings, const HardwareSelection& selection);
HardwareSelection ensureHingeCoverFinish(
    const HingeCoverFinishSettings& settings, LaminationColor color, const HardwareSelection& selection);

// Which leaves the systems build their options for.
bool antiBurglaryLeafRule(const QString& systemCode, HardwareHandleMode mode, const OpeningLeaves& leaves);
bool takesMicrovent(const QString& systemCode, const OpeningLeaves& leaves);
bool hasTiltSashDescriptor(const QList<QJsonObject>& sashes);
// Futuruss builds some of its anti-burglary hardware with hidden hinges only.
bool needsHiddenHinges(
    const HardwareSelection& selection, const Construction& construction, const QList<QJsonObject>& sashes);

// Availability of the MACO options "multi_power" and "multi_power_microvent".
bool macoMultiPowerAllowed(const Construction& construction, const QList<QJsonObject>& sashes);
bool macoMultiPowerMicroventAllowed(const Construction& construction, const QList<QJsonObject>& sashes);

QJsonObject unwrapHardwareSystem(const QJsonObject& entry); // the system inside of a production's entry
QList<QJsonObject> applicableHardwareSystems(const QList<QJsonObject>& systems); // enabled ones for windows
// The entry of the chosen system, else the production's default one; empty when there is none.
QJsonObject productionHardwareSystem(const Construction& construction, const HardwareOffer& offer);
