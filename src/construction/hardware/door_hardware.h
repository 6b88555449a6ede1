#pragma once

#include <QJsonObject>
#include <QList>
#include <QStringList>

#include <optional>

enum class DoorHingePlacementPattern { symmetric, upperPair };
// The place and symbol under which a component is drawn and listed.
enum class DoorHardwarePresentationSlot { handle, hinge, lock, cylinder, closer, custom };

// With `upperPair` the second hinge hangs `pairSpacingMm` below the top one instead of midway.
struct HingePlacement {
    DoorHingePlacementPattern pattern = DoorHingePlacementPattern::symmetric;
    std::optional<double> pairSpacingMm; // only with `upperPair`

    static HingePlacement fromJson(const QJsonValue& value);
    QJsonObject toJson() const;
    bool operator==(const HingePlacement&) const = default;
};

// A part of a door's hardware, chosen by hand from the company's catalog and copied into the construction.
struct DoorHardwareComponent {
    QString componentId;
    QString componentGroup;
    QString componentKind;
    QString name = QStringLiteral("Комплектующая двери");
    QString article;
    QString manufacturer;
    QString supplierName;
    double quantityPerDoor = 1;
    QString unit = QStringLiteral("шт");
    std::optional<double> backsetMm;
    QString notes;
    HingePlacement hingePlacement;

    static DoorHardwareComponent fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const DoorHardwareComponent&) const = default;
};

// Takes the stored block or, from older constructions, its bare list.
QList<DoorHardwareComponent> parseDoorHardwareComponents(const QJsonValue& value);
QJsonObject doorHardwareSelectionToJson(const QList<DoorHardwareComponent>& components);

DoorHardwarePresentationSlot doorHardwareSlot(QStringView group, QStringView kind);

// Of an entry of the catalog. It may have replaced older ones, whose ids it keeps.
QStringList doorComponentIds(const QJsonObject& entry);
bool isKnownDoorComponent(const QJsonObject& entry, const QString& id);
