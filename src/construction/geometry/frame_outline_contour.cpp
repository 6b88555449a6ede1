#include "construction/geometry/frame_outline_contour.h"

#include "construction/geometry/contour.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

int piecesOf(double angle, double radius, double tolerance)
{
    constexpr double least = 0.004; // for facades of a kilometre
    return std::max(int(std::ceil(angle / std::max(std::sqrt(8 * tolerance / radius), least))), 1);
}

Contour trapezoid(const OuterShape& shape, const QRectF& outer, double band)
{
    const double least = std::min(band, outer.height());
    const auto topOf = [&](double height) {
        return outer.bottom() - (height > least ? std::min(height, outer.height()) : least);
    };
    return {outer.bottomLeft(), {outer.left(), topOf(trapezoidLeftHeight(shape, outer.height()))},
        {outer.right(), topOf(trapezoidRightHeight(shape, outer.height()))}, outer.bottomRight()};
}

// Part of a circle on two legs.
Contour arch(const OuterShape& shape, const QRectF& outer, double tolerance)
{
    const double half = outer.width() / 2;
    const double wanted = archRiseMm(shape, outer.width(), outer.height());
    const double rise = wanted > 0 ? std::min({wanted, half, outer.height()}) : 0;
    Contour contour{outer.bottomLeft(), {outer.left(), outer.top() + rise}};
    if (rise > 0) {
        const double radius = (half * half + rise * rise) / (2 * rise);
        const double end = std::asin(std::min(half / radius, 1.0));
        const int pieces = piecesOf(end, radius, tolerance); // on each side of the top
        for (int i = 1 - pieces; i < pieces; ++i) {
            const double angle = end * i / pieces;
            contour.append(
                {outer.center().x() + radius * std::sin(angle), outer.top() + radius * (1 - std::cos(angle))});
        }
    }
    contour << QPointF(outer.right(), outer.top() + rise) << outer.bottomRight();
    return contour;
}

Contour ellipse(const QRectF& outer, double tolerance)
{
    const double radius = std::max({outer.width() / 2, outer.height() / 2, 1.0});
    const int pieces = 4 * piecesOf(std::numbers::pi / 2, radius, tolerance); // its outermost points are among them
    Contour contour;
    contour.reserve(pieces);
    for (int i = 0; i < pieces; ++i) {
        const double angle = 2 * std::numbers::pi * i / pieces;
        contour.append(
            outer.center() + QPointF(std::cos(angle) * outer.width() / 2, std::sin(angle) * outer.height() / 2));
    }
    return contour;
}

} // namespace

Contour outlineContour(const OuterShape& shape, const QRectF& outer, double band, double tolerance)
{
    switch (shape.kind) {
    case OuterShapeKind::rect:
        break;
    case OuterShapeKind::trapezoid:
        return trapezoid(shape, outer, band);
    case OuterShapeKind::triangle:
        return {outer.bottomLeft(), {outer.left() + outer.width() * triangleApexRatio(shape), outer.top()},
            outer.bottomRight()};
    case OuterShapeKind::arch:
        return tidied(arch(shape, outer, tolerance));
    case OuterShapeKind::circle:
        return ellipse(outer, tolerance);
    }
    return {outer.topLeft(), outer.topRight(), outer.bottomRight(), outer.bottomLeft()};
}
