#include "construction/geometry/glazing_bar_geometry.h"

#include "construction/geometry/area_keys.h"
#include "core/strict_json.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The axes of one pane count in the pane's own millimetres, from the left and the bottom (or top) of the frame bounds.
struct PaneScale {
    DecorativeBarPane pane;
    double widthMm = 0;
    double heightMm = 0;

    std::optional<DecorativeBarSegment> segment(const QJsonObject& axis) const
    {
        const std::optional<double> offset = parseNumericText(valueOf(axis, u"offsetMm", u"offset_mm"));
        const std::optional<SplitDirection> orientation = splitDirectionNamed(textOf(axis, u"orientation"));
        if (!offset || !orientation)
            return std::nullopt;

        const QRectF& bounds = pane.frameBounds;
        DecorativeBarSegment bar{.orientation = *orientation, .clip = pane.rect, .contour = pane.contour};
        if (orientation == SplitDirection::vertical) {
            const double x = bounds.left() + *offset * bounds.width() / widthMm;
            bar.start = {x, pane.rect.top()};
            bar.end = {x, pane.rect.bottom()};
        } else {
            const bool isFromTop = textOf(valueOf(axis, u"referenceEdge", u"reference_edge")) == "top"_L1;
            const double height = isFromTop ? heightMm - *offset : *offset;
            const double y = bounds.bottom() - height * bounds.height() / heightMm;
            bar.start = {pane.rect.left(), y};
            bar.end = {pane.rect.right(), y};
        }
        return std::isfinite(bar.start.x()) && std::isfinite(bar.start.y()) ? std::optional(bar) : std::nullopt;
    }
};

} // namespace

std::optional<QRectF> paneFrameBounds(const QJsonObject& pane, double scale)
{
    const QJsonObject bounds = valueOf(pane, u"frameBoundsMm", u"frame_bounds_mm").toObject();
    const auto x = parseNumericText(valueOf(bounds, u"xMm", u"x_mm"));
    const auto y = parseNumericText(valueOf(bounds, u"yMm", u"y_mm"));
    const auto width = parseNumericText(valueOf(bounds, u"widthMm", u"width_mm"));
    const auto height = parseNumericText(valueOf(bounds, u"heightMm", u"height_mm"));
    if (!x || !y || !width || !height || *width <= 0 || *height <= 0)
        return std::nullopt;
    return QRectF(*x * scale, *y * scale, *width * scale, *height * scale);
}

QMap<QString, DecorativeBarPane> decorativeBarRects(const QJsonObject& decorativeBars, const PaneLayout& layout)
{
    const QJsonObject panes = objectOf(decorativeBars, u"panes");
    if (panes.isEmpty())
        return {};
    const QHash<QString, PaneGlass> areas = paneGlassByKey(layout);
    QMap<QString, DecorativeBarPane> rects;
    for (auto pane = panes.begin(); pane != panes.end(); ++pane) {
        if (!pane->isObject())
            continue;
        const std::optional<QRectF> bounds = paneFrameBounds(pane->toObject(), layout.frame.scale);
        const auto area = areas.constFind(pane.key());
        if (area != areas.constEnd())
            rects.insert(pane.key(), {bounds.value_or(area->rect), area->visible, area->contour});
        else if (bounds)
            rects.insert(pane.key(), {*bounds, *bounds});
    }
    return rects;
}

QList<DecorativeBarSegment> decorativeBarAxes(const QJsonObject& decorativeBars, const PaneLayout& layout)
{
    const QJsonObject panes = objectOf(decorativeBars, u"panes");
    const QMap<QString, DecorativeBarPane> rects = decorativeBarRects(decorativeBars, layout);
    QList<DecorativeBarSegment> segments;
    for (auto rect = rects.begin(); rect != rects.end(); ++rect) {
        const QJsonObject pane = objectOf(panes, rect.key());
        const PaneScale scale{*rect, parseNumericText(pane.value("widthMm"_L1)).value_or(0),
            parseNumericText(pane.value("heightMm"_L1)).value_or(0)};
        if (scale.widthMm <= 0 || scale.heightMm <= 0)
            continue;
        int uprightBars = 0;
        int levelBars = 0;
        for (const QJsonValue& axis : listOf(pane, u"axes"))
            if (auto segment = scale.segment(axis.toObject())) {
                segment->paneKey = rect.key();
                segment->index = segment->orientation == SplitDirection::vertical ? uprightBars++ : levelBars++;
                segments.append(*segment);
            }
    }
    return segments;
}
