#include "drawing/frame/pane_captions.h"

#include "drawing/dimensions/dimension_spans.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

struct GlassLabel {
    QString size;
    QString caption;
    TextStyle sizeStyle;
    TextStyle captionStyle;
    QSizeF sizeExtent;
    QSizeF captionExtent;
    double gap = 0;

    QSizeF extent() const
    {
        return {
            std::max(sizeExtent.width(), captionExtent.width()), sizeExtent.height() + gap + captionExtent.height()};
    }
};

struct LabelStyle {
    double size;
    double captionSize;
    double gap;
};
constexpr LabelStyle styles[] = {{16, 14, 3}, {12, 11, 2}};

GlassLabel withoutCaption(const QString& size, const LabelStyle& style, const QColor& color)
{
    GlassLabel label{.size = size, .sizeStyle = {style.size, 600, color}};
    label.sizeExtent = Canvas::textSize(size, label.sizeStyle);
    return label;
}

GlassLabel withCaption(
    const QString& size, const QString& caption, double maxWidth, const LabelStyle& style, const QColor& color)
{
    GlassLabel label = withoutCaption(size, style, color);
    label.captionStyle = {style.captionSize, 600, color};
    label.caption = Canvas::elided(caption, label.captionStyle, maxWidth, u"..."_s);
    label.captionExtent = Canvas::textSize(label.caption, label.captionStyle);
    label.gap = style.gap;
    return label;
}

// From the label that says most to the one that needs least.
QList<GlassLabel> layoutGlassSizeLabel(
    const QString& size, const QString& caption, const QSizeF& room, const QColor& color)
{
    QList<GlassLabel> whole;
    QList<GlassLabel> cut;
    QList<GlassLabel> bare;
    for (const LabelStyle& style : styles) {
        if (!caption.isEmpty()) {
            const GlassLabel label = withCaption(size, caption, room.width(), style, color);
            (label.caption == caption ? whole : cut).append(label);
        }
        bare.append(withoutCaption(size, style, color));
    }
    QList<GlassLabel> labels = whole + cut + bare;
    labels.removeIf([&](const GlassLabel& label) {
        return label.extent().width() > room.width() || label.extent().height() > room.height();
    });
    return labels;
}

std::optional<QRectF> middlePlace(const CaptionSpace& space, const CaptionRoom& cell, const QSizeF& extent)
{
    QRectF box({}, extent);
    box.moveCenter(cell.rect.center());
    return space.isFree(box, cell) ? std::optional(box) : std::nullopt;
}

std::optional<QRectF> placeGlassSizeLabel(const CaptionSpace& space, const CaptionRoom& cell, const QSizeF& extent)
{
    const auto placeAmong = [&](std::initializer_list<double> xs,
                                std::initializer_list<double> ys) -> std::optional<QRectF> {
        for (double y : ys) {
            for (double x : xs) {
                QRectF box({}, extent);
                box.moveCenter({cell.rect.left() + x * cell.rect.width(), cell.rect.top() + y * cell.rect.height()});
                if (space.isFree(box, cell))
                    return box;
            }
        }
        return {};
    };
    const auto place = placeAmong({0.5, 0.44, 0.56}, {0.5, 0.62, 0.72, 0.38, 0.28});
    // Glazing bars leave room in the middle of their fields.
    return place ? place : placeAmong({0.5, 0.25, 0.75, 0.17, 0.83}, {0.5, 0.25, 0.75, 0.17, 0.83});
}

void takeGlassLabel(CaptionSpace& space, const GlassLabel& label, const QRectF& place)
{
    const auto write = [&](const QString& text, const TextStyle& style, const QSizeF& extent, double top) {
        const QRectF box(QPointF(place.center().x() - extent.width() / 2, top), extent);
        space.take(box, [=](const Canvas& canvas) { canvas.text(box.topLeft(), text, style); });
    };
    write(label.size, label.sizeStyle, label.sizeExtent, place.top());
    if (!label.caption.isEmpty())
        write(label.caption, label.captionStyle, label.captionExtent, place.bottom() - label.captionExtent.height());
}

} // namespace

void drawGlassSizeLabel(
    const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& caption, QSizeF unitMm)
{
    const QRectF& rect = cell.rect;
    if (context.drawing.compact || !(rect.width() >= 40 && rect.height() >= 25))
        return;
    const QString size = u"%1 × %2"_s.arg(roundedMm(unitMm.width())).arg(roundedMm(unitMm.height()));
    const QColor color = context.isGlassShown ? QColor(Qt::black) : context.drawing.colors.inkColor;
    const QString name = caption.trimmed();
    // Small or cut in the middle reads better than large beside it: a narrower label clears what stands at the edges.
    for (const double spare : {4.0, 18.0, 30.0})
        for (const GlassLabel& label : layoutGlassSizeLabel(size, name, rect.size() - QSizeF(spare, 4), color))
            if (label.caption.isEmpty() == name.isEmpty())
                if (const auto place = middlePlace(space, cell, label.extent()))
                    return takeGlassLabel(space, label, *place);
    for (const GlassLabel& label : layoutGlassSizeLabel(size, name, rect.size() - QSizeF(4, 4), color))
        if (const auto place = placeGlassSizeLabel(space, cell, label.extent()))
            return takeGlassLabel(space, label, *place);
}

static const TextStyle numberStyle{10, 600, {}};

static bool hasRoomForNumber(const CaptionRoom& cell)
{
    return cell.rect.width() >= 56 && cell.rect.height() >= 34;
}

// The usual places are tried first, so that the numbers of neighbours stand alike.
static std::optional<QRectF> placePaneLabel(const CaptionSpace& space, const CaptionRoom& cell, QSizeF size)
{
    const QRectF& rect = cell.rect;
    const double left = rect.left() + 3;
    const double middle = rect.center().x() - size.width() / 2;
    const double half = size.height() / 2;
    for (const QPointF at : {QPointF(left, rect.top() + 5), QPointF(left, rect.top() + 0.24 * rect.height() - half),
             QPointF(left, rect.top() + 0.40 * rect.height() - half), QPointF(left, rect.bottom() - size.height() - 5),
             QPointF(middle, rect.top() + 5), QPointF(middle, rect.center().y() - half)})
        if (space.isFree({at, size}, cell))
            return QRectF(at, size);
    return space.nearestFree({rect.topLeft() + QPointF(3, 5), size}, cell);
}

static void takeNumber(CaptionSpace& space, const QRectF& plate, const QString& number, const DrawingColors& colors)
{
    const TextStyle style{numberStyle.size, numberStyle.weight, colors.paneLabelColor};
    space.take(plate, [=, background = colors.paneLabelBackground](const Canvas& canvas) {
        canvas.painter().setPen(Qt::NoPen);
        canvas.painter().setBrush(background);
        canvas.painter().drawRoundedRect(canvas.snapped(plate), 4, 4);
        canvas.text(plate.topLeft() + QPointF(3, 1), number, style);
    });
}

void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number)
{
    if (context.drawing.compact || number.trimmed().isEmpty() || !hasRoomForNumber(cell))
        return;
    const QSizeF plate = Canvas::textSize(number, numberStyle) + QSizeF(6, 2);
    if (const auto place = placePaneLabel(space, cell, plate))
        takeNumber(space, *place, number, context.drawing.colors);
}

void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number,
    const QString& remark)
{
    if (context.drawing.compact)
        return;
    const TextStyle style{numberStyle.size, numberStyle.weight, remarkColor(glassBackground(context))};
    const QSizeF plate = Canvas::textSize(number, numberStyle) + QSizeF(6, 2);
    const QSizeF size = Canvas::textSize(remark, style);
    const QSizeF both(plate.width() + 4 + size.width(), plate.height());
    const CaptionRoom room{cell.rect.adjusted(3, 3, -3, -3), cell.outline};
    if (hasRoomForNumber(cell) && both.width() <= room.rect.width()) {
        if (const auto place = placePaneLabel(space, cell, both)) {
            takeNumber(space, {place->topLeft(), plate}, number, context.drawing.colors);
            return space.write(remark, {place->topLeft() + QPointF(plate.width() + 4, 1), size}, style);
        }
    }
    drawPaneLabel(context, space, cell, number);
    const QPointF below = room.rect.topLeft() + QPointF(3, plate.height() + 5);
    for (const QSizeF& turned : {size, size.transposed()})
        if (const auto place = hasRoomForNumber(cell) ? space.nearestFree({below, turned}, room) : std::nullopt)
            return space.write(remark, *place, style);
    space.miss(remark);
}

QColor remarkColor(const QColor& background)
{
    return background.lightness() < 128 ? 0xFFB4AB : 0xD32F2F;
}

QColor glassBackground(const DrawingContext& context)
{
    return context.isGlassShown ? QColor(0xEAF2F8) : context.drawing.colors.panelColor;
}
