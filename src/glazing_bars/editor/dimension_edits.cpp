/*
 * Decides which ends of a dimension can move, edits the list of dimensions, and turns a wanted
 * value into a move of a bar. The edits take the document by value and return the changed copy, so
 * nothing happens to the caller's document until it applies the result. setMeasurementValue joins
 * the pieces: it finds the dimension, resolves its two points, asks barAtEnd for the bar and
 * leaves the move itself to moveBarAxis.
 */
#include "glazing_bars/editor/dimension_edits.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const GlazingBarMeasurementAnchor& anchorAt(const GlazingBarMeasurement& measurement, MeasurementEnd end)
{
    return end == MeasurementEnd::first ? measurement.firstAnchor : measurement.secondAnchor;
}

// An anchor of a bar kind with an empty id can't be looked up, so it counts as fixed like a frame.
bool namesBar(const GlazingBarMeasurementAnchor& anchor)
{
    const bool isOnBar = anchor.kind == SprossMeasurementAnchorKind::decorativeBarAxis
        || anchor.kind == SprossMeasurementAnchorKind::decorativeBarEdge;
    return isOnBar && !anchor.itemId.isEmpty() && !anchor.paneKey.isEmpty() && !anchor.axisId.isEmpty();
}

// A face of a bar lies half its width beside the axis.
double axisBesideFace(const GlazingBarMeasurementAnchor& anchor, double barWidth)
{
    using Edge = SprossMeasurementAnchorEdge;
    if (anchor.kind != SprossMeasurementAnchorKind::decorativeBarEdge)
        return 0;
    // Added to the place of the face, this gives the axis. With a bar 26 wide, a left face at 487
    // has its axis at 487 + 13 = 500, and a right face at 513 has it at 513 - 13 = 500.
    return (anchor.edge == Edge::left || anchor.edge == Edge::bottom ? 1 : -1) * barWidth / 2;
}

} // namespace

SprossMeasurementGeometryControl measurementGeometryControl(const GlazingBarMeasurement& measurement)
{
    const GlazingBarMeasurementAnchor &first = measurement.firstAnchor, &second = measurement.secondAnchor;
    if (!namesBar(first) && !namesBar(second))
        return SprossMeasurementGeometryControl::readOnly;
    if (!namesBar(first) || !namesBar(second))
        return SprossMeasurementGeometryControl::moveSingleBar;
    // Two points on the same bar, such as its two faces, travel together, so no move of that bar
    // could change the value.
    const bool isSameBar =
        first.itemId == second.itemId && first.paneKey == second.paneKey && first.axisId == second.axisId;
    return isSameBar ? SprossMeasurementGeometryControl::readOnly : SprossMeasurementGeometryControl::chooseBarToMove;
}

bool canMoveEnd(const GlazingBarMeasurement& measurement, MeasurementEnd end)
{
    return namesBar(anchorAt(measurement, end));
}

// The pointer leads into the document's own list, so it holds only until that list changes or the
// document goes away.
const GlazingBarMeasurement* measurementWithId(const BarDocument& document, const QString& id)
{
    const auto found = std::ranges::find(document.measurements, id, &GlazingBarMeasurement::id);
    return found == document.measurements.end() ? nullptr : &*found;
}

BarDocument withNewMeasurement(BarDocument document, SprossMeasurementOrientation orientation,
    const GlazingBarMeasurementAnchor& first, const GlazingBarMeasurementAnchor& second)
{
    const auto idOf = [](qsizetype number) { return u"measurement-"_s + QString::number(number); };
    // The count is just the first guess, since deletions leave gaps. After measurement-0 is
    // deleted from three, the count is 2, but measurement-2 is taken, so the new one gets
    // measurement-3.
    qsizetype number = document.measurements.size();
    while (measurementWithId(document, idOf(number)))
        ++number;
    document.measurements.append(
        {.id = idOf(number), .orientation = orientation, .firstAnchor = first, .secondAnchor = second});
    return document;
}

BarEdit replaceMeasurement(
    BarDocument document, const QString& id, const std::function<void(GlazingBarMeasurement&)>& change)
{
    // An unknown id leaves the document as it was and reports no error.
    const auto found = std::ranges::find(document.measurements, id, &GlazingBarMeasurement::id);
    if (found != document.measurements.end())
        change(*found);
    return {document};
}

BarEdit deleteMeasurement(BarDocument document, const QString& id)
{
    document.measurements.removeIf([&](const GlazingBarMeasurement& one) { return one.id == id; });
    return {document};
}

double dimensionLineOffsetWithin(double offsetMm)
{
    constexpr double most = 1000, least = 4;
    const double within = std::clamp(offsetMm, -most, most);
    // Zero counts as the positive side. So 1500 gives 1000, -2 gives -4, and 0 gives 4.
    return std::abs(within) >= least ? within : within < 0 ? -least : least;
}

std::optional<QString> barAtEnd(
    const BarScene& scene, const BarDocument& document, const GlazingBarMeasurement& measurement, MeasurementEnd end)
{
    const GlazingBarMeasurementAnchor& anchor = anchorAt(measurement, end);
    if (!namesBar(anchor))
        return std::nullopt;
    const auto places = glazingBarSnapCandidates(scene, document);
    // The anchor is resolved against the current places first, and its stored axis id serves only
    // when that fails. The result is the id of the bar, which is not the axisValueKey by which it
    // is found.
    const GlazingBarSnapCandidate* place = resolveAnchor(anchor, places);
    const QList<GlazingBarAxisRecord> bars = document.axes.value({anchor.itemId, anchor.paneKey});
    const auto bar = std::ranges::find(bars, place ? place->anchor.axisId : anchor.axisId, axisValueKey);
    return bar == bars.end() ? std::nullopt : std::optional(bar->id);
}

BarEdit setMeasurementValue(
    const BarScene& scene, BarDocument document, const QString& id, MeasurementEnd moving, double valueMm)
{
    const GlazingBarMeasurement* measurement = measurementWithId(document, id);
    // A missing dimension and one whose points no longer resolve both end up as empty points and
    // get the same message.
    const auto points =
        measurement ? measuredPoints(*measurement, glazingBarSnapCandidates(scene, document)) : std::nullopt;
    if (!points)
        return {document, u"Размер больше не связан с текущей геометрией. Удалите его и поставьте заново."_s};
    const auto bar = barAtEnd(scene, document, *measurement, moving);
    if (!bar)
        return {document, u"Связанный шпрос больше не найден."_s};
    const auto along = [&](QPointF point) {
        return measurement->orientation == SprossMeasurementOrientation::vertical ? point.y() : point.x();
    };
    const bool isFirst = moving == MeasurementEnd::first;
    const double fixedEnd = along(isFirst ? points->second : points->first);
    const double movingEnd = along(isFirst ? points->first : points->second);
    // With the fixed end at 200 and the moving one at 500, a value of 250 leads to 450. With the
    // ends swapped it leads to 500 - 250 = 250, so the bar doesn't jump across the fixed end.
    const double to = fixedEnd <= movingEnd ? fixedEnd + valueMm : fixedEnd - valueMm; // on its own side
    // The target so far is that of the measured point, which may be a face, while moveBarAxis gets
    // the place of the axis. The measurement still points into the document, so the document must
    // not be moved from here.
    return moveBarAxis(scene, document, *bar, to + axisBesideFace(anchorAt(*measurement, moving), scene.bar.widthMm),
        measurement->editScope);
}
