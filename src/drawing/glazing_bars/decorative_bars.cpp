/*
 * Reads the bars' look from the `decorativeBars` JSON and paints them over the glass. Painting,
 * boxes and selection marks all start from decorativeBarAxes, so they agree on where a bar is. A
 * bar is a centre line with a clip rectangle and, for some panes, a contour that cuts it further.
 * Painting goes in passes: dark edges for light colours, then the bars, then the glass edges
 * again.
 */
#include "drawing/glazing_bars/decorative_bars.h"

#include "core/json.h"
#include "drawing/frame/beads.h"

#include <QRegularExpression>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// Keys must be lower case without spaces, hyphens or underscores, because parseBarColor strips
// these before it looks a name up. "RAL 9016" is found as "ral9016".
const QMap<QString, QColor>& namedColors()
{
    static const QMap<QString, QColor> colors{
        {u"white"_s, 0xF7F7F3},
        {u"белый"_s, 0xF7F7F3},
        {u"ral9016"_s, 0xF1F0EA},
        {u"anthracite"_s, 0x383E42},
        {u"антрацит"_s, 0x383E42},
        {u"ral7016"_s, 0x383E42},
        {u"goldenoak"_s, 0x9A632D},
        {u"золотойдуб"_s, 0x9A632D},
        {u"mahogany"_s, 0x5E2D21},
        {u"махагон"_s, 0x5E2D21},
        {u"ral8024"_s, 0x79553D},
    };
    return colors;
}

QColor colorOf(const QJsonObject& variant)
{
    // The inside colour counts for overlay bars only, and only when it is filled in; otherwise the
    // general colour applies.
    const QString inside = textOf(variant, u"insideColor");
    const bool isOverlay = textOf(variant, u"kind") == "overlay"_L1;
    return parseBarColor(isOverlay && !inside.isEmpty() ? inside : textOf(variant, u"color"));
}

// Undoes the sRGB curve before weighing the channels, so the result follows perceived light: black
// gives 0, white 1, and a grey of 0.5 only about 0.21.
double relativeLuminance(const QColor& color)
{
    const auto linear = [](double part) {
        return part <= 0.03928 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

// Bar and edge take whole device pixels, wherever they stand: else one bar has two edges, the next one none.
void drawBar(const Canvas& canvas, const DecorativeBarSegment& bar, const QRectF& opening, const QColor& color,
    double width, double edge = 0)
{
    const QTransform device = canvas.painter().deviceTransform();
    // Length of one device pixel in painter units. Taking both matrix parts keeps it right when
    // the painter is rotated.
    const double pixel = 1 / std::hypot(device.m11(), device.m12());
    // Rounds to whole pixels, at least one. At two pixels per unit a width of 2.2 is 4.4 pixels,
    // which becomes 4 pixels or 2 units.
    const auto whole = [pixel](double length) { return std::max(std::round(length / pixel), 1.0) * pixel; };
    const double half = whole(width) / 2, around = edge > 0 ? whole(edge) : 0;
    const QRectF box = canvas.snapped(QRectF(bar.start, bar.end).normalized().adjusted(-half, -half, half, half));
    // The edge is added around the box after snapping, so it is equally wide on both sides and the
    // later fill covers exactly the middle.
    const QRectF visible = box.adjusted(-around, -around, around, around) & bar.clip & opening;
    if (visible.isEmpty())
        return;
    if (bar.contour)
        canvas.fill(QPolygonF(clipPolygonToRect(*bar.contour, visible)), color);
    else
        canvas.fill(visible, color);
}

// What can be seen of a bar that is twice as wide as `half`.
QRectF visibleBox(const DecorativeBarSegment& bar, double half)
{
    // Start and end may come in either order, hence normalized(). With a contour the result is the
    // bounding box of what is left, so on a slanted pane it can reach past the glass.
    const QRectF box = QRectF(bar.start, bar.end).normalized().adjusted(-half, -half, half, half) & bar.clip;
    return bar.contour ? boundsOf(clipPolygonToRect(*bar.contour, box)) : box;
}

} // namespace

QColor parseBarColor(const QString& text)
{
    static const QRegularExpression separators(u"[ _-]"_s);
    static const QRegularExpression hexDigits(u"^([0-9a-f]{6}|[0-9a-f]{8})$"_s);
    QString name = text.toLower().remove(separators);
    if (const auto found = namedColors().constFind(name); found != namedColors().constEnd())
        return *found;
    if (const qsizetype hash = name.indexOf(u'#'); hash >= 0)
        name.remove(hash, 1);
    // Any text that is neither a known name nor six or eight hex digits gets this fallback colour,
    // so a bar is still drawn.
    if (!hexDigits.match(name).hasMatch())
        return 0xC58A00;
    const QRgb color = name.toUInt(nullptr, 16);
    // Eight digits carry the opacity first: 80ff0000 is a half transparent red. Six digits must
    // not go through fromRgba, which would read their missing opacity as zero and make the bar
    // invisible.
    return name.size() == 8 ? QColor::fromRgba(color) : QColor(color);
}

static double barWidth(const Construction& construction, double scale)
{
    // A missing or unreadable width counts as 8 mm. Bars never get thinner than 2 units: 8 mm at
    // scale 0.1 would be 0.8.
    const QJsonValue width = construction.decorativeBars["variant"_L1].toObject()["widthMm"_L1];
    return std::max(parseNumericText(width).value_or(8) * scale, 2.0);
}

QList<QRectF> decorativeBarBoxes(const Construction& construction, const PaneLayout& panes)
{
    QList<QRectF> boxes;
    if (construction.decorativeBars.isEmpty())
        return boxes;
    // One unit of margin on each side of the bar.
    const double half = barWidth(construction, panes.frame.scale) / 2 + 1;
    for (const DecorativeBarSegment& bar : decorativeBarAxes(construction.decorativeBars, panes))
        boxes.append(visibleBox(bar, half));
    // Bars that lie wholly outside their clip leave an empty box, so the list can be shorter than
    // the list of bars and its indexes don't match theirs.
    boxes.removeIf([](const QRectF& box) { return box.isEmpty(); });
    return boxes;
}

void drawDecorativeBars(const DrawingContext& context)
{
    const QJsonObject& layout = context.construction().decorativeBars;
    const auto bars = decorativeBarAxes(layout, context.panes);
    if (bars.isEmpty())
        return;
    const bool isCompact = context.drawing.compact;
    const QJsonObject variant = layout["variant"_L1].toObject();
    const QColor color = colorOf(variant);
    const double width = std::max(barWidth(context.construction(), context.scale), isCompact ? 2.2 : 2.0);
    const QRectF& opening = context.panes.frame.opening;

    // Light bars get a dark edge. All edges lie under all bars, so that crossing bars join.
    if (relativeLuminance(color) > 0.72)
        for (const DecorativeBarSegment& bar : bars)
            drawBar(context.canvas, bar, opening, withOpacity(0x555A5E, 0.72), width, isCompact ? 0.6 : 0.8);
    for (const DecorativeBarSegment& bar : bars)
        drawBar(context.canvas, bar, opening, color, width);
    // Bars with the same clip that follow each other share one outline: clips A, A, B are outlined
    // at the first and the third bar.
    for (qsizetype i = 0; i < bars.size(); ++i) { // their ends covered the edge of the glass
        if (i > 0 && bars[i].clip == bars[i - 1].clip)
            continue;
        if (bars[i].contour)
            context.canvas.outline(QPolygonF(*bars[i].contour), Qt::black, edgeStroke);
        else
            context.canvas.outline(bars[i].clip, Qt::black, edgeStroke);
    }
}

ConstructionPainter constructionGeometry(const Construction& construction, double scale, int revision)
{
    // The metrics are part of the repaint key, but the construction is not. Whoever changes the
    // construction must pass a new revision.
    const ProfileDrawingMetrics metrics = drawingMetricsOf(construction);
    return ConstructionPainter({.construction = construction,
        .showDimensions = false,
        .compact = true,
        .drawingMetrics = metrics,
        .fixedScale = scale,
        .fixedOrigin = QPointF(),
        .repaintKey = QVariantList{revision, scale, metrics.toJson()}});
}

QList<DecorativeBarSegment> decorativeBarSegmentsOnCanvas(const ConstructionPainter& painter, QSizeF box)
{
    const DrawingLayout layout = painter.layout(box);
    QList<DecorativeBarSegment> bars = decorativeBarAxes(painter.drawing().construction.decorativeBars, layout.panes);
    // Axis, clip and contour have to move together, since the later clipping compares them with
    // each other.
    for (DecorativeBarSegment& bar : bars) {
        bar.start += layout.origin;
        bar.end += layout.origin;
        bar.clip.translate(layout.origin);
        if (bar.contour)
            for (QPointF& point : *bar.contour)
                point += layout.origin;
    }
    return bars;
}

void drawBarSelection(
    const Canvas& canvas, const ConstructionPainter& painter, QSizeF box, const BarSelection& selection)
{
    const QColor red = 0xE53935;
    for (const DecorativeBarSegment& bar : decorativeBarSegmentsOnCanvas(painter, box)) {
        // An unknown pane key yields an empty set, so its bars are skipped.
        if (bar.orientation != SplitDirection::horizontal || !selection.value(bar.paneKey).contains(bar.index))
            continue;
        const QRectF seen = visibleBox(bar, 0.5);
        const QLineF line(seen.left(), bar.start.y(), seen.right(), bar.start.y());
        // The wide translucent line goes first, so that the thin solid one stays clear on top of
        // its glow.
        canvas.line(line, withOpacity(red, 0.46), 9, Qt::SquareCap);
        canvas.line(line, red, 2.4, Qt::SquareCap);
    }
}
