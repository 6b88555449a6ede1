#pragma once

#include "construction/profiles/profile_snapshot.h"

#include <QStringList>

// In the order in which they are listed to people.
enum class ProfileSystemElementRole {
    frame,
    sash,
    stulp,
    mullion,
    glazingBead,
    reinforcement,
    component,
    additional // extenders and connectors
};

QLatin1StringView nameOf(ProfileSystemElementRole role);
ProfileSystemElementRole parseElementRole(QStringView name); // `frame` for an unknown one

// One element of a profile system, as the catalog of a production has it.
struct ProfileCatalogElement {
    QString id;
    QString systemId;
    ProfileSystemElementRole role = ProfileSystemElementRole::frame;
    QString name;
    QString article;
    std::optional<double> metalThicknessMm; // of a reinforcement
    std::optional<int> mountingDepthMm;
    std::optional<int> widthMm;
    std::optional<int> profileVisibleMm;
    std::optional<int> glazingBeadMm; // what the bead covers
    std::optional<int> glassUnitThicknessMm;
    QList<int> glassUnitThicknessesMm; // that a glazing bead holds, ascending
    std::optional<int> overlapMm; // of a stulp: the gap between the sashes
    std::optional<ProfileSystemElementRole> appliesToRole; // of a reinforcement
    QString additionalType;
    QStringList reinforcementElementIds; // that fit into it
    QString defaultReinforcementElementId;
    std::optional<double> pricePerMeter;
    std::optional<double> pricePerMeterColored;
    bool isActive = true;
    bool isEnabledForProduction = true;
    bool isDefault = false; // of its role
    int sortOrder = 100;
    QString drawingFileName;
    QString drawingRef; // where the server keeps its section
    QString drawingVersion;
    QString drawingDataUrl; // the section itself, when it came along
    QString notes; // also holds tags, such as what a sash is for

    bool operator==(const ProfileCatalogElement&) const = default;
};

// Throws FormatError when a text, list or flag is of another kind. Callers let it end the whole list: half a catalog
// would look like a whole one.
ProfileCatalogElement parseProfileCatalogElement(const QJsonObject& json);
