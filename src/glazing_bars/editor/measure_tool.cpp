#include "glazing_bars/editor/measure_tool.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

using Anchor = GlazingBarMeasurementAnchor;
using AnchorKind = SprossMeasurementAnchorKind;
using AnchorEdge = SprossMeasurementAnchorEdge;

bool isOnBar(const Anchor& anchor)
{
    return anchor.kind == AnchorKind::decorativeBarAxis || anchor.kind == AnchorKind::decorativeBarEdge;
}

// Edges that stand upright serve dimensions across, and the other way round.
struct BoxEdge {
    AnchorEdge edge;
    QLineF line;
    QString label; // "Левый край "
    bool isUpright;
};

QList<BoxEdge> edgesOf(const MmBox& box)
{
    return {{AnchorEdge::left, {box.left, box.bottom, box.left, box.top}, u"Левый край "_s, true},
        {AnchorEdge::right, {box.right, box.bottom, box.right, box.top}, u"Правый край "_s, true},
        {AnchorEdge::top, {box.left, box.top, box.right, box.top}, u"Верхний край "_s, false},
        {AnchorEdge::bottom, {box.left, box.bottom, box.right, box.bottom}, u"Нижний край "_s, false}};
}

void addBoxEdges(
    QList<GlazingBarSnapCandidate>& places, const Anchor& anchor, const MmBox& box, const QString& whose, int priority)
{
    for (const BoxEdge& edge : edgesOf(box)) {
        places.append({anchor, edge.line, edge.isUpright, !edge.isUpright, edge.label + whose, priority});
        places.last().anchor.edge = edge.edge;
    }
}

void addFrame(QList<GlazingBarSnapCandidate>& places, const GlazingBarEditorModule& module, double targetHeight)
{
    const double top = targetHeight - module.cornerMm.y();
    const MmBox frame{
        module.cornerMm.x(), top - module.sizeMm.height(), module.cornerMm.x() + module.sizeMm.width(), top};
    const struct {
        AnchorEdge corner;
        QPointF place;
        QString label;
    } corners[] = {
        {AnchorEdge::topLeft, {frame.left, frame.top}, u"Верхний левый угол рамы"_s},
        {AnchorEdge::topRight, {frame.right, frame.top}, u"Верхний правый угол рамы"_s},
        {AnchorEdge::bottomLeft, {frame.left, frame.bottom}, u"Нижний левый угол рамы"_s},
        {AnchorEdge::bottomRight, {frame.right, frame.bottom}, u"Нижний правый угол рамы"_s},
    };
    for (const auto& [corner, place, label] : corners)
        places.append({{.kind = AnchorKind::outerFrameCorner, .itemId = module.itemId, .edge = corner},
            QLineF(place, place), true, true, label, 20});
    addBoxEdges(places, {.kind = AnchorKind::outerFrameEdge, .itemId = module.itemId}, frame, u"рамы"_s, 0);
}

void addBar(QList<GlazingBarSnapCandidate>& places, const GlazingBarPane& pane, const GlazingBarAxisRecord& axis,
    int ordinal, double barWidth)
{
    const bool isUpright = axis.orientation == SplitDirection::vertical;
    const double place = paneToConstructionOffset(pane, axis.orientation, axis.referenceEdge, axis.offsetMm);
    const QLineF line = isUpright ? QLineF(place, pane.light.bottom, place, pane.light.top)
                                  : QLineF(pane.light.left, place, pane.light.right, place);
    const Anchor anchor{.kind = AnchorKind::decorativeBarAxis,
        .itemId = pane.ref.itemId,
        .paneKey = pane.ref.paneKey,
        .axisId = axisValueKey(axis),
        .axisOrientation = isUpright ? u"vertical"_s : u"horizontal"_s,
        .axisReferenceEdge = codeOf(axis.referenceEdge),
        .axisOrdinal = ordinal,
        .expectedAxisOffsetMm = axis.offsetMm,
        .edge = AnchorEdge::axis};
    places.append({anchor, line, isUpright, !isUpright, u"Ось шпроса"_s, 8});
    const struct {
        AnchorEdge edge;
        QString label;
        int way;
    } faces[] = {
        {isUpright ? AnchorEdge::left : AnchorEdge::bottom,
            isUpright ? u"Левый край шпроса"_s : u"Нижний край шпроса"_s, -1},
        {isUpright ? AnchorEdge::right : AnchorEdge::top,
            isUpright ? u"Правый край шпроса"_s : u"Верхний край шпроса"_s, 1},
    };
    for (const auto& [edge, label, way] : faces) {
        const double shift = way * barWidth / 2;
        places.append(
            {anchor, line.translated(isUpright ? shift : 0, isUpright ? 0 : shift), isUpright, !isUpright, label, 7});
        places.last().anchor.kind = AnchorKind::decorativeBarEdge;
        places.last().anchor.edge = edge;
    }
}

GlazingBarMeasurementDrawing layoutMeasurementDrawing(
    const GlazingBarMeasurement& measurement, const MeasuredPoints& points, const GlazingBarCanvasLayout& layout)
{
    const QPointF first = layout.mmToCanvas(points.first), second = layout.mmToCanvas(points.second);
    const double offset = measurement.dimensionLineOffsetMm * layout.scale;
    const auto lineBeside = [offset](double a, double b) {
        return offset >= 0 ? std::min(a, b) - offset : std::max(a, b) - offset;
    };
    GlazingBarMeasurementDrawing drawing{.measurement = measurement,
        .label = formatWholeMm(measurementValueMm(points, measurement.orientation)) + u" мм"_s};
    QSizeF label(std::max(7.0 * double(drawing.label.size()) + 16, 48.0), 24);
    if (measurement.orientation == SprossMeasurementOrientation::horizontal) {
        const double y = lineBeside(first.y(), second.y());
        drawing.line = {first.x(), y, second.x(), y};
    } else {
        const double x = lineBeside(first.x(), second.x());
        drawing.line = {x, first.y(), x, second.y()};
        label.transpose();
    }
    drawing.firstExtension = {first, drawing.line.p1()};
    drawing.secondExtension = {second, drawing.line.p2()};
    drawing.labelRect = {drawing.line.center() - QPointF(label.width() / 2, label.height() / 2), label};
    return drawing;
}

} // namespace

QList<GlazingBarSnapCandidate> glazingBarSnapCandidates(const BarScene& scene, const BarDocument& document)
{
    const double width = std::max(scene.sizeMm.width(), 1.0), height = std::max(scene.sizeMm.height(), 1.0);
    QList<GlazingBarSnapCandidate> places;
    for (const GlazingBarEditorModule& module : scene.modules)
        addFrame(places, module, height);
    for (const GlazingBarPane& pane : scene.panes) {
        const auto anchor = [&](AnchorKind kind) {
            return Anchor{.kind = kind, .itemId = pane.ref.itemId, .paneKey = pane.ref.paneKey};
        };
        addBoxEdges(places, anchor(AnchorKind::paneEdge), pane.bounds, u"стеклопакета"_s, 1);
        addBoxEdges(places, anchor(AnchorKind::lightOpeningEdge), pane.light, u"светового проёма"_s, 2);
    }
    for (const GlazingBarPane& pane : scene.panes) {
        QList<GlazingBarAxisRecord> axes = document.axes.value(pane.ref);
        std::ranges::sort(axes, compareGlazingBarAxes);
        int uprightBars = 0, levelBars = 0;
        for (const GlazingBarAxisRecord& axis : std::as_const(axes))
            addBar(places, pane, axis, axis.orientation == SplitDirection::vertical ? uprightBars++ : levelBars++,
                scene.bar.widthMm);
    }
    const double bottom = -scene.guideOffsetMm, top = scene.guideHeightMm - scene.guideOffsetMm;
    places.append({{.kind = AnchorKind::bottomAlignmentGuide}, {0, bottom, width, bottom}, false, true,
        u"Нижняя зелёная линия"_s, 4});
    places.append(
        {{.kind = AnchorKind::topAlignmentGuide}, {0, top, width, top}, false, true, u"Верхняя жёлтая линия"_s, 4});
    return places;
}

GlazingBarMeasurementAnchor GlazingBarSnapHit::anchorWithFraction() const
{
    GlazingBarMeasurementAnchor anchor = candidate.anchor;
    anchor.fraction = fraction;
    return anchor;
}

GlazingBarSnapHit projectOnSnapCandidate(QPointF pointMm, const GlazingBarSnapCandidate& candidate)
{
    const QPointF nearest = nearestPointOn(candidate.placeMm, pointMm);
    const double length = candidate.placeMm.length();
    const double fraction = length > 0.001 ? QLineF(candidate.placeMm.p1(), nearest).length() / length : 0;
    return {candidate, nearest, std::min(fraction, 1.0)};
}

bool isOffered(const GlazingBarSnapCandidate& candidate, const GlazingBarSnapCandidate* first,
    const GlazingBarSnapSettings& settings)
{
    return snapAllowsKind(settings, candidate.anchor.kind)
        && (!first
            || (!sameAnchor(first->anchor, candidate.anchor)
                && ((first->isAcross && candidate.isAcross) || (first->isUpright && candidate.isUpright))));
}

std::optional<GlazingBarSnapHit> bestSnapHit(const GlazingBarSnapCandidate* first, QPointF pointMm, double reachMm,
    const GlazingBarSnapSettings& settings, const QList<GlazingBarSnapCandidate>& candidates)
{
    const auto isCorner = [](const GlazingBarSnapCandidate& candidate) {
        return candidate.anchor.kind == AnchorKind::outerFrameCorner;
    };
    const GlazingBarSnapCandidate* best = nullptr;
    double least = 0;
    for (const GlazingBarSnapCandidate& candidate : candidates) {
        const double distance = QLineF(pointMm, nearestPointOn(candidate.placeMm, pointMm)).length();
        if (!(distance <= reachMm) || !isOffered(candidate, first, settings))
            continue;
        const bool isBetter = !best
            || (isCorner(candidate) != isCorner(*best) ? isCorner(candidate)
                    : distance != least                ? distance < least
                                                       : candidate.priority > best->priority);
        if (isBetter) {
            best = &candidate;
            least = distance;
        }
    }
    return best ? std::optional(projectOnSnapCandidate(pointMm, *best)) : std::nullopt;
}

bool sameAnchor(const GlazingBarMeasurementAnchor& a, const GlazingBarMeasurementAnchor& b)
{
    if (a.kind != b.kind || a.itemId != b.itemId || a.paneKey != b.paneKey || a.edge != b.edge)
        return false;
    return !isOnBar(a)
        || (a.axisId == b.axisId && a.axisOrientation == b.axisOrientation
            && a.axisReferenceEdge == b.axisReferenceEdge);
}

const GlazingBarSnapCandidate* resolveAnchor(
    const GlazingBarMeasurementAnchor& anchor, const QList<GlazingBarSnapCandidate>& candidates)
{
    const GlazingBarSnapCandidate* nearest = nullptr;
    double least = INFINITY;
    for (const GlazingBarSnapCandidate& candidate : candidates) {
        const Anchor& other = candidate.anchor;
        if (sameAnchor(anchor, other))
            return &candidate;
        if (!isOnBar(anchor) || other.kind != anchor.kind || other.itemId != anchor.itemId
            || other.paneKey != anchor.paneKey || other.axisOrientation != anchor.axisOrientation
            || other.axisReferenceEdge != anchor.axisReferenceEdge || other.edge != anchor.edge)
            continue;
        const double distance = anchor.expectedAxisOffsetMm && other.expectedAxisOffsetMm
            ? std::abs(*anchor.expectedAxisOffsetMm - *other.expectedAxisOffsetMm)
            : INFINITY;
        const bool isSameOrdinal = other.axisOrdinal == anchor.axisOrdinal;
        if (!nearest || distance < least
            || (distance == least && isSameOrdinal && nearest->anchor.axisOrdinal != anchor.axisOrdinal)) {
            nearest = &candidate;
            least = distance;
        }
    }
    return nearest;
}

std::optional<MeasuredPoints> measuredPoints(
    const GlazingBarMeasurement& measurement, const QList<GlazingBarSnapCandidate>& candidates)
{
    const auto pointOf = [&](const Anchor& anchor) -> std::optional<QPointF> {
        const GlazingBarSnapCandidate* place = resolveAnchor(anchor, candidates);
        return place ? std::optional(place->placeMm.pointAt(std::clamp(anchor.fraction.value_or(0.5), 0.0, 1.0)))
                     : std::nullopt;
    };
    const auto first = pointOf(measurement.firstAnchor), second = pointOf(measurement.secondAnchor);
    return first && second ? std::optional(MeasuredPoints{*first, *second}) : std::nullopt;
}

double measurementValueMm(const MeasuredPoints& points, SprossMeasurementOrientation orientation)
{
    const QPointF between = points.second - points.first;
    return std::abs(orientation == SprossMeasurementOrientation::vertical ? between.y() : between.x());
}

QList<GlazingBarMeasurementDrawing> visibleMeasurementDrawings(const BarDocument& document, const BarView& view,
    const QList<GlazingBarSnapCandidate>& candidates, const GlazingBarCanvasLayout& layout)
{
    QList<GlazingBarMeasurementDrawing> drawings;
    for (const GlazingBarMeasurement& measurement : document.measurements)
        if (const auto points = view.shows(measurement) ? measuredPoints(measurement, candidates) : std::nullopt)
            drawings.append(layoutMeasurementDrawing(measurement, *points, layout));
    return drawings;
}

const GlazingBarMeasurementDrawing* measurementLabelAt(
    QPointF point, const QList<GlazingBarMeasurementDrawing>& drawings, double margin)
{
    for (qsizetype i = drawings.size() - 1; i >= 0; --i)
        if (drawings[i].labelRect.adjusted(-margin, -margin, margin, margin).contains(point))
            return &drawings[i];
    return nullptr;
}

GlazingBarSnapMark snapMarkOf(const GlazingBarSnapHit& hit, const GlazingBarCanvasLayout& layout)
{
    return {layout.mmToCanvas(hit.pointMm), layout.mmToCanvas(hit.candidate.placeMm), hit.candidate.label};
}
