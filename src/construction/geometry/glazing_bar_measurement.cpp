#include "construction/geometry/glazing_bar_measurement.h"

#include "core/codes.h"
#include "core/json.h"

#include <cmath>
#include <initializer_list>

using namespace Qt::StringLiterals;

namespace {

using Kind = SprossMeasurementAnchorKind;
using AnchorEdge = SprossMeasurementAnchorEdge;
using Orientation = SprossMeasurementOrientation;
using Scope = SprossMeasurementEditScope;

// The first word of a member is written, the others come from older clients.
constexpr Code<Kind> kinds[] = {
    {Kind::outerFrameEdge, "outer_frame_edge"_L1},
    {Kind::outerFrameEdge, "frame_edge"_L1},
    {Kind::outerFrameCorner, "outer_frame_corner"_L1},
    {Kind::outerFrameCorner, "frame_corner"_L1},
    {Kind::lightOpeningEdge, "light_opening_edge"_L1},
    {Kind::lightOpeningEdge, "glass_edge"_L1},
    {Kind::paneEdge, "pane_edge"_L1},
    {Kind::paneEdge, "igu_edge"_L1},
    {Kind::decorativeBarEdge, "decorative_bar_edge"_L1},
    {Kind::decorativeBarEdge, "spross_edge"_L1},
    {Kind::decorativeBarAxis, "decorative_bar_axis"_L1},
    {Kind::decorativeBarAxis, "spross_axis"_L1},
    {Kind::bottomAlignmentGuide, "bottom_alignment_guide"_L1},
    {Kind::bottomAlignmentGuide, "bottom_guide"_L1},
    {Kind::bottomAlignmentGuide, "green_guide"_L1},
    {Kind::topAlignmentGuide, "top_alignment_guide"_L1},
    {Kind::topAlignmentGuide, "top_guide"_L1},
    {Kind::topAlignmentGuide, "yellow_guide"_L1},
};
static_assert(isComplete(kinds));

constexpr Code<AnchorEdge> edges[] = {
    {AnchorEdge::left, "left"_L1},
    {AnchorEdge::right, "right"_L1},
    {AnchorEdge::top, "top"_L1},
    {AnchorEdge::bottom, "bottom"_L1},
    {AnchorEdge::topLeft, "top_left"_L1},
    {AnchorEdge::topLeft, "topLeft"_L1},
    {AnchorEdge::topRight, "top_right"_L1},
    {AnchorEdge::topRight, "topRight"_L1},
    {AnchorEdge::bottomLeft, "bottom_left"_L1},
    {AnchorEdge::bottomLeft, "bottomLeft"_L1},
    {AnchorEdge::bottomRight, "bottom_right"_L1},
    {AnchorEdge::bottomRight, "bottomRight"_L1},
    {AnchorEdge::axis, "axis"_L1},
};
static_assert(isComplete(edges));

constexpr Code<Orientation> orientations[] = {
    {Orientation::horizontal, "horizontal"_L1},
    {Orientation::vertical, "vertical"_L1},
};
static_assert(isComplete(orientations));

constexpr Code<Scope> scopes[] = {
    {Scope::wholeLinkedLine, "whole_linked_line"_L1},
    {Scope::wholeLinkedLine, "whole_line"_L1},
    {Scope::wholeLinkedLine, "wholeLine"_L1},
    {Scope::wholeLinkedLine, "all"_L1},
    {Scope::singlePane, "single_pane"_L1},
    {Scope::singlePane, "one_pane"_L1},
    {Scope::singlePane, "onePane"_L1},
    {Scope::singlePane, "pane"_L1},
};
static_assert(isComplete(scopes));

QString textAt(const QJsonObject& json, std::initializer_list<QLatin1StringView> keys)
{
    return textOf(firstOf(json, keys)).trimmed();
}

// Decimal points only, unlike sizes that people type.
std::optional<double> finiteNumber(const QJsonValue& value)
{
    bool isNumber = value.isDouble();
    const double number = isNumber ? value.toDouble() : value.toString().trimmed().toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

QJsonObject requiredObject(const QJsonValue& value, const char* what)
{
    if (!value.isObject())
        throw FormatError(QString::fromLatin1(what));
    return value.toObject();
}

bool isSide(std::optional<AnchorEdge> edge)
{
    return edge == AnchorEdge::left || edge == AnchorEdge::right || edge == AnchorEdge::top
        || edge == AnchorEdge::bottom;
}

bool isCorner(std::optional<AnchorEdge> edge)
{
    return edge && !isSide(edge) && edge != AnchorEdge::axis;
}

bool hasValidBar(const GlazingBarMeasurementAnchor& anchor)
{
    const int given = !anchor.axisOrientation.isEmpty() + !anchor.axisReferenceEdge.isEmpty()
        + anchor.axisOrdinal.has_value() + anchor.expectedAxisOffsetMm.has_value();
    const QString& side = anchor.axisReferenceEdge;
    return given == 0
        || (given == 4 && memberOf(orientations, anchor.axisOrientation)
            && (side == "left"_L1 || side == "bottom"_L1 || side == "top"_L1));
}

bool namesPlace(const GlazingBarMeasurementAnchor& anchor)
{
    const bool hasItem = !anchor.itemId.isEmpty();
    const bool hasPane = hasItem && !anchor.paneKey.isEmpty();
    const bool hasBar = hasPane && !anchor.axisId.isEmpty() && hasValidBar(anchor);
    switch (anchor.kind) {
    case Kind::outerFrameEdge:
        return hasItem && isSide(anchor.edge);
    case Kind::outerFrameCorner:
        return hasItem && isCorner(anchor.edge);
    case Kind::lightOpeningEdge:
    case Kind::paneEdge:
        return hasPane && isSide(anchor.edge);
    case Kind::decorativeBarEdge:
        return hasBar && isSide(anchor.edge);
    case Kind::decorativeBarAxis:
        return hasBar && anchor.edge.value_or(AnchorEdge::axis) == AnchorEdge::axis;
    case Kind::bottomAlignmentGuide:
    case Kind::topAlignmentGuide:
        return anchor.paneKey.isEmpty() && anchor.axisId.isEmpty() && !anchor.edge;
    }
    return false;
}

} // namespace

GlazingBarMeasurementAnchor GlazingBarMeasurementAnchor::fromJson(const QJsonValue& value)
{
    const QJsonObject json = requiredObject(value, "Measurement anchor must be an object");
    const auto kind = memberOf(kinds, textOf(json.value("kind"_L1)));
    if (!kind)
        throw FormatError(u"Unknown kind of a measurement anchor"_s);
    GlazingBarMeasurementAnchor anchor{
        .kind = *kind,
        .itemId = textAt(json, {"item_id"_L1, "itemId"_L1}),
        .paneKey = textAt(json, {"pane_key"_L1, "paneKey"_L1}),
        .axisId = textAt(json, {"axis_id"_L1, "axisId"_L1}),
        .axisOrientation = textAt(json, {"axis_orientation"_L1, "axisOrientation"_L1}),
        .axisReferenceEdge = textAt(json, {"axis_reference_edge"_L1, "axisReferenceEdge"_L1}),
        .expectedAxisOffsetMm = finiteNumber(firstOf(json, {"expected_axis_offset_mm"_L1, "expectedAxisOffsetMm"_L1})),
        .edge = memberOf(edges, textOf(json.value("edge"_L1))),
        .fraction = finiteNumber(json.value("fraction"_L1)),
    };
    const auto ordinal = parseInteger(firstOf(json, {"axis_ordinal"_L1, "axisOrdinal"_L1}));
    if (ordinal && *ordinal >= 0 && *ordinal <= INT_MAX)
        anchor.axisOrdinal = int(*ordinal);
    if (anchor.fraction && (*anchor.fraction < 0 || *anchor.fraction > 1))
        throw FormatError(u"A measurement anchor lies beyond its edge"_s);
    if (!namesPlace(anchor))
        throw FormatError(u"A measurement anchor names no place"_s);
    return anchor;
}

QJsonObject GlazingBarMeasurementAnchor::toJson() const
{
    QJsonObject json{{"kind"_L1, codeOf(kinds, kind)}};
    const std::pair<QLatin1StringView, const QString*> texts[] = {
        {"item_id"_L1, &itemId},
        {"pane_key"_L1, &paneKey},
        {"axis_id"_L1, &axisId},
        {"axis_orientation"_L1, &axisOrientation},
        {"axis_reference_edge"_L1, &axisReferenceEdge},
    };
    for (const auto& [key, text] : texts)
        if (!text->isEmpty())
            json.insert(key, *text);
    if (axisOrdinal)
        json.insert("axis_ordinal"_L1, *axisOrdinal);
    if (expectedAxisOffsetMm)
        json.insert("expected_axis_offset_mm"_L1, *expectedAxisOffsetMm);
    if (edge)
        json.insert("edge"_L1, codeOf(edges, *edge));
    if (fraction)
        json.insert("fraction"_L1, *fraction);
    return json;
}

GlazingBarMeasurement GlazingBarMeasurement::fromJson(const QJsonValue& value)
{
    const QJsonObject json = requiredObject(value, "Measurement must be an object");
    const QString id = textAt(json, {"id"_L1});
    const auto orientation = memberOf(orientations, textOf(json.value("orientation"_L1)));
    if (id.isEmpty() || !orientation)
        throw FormatError(u"A measurement needs an id and an orientation"_s);
    const QJsonValue offset =
        firstOf(json, {"dimension_line_offset_mm"_L1, "dimensionLineOffsetMm"_L1, "lineOffsetMm"_L1});
    const auto offsetMm = offset.isUndefined() ? 40 : finiteNumber(offset);
    if (!offsetMm)
        throw FormatError(u"The line offset of a measurement is no number"_s);
    return {
        .id = id,
        .orientation = *orientation,
        .firstAnchor = GlazingBarMeasurementAnchor::fromJson(
            firstOf(json, {"first_anchor"_L1, "firstAnchor"_L1, "startAnchor"_L1})),
        .secondAnchor = GlazingBarMeasurementAnchor::fromJson(
            firstOf(json, {"second_anchor"_L1, "secondAnchor"_L1, "endAnchor"_L1})),
        .pinned = isTrue(json, u"pinned") || isTrue(json, u"isPinned"),
        .dimensionLineOffsetMm = *offsetMm,
        .editScope =
            memberOf(scopes, textOf(firstOf(json, {"edit_scope"_L1, "editScope"_L1}))).value_or(Scope::wholeLinkedLine),
    };
}

QJsonObject GlazingBarMeasurement::toJson() const
{
    return {
        {"version"_L1, 1},
        {"id"_L1, id},
        {"orientation"_L1, codeOf(orientations, orientation)},
        {"first_anchor"_L1, firstAnchor.toJson()},
        {"second_anchor"_L1, secondAnchor.toJson()},
        {"pinned"_L1, pinned},
        {"dimension_line_offset_mm"_L1, dimensionLineOffsetMm},
        {"edit_scope"_L1, codeOf(scopes, editScope)},
    };
}

QList<GlazingBarMeasurement> parseMeasurementList(const QJsonValue& value)
{
    QList<GlazingBarMeasurement> measurements;
    for (const QJsonValue& entry : value.toArray()) {
        try {
            measurements.append(GlazingBarMeasurement::fromJson(entry));
        } catch (const FormatError&) {
            // One damaged dimension must not hide the others.
        }
    }
    return measurements;
}

QJsonArray pinnedMeasurementsToJson(const QList<GlazingBarMeasurement>& measurements)
{
    QJsonArray list;
    for (const GlazingBarMeasurement& measurement : measurements)
        if (measurement.pinned)
            list.append(measurement.toJson());
    return list;
}
