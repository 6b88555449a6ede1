#pragma once

#include "construction/geometry/glazing_bar_measurement.h"

#include <QJsonObject>

class QSettings;

// What a member wants to see in the editor of glazing bars, and what its measure tool snaps to.

struct GlazingBarMeasurementViewSettings {
    bool showPinnedMeasurements = true;
    bool showTemporaryMeasurements = true;

    static GlazingBarMeasurementViewSettings fromJson(const QJsonValue& value);
    QJsonObject toJson() const;
    bool operator==(const GlazingBarMeasurementViewSettings&) const = default;
};

struct GlazingBarSnapSettings {
    bool snapOuterFrame = true;
    bool snapLightOpeningEdges = true;
    bool snapPaneEdges = true;
    bool snapDecorativeBarEdges = false;
    bool snapDecorativeBarAxes = true;
    bool snapAlignmentGuides = true;

    static GlazingBarSnapSettings fromJson(const QJsonValue& value);
    QJsonObject toJson() const;
    bool operator==(const GlazingBarSnapSettings&) const = default;
};
bool snapAllowsKind(const GlazingBarSnapSettings& snap, SprossMeasurementAnchorKind kind);

// This part is kept, by user.
struct GlazingBarMeasurementSettings {
    GlazingBarMeasurementViewSettings view;
    GlazingBarSnapSettings snap;

    static GlazingBarMeasurementSettings fromJson(const QJsonValue& value); // whatever cannot be read is as usual
    QJsonObject toJson() const;
    bool operator==(const GlazingBarMeasurementSettings&) const = default;
};
QString measurementSettingsPreferenceKey(const QString& userId);
GlazingBarMeasurementSettings loadMeasurementSettings(const QSettings& preferences, const QString& userId);
void persistMeasurementSettings(
    QSettings& preferences, const QString& userId, const GlazingBarMeasurementSettings& settings);

struct BarView {
    bool showDimensionChains = true; // above and left of the target
    bool showCellDimensions = true; // inside the panes
    GlazingBarMeasurementSettings measuring = {};

    bool shows(const GlazingBarMeasurement& measurement) const
    {
        return measurement.pinned ? measuring.view.showPinnedMeasurements : measuring.view.showTemporaryMeasurements;
    }
    bool operator==(const BarView&) const = default;
};
