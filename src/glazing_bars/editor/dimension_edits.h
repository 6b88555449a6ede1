#pragma once

#include "glazing_bars/editor/bar_edits.h"
#include "glazing_bars/editor/measure_tool.h"

#include <functional>

// What happens to the dimensions that a member took, and what they do to the bars.

// How far a dimension can change the drawing.
enum class SprossMeasurementGeometryControl {
    readOnly, // both points lie on something that never moves
    moveSingleBar,
    chooseBarToMove
};
SprossMeasurementGeometryControl measurementGeometryControl(const GlazingBarMeasurement& measurement);
inline bool canEditMeasurementValue(const GlazingBarMeasurement& measurement)
{
    return measurementGeometryControl(measurement) != SprossMeasurementGeometryControl::readOnly;
}

const GlazingBarMeasurement* measurementWithId(const BarDocument& document, const QString& id); // or null

// A temporary one between two places, 40 mm beside them.
BarDocument withNewMeasurement(BarDocument document, SprossMeasurementOrientation orientation,
    const GlazingBarMeasurementAnchor& first, const GlazingBarMeasurementAnchor& second);
BarEdit replaceMeasurement(
    BarDocument document, const QString& id, const std::function<void(GlazingBarMeasurement&)>& change);
BarEdit deleteMeasurement(BarDocument document, const QString& id);
// At most a metre away, and never so close that the line covers what it measures.
double dimensionLineOffsetWithin(double offsetMm);

enum class MeasurementEnd { first, second };
bool canMoveEnd(const GlazingBarMeasurement& measurement, MeasurementEnd end); // it lies on a bar
// The bar on which that end lies now, or nothing.
std::optional<QString> barAtEnd(
    const BarScene& scene, const BarDocument& document, const GlazingBarMeasurement& measurement, MeasurementEnd end);
// Moves that bar so that the dimension gets the value, and the other end stays.
BarEdit setMeasurementValue(
    const BarScene& scene, BarDocument document, const QString& id, MeasurementEnd moving, double valueMm);
