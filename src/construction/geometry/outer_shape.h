#pragma once

#include <QJsonObject>
#include <QString>

#include <optional>

enum class OuterShapeKind { rect, trapezoid, arch, triangle, circle };
enum class ArchSubtype { semicircularWithLegs, circularSegment };

QLatin1StringView nameOf(OuterShapeKind kind); // "trapezoid"

// The outline of a construction. The parameters stay as stored, for they come from clients of every age: ask the
// functions below, which know the defaults and limits. An empty object is none.
struct OuterShape {
    int schemaVersion = 1; // 2 for the exact arches that have a subtype
    OuterShapeKind kind = OuterShapeKind::rect;
    QJsonObject trapezoid;
    QJsonObject arch;
    QJsonObject triangle;
    QJsonObject circle;

    static OuterShape fromJson(const QJsonObject& json); // throws FormatError when `kind` is no text
    QJsonObject toJson(double heightMm = 1400) const; // the height completes a trapezoid that stores ratios
    bool operator==(const OuterShape&) const = default;
};

// Heights of the sides in mm, for a construction of this height.
double trapezoidLeftHeight(const OuterShape& shape, double heightMm);
double trapezoidRightHeight(const OuterShape& shape, double heightMm);
double trapezoidMaxHeight(const OuterShape& shape, double heightMm); // the taller side

double triangleApexRatio(const OuterShape& shape); // 0..1 from the left
double archRiseRatio(const OuterShape& shape); // 0..1 of the frame's height
std::optional<ArchSubtype> archSubtypeOf(const OuterShape& shape);
bool isArchWithLegs(const OuterShape& shape); // of the exact scheme
bool isCircularSegmentArch(const OuterShape& shape); // of the exact scheme
double archRiseMm(const OuterShape& shape, double widthMm, double heightMm); // from the springing to the top
bool isPlainRectShape(const OuterShape& shape);

OuterShape circleOuterShape(double diameterMm);
double circleDiameterMm(const OuterShape& shape, double fallbackMm);

int parseSchemaVersion(const QJsonValue& value);
double clampUnit(double ratio); // 0..1
double roundRatio(double ratio); // 0..1 with 9 decimals
