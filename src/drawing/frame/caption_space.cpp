/*
 * Keeps the rectangles that texts and obstacles occupy in a pane, and searches free places between
 * them. A caller reports obstacles, asks for a place and then claims it with `take` or `write`,
 * which don't check it again. A search sees only what was claimed before it, so the order of the
 * captions is their priority. The drawings are stored and run by `draw`, in the order in which
 * they were taken.
 */
#include "drawing/frame/caption_space.h"

#include "drawing/sashes/sash_side.h"

#include <QLineF>
#include <QPolygonF>

#include <algorithm>
#include <cmath>

bool CaptionRoom::contains(const QRectF& box) const
{
    if (!rect.contains(box))
        return false;
    // An empty outline means that the rectangle is the whole room.
    if (outline.isEmpty())
        return true;
    const QPolygonF polygon(outline);
    // Testing the corners is enough where the outline is convex: the rest of the box then lies
    // inside, too.
    return polygon.containsPoint(box.topLeft(), Qt::OddEvenFill)
        && polygon.containsPoint(box.topRight(), Qt::OddEvenFill)
        && polygon.containsPoint(box.bottomLeft(), Qt::OddEvenFill)
        && polygon.containsPoint(box.bottomRight(), Qt::OddEvenFill);
}

// From where to where a text may reach when it moves in this direction. A slanted or round glass ends before its
// bounds.
static std::pair<double, double> extentOf(const CaptionRoom& room, const QRectF& box, Qt::Orientation direction)
{
    const bool isLevel = direction == Qt::Horizontal;
    double from = isLevel ? room.rect.left() : room.rect.top();
    double to = isLevel ? room.rect.right() : room.rect.bottom();
    if (room.outline.isEmpty())
        return {from, to};
    constexpr double gap = 3;
    // Both edges of the box along the movement count, and the tighter one wins. Crossings at 10
    // and 90 for one edge and at 20 and 95 for the other leave 23 to 87.
    for (const double edge : {isLevel ? box.top() : box.left(), isLevel ? box.bottom() : box.right()}) {
        const auto [first, last] = crossings(room.outline, edge, direction);
        from = std::max(from, first.position + gap);
        to = std::min(to, last.position - gap);
    }
    return {from, to};
}

void CaptionSpace::take(const QRectF& text, Drawing drawing)
{
    texts_.append(text);
    drawings_.append(std::move(drawing));
}

void CaptionSpace::write(const QString& text, const QRectF& place, const TextStyle& style)
{
    // Captures copies, because the drawing runs after the arguments are gone.
    take(place, [=](const Canvas& canvas) {
        if (place.height() > place.width())
            canvas.upwardText(place.center(), text, style);
        else
            canvas.text(place.topLeft(), text, style);
    });
}

void CaptionSpace::draw(const Canvas& canvas) const
{
    for (const Drawing& drawing : drawings_)
        drawing(canvas);
}

bool CaptionSpace::isFree(const QRectF& box, const CaptionRoom& room) const
{
    // Texts that follow each other need more distance than lines of text.
    const bool isUpward = box.height() > box.width();
    // The larger distance lies along the reading direction, which the shape of the box tells.
    const double besides = isUpward ? 0.5 : 2.5;
    const double above = isUpward ? 2.5 : 0.5;
    const QRectF apart = box.adjusted(-besides, -above, besides, above);
    const auto isHit = [&](const QRectF& other) { return other.intersects(apart); };
    // For the room the box shrinks by half a unit, so that one flush with the edge isn't lost to
    // rounding. Against texts and obstacles it grows instead.
    return room.contains(box.adjusted(0.5, 0.5, -0.5, -0.5)) && std::none_of(texts_.begin(), texts_.end(), isHit)
        && std::none_of(obstacles_.begin(), obstacles_.end(), isHit);
}

std::optional<QRectF> CaptionSpace::nearestFree(
    const QRectF& box, const CaptionRoom& room, Qt::Orientation direction) const
{
    const bool isLevel = direction == Qt::Horizontal;
    const auto startOf = [isLevel](const QRectF& rect) { return isLevel ? rect.left() : rect.top(); };
    const auto endOf = [isLevel](const QRectF& rect) { return isLevel ? rect.right() : rect.bottom(); };
    const double length = endOf(box) - startOf(box);
    const auto [first, end] = extentOf(room, box, direction);
    const double last = end - length;
    // The text is longer than the room. Going on would also give `std::clamp` a lower bound above
    // its upper one.
    if (!(last >= first))
        return {};

    // More than the 2.5 that `isFree` asks for, so a place right beside a neighbour passes its
    // test.
    constexpr double gap = 3;
    const double wanted = startOf(box);
    QList<double> starts{wanted};
    // Besides the wanted start, only places right before or after a neighbour are worth trying. A
    // text of length 20 near one from 50 to 80 may start at 27 or 83.
    for (const QRectF& other : texts_ + obstacles_)
        starts << startOf(other) - length - gap << endOf(other) + gap;
    for (double& start : starts)
        start = std::clamp(start, first, last);
    // Sorted by distance, so the first free candidate is the nearest one.
    std::sort(starts.begin(), starts.end(),
        [wanted](double a, double b) { return std::abs(a - wanted) < std::abs(b - wanted); });
    for (double start : starts) {
        const double way = start - wanted;
        const QRectF moved = isLevel ? box.translated(way, 0) : box.translated(0, way);
        if (isFree(moved, room))
            return moved;
    }
    return {};
}

// Searches row by row, upwards and downwards from the wanted height, and lets the search along one
// direction find the best place in each row. Rows lie at least 4 units apart, so the result is the
// nearest only within this grid.
std::optional<QRectF> CaptionSpace::nearestFree(const QRectF& box, const CaptionRoom& room) const
{
    const double highest = room.rect.top();
    const double lowest = room.rect.bottom() - box.height();
    if (!(lowest >= highest))
        return {};
    const double step = std::max(4.0, room.rect.height() / 100);
    const double wanted = std::clamp(box.top(), highest, lowest);
    std::optional<QRectF> nearest;
    double shortest = room.rect.height() + room.rect.width();
    // The way to a row is part of the distance, so rows further off than the best place cannot
    // beat it.
    for (double way = 0; way < shortest && way <= lowest - highest; way += step) {
        for (const double y : {wanted - way, wanted + way}) {
            if (y < highest || y > lowest)
                continue;
            const auto place = nearestFree({{box.left(), y}, box.size()}, room, Qt::Horizontal);
            const double distance = place ? (place->topLeft() - box.topLeft()).manhattanLength() : shortest;
            if (distance < shortest) {
                nearest = place;
                shortest = distance;
            }
        }
    }
    return nearest;
}

// Where a line runs inside of a box, as shares of its length. Nothing when it passes by.
static std::optional<std::pair<double, double>> hiddenPart(const QLineF& line, const QRectF& box)
{
    double from = 0;
    double to = 1;
    const auto clip = [&](double start, double way, double low, double high) {
        // A line parallel to these edges has no crossing to divide by. It either lies between
        // them, which limits nothing, or misses the box, which the negative end records.
        if (way == 0) {
            if (start < low || start > high)
                to = -1;
            return;
        }
        // A line from 0 to 100 is inside of a box from 20 to 50 between the shares 0.2 and 0.5.
        // The list form of `std::minmax` returns values; the form with two arguments would leave
        // references to temporaries.
        const auto [enter, leave] = std::minmax({(low - start) / way, (high - start) / way});
        from = std::max(from, enter);
        to = std::min(to, leave);
    };
    clip(line.x1(), line.dx(), box.left(), box.right());
    clip(line.y1(), line.dy(), box.top(), box.bottom());
    return from < to ? std::optional(std::pair(from, to)) : std::nullopt;
}

QList<QLineF> CaptionSpace::visibleParts(const QLineF& line) const
{
    constexpr double margin = 2;
    QList<std::pair<double, double>> hidden;
    // Only texts interrupt a line; obstacles don't.
    for (const QRectF& box : texts_)
        if (const auto part = hiddenPart(line, box.adjusted(-margin, -margin, margin, margin)))
            hidden.append(*part);
    std::sort(hidden.begin(), hidden.end());

    constexpr double shortest = 6; // a smaller rest beside a text looks like a flaw
    QList<QLineF> parts;
    double start = 0;
    const auto addUntil = [&](double end) {
        if ((end - start) * line.length() >= std::min(shortest, line.length()))
            parts.append({line.pointAt(start), line.pointAt(end)});
    };
    for (const auto& [from, to] : hidden) {
        addUntil(from);
        // A text may end inside of the one before it; the maximum keeps the start from going back.
        start = std::max(start, to);
    }
    addUntil(1);
    return parts;
}
