/*
 * Turns the view and snap settings of the measure tool into JSON and back, and keeps them in
 * QSettings as one compact JSON text under a key made from the user id. Two tables tie the boolean
 * members to their JSON keys, and reading and writing loop over the same tables, so both
 * directions stay in step. Reading starts from the defaults of the structs and changes a switch
 * only where a usable boolean is found. A separate check asks the snap settings whether the
 * measure tool may catch a given kind of anchor.
 */
#include "glazing_bars/editor/bar_view.h"

#include "core/json.h"

#include <QJsonDocument>
#include <QSettings>

using namespace Qt::StringLiterals;

namespace {

// A pointer to the member lets one loop read and write any switch. The former key serves reading
// alone; writing uses `key`.
template <typename Settings> struct SettingsSwitch {
    bool Settings::*value;
    QLatin1StringView key, formerKey;
};

constexpr SettingsSwitch<GlazingBarMeasurementViewSettings> viewSwitches[] = {
    {&GlazingBarMeasurementViewSettings::showPinnedMeasurements, "show_pinned_measurements"_L1,
        "showPinnedMeasurements"_L1},
    {&GlazingBarMeasurementViewSettings::showTemporaryMeasurements, "show_temporary_measurements"_L1,
        "showTemporaryMeasurements"_L1},
};
constexpr SettingsSwitch<GlazingBarSnapSettings> snapSwitches[] = {
    {&GlazingBarSnapSettings::snapOuterFrame, "snap_outer_frame"_L1, "snapOuterFrame"_L1},
    {&GlazingBarSnapSettings::snapLightOpeningEdges, "snap_light_opening_edges"_L1, "snapLightOpeningEdges"_L1},
    {&GlazingBarSnapSettings::snapPaneEdges, "snap_pane_edges"_L1, "snapPaneEdges"_L1},
    {&GlazingBarSnapSettings::snapDecorativeBarEdges, "snap_decorative_bar_edges"_L1, "snapDecorativeBarEdges"_L1},
    {&GlazingBarSnapSettings::snapDecorativeBarAxes, "snap_decorative_bar_axes"_L1, "snapDecorativeBarAxes"_L1},
    {&GlazingBarSnapSettings::snapAlignmentGuides, "snap_alignment_guides"_L1, "snapAlignmentGuides"_L1},
};

// A value that is no object becomes an empty one, so the defaults stay. The same holds for one
// switch whose value is no boolean: snapDecorativeBarEdges would stay false, the others true.
template <typename Settings, std::size_t count>
Settings settingsFrom(const QJsonValue& value, const SettingsSwitch<Settings> (&switches)[count])
{
    const QJsonObject json = value.toObject();
    Settings settings;
    for (const auto& one : switches)
        settings.*one.value = firstOf(json, {one.key, one.formerKey}).toBool(settings.*one.value);
    return settings;
}

template <typename Settings, std::size_t count>
QJsonObject settingsJson(const Settings& settings, const SettingsSwitch<Settings> (&switches)[count])
{
    QJsonObject json;
    for (const auto& one : switches)
        json.insert(one.key, settings.*one.value);
    return json;
}

} // namespace

GlazingBarMeasurementViewSettings GlazingBarMeasurementViewSettings::fromJson(const QJsonValue& value)
{
    return settingsFrom(value, viewSwitches);
}

QJsonObject GlazingBarMeasurementViewSettings::toJson() const
{
    return settingsJson(*this, viewSwitches);
}

GlazingBarSnapSettings GlazingBarSnapSettings::fromJson(const QJsonValue& value)
{
    return settingsFrom(value, snapSwitches);
}

QJsonObject GlazingBarSnapSettings::toJson() const
{
    return settingsJson(*this, snapSwitches);
}

bool snapAllowsKind(const GlazingBarSnapSettings& snap, SprossMeasurementAnchorKind kind)
{
    using Kind = SprossMeasurementAnchorKind;
    // There is no default branch, so a compiler that warns about unhandled enumerators can point
    // here when a kind is added. Until it gets a case, such a kind does not snap.
    switch (kind) {
    case Kind::outerFrameEdge:
    case Kind::outerFrameCorner:
        return snap.snapOuterFrame;
    case Kind::lightOpeningEdge:
        return snap.snapLightOpeningEdges;
    case Kind::paneEdge:
        return snap.snapPaneEdges;
    case Kind::decorativeBarEdge:
        return snap.snapDecorativeBarEdges;
    case Kind::decorativeBarAxis:
        return snap.snapDecorativeBarAxes;
    case Kind::bottomAlignmentGuide:
    case Kind::topAlignmentGuide:
        return snap.snapAlignmentGuides;
    }
    return false;
}

GlazingBarMeasurementSettings GlazingBarMeasurementSettings::fromJson(const QJsonValue& value)
{
    const QJsonObject json = value.toObject();
    return {GlazingBarMeasurementViewSettings::fromJson(json.value("view"_L1)),
        GlazingBarSnapSettings::fromJson(json.value("snap"_L1))};
}

QJsonObject GlazingBarMeasurementSettings::toJson() const
{
    return {{u"view"_s, view.toJson()}, {u"snap"_s, snap.toJson()}};
}

QString measurementSettingsPreferenceKey(const QString& userId)
{
    // An id that is empty or just blanks shares the settings kept under "global". Changing the
    // prefix would leave settings already stored unread.
    const QString owner = userId.trimmed();
    return u"spross.user_measurement_settings.v1."_s + (owner.isEmpty() ? u"global"_s : owner);
}

GlazingBarMeasurementSettings loadMeasurementSettings(const QSettings& preferences, const QString& userId)
{
    // A missing entry gives an empty text, which parses to an empty object and so ends as the
    // defaults; broken JSON takes the same way.
    const QString text = preferences.value(measurementSettingsPreferenceKey(userId)).toString();
    return GlazingBarMeasurementSettings::fromJson(QJsonDocument::fromJson(text.toUtf8()).object());
}

void persistMeasurementSettings(
    QSettings& preferences, const QString& userId, const GlazingBarMeasurementSettings& settings)
{
    preferences.setValue(measurementSettingsPreferenceKey(userId),
        QString::fromUtf8(QJsonDocument(settings.toJson()).toJson(QJsonDocument::Compact)));
}
