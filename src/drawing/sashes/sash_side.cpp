#include "drawing/sashes/sash_side.h"

#include <QLineF>

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

double SashProfilePlace::breadth() const
{
    return QLineF(outer, inner).length() * std::cos(angle * std::numbers::pi / 180);
}

std::pair<Crossing, Crossing> crossings(const Contour& polygon, double at, Qt::Orientation line)
{
    const bool isLevel = line == Qt::Horizontal;
    const auto along = [isLevel](QPointF point) { return isLevel ? point.x() : point.y(); };
    const auto across = [isLevel](QPointF point) { return isLevel ? point.y() : point.x(); };
    if (polygon.isEmpty())
        return {};

    // A line beside the polygon takes the nearest of its ends.
    const auto [least, most] = std::minmax_element(
        polygon.begin(), polygon.end(), [&](QPointF a, QPointF b) { return across(a) < across(b); });
    const double position = std::clamp(at, across(*least), across(*most));

    Crossing first{std::numeric_limits<double>::infinity(), {}};
    Crossing last{-first.position, {}};
    QPointF from = polygon.last();
    for (QPointF to : polygon) {
        const QPointF way = to - from;
        const auto [low, high] = std::minmax({across(from), across(to)});
        if (position >= low && position <= high) {
            // An edge on the line itself counts with its start; its end is the start of the next one.
            const double share = low < high ? (position - across(from)) / across(way) : 0;
            const Crossing crossing{along(from) + share * along(way), way};
            // At a corner the edge that runs further across the line tells the direction.
            const auto isBetter = [&](const Crossing& best, double ahead) {
                return ahead > 1e-6 || (ahead > -1e-6 && std::abs(across(way)) > std::abs(across(best.way)));
            };
            if (isBetter(first, first.position - crossing.position))
                first = crossing;
            if (isBetter(last, crossing.position - last.position))
                last = crossing;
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
    const double edge = isLeft ? sash.outer.left() : sash.outer.right();
    SideExtent straight{whole.bottom, whole.top};
    for (QPointF point : sash.contour->outer) {
        if (std::abs(point.x() - edge) > 1e-6) // the next piece of an arch comes close to it
            continue;
        straight.top = std::min(straight.top, point.y());
        straight.bottom = std::max(straight.bottom, point.y());
    }
    return straight.height() > 0.2 * whole.height() ? straight : whole;
}

SashProfilePlace placeOnSide(const SashArea& sash, bool isLeft, double y)
{
    if (!sash.contour)
        return {{isLeft ? sash.outer.left() : sash.outer.right(), y},
            {isLeft ? sash.profile.left() : sash.profile.right(), y}};
    const auto edgeOf = [&](const Contour& contour) {
        const auto [left, right] = crossings(contour, y, Qt::Horizontal);
        return isLeft ? left : right;
    };
    const Crossing outer = edgeOf(sash.contour->outer);
    const double down = outer.way.y() < 0 ? -1 : 1;
    return {{outer.position, y}, {edgeOf(sash.contour->profile).position, y},
        std::atan2(-down * outer.way.x(), down * outer.way.y()) * 180 / std::numbers::pi};
}

SashProfilePlace placeOnTop(const SashArea& sash, double x)
{
    if (!sash.contour)
        return {{x, sash.outer.top()}, {x, sash.profile.top()}};
    const Crossing outer = crossings(sash.contour->outer, x, Qt::Vertical).first;
    const double right = outer.way.x() < 0 ? -1 : 1;
    return {{x, outer.position}, {x, crossings(sash.contour->profile, x, Qt::Vertical).first.position},
        std::atan2(right * outer.way.y(), right * outer.way.x()) * 180 / std::numbers::pi};
}
