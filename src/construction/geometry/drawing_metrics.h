#pragma once

#include <QJsonObject>

// The sizes in mm with which a profile system is drawn.
struct ProfileDrawingMetrics {
    double frameVisibleMm = 65; // the frame's band, its glazing bead included
    double frameGlazingBeadMm = 20;
    double mullionHalfMm = 22.5; // half of the visible mullion
    double mullionGlazingBeadMm = 20;
    double glazingGapMm = 5; // between the edge of the glass and the profile
    double sashTotalMm = 70; // the sash's band
    double sashOverlapMullionMm = 8;
    double sashOverlapFrameMm = 28;

    // As a construction stores them. Throws FormatError when a size is no number.
    static ProfileDrawingMetrics fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const ProfileDrawingMetrics&) const = default;
};
