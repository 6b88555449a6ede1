#pragma once

#include <QJsonObject>
#include <QMap>
#include <QStringList>

#include <optional>

// What the statics settings of an order become when they are edited.
struct StaticsSettingsForm {
    bool isEnabled = false;
    QString regionSelection; // "auto", "manual_override", "unresolved": as the order had it
    bool wasManual = false; // when the dialog was opened
    bool isManual = false; // the wind region is chosen by hand, not found by the address
    QString windRegion;
    QString terrainCategory;
    QString heightText; // as typed

    bool isLocationOpen() const { return !isManual && !wasManual && regionSelection == QStringLiteral("unresolved"); }
    QJsonObject body() const;
};

StaticsSettingsForm initStaticsSettingsForm(const QJsonObject& settings);

QString formatInstallationHeight(const QJsonValue& value); // "2,5"
QString installationHeightError(const QString& text); // empty: a height

const QStringList& windRegions();
// Wind pressure in kPa by region, as far as the server tells it.
QMap<QString, double> windRegionOptions(const QJsonObject& settings);
QString windPressureText(std::optional<double> w0Kpa); // "0,30"

// Where the wind region comes from, and which it is.
struct WindResolutionView {
    enum class Tone { found, open, neutral, manual };
    QString summary;
    QString source;
    Tone tone = Tone::neutral;
};
WindResolutionView windResolutionOf(const StaticsSettingsForm& form, const QJsonObject& settings);
QString windSourceLine(const QJsonObject& settings); // "Источник: ..."; empty for none

// The address that the order shows, else the one that the settings were made for.
QString staticsAddress(const QString& orderAddress, const QJsonObject& settings);
