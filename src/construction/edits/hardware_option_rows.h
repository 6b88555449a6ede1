#pragma once

#include "construction/edits/hardware_edits.h"

// The options of a window's hardware as they are offered: what is on, what can be changed, and why not.

enum class HardwareOption {
    microvent,
    hiddenHinges,
    antiBurglary,
    tiltFirst,
    mishandlingDevice,
    adjustableTiltHinge,
    fanlightFourCams,
    macoOption, // the one that the row names
};

struct HardwareOptionRow {
    HardwareOption option = HardwareOption::microvent;
    QString title;
    QString explanation; // begins with the reason where the row cannot be changed
    bool isOn = false;
    bool isEnabled = true;
    QString macoCode = {};
};

// One of two values.
template <typename Value> struct HardwareOptionChoice {
    Value value;
    QString title;
    QString explanation;
    bool isChosen = false;
    bool isEnabled = true;
};

struct HardwareOptionRows {
    QList<HardwareOptionChoice<HardwareShtulpPassiveStrategy>> passiveSash; // of a shtulp pair; may be empty
    QList<HardwareOptionChoice<HardwareHandleMode>> handlePosition; // may be empty
    QList<HardwareOptionRow> security; // shown above a line
    QList<HardwareOptionRow> comfort; // and below it
    QStringList notes;

    bool isEmpty() const { return passiveSash.isEmpty() && handlePosition.isEmpty() && !hasRows(); }
    bool hasRows() const { return !security.isEmpty() || !comfort.isEmpty(); }
};

// `hardwarePreview` is the kit that the server would put together for the construction, as far as it is known.
HardwareOptionRows hardwareOptionRows(
    const Construction& construction, const HardwareOffer& offer, const QJsonObject& hardwarePreview = {});
Construction setHardwareOption(
    Construction construction, const HardwareOffer& offer, const HardwareOptionRow& row, bool isOn);

// The names of the options that the first selection has and the second one lacks.
QStringList optionsLeftOut(const HardwareSelection& before, const HardwareSelection& after);

QString noLongerOffered(const QString& name); // of a choice that only stored positions still have
QString withUnavailableReason(const QString& description, const QString& reason);
// MACO makes the drive of some fanlights with 3 or with 4 cams.
bool macoFanlightCamChoiceOffered(const QJsonObject& hardwarePreview);
