/*
 * Finds where the edges of a sash lie, so that things can be placed on its sides and top even if
 * it is not rectangular. Without a contour the answers come straight from the rectangles. With
 * one, placeOnSide and placeOnTop cut the outer and the profile contour with a line through
 * crossings, and get the slope from two more cuts close by.
 */
#include "drawing/sash_side.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

// Gives the smallest and the largest coordinate at which a level or upright line meets the
// polygon; crossings between these two are not reported. An empty polygon gives two zeros.
std::pair<double, double> crossings(const Contour& polygon, double position, Qt::Orientation line)
{
    const bool isLevel = line == Qt::Horizontal;
    const auto along = [isLevel](QPointF point) { return isLevel ? point.x() : point.y(); };
    const auto across = [isLevel](QPointF point) { return isLevel ? point.y() : point.x(); };
    if (polygon.isEmpty())
        return {};

    // A line beside the polygon takes the nearest of its ends.
    const auto [least, most] = std::minmax_element(
        polygon.begin(), polygon.end(), [&](QPointF a, QPointF b) { return across(a) < across(b); });
    // After the clamp the line touches at least one edge of the closed polygon, so the infinite
    // start values below do not reach the caller.
    const double at = std::clamp(position, across(*least), across(*most));

    double first = std::numeric_limits<double>::infinity();
    double last = -first;
    const auto add = [&](double crossing) {
        first = std::min(first, crossing);
        last = std::max(last, crossing);
    };
    QPointF from = polygon.last();
    for (QPointF to : polygon) {
        // The braces matter: this overload returns values, while the one with two arguments would
        // return references to temporaries. Both limits count as hits, so a corner may be added
        // twice, which does not change a minimum or maximum.
        const auto [low, high] = std::minmax({across(from), across(to)});
        if (at >= low && at <= high) {
            if (low < high)
                add(along(from) + (at - across(from)) / (across(to) - across(from)) * (along(to) - along(from)));
            else
                add(along(from)); // the edge lies on the line; its other end is the next point's
        }
        from = to;
    }
    return {first, last};
}

SideExtent sideExtent(const SashArea& sash, bool isLeft)
{
    const SideExtent whole{sash.outer.top(), sash.outer.bottom()};
    if (!sash.contour)
        return whole;
    constexpr double straightWithin = 0.75; // drawing units
    const double edge = isLeft ? sash.outer.left() : sash.outer.right();
    // Starts inverted, so that the first point found near the edge sets both ends.
    SideExtent straight{whole.bottom, whole.top};
    for (QPointF point : sash.contour->outer) {
        if (std::abs(point.x() - edge) > straightWithin)
            continue;
        straight.top = std::min(straight.top, point.y());
        straight.bottom = std::max(straight.bottom, point.y());
    }
    // A short straight part is not used: on a side 1000 high, one of 200 or less gives the whole
    // side.
    return straight.height() > 0.2 * whole.height() ? straight : whole;
}

ProfilePlace placeOnSide(const SashArea& sash, bool isLeft, double y)
{
    if (!sash.contour)
        return {{isLeft ? sash.outer.left() : sash.outer.right(), y},
            {isLeft ? sash.profile.left() : sash.profile.right(), y}};
    const auto edgeAt = [isLeft](const Contour& contour, double height) {
        const auto [left, right] = crossings(contour, height, Qt::Horizontal);
        return isLeft ? left : right;
    };
    const double reach = 0.02 * sash.outer.height();
    // The edge is cut a little above and below y. With a height of 1000 the cuts are 40 apart; if
    // the upper one lies 10 further right, the angle is atan2(10, 40), about 14 degrees. An edge
    // that leans left upwards gives a negative angle.
    const double lean = edgeAt(sash.contour->outer, y - reach) - edgeAt(sash.contour->outer, y + reach);
    return {{edgeAt(sash.contour->outer, y), y}, {edgeAt(sash.contour->profile, y), y},
        std::atan2(lean, 2 * reach) * 180 / std::numbers::pi};
}

ProfilePlace placeOnTop(const SashArea& sash, double x)
{
    if (!sash.contour)
        return {{x, sash.outer.top()}, {x, sash.profile.top()}};
    // The first crossing of an upright line is the topmost one, as y grows downwards.
    const auto edgeAt = [](const Contour& contour, double x) { return crossings(contour, x, Qt::Vertical).first; };
    const double reach = 0.02 * sash.outer.width();
    // Positive where the top falls to the right, which gives a positive angle.
    const double drop = edgeAt(sash.contour->outer, x + reach) - edgeAt(sash.contour->outer, x - reach);
    return {{x, edgeAt(sash.contour->outer, x)}, {x, edgeAt(sash.contour->profile, x)},
        std::atan2(drop, 2 * reach) * 180 / std::numbers::pi};
}
