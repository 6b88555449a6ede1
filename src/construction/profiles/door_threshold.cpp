#include "construction/profiles/door_threshold.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

DoorThreshold DoorThreshold::fromJson(const QJsonObject& json)
{
    return textOf(json, u"mode") == "aluminum"_L1 ? aluminum() : DoorThreshold();
}

QJsonObject DoorThreshold::toJson() const
{
    return {{u"mode"_s, mode == DoorThresholdMode::aluminum ? "aluminum"_L1 : "frame"_L1}};
}
