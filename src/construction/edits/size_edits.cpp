/*
 * Turns a typed size into a changed construction, and reads the same sizes back for display. An
 * overall size is checked against the limits, written into a copy according to the outline, and
 * given back only if an arch with a lower sash still accepts it. A segment size is reached by
 * moving its divisions, measuring the result and, where that falls short or overshoots, moving
 * them once more. Constructions are passed by value, so the caller's own stays as it was until it
 * takes the answer.
 */
#include "construction/edits/size_edits.h"

#include "construction/edits/cut_geometry.h"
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

SizeLimits limitsFor(const Construction& construction, OverallSizeKind kind)
{
    SizeLimits limits = limitsOf(kind);
    if (kind == OverallSizeKind::height && construction.outerShape.kind == OuterShapeKind::trapezoid) {
        const double shorterMm = std::min(
            sizeOf(construction, OverallSizeKind::leftHeight), sizeOf(construction, OverallSizeKind::rightHeight));
        // The first whole number strictly above the shorter side: sides of 1200 and 1500 give a
        // least height of 1201, and so does a shorter side of 1200.5. The general minimum still
        // holds when the sides are lower than that.
        limits.least = std::max(limits.least, int(std::floor(shorterMm)) + 1);
    }
    return limits;
}

QString sizeLimitsText(const SizeLimits& limits)
{
    return u"От %1 до %2 мм"_s.arg(limits.least).arg(limits.most);
}

QString historyLabelOf(const Construction& construction, OverallSizeKind kind)
{
    if (kind == OverallSizeKind::leftHeight)
        return u"Изменение высоты слева"_s;
    if (kind == OverallSizeKind::rightHeight)
        return u"Изменение высоты справа"_s;
    // The sides are dealt with above, so for a circle both width and height end here: it has one
    // size only.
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

OuterShape trapezoidWithSideHeights(
    const OuterShape& shape, double heightMm, std::optional<double> leftMm, std::optional<double> rightMm)
{
    // A height that is not positive is replaced before the old sides are derived from it. Negative
    // sides become 0, and if both are 0 the height stands in for the taller one, so the shape
    // never gets a zero overall height.
    const double height = heightMm > 0 ? heightMm : 1;
    const double left = std::max(leftMm.value_or(trapezoidLeftHeight(shape, height)), 0.0);
    const double right = std::max(rightMm.value_or(trapezoidRightHeight(shape, height)), 0.0);
    const double taller = std::max(left, right);
    return trapezoidOuterShape(taller > 0 ? taller : height, left, right);
}

// The height of a trapezoid is that of its taller side.
static void resizeTrapezoid(Construction& trapezoid, OverallSizeKind kind, double sizeMm)
{
    // Sides of equal height count as left taller, so a new overall height then raises the left
    // one. With 1500 on the left and 1000 on the right, a height of 1800 gives 1800 and 1000.
    const bool isLeftTaller =
        sizeOf(trapezoid, OverallSizeKind::leftHeight) >= sizeOf(trapezoid, OverallSizeKind::rightHeight);
    const bool isLeft = kind == OverallSizeKind::leftHeight || (kind == OverallSizeKind::height && isLeftTaller);
    // The side that is not given is worked out from the old shape and the old height, so the
    // height may be replaced only after this.
    trapezoid.outerShape = trapezoidWithSideHeights(trapezoid.outerShape, trapezoid.height,
        isLeft ? std::optional(sizeMm) : std::nullopt, isLeft ? std::nullopt : std::optional(sizeMm));
    trapezoid.height = trapezoidMaxHeight(trapezoid.outerShape, trapezoid.height);
}

Construction applyOverallSizeValue(Construction construction, OverallSizeKind kind, double sizeMm)
{
    const auto [least, most] = limitsFor(construction, kind);
    const bool isSide = kind == OverallSizeKind::leftHeight || kind == OverallSizeKind::rightHeight;
    const OuterShapeKind outline = construction.outerShape.kind;
    // Written as a negated range so that NaN, which fails both comparisons, is refused as well. A
    // side height is refused for any outline but a trapezoid.
    if (!(sizeMm >= least && sizeMm <= most) || (isSide && outline != OuterShapeKind::trapezoid))
        return construction;
    // The edits go into a copy, because the last check may still refuse them and must then answer
    // the construction as it came.
    Construction resized = construction;
    if (outline == OuterShapeKind::circle) {
        resized.width = resized.height = sizeMm;
        resized.outerShape = circleOuterShape(sizeMm);
    } else if (kind == OverallSizeKind::width) {
        resized.width = sizeMm;
    } else if (outline == OuterShapeKind::trapezoid) {
        resizeTrapezoid(resized, kind, sizeMm);
    } else {
        resized.height = sizeMm;
    }
    return !archLowerSash(resized) || keepArchLegsDivision(resized) ? resized : construction;
}

std::optional<double> segmentSizeOf(const Construction& construction, const SizedDivisions& divisions)
{
    // Only the first division is measured, so the list must not be empty; the others are taken to
    // stand in the same line. If the division at the other end is not found, the stored end
    // position is used instead. With direction -1, a division at 400 and an end at 1000 give 600.
    const auto moved = placeOf(construction, divisions.divisions.first());
    const auto end = divisions.fixedEnd ? placeOf(construction, *divisions.fixedEnd) : std::nullopt;
    if (!moved)
        return std::nullopt;
    return divisions.direction * (moved->positionMm() - (end ? end->positionMm() : divisions.fixedEndMm));
}

Construction applySegmentSizeValue(
    Construction construction, const SizedDivisions& divisions, double sizeMm, const NonstandardProductionRules& rules)
{
    const auto moveTo = [&](double atMm) {
        for (const DivisionKey& division : divisions.divisions)
            construction = moveDivision(std::move(construction), division, atMm, rules);
    };
    // A division that is gone counts as having the wanted size already, here and below, so no
    // second move follows from it.
    const double before = segmentSizeOf(construction, divisions).value_or(sizeMm);
    moveTo(divisions.placeFor(sizeMm));
    // Where the line at the other end has moved along, the size has changed by a part of the way only: the whole way is
    // longer by as much.
    const double after = segmentSizeOf(construction, divisions).value_or(sizeMm);
    const double missing = sizeMm - before;
    // Example: from 400 to 600 the first move gives only 500, because the other end followed by
    // half. Missing are 200, gained 100, so the second target is 400 + 200 * 200 / 100 = 800, and
    // half of that way lands on 600. Without any gain there is no share to reckon with, and the
    // division would be by zero.
    if (std::abs(after - sizeMm) > 1e-6 && std::abs(after - before) > 1e-6)
        moveTo(divisions.placeFor(before + missing * missing / (after - before)));
    return construction;
}
