#include "construction/geometry/outer_shape.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<OuterShapeKind> shapeKinds[] = {
    {OuterShapeKind::rect, "rect"_L1},
    {OuterShapeKind::trapezoid, "trapezoid"_L1},
    {OuterShapeKind::arch, "arch"_L1},
    {OuterShapeKind::triangle, "triangle"_L1},
    {OuterShapeKind::circle, "circle"_L1},
};
static_assert(isComplete(shapeKinds));

constexpr Code<ArchSubtype> subtypes[] = {
    {ArchSubtype::semicircularWithLegs, "semicircular_with_legs"_L1},
    {ArchSubtype::circularSegment, "circular_segment"_L1},
};
static_assert(isComplete(subtypes));

// A side's height, or from older clients the drop of its top corner as a share of the height.
double sideHeight(const OuterShape& shape, QStringView key, QStringView corner, double drop, double heightMm)
{
    if (const auto height = parseNumeric(shape.trapezoid.value(key)))
        return *height;
    const QJsonObject older = objectOf(shape.trapezoid, corner);
    return heightMm * clampUnit(1 - parseNumeric(older.value(u"yRatio")).value_or(drop));
}

} // namespace

QLatin1StringView nameOf(OuterShapeKind kind)
{
    return codeOf(shapeKinds, kind);
}

OuterShape OuterShape::fromJson(const QJsonObject& json)
{
    return {
        .schemaVersion = parseSchemaVersion(json.value(u"schemaVersion")),
        .kind = memberOf(shapeKinds, strictText(json.value(u"kind"))).value_or(OuterShapeKind::rect),
        .trapezoid = objectOf(json, u"trapezoid"),
        .arch = objectOf(json, u"arch"),
        .triangle = objectOf(json, u"triangle"),
        .circle = objectOf(json, u"circle"),
    };
}

QJsonObject OuterShape::toJson(double heightMm) const
{
    QJsonObject json{{u"kind"_s, nameOf(kind)}, {u"schemaVersion"_s, schemaVersion}};
    switch (kind) {
    case OuterShapeKind::trapezoid:
        json.insert(u"trapezoid",
            QJsonObject{{u"leftHeightMm"_s, trapezoidLeftHeight(*this, heightMm)},
                {u"rightHeightMm"_s, trapezoidRightHeight(*this, heightMm)}});
        break;
    case OuterShapeKind::triangle:
        json.insert(u"triangle", QJsonObject{{u"apexXRatio"_s, triangleApexRatio(*this)}});
        break;
    case OuterShapeKind::circle:
        json.insert(u"circle", QJsonObject{{u"diameterMm"_s, circleDiameterMm(*this, 0)}});
        break;
    case OuterShapeKind::rect:
    case OuterShapeKind::arch:
        for (const auto& [key, parameters] :
            {std::pair(u"trapezoid"_s, trapezoid), {u"arch"_s, arch}, {u"triangle"_s, triangle}, {u"circle"_s, circle}})
            if (!parameters.isEmpty())
                json.insert(key, parameters);
    }
    return json;
}

double trapezoidLeftHeight(const OuterShape& shape, double heightMm)
{
    return sideHeight(shape, u"leftHeightMm", u"topLeft", 0, heightMm);
}

double trapezoidRightHeight(const OuterShape& shape, double heightMm)
{
    return sideHeight(shape, u"rightHeightMm", u"topRight", 0.22, heightMm);
}

double trapezoidMaxHeight(const OuterShape& shape, double heightMm)
{
    return std::max(trapezoidLeftHeight(shape, heightMm), trapezoidRightHeight(shape, heightMm));
}

double triangleApexRatio(const OuterShape& shape)
{
    return roundRatio(parseNumeric(shape.triangle.value(u"apexXRatio")).value_or(0.5));
}

double archRiseRatio(const OuterShape& shape)
{
    return clampUnit(parseNumeric(shape.arch.value(u"riseRatio")).value_or(0.18));
}

std::optional<ArchSubtype> archSubtypeOf(const OuterShape& shape)
{
    return memberOf(subtypes, textOf(shape.arch, u"subtype"));
}

bool isArchWithLegs(const OuterShape& shape)
{
    return shape.kind == OuterShapeKind::arch && shape.schemaVersion == 2
        && archSubtypeOf(shape) == ArchSubtype::semicircularWithLegs;
}

bool isCircularSegmentArch(const OuterShape& shape)
{
    return shape.kind == OuterShapeKind::arch && shape.schemaVersion == 2
        && archSubtypeOf(shape) == ArchSubtype::circularSegment;
}

double archRiseMm(const OuterShape& shape, double widthMm, double heightMm)
{
    if (isArchWithLegs(shape))
        return std::max(widthMm / 2, 0.0);
    const double byRatio = heightMm * archRiseRatio(shape);
    return isCircularSegmentArch(shape) ? std::max(parseNumeric(shape.arch.value(u"riseMm")).value_or(byRatio), 0.0)
                                        : byRatio;
}

bool isPlainRectShape(const OuterShape& shape)
{
    return shape.kind == OuterShapeKind::rect && shape.trapezoid.isEmpty() && shape.arch.isEmpty()
        && shape.triangle.isEmpty() && shape.circle.isEmpty();
}

OuterShape circleOuterShape(double diameterMm)
{
    return {.kind = OuterShapeKind::circle, .circle = {{u"diameterMm"_s, std::max(diameterMm, 0.0)}}};
}

double circleDiameterMm(const OuterShape& shape, double fallbackMm)
{
    return std::max(parseNumeric(shape.circle.value(u"diameterMm")).value_or(fallbackMm), 0.0);
}

int parseSchemaVersion(const QJsonValue& value)
{
    if (value.isNull() || value.isUndefined() || value == ""_L1)
        return 1;
    // A version that cannot be understood is 0, so that nobody takes it for a known one.
    const auto isDigit = [](QChar character) { return character >= u'0' && character <= u'9'; };
    const QString digits = value.toString().trimmed();
    const double number = std::ranges::all_of(digits, isDigit) ? digits.toDouble() : 0;
    const double version = value.toDouble(number);
    return version > 0 && version == std::floor(version) ? wholeNumber(version) : 0;
}

double clampUnit(double ratio)
{
    return std::clamp(ratio, 0.0, 1.0);
}

double roundRatio(double ratio)
{
    return std::round(clampUnit(ratio) * 1e9) / 1e9;
}
