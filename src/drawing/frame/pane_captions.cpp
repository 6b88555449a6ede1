/*
 * Finds places for the size, the formula and the number of a pane, and stores their drawings in a
 * `CaptionSpace`; its owner paints them later. Each caption has a list of variants, from the best
 * looking to the most cramped, and the first that fits is taken. A failed attempt claims nothing,
 * so attempts can be chained. What is written first keeps its place, and the later captions have
 * to go around it.
 */
#include "drawing/frame/pane_captions.h"

#include "drawing/dimensions/dimension_spans.h"

#include <cmath>
#include <limits>

using namespace Qt::StringLiterals;

namespace {

struct LabelStyle {
    double size;
    double captionSize;
    // Stands between the size and the first line of the caption.
    double gap;
};
constexpr LabelStyle large{16, 14, 3}, small{12, 11, 2};

// The size of a glass unit with the lines of its caption below it. A turned label is read from the right.
struct GlassLabel {
    struct Line {
        QString text;
        TextStyle style;
        QSizeF size;
        double gap; // before it
    };
    QList<Line> lines;
    bool isTurned = false;

    // The widest line and the sum of the heights: lines of 60 × 18 and 80 × 16 with a gap of 3
    // need 80 × 37, or 37 × 80 when turned.
    QSizeF extent() const
    {
        QSizeF whole;
        for (const Line& line : lines)
            whole = {std::max(whole.width(), line.size.width()), whole.height() + line.gap + line.size.height()};
        return isTurned ? whole.transposed() : whole;
    }
};

GlassLabel glassLabel(const QString& size, const QStringList& caption, const LabelStyle& style, const QColor& color)
{
    GlassLabel label;
    const auto add = [&](const QString& text, double pixels, double gap) {
        const TextStyle look{pixels, 600, color};
        label.lines.append({text, look, Canvas::textSize(text, look), gap});
    };
    add(size, style.size, 0);
    // Only the first caption line finds a single line before it, so the gap isn't repeated between
    // the others.
    for (const QString& line : caption)
        add(line, style.captionSize, label.lines.size() == 1 ? style.gap : 0);
    return label;
}

GlassLabel turned(GlassLabel label)
{
    label.isTurned = true;
    return label;
}

// The lines that a text takes when none may be longer than this; `ends` are the places where one may end.
int linesWithin(const QList<qsizetype>& ends, qsizetype longest)
{
    int lines = 1;
    qsizetype start = 0, last = 0;
    for (const qsizetype end : ends) {
        // Fills each line as far as it goes. When a piece no longer fits, the line ends at the
        // place before it, and the piece opens the next one.
        if (end - start > longest) {
            start = last;
            ++lines;
        }
        if (end - start > longest)
            return std::numeric_limits<int>::max(); // a single word
        last = end;
    }
    return lines;
}

// A formula breaks after its dashes, a name between its words, into lines of like length. Nothing when it cannot.
// Somebody's name for a glass may have thousands of words: trying every way to break it would take for ever.
QStringList brokenInto(const QString& text, int count)
{
    // The last line takes the rest, which ends the recursion.
    if (count == 1)
        return {text};
    QList<qsizetype> ends;
    for (qsizetype end = 1; end < text.size(); ++end)
        if (text[end - 1] == u'-' || text[end - 1] == u' ')
            ends.append(end);
    // Fewer places than needed breaks: the caller skips this number of lines.
    if (ends.size() < count - 1)
        return {};
    ends.append(text.size());
    // Halves the range until the smallest length that needs no more than `count` lines is found.
    // `longest` fits at each step, as the whole text does at the start, and `tooShort` does not.
    // The number of steps grows only with the logarithm of the length.
    qsizetype tooShort = 0, longest = text.size();
    while (longest - tooShort > 1) {
        const qsizetype length = (tooShort + longest) / 2;
        (linesWithin(ends, length) <= count ? longest : tooShort) = length;
    }
    // The last of the `ends` is the end of the text. With five of them and three lines, the first
    // line may end at the third at most, which leaves one for each other line.
    qsizetype place = ends.size() - count; // each line after the first one needs a word, too
    // Goes back to the last place within the found length. "4-16-4-16-4" in two lines has the
    // length 6: its places 10 and 7 are too far, so the first line is "4-16-" and the second
    // "4-16-4".
    while (place > 0 && ends[place] > longest)
        --place;
    const qsizetype end = ends[place];
    // The rest is balanced anew for the remaining lines; the limit on `place` has left it enough
    // breaks.
    return QStringList{text.left(end).trimmed()} + brokenInto(text.mid(end), count - 1);
}

using LabelPlace = std::optional<QRectF>;

LabelPlace middlePlace(const CaptionSpace& space, const CaptionRoom& cell, const QSizeF& extent)
{
    QRectF box({}, extent);
    box.moveCenter(cell.rect.center());
    return space.isFree(box, cell) ? LabelPlace(box) : std::nullopt;
}

// Tries fixed points of the cell, given as shares of its width and height. It stays at one height
// while it moves sideways, and takes the first free point, not the nearest one.
LabelPlace placeGlassSizeLabel(const CaptionSpace& space, const CaptionRoom& cell, const QSizeF& extent)
{
    const auto placeAmong = [&](std::initializer_list<double> xs, std::initializer_list<double> ys) -> LabelPlace {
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

// Claims each line by itself instead of the whole block, so that the room beside a short line
// stays free for other texts.
void takeGlassLabel(CaptionSpace& space, const GlassLabel& label, const QRectF& place)
{
    double from = label.isTurned ? place.left() : place.top();
    for (const GlassLabel::Line& line : label.lines) {
        from += line.gap;
        const QSizeF extent = label.isTurned ? line.size.transposed() : line.size;
        const QPointF corner = label.isTurned ? QPointF(from, place.center().y() - extent.height() / 2)
                                              : QPointF(place.center().x() - extent.width() / 2, from);
        // The height for both directions: in a turned label it is the thickness of the line, and
        // the lines follow from left to right.
        from += line.size.height();
        const QRectF box(corner, extent);
        // The copies are needed because the label is gone when the space is drawn.
        space.take(box, [line, box, isTurned = label.isTurned](const Canvas& canvas) {
            if (isTurned)
                canvas.upwardText(box.center(), line.text, line.style);
            else
                canvas.text(box.topLeft(), line.text, line.style);
        });
    }
}

// Tries its labels one after the other, and measures none that it does not need.
class GlassLabelWriter {
public:
    GlassLabelWriter(CaptionSpace& space, const CaptionRoom& cell) : space_(space), cell_(cell) { }

    using Place = LabelPlace (*)(const CaptionSpace&, const CaptionRoom&, const QSizeF&);
    // Returns whether the label has found a place, and changes the space only then.
    bool write(const GlassLabel& label, Place placeIn)
    {
        const QSizeF extent = label.extent();
        // Leaves 2 units at each side, and saves the search for a label that is too large anyway.
        if (extent.width() > cell_.rect.width() - 4 || extent.height() > cell_.rect.height() - 4)
            return false;
        const LabelPlace place = placeIn(space_, cell_, extent);
        if (place)
            takeGlassLabel(space_, label, *place);
        return place.has_value();
    }

private:
    CaptionSpace& space_;
    // Only references are kept, so the space and the cell must outlive the writer.
    const CaptionRoom& cell_;
};

} // namespace

void drawGlassSizeLabel(
    const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& caption, QSizeF unitMm)
{
    const QRectF& rect = cell.rect;
    // Written so that a size that is not a number is turned away, too.
    if (context.drawing.compact || !(rect.width() >= 40 && rect.height() >= 25))
        return;
    const QString size = u"%1 × %2"_s.arg(roundedMm(unitMm.width())).arg(roundedMm(unitMm.height()));
    const QColor color = context.isPaneDark() ? context.drawing.colors.inkColor : QColor(Qt::black);
    const QString name = caption.trimmed();
    GlassLabelWriter writer(space, cell);
    // The large letters are given up before the place is.
    const auto writeBare = [&](GlassLabelWriter::Place place) {
        return writer.write(glassLabel(size, {}, large, color), place)
            || writer.write(glassLabel(size, {}, small, color), place);
    };
    if (name.isEmpty()) {
        // Each step runs only when the one before it has failed: the middle, other places, then
        // turned.
        writeBare(middlePlace) || writeBare(placeGlassSizeLabel)
            || writer.write(turned(glassLabel(size, {}, small, color)), placeGlassSizeLabel);
        return;
    }

    // Who builds or orders the glass reads the whole formula: it shrinks, breaks or turns before it is cut.
    QList<QStringList> brokenNames; // in small letters: else the narrower of two panes would have the larger ones
    // Prepared once, because the list is tried for two kinds of places.
    for (int lines = 2; lines <= 4; ++lines)
        if (const QStringList broken = brokenInto(name, lines); !broken.isEmpty())
            brokenNames.append(broken);
    const auto writeWhole = [&](GlassLabelWriter::Place place) {
        for (const LabelStyle& style : {large, small})
            if (writer.write(glassLabel(size, {name}, style, color), place))
                return true;
        for (const QStringList& broken : std::as_const(brokenNames))
            if (writer.write(glassLabel(size, broken, small, color), place))
                return true;
        // The turned label comes last, as it is the hardest to read.
        return writer.write(turned(glassLabel(size, {name}, small, color)), place);
    };
    // All variants are tried in the middle before any moves away from it. A small or turned label
    // in the middle therefore wins over a large one beside it.
    if (writeWhole(middlePlace) || writeWhole(placeGlassSizeLabel))
        return;
    // A narrower label clears what stands at the edges.
    for (const double spare : {4.0, 18.0, 30.0}) {
        // The first spare equals the margin that `write` demands; the larger ones cut more of the
        // name.
        for (const LabelStyle& style : {large, small}) {
            const QString cut = Canvas::elided(name, {style.captionSize, 600, color}, rect.width() - spare, u"..."_s);
            if (writer.write(glassLabel(size, {cut}, style, color), middlePlace))
                return;
        }
    }
    // No part of the name fits, so the size stands alone, or nothing is written at all.
    writeBare(placeGlassSizeLabel) || writer.write(turned(glassLabel(size, {}, small, color)), placeGlassSizeLabel);
}

// Has no colour, because it serves to measure; `takeNumber` adds the colour of the drawing.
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
    // Goes down the left edge first, at the top, at 0.24 and 0.40 of the height and at the bottom,
    // and then to the middle axis.
    for (const QPointF at : {QPointF(left, rect.top() + 5), QPointF(left, rect.top() + 0.24 * rect.height() - half),
             QPointF(left, rect.top() + 0.40 * rect.height() - half), QPointF(left, rect.bottom() - size.height() - 5),
             QPointF(middle, rect.top() + 5), QPointF(middle, rect.center().y() - half)})
        if (space.isFree({at, size}, cell))
            return QRectF(at, size);
    // The last resort looks around the top left corner and may still find nothing.
    return space.nearestFree({rect.topLeft() + QPointF(3, 5), size}, cell);
}

static void takeNumber(CaptionSpace& space, const QRectF& plate, const QString& number, const DrawingColors& colors)
{
    const TextStyle style{numberStyle.size, numberStyle.weight, colors.paneLabelColor};
    // The plate and its number are one drawing, so no other text can come between them.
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
    // The extra 6 × 2 is the padding that `takeNumber` halves when it moves the text by 3 and 1.
    const QSizeF plate = Canvas::textSize(number, numberStyle) + QSizeF(6, 2);
    if (const auto place = placePaneLabel(space, cell, plate))
        takeNumber(space, *place, number, context.drawing.colors);
}

void drawPaneLabel(const DrawingContext& context, CaptionSpace& space, const CaptionRoom& cell, const QString& number,
    const QString& remark)
{
    if (context.drawing.compact)
        return;
    // Reads the colour of the pane, so the context has to come from `contextOfPane` for this very
    // pane.
    const TextStyle style{numberStyle.size, numberStyle.weight, remarkColor(context.paneColor)};
    const QSizeF plate = Canvas::textSize(number, numberStyle) + QSizeF(6, 2);
    const QSizeF size = Canvas::textSize(remark, style);
    const QSizeF both(plate.width() + 4 + size.width(), plate.height());
    const CaptionRoom room{cell.rect.adjusted(3, 3, -3, -3), cell.outline};
    if (hasRoomForNumber(cell) && both.width() <= room.rect.width()) {
        // The number and the remark look for one common place, so they stay in one row with 4
        // units between them.
        if (const auto place = placePaneLabel(space, cell, both)) {
            takeNumber(space, {place->topLeft(), plate}, number, context.drawing.colors);
            return space.write(remark, {place->topLeft() + QPointF(plate.width() + 4, 1), size}, style);
        }
    }
    // The number goes first when the two must part, so that the search for the remark already
    // avoids it.
    drawPaneLabel(context, space, cell, number);
    const QPointF below = room.rect.topLeft() + QPointF(3, plate.height() + 5);
    // Tries the remark level and then upright; `write` tells the direction by the shape of the
    // place. Without a free place for either, the remark is left out.
    for (const QSizeF& turned : {size, size.transposed()})
        if (const auto place = hasRoomForNumber(cell) ? space.nearestFree({below, turned}, room) : std::nullopt)
            return space.write(remark, *place, style);
}

QColor remarkColor(const QColor& background)
{
    // The same limit as in `isPaneDark`: a light red on dark panes, a strong one on light panes.
    return background.lightness() < 128 ? 0xFFB4AB : 0xD32F2F;
}
