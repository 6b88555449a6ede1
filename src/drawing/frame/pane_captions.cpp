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

void drawGlassLabel(const Canvas& canvas, CaptionSpace& space, const GlassLabel& label, const QRectF& place)
{
    const auto write = [&](const QString& text, const TextStyle& style, const QSizeF& extent, double top) {
        const QRectF box(QPointF(place.center().x() - extent.width() / 2, top), extent);
        canvas.text(box.topLeft(), text, style);
        space.take(box);
    };
    write(label.size, label.sizeStyle, label.sizeExtent, place.top());
    if (!label.caption.isEmpty())
        write(label.caption, label.captionStyle, label.captionExtent, place.bottom() - label.captionExtent.height());
}

} // namespace

void drawGlassSizeLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell,
    const QString& caption, const GlassAllowance& allowance)
{
    const QRectF& rect = cell.rect;
    if (context.drawing.compact || !(rect.width() >= 40 && rect.height() >= 25))
        return;
    const double width = rect.width() / context.scale + allowance.left + allowance.right;
    const double height = rect.height() / context.scale + allowance.top + allowance.bottom;
    const QString size = u"%1 × %2"_s.arg(roundedMm(width)).arg(roundedMm(height));
    const QColor color = context.isGlassShown ? QColor(Qt::black) : context.drawing.colors.inkColor;
    const QString name = caption.trimmed();
    // Small or cut in the middle reads better than large beside it: a narrower label clears what stands at the edges.
    for (const double spare : {4.0, 18.0, 30.0})
        for (const GlassLabel& label : layoutGlassSizeLabel(size, name, rect.size() - QSizeF(spare, 4), color))
            if (label.caption.isEmpty() == name.isEmpty())
                if (const auto place = middlePlace(space, cell, label.extent()))
                    return drawGlassLabel(context.canvas, space, label, *place);
    for (const GlassLabel& label : layoutGlassSizeLabel(size, name, rect.size() - QSizeF(4, 4), color))
        if (const auto place = placeGlassSizeLabel(space, cell, label.extent()))
            return drawGlassLabel(context.canvas, space, label, *place);
}

void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number,
    const QString& remark)
{
    const QRectF& rect = cell.rect;
    if (context.drawing.compact || number.trimmed().isEmpty() || !(rect.width() >= 56 && rect.height() >= 34))
        return;
    const DrawingColors& colors = context.drawing.colors;
    const TextStyle style{10, 600, colors.paneLabelColor};
    const TextStyle remarkStyle{10, 600, remarkColor(glassBackground(context))};
    const QSizeF numberSize = Canvas::textSize(number, style);
    const QSizeF remarkSize = remark.isEmpty() ? QSizeF(0, 0) : Canvas::textSize(remark, remarkStyle);
    const double width = numberSize.width() + (remark.isEmpty() ? 0 : remarkSize.width() + 10);
    const double height = std::max(numberSize.height(), remarkSize.height());
    const double left = rect.left() + 6;
    const double middle = rect.center().x() - width / 2;
    for (QPointF at : {QPointF(left, rect.top() + 6), QPointF(left, rect.top() + 0.24 * rect.height() - height / 2),
             QPointF(left, rect.top() + 0.40 * rect.height() - height / 2), QPointF(left, rect.bottom() - height - 6),
             QPointF(middle, rect.top() + 6), QPointF(middle, rect.center().y() - height / 2)}) {
        const QRectF box(at - QPointF(3, 1), QSizeF(width + 6, height + 2));
        if (width > rect.width() - 12 || height > rect.height() - 12 || !space.isFree(box, cell))
            continue;
        QPainter& painter = context.canvas.painter();
        painter.setPen(Qt::NoPen);
        painter.setBrush(colors.paneLabelBackground);
        painter.drawRoundedRect(
            context.canvas.snapped(QRectF(box.topLeft(), QSizeF(numberSize.width() + 6, box.height()))), 4, 4);
        context.canvas.text(at, number, style);
        if (!remark.isEmpty())
            context.canvas.text(at + QPointF(numberSize.width() + 7, 0), remark, remarkStyle);
        space.take(box);
        return;
    }
    if (!remark.isEmpty())
        drawPaneLabel(context, space, cell, number);
}

QColor remarkColor(const QColor& background)
{
    return background.lightness() < 128 ? 0xFFB4AB : 0xD32F2F;
}

QColor glassBackground(const DrawingContext& context)
{
    return context.isGlassShown ? QColor(0xEAF2F8) : context.drawing.colors.panelColor;
}
