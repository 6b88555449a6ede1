/*
 * Turns the drawing sizes of a profile system into JSON and back. One table pairs JSON keys with
 * member pointers, and reading and writing both loop over it, so the two directions can't drift
 * apart.
 */
#include "construction/geometry/drawing_metrics.h"

#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

// A new size needs a row here too; without one it is neither stored nor read, and nothing reports
// that.
constexpr std::pair<QStringView, double ProfileDrawingMetrics::*> sizes[] = {
    {u"frameVisibleMm", &ProfileDrawingMetrics::frameVisibleMm},
    {u"frameGlazingBeadMm", &ProfileDrawingMetrics::frameGlazingBeadMm},
    {u"mullionHalfMm", &ProfileDrawingMetrics::mullionHalfMm},
    {u"mullionGlazingBeadMm", &ProfileDrawingMetrics::mullionGlazingBeadMm},
    {u"glazingGapMm", &ProfileDrawingMetrics::glazingGapMm},
    {u"sashTotalMm", &ProfileDrawingMetrics::sashTotalMm},
    {u"sashOverlapMullionMm", &ProfileDrawingMetrics::sashOverlapMullionMm},
    {u"sashOverlapFrameMm", &ProfileDrawingMetrics::sashOverlapFrameMm},
};

} // namespace

ProfileDrawingMetrics ProfileDrawingMetrics::fromJson(const QJsonObject& json)
{
    ProfileDrawingMetrics metrics;
    // Where strictNumber yields nothing, the default from the struct stays.
    for (const auto& [key, size] : sizes)
        metrics.*size = strictNumber(json.value(key)).value_or(metrics.*size);
    return metrics;
}

QJsonObject ProfileDrawingMetrics::toJson() const
{
    QJsonObject json;
    for (const auto& [key, size] : sizes)
        json.insert(key, this->*size);
    return json;
}
