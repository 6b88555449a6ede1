#pragma once

#include "construction/geometry/drawing_metrics.h"

#include <QList>
#include <QMap>
#include <QString>

#include <optional>

enum class ProfileSystemType { window, door };
enum class ProfileElementUsage { windowSash, doorSashInward, doorSashOutward };

// One profile of a system, as it was when it was chosen.
struct ProfileElementSnapshot {
    QString id;
    QString role = QStringLiteral("frame");
    QString name = QStringLiteral("Элемент профиля");
    QString article;
    std::optional<double> widthMm;
    std::optional<double> profileVisibleMm;
    std::optional<double> glazingBeadMm;
    std::optional<double> glassUnitThicknessMm;
    QList<int> glassUnitThicknessesMm; // that a glazing bead holds, ascending
    std::optional<double> overlapMm;
    std::optional<double> pricePerMeter;
    std::optional<double> pricePerMeterColored;
    QString notes;

    static ProfileElementSnapshot fromJson(const QJsonObject& json); // throws FormatError when a text is no text
    QJsonObject toJson() const;
    bool operator==(const ProfileElementSnapshot&) const = default;
};

// What was chosen for parts that the construction has lost: it is taken again when one comes back. Only a memory of the
// editor, so it is neither stored nor compared.
struct ProfilesSetAside {
    struct Profile {
        std::optional<ProfileElementSnapshot> element;
        std::optional<ProfileElementSnapshot> reinforcement; // in it
    };
    Profile windowSash;
    Profile doorSash;
    Profile stulp;
    Profile mullion;
    std::optional<bool> isDoorInward; // as it was wanted last, in whatever profile system; nothing: as its sash

    bool operator==(const ProfilesSetAside&) const { return true; }
};

// The chosen profile system with its chosen elements.
struct ProfileSnapshot {
    QString id;
    QString label = QStringLiteral("Профильная система");
    ProfileSystemType systemType = ProfileSystemType::window;
    QString frameArticle;
    QString sashArticle;
    QString stulpArticle;
    QString mullionArticle;
    QString profileStrikeGeometryCode;
    QJsonObject profileStrikeGeometry; // kept as stored
    std::optional<double> hardwareGrooveAxisMm;
    QString profileHardwareCouplingKey;
    std::optional<double> frameWidthMm;
    std::optional<double> sashWidthMm;
    std::optional<double> stulpWidthMm;
    std::optional<double> mullionWidthMm;
    std::optional<ProfileElementSnapshot> frameElement;
    std::optional<ProfileElementSnapshot> sashElement;
    std::optional<ProfileElementSnapshot> stulpElement;
    std::optional<ProfileElementSnapshot> mullionElement;
    std::optional<ProfileElementSnapshot> glazingBeadElement;
    QMap<int, ProfileElementSnapshot> glazingBeadElementsByThickness; // by the whole mm of the filling
    std::optional<ProfileElementSnapshot> frameReinforcementElement;
    std::optional<ProfileElementSnapshot> sashReinforcementElement;
    std::optional<ProfileElementSnapshot> mullionReinforcementElement;
    ProfileDrawingMetrics drawing;
    ProfilesSetAside setAside;

    static ProfileSnapshot fromJson(const QJsonObject& json); // throws FormatError when a value has the wrong kind
    QJsonObject toJson() const;
    bool operator==(const ProfileSnapshot&) const = default;
};

// What a profile is for stands in a tag in its notes, else in the words of its name and notes.
std::optional<ProfileElementUsage> profileElementUsage(const QString& role, const QString& name, const QString& notes);
bool isDoorSashElement(const ProfileElementSnapshot& element);
bool isOutwardDoorSashElement(const ProfileElementSnapshot& element);

QList<int> parseGlassThicknessList(const QJsonValue& value);
QString glassThicknessText(const QList<int>& thicknessesMm); // "24–26", "24, 32"
