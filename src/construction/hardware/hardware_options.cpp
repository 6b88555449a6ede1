/*
 * Applies a set of changes to a hardware selection and returns a copy in which options that
 * exclude or require each other agree again. A change that is not set keeps the old value. The
 * steps depend on their order: the system is settled first, then hinges and MACO options, then the
 * ways of tilting, and the handle last, since it follows from them.
 */
#include "construction/hardware/hardware_rules.h"

using namespace Qt::StringLiterals;

HardwareSelection copyHardwareSelection(const HardwareSelection& selection, const HardwareChanges& changes)
{
    const QString multiPower = u"multi_power"_s;
    const QString multiPowerMicrovent = u"multi_power_microvent"_s;

    HardwareSelection copy = selection;
    copy.systemCode = changes.systemCode.value_or(selection.systemCode);
    const bool isMaco = isMacoSelection(copy);

    // MULTI POWER is MACO's package of hidden hinges: one brings the other.
    copy.hiddenHinges = changes.hiddenHinges.value_or(selection.hiddenHinges);
    copy.macoOptions = changes.macoOptions ? normalizeMacoOptions(*changes.macoOptions) : macoOptionsOf(selection);
    // True only when the hinges are switched off explicitly; an unset change does not equal false.
    if (changes.hiddenHinges == false) {
        copy.macoOptions.removeAll(multiPower);
        copy.macoOptions.removeAll(multiPowerMicrovent);
    } else if (isMaco && copy.hiddenHinges) {
        // While the hinges stay hidden, a new option list without "multi_power" gets it back.
        if (!copy.macoOptions.contains(multiPower))
            copy.macoOptions.append(multiPower);
    } else if (isMaco && changes.macoOptions) {
        // Reached with the hinges not hidden: a new list that contains "multi_power" hides them.
        copy.hiddenHinges = copy.macoOptions.contains(multiPower);
    }

    // A sash that tilts first has no microvent and no mishandling device: the one switched on last stays.
    copy.tiltFirst = changes.tiltFirst.value_or(selection.tiltFirst) && changes.microvent != true;
    copy.microvent = changes.microvent.value_or(selection.microvent) && changes.tiltFirst != true;
    copy.mishandlingDevice =
        changes.mishandlingDevice.value_or(selection.mishandlingDevice) && changes.tiltFirst != true;
    if (changes.mishandlingDevice == true)
        copy.tiltFirst = false;
    // The microvent package and the microvent flag go together: switching the flag off removes the
    // package, and a package that remains switches the flag on.
    if (copy.tiltFirst || changes.microvent == false)
        copy.macoOptions.removeAll(multiPowerMicrovent);
    else if (copy.macoOptions.contains(multiPowerMicrovent))
        copy.microvent = true;
    if (copy.tiltFirst)
        copy.microvent = copy.mishandlingDevice = false;

    // Outside this one system, tilting first forces the kyo handle, even over a handle mode in the
    // same changes.
    const bool needsKyo = copy.tiltFirst && copy.systemCode != "roto-nx-pvc-v1"_L1;
    copy.handleMode = needsKyo ? HardwareHandleMode::kyo : changes.handleMode.value_or(selection.handleMode);
    if (!isMaco)
        copy.macoOptions.clear();

    copy.antiBurglary = changes.antiBurglary.value_or(selection.antiBurglary);
    copy.adjustableTiltHinge = changes.adjustableTiltHinge.value_or(selection.adjustableTiltHinge);
    copy.macoFanlightDriveFourCams = changes.macoFanlightDriveFourCams.value_or(selection.macoFanlightDriveFourCams);
    copy.hingeCoverFinish = changes.hingeCoverFinish.value_or(selection.hingeCoverFinish);
    copy.shtulpPassiveStrategy = changes.shtulpPassiveStrategy.value_or(selection.shtulpPassiveStrategy);
    copy.overlaySelections = changes.overlaySelections.value_or(selection.overlaySelections);
    return copy;
}
