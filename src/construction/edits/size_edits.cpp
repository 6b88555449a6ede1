#include "construction/edits/size_edits.h"

#include "construction/edits/divisions.h"
#include "construction/edits/mirror.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

SizeLimits limitsOf(OverallSizeKind kind)
{
    const bool isSide = kind == OverallSizeKind::leftHeight || kind == OverallSizeKind::rightHeight;
    return {isSide ? 250 : 300, 3000};
}

QString historyLabelOf(const Construction& construction, OverallSizeKind kind)
{
    if (kind == OverallSizeKind::leftHeight)
        return u"Изменение высоты слева"_s;
    if (kind == OverallSizeKind::rightHeight)
        return u"Изменение высоты справа"_s;
    if (construction.outerShape.kind == OuterShapeKind::circle)
        return u"Изменение диаметра"_s;
    return kind == OverallSizeKind::width ? u"Изменение ширины"_s : u"Изменение высоты"_s;
}

double sizeOf(const Construction& construction, OverallSizeKind kind)
{
    switch (kind) {
    case OverallSizeKind::width:
        return construction.width;
    case OverallSizeKind::height:
        return construction.height;
    case OverallSizeKind::leftHeight:
        return trapezoidLeftHeight(construction.outerShape, construction.height);
    case OverallSizeKind::rightHeight:
        return trapezoidRightHeight(construction.outerShape, construction.height);
    }
    return 0;
}

static void setSideHeight(Construction& trapezoid, OverallSizeKind side, double sizeMm)
{
    const bool isLeft = side == OverallSizeKind::leftHeight;
    const double left = isLeft ? sizeMm : sizeOf(trapezoid, OverallSizeKind::leftHeight);
    const double right = isLeft ? sizeOf(trapezoid, OverallSizeKind::rightHeight) : sizeMm;
    trapezoid.height = std::max(left, right);
    trapezoid.outerShape = trapezoidOuterShape(trapezoid.height, left, right);
}

Construction applyOverallSizeValue(Construction construction, OverallSizeKind kind, double sizeMm)
{
    const auto [least, most] = limitsOf(kind);
    if (!(sizeMm >= least && sizeMm <= most))
        return construction;
    if (kind == OverallSizeKind::leftHeight || kind == OverallSizeKind::rightHeight) {
        if (construction.outerShape.kind == OuterShapeKind::trapezoid)
            setSideHeight(construction, kind, sizeMm);
        return construction;
    }
    const bool isCircle = construction.outerShape.kind == OuterShapeKind::circle;
    if (isCircle || kind == OverallSizeKind::width)
        construction.width = sizeMm;
    if (isCircle || kind == OverallSizeKind::height)
        construction.height = sizeMm;
    if (isCircle)
        construction.outerShape = circleOuterShape(sizeMm);
    return construction;
}

Construction applySegmentSizeValue(Construction construction, const SizedDivisions& divisions, double sizeMm)
{
    for (const DivisionKey& division : divisions.divisions)
        construction = moveDivision(std::move(construction), division, divisions.placeFor(sizeMm));
    return construction;
}
