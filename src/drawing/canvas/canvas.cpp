#include "drawing/canvas/canvas.h"

#include "drawing/canvas/measured_text.h"
#include "drawing/canvas/polygon_strips.h"

#include <QPainterPath>

#include <cmath>
#include <optional>

namespace {

// One direction of the grid of device pixels.
struct Axis {
    double scale = 1; // device pixels per unit
    double offset = 0;

    double toDevice(double position) const { return position * scale + offset; }
    double toUnits(double device) const { return (device - offset) / scale; }
    double nearest(double position) const { return toUnits(std::round(toDevice(position))); }

    double pixelsOf(double width) const { return std::max(std::round(width * std::abs(scale)), 1.0); }

    double toWholePixels(double width) const { return pixelsOf(width) / std::abs(scale); }

    // Scale and shift that put both ends on whole pixels, or on the middle of the pixels of such a stroke.
    std::pair<double, double> fitting(double start, double end, double width) const
    {
        const double middle = width > 0 && std::fmod(pixelsOf(width), 2) == 1 ? 0.5 : 0;
        const double newStart = toUnits(std::round(toDevice(start)) + middle);
        const double newEnd = toUnits(std::round(toDevice(end)) + middle);
        const double factor = end - start > 1e-6 ? (newEnd - newStart) / (end - start) : 1;
        return {factor, newStart - factor * start};
    }

    // A stroke stands in the same place to every edge that it follows, so bands keep their width.
    void stroke(double position, double width, double& from, double& to) const
    {
        const double pixels = pixelsOf(width);
        const double start = std::round(toDevice(position)) - std::floor(pixels / 2);
        from = toUnits(start);
        to = toUnits(start + pixels);
    }
};

struct Grid {
    Axis x;
    Axis y;

    QRectF snapped(const QRectF& rect) const
    {
        return {QPointF(x.nearest(rect.left()), y.nearest(rect.top())),
            QPointF(x.nearest(rect.right()), y.nearest(rect.bottom()))};
    }

    // Moves a shape by less than a pixel, so that its outermost edges are sharp when stroked with this width.
    QTransform fitting(const QRectF& bounds, double width) const
    {
        const auto [scaleX, shiftX] = x.fitting(bounds.left(), bounds.right(), width);
        const auto [scaleY, shiftY] = y.fitting(bounds.top(), bounds.bottom(), width);
        return {scaleX, 0, 0, scaleY, shiftX, shiftY};
    }
};

// Nothing when the drawing is turned: it has no pixels of its own to keep to.
std::optional<Grid> gridOf(const QPainter& painter)
{
    const QTransform& transform = painter.deviceTransform();
    if (transform.type() > QTransform::TxScale)
        return {};
    return Grid{{transform.m11(), transform.dx()}, {transform.m22(), transform.dy()}};
}

// Several times faster than the smoothed form, and exact for whole pixels.
void fillWholePixels(QPainter& painter, const QRectF& rect, const QColor& color)
{
    painter.setRenderHint(QPainter::Antialiasing, false);
    // Qt hands translucent fills of many rows to other threads. For a thin line that takes up to a hundred times longer
    // than the line itself, so it is filled in pieces.
    const double piece = 64 / std::abs(painter.deviceTransform().m22());
    const double pieces = rect.height() / piece; // beyond any picture: a broken construction
    if (color.alpha() == 255 || rect.width() > piece / 4 || !(pieces > 1 && pieces < 200)) {
        painter.fillRect(rect, color);
    } else {
        for (double top = rect.top(); top < rect.bottom(); top += piece)
            painter.fillRect(
                QRectF(QPointF(rect.left(), top), QPointF(rect.right(), std::min(top + piece, rect.bottom()))), color);
    }
    painter.setRenderHint(QPainter::Antialiasing, true);
}

QPolygonF flattenedPath(const QPainterPath& path, const QPainter& painter)
{
    const double scale = std::max(std::abs(painter.deviceTransform().m11()), 1.0);
    return QTransform::fromScale(1 / scale, 1 / scale).map(path.toFillPolygon(QTransform::fromScale(scale, scale)));
}

QPen penOf(const QColor& color, double width, Qt::PenCapStyle cap = Qt::FlatCap)
{
    return QPen(color, width, Qt::SolidLine, cap, Qt::MiterJoin);
}

const MeasuredText& measured(const QString& text, const TextStyle& style)
{
    return measuredText(text, std::max(int(std::round(style.size)), 1), style.weight);
}

} // namespace

Canvas::Canvas(QPainter& painter, double strokeFactor) : painter_(painter), strokeFactor_(strokeFactor)
{
    painter.setRenderHint(QPainter::Antialiasing);
}

Canvas::Stroke Canvas::stroke(const QColor& color, double width) const
{
    if (strokeFactor_ == 1)
        return {width, color};
    const double pixels = width * strokeFactor_ * std::abs(painter_.deviceTransform().m11());
    QColor paled = color;
    paled.setAlphaF(color.alphaF() * float(std::min(pixels, 1.0)));
    return {width * strokeFactor_, paled};
}

void Canvas::fill(const QRectF& rect, const QColor& color) const
{
    if (const auto grid = gridOf(painter_))
        fillWholePixels(painter_, grid->snapped(rect), color);
    else
        painter_.fillRect(rect, color);
}

void Canvas::fill(const QPolygonF& polygon, const QColor& color) const
{
    const auto grid = gridOf(painter_);
    painter_.setPen(Qt::NoPen);
    painter_.setBrush(color);
    if (grid)
        fillInStrips(painter_, {grid->fitting(polygon.boundingRect(), 0).map(polygon)});
    else
        painter_.drawPolygon(polygon);
}

void Canvas::fill(const QPainterPath& path, const QColor& color) const
{
    fill(flattenedPath(path, painter_), color);
}

void Canvas::fillRing(const QRectF& outer, const QRectF& inner, const QColor& color) const
{
    if (!(outer.width() >= 0 && outer.height() >= 0))
        return;
    const double left = std::clamp(inner.left(), outer.left(), outer.right());
    const double right = std::clamp(inner.right(), left, outer.right());
    const double top = std::clamp(inner.top(), outer.top(), outer.bottom());
    const double bottom = std::clamp(inner.bottom(), top, outer.bottom());
    fill(QRectF(outer.topLeft(), QPointF(outer.right(), top)), color);
    fill(QRectF(QPointF(outer.left(), bottom), outer.bottomRight()), color);
    fill(QRectF(QPointF(outer.left(), top), QPointF(left, bottom)), color);
    fill(QRectF(QPointF(right, top), QPointF(outer.right(), bottom)), color);
}

void Canvas::line(const QLineF& line, const QColor& wantedColor, double wantedWidth, Qt::PenCapStyle cap) const
{
    const auto [width, color] = stroke(wantedColor, wantedWidth);
    const auto grid = gridOf(painter_);
    const bool isLevel = line.y1() == line.y2();
    if (!grid || (!isLevel && line.x1() != line.x2())) {
        painter_.setPen(penOf(color, width, cap));
        painter_.drawLine(line);
        return;
    }
    const double reach = cap == Qt::FlatCap ? 0 : width / 2;
    QPointF from(std::min(line.x1(), line.x2()), std::min(line.y1(), line.y2()));
    QPointF to(std::max(line.x1(), line.x2()), std::max(line.y1(), line.y2()));
    if (isLevel) {
        grid->y.stroke(line.y1(), width, from.ry(), to.ry());
        from.rx() = grid->x.nearest(from.x() - reach);
        to.rx() = grid->x.nearest(to.x() + reach);
    } else {
        grid->x.stroke(line.x1(), width, from.rx(), to.rx());
        from.ry() = grid->y.nearest(from.y() - reach);
        to.ry() = grid->y.nearest(to.y() + reach);
    }
    fillWholePixels(painter_, QRectF(from, to), color);
}

void Canvas::lines(const QList<QLineF>& lines, const QColor& color, double width) const
{
    for (const QLineF& one : lines)
        line(one, color, width);
}

void Canvas::outline(const QRectF& rect, const QColor& wantedColor, double wantedWidth) const
{
    const auto [width, color] = stroke(wantedColor, wantedWidth);
    const auto grid = gridOf(painter_);
    if (!grid) {
        painter_.setPen(penOf(color, width));
        painter_.setBrush(Qt::NoBrush);
        painter_.drawRect(rect);
        return;
    }
    QRectF outer;
    QRectF inner;
    const auto strokes = [](const Axis& axis, double start, double end, double thickness) {
        std::array<double, 4> edges;
        axis.stroke(start, thickness, edges[0], edges[1]);
        axis.stroke(end, thickness, edges[2], edges[3]);
        return edges;
    };
    const auto x = strokes(grid->x, rect.left(), rect.right(), width);
    const auto y = strokes(grid->y, rect.top(), rect.bottom(), width);
    outer.setCoords(x[0], y[0], x[3], y[3]);
    inner.setCoords(x[1], y[1], x[2], y[2]);
    fillRing(outer, inner, color);
}

void Canvas::outline(const QPolygonF& polygon, const QColor& wantedColor, double wantedWidth) const
{
    const auto [width, color] = stroke(wantedColor, wantedWidth);
    const auto grid = gridOf(painter_);
    if (!grid) {
        painter_.setPen(penOf(color, width));
        painter_.setBrush(Qt::NoBrush);
        painter_.drawPolygon(polygon);
        return;
    }
    painter_.setPen(Qt::NoPen);
    painter_.setBrush(color);
    const QPolygonF fitted = grid->fitting(polygon.boundingRect(), width).map(polygon);
    fillInStrips(painter_, strokeEdges(fitted, grid->x.toWholePixels(width)));
}

void Canvas::outline(const QPainterPath& path, const QColor& color, double width) const
{
    outline(flattenedPath(path, painter_), color, width);
}

QSizeF Canvas::textSize(const QString& text, const TextStyle& style)
{
    return measured(text, style).size;
}

QString Canvas::elided(const QString& text, const TextStyle& style, double maxWidth, const QString& end)
{
    if (textSize(text, style).width() <= maxWidth)
        return text;
    qsizetype fitting = 0;
    qsizetype tooLong = text.size();
    while (tooLong - fitting > 1) {
        const qsizetype length = (fitting + tooLong) / 2;
        (textSize(text.left(length) + end, style).width() <= maxWidth ? fitting : tooLong) = length;
    }
    return text.left(fitting).trimmed() + end;
}

void Canvas::text(QPointF topLeft, const QString& text, const TextStyle& style) const
{
    const MeasuredText& drawn = measured(text, style);
    painter_.setFont(drawn.font);
    painter_.setPen(style.color);
    painter_.drawStaticText(topLeft, drawn.text);
}

void Canvas::centeredText(QPointF center, const QString& text, const TextStyle& style) const
{
    const QSizeF size = textSize(text, style);
    this->text(center - QPointF(size.width() / 2, size.height() / 2), text, style);
}

void Canvas::upwardText(QPointF center, const QString& text, const TextStyle& style) const
{
    const QTransform before = painter_.worldTransform();
    painter_.translate(center);
    painter_.rotate(-90);
    centeredText({}, text, style);
    painter_.setWorldTransform(before);
}

QRectF Canvas::snapped(const QRectF& rect) const
{
    const auto grid = gridOf(painter_);
    return grid ? grid->snapped(rect) : rect;
}
