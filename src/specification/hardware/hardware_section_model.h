#pragma once

#include "construction/edits/hardware_option_rows.h"
#include "editing/sashes.h"
#include "specification/doors/door_hardware_model.h"
#include "ui/display/wordmark.h"

struct HardwareSystemChoice {
    QString code;
    QString name;
    std::optional<Brand> brand;
};
inline const QString withoutHardwareCode = QStringLiteral("__without_hardware__"); // a choice of its own

// The sliding kit of a large window.
struct PatioKit {
    bool isOffered = false;
    bool isSelected = false;
    bool isAvailable = false;
    QString message;
};

struct HardwareKitCardModel {
    QString systemTitle;
    std::optional<Brand> brand;
    QJsonObject preview; // empty: none yet
    QStringList sashLabels;
    bool isLoading = false;
    QString errorText;
    QString hingeCoverFinishLabel;

    bool operator==(const HardwareKitCardModel&) const = default;
};

// What the third step of the specification shows.
struct HardwareSectionModel {
    bool hasOpeningLeaf = false;
    bool isDoor = false;
    HardwareSelectionMode mode = HardwareSelectionMode::accado;
    QList<HardwareSystemChoice> systems; // "Без фурнитуры" is the last one
    QString shownSystem;
    bool areSystemsLoading = false;
    QString systemsError;
    PatioKit patio;
    QStringList blockers; // sashes for which there is no hardware
    HardwareOptionRows options;
    QList<HingeCoverFinish> coverFinishes; // to choose from; empty where there is no choice
    QString coverFinish;
    bool isKitShown = true; // who may only look reads of no refusal: he can't do anything about it
    HardwareKitCardModel kit;
    DoorHardwareModel door;
};
HardwareSectionModel hardwareSectionModel(const PositionFacts& facts);

PatioKit patioKitOf(const PositionFacts& facts);
// Of the finishes that the production allows, else of all that there are.
QString coverFinishLabel(const QString& code, const QList<HingeCoverFinish>& allowed);
// The maker's mark of a system. Nothing where its name already says it: the mark is the name in plain type.
std::optional<Brand> hardwareLogoSpec(const QString& systemCode, const QList<QJsonObject>& systems);
