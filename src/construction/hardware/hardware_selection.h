#pragma once

#include <QJsonObject>
#include <QList>
#include <QMap>
#include <QString>
#include <QStringList>

#include <optional>

enum class HardwareHandleMode { kyo, kys };
enum class HardwarePackageMode { standard, antiBurglary, microvent, tiltFirst };
enum class HardwareShtulpPassiveStrategy { drive, twoEspagnolette };
enum class HardwareOverlayType { patioSlide };

// Further hardware on one pane, such as a sliding kit. It was chosen for the layout that `geometryKey` describes.
struct OverlaySelection {
    HardwareOverlayType type = HardwareOverlayType::patioSlide;
    QString systemCode;
    QString targetPaneId;
    QString geometryKey;

    QJsonObject toJson() const;
    bool operator==(const OverlaySelection&) const = default;
};

// The window hardware that a construction asks for; the server checks it against the production's catalogs.
struct HardwareSelection {
    QString systemCode = QStringLiteral("accado-v1");
    HardwareHandleMode handleMode = HardwareHandleMode::kyo;
    bool antiBurglary = false;
    bool microvent = false;
    bool tiltFirst = false;
    bool hiddenHinges = false;
    bool mishandlingDevice = false;
    bool adjustableTiltHinge = false;
    bool macoFanlightDriveFourCams = true;
    QStringList macoOptions; // each once, in the order of choosing
    QString hingeCoverFinish;
    HardwareShtulpPassiveStrategy shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::drive;
    QList<OverlaySelection> overlaySelections;

    static HardwareSelection fromJson(const QJsonObject& json); // throws FormatError when a switch is no truth value
    QJsonObject toJson() const;
    bool operator==(const HardwareSelection&) const = default;
};

// What a member chose, while the construction cannot carry all of it: it is taken again when the edit that ruled it out
// is taken back. Only a memory of the editor, so it is neither stored nor compared.
struct HardwareSetAside {
    std::optional<HardwareSelection> chosen; // nothing: nobody has chosen yet, so the defaults hold
    std::optional<HardwareSelection> settled; // what became of it; any other selection is a new choice
    QMap<QString, HardwareHandleMode> handles; // by system: which one it has when it comes back

    bool operator==(const HardwareSetAside&) const { return true; }
};

bool isMacoSelection(const HardwareSelection& selection);
QStringList normalizeMacoOptions(const QStringList& options);
QStringList macoOptionsOf(const HardwareSelection& selection); // none for another system
QStringList sortedMacoOptions(const QStringList& options);
bool effectiveHiddenHinges(const HardwareSelection& selection); // chosen, or part of the MULTI POWER option
HardwarePackageMode packageModeOf(const HardwareSelection& selection);
QList<OverlaySelection> parseOverlaySelections(const QJsonValue& value);
