#pragma once

#include <QJsonObject>

enum class DoorThresholdMode { frame, aluminum };

// What a door stands on: the bottom of its frame, or an aluminium profile in its place. Only the mode is stored.
struct DoorThreshold {
    DoorThresholdMode mode = DoorThresholdMode::frame;
    double thresholdHeightMm = 0; // visible height
    double sashOverlapMm = 0; // of the door leaf over the threshold

    static DoorThreshold aluminum() { return {DoorThresholdMode::aluminum, 20, 8}; }
    static DoorThreshold fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const DoorThreshold&) const = default;
};
