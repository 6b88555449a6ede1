/*
 * Paints what lies over the constructions in the glazing-bar editor: highlights with dimension
 * chains and cell arrows, guides with bar heights, and chips with sizes. Each paint method walks
 * through lists of finished canvas geometry, and later items cover earlier ones. Highlighted panes
 * are found by the key from joinWithNul, highlighted axes by their id, and a hovered chip by its
 * rectangle. Both shouldRepaint methods compare lists by shared data and colours by value.
 */
#include "drawing/glazing_bars/glazing_bar_overlay.h"

#include "drawing/canvas/canvas.h"
#include "drawing/canvas/palette.h"

#include <algorithm>

namespace {

void drawDashedSegment(const Canvas& canvas, const QLineF& line, const QColor& color, double width, double dash)
{
    constexpr double gap = 4;
    const double length = line.length();
    // The negated comparison turns away a length that is not a number as well.
    if (!(length > 0.01))
        return;
    // The last dash is cut at the end of the line: with a length of 25 and a dash of 6, dashes
    // start at 0, 10 and 20, and the last one ends at 25.
    for (double start = 0; start < length; start += dash + gap)
        canvas.line(line.pointAt(start / length), line.pointAt(std::min(start + dash, length) / length), color, width);
}

void drawOpenArrowhead(const Canvas& canvas, const QLineF& fromTip, const QColor& color, double width)
{
    if (!(fromTip.length() > 0.01))
        return;
    const QPointF tip = fromTip.p1();
    const QPointF along = (fromTip.p2() - tip) / fromTip.length();
    // The unit vector turned by a quarter, so that both strokes spread evenly from the line in any
    // direction.
    const QPointF across(-along.y(), along.x());
    canvas.line(tip, tip + 5 * along + 2.5 * across, color, width);
    canvas.line(tip, tip + 5 * along - 2.5 * across, color, width);
}

void drawChain(const Canvas& canvas, const GlazingBarChainLine& chain, const QColor& color)
{
    constexpr double width = 1.1;
    // Half of a slanted stroke. As y grows downwards, end - tick lies to the lower left and end +
    // tick to the upper right, on upright chains too.
    constexpr QPointF tick(4.2, -4.2);
    for (const QLineF& line : {chain.firstExtension, chain.secondExtension, chain.line})
        canvas.line(line, color, width);
    for (const QPointF end : {chain.line.p1(), chain.line.p2()})
        canvas.line(end - tick, end + tick, color, width);
}

void drawChipText(const Canvas& canvas, const GlazingBarSizeChip& chip, const TextStyle& style)
{
    if (chip.isUpright)
        canvas.upwardText(chip.rect.center(), chip.text, style);
    else
        canvas.centeredText(chip.rect.center(), chip.text, style);
}

void fillChip(const Canvas& canvas, const QRectF& rect, double radius, const QColor& color)
{
    canvas.painter().setPen(Qt::NoPen);
    canvas.painter().setBrush(color);
    canvas.painter().drawRoundedRect(rect, radius, radius);
}

} // namespace

// The null character keeps the two parts apart: without it "ab" with "c" and "a" with "bc" would
// give the same key. The keys in highlightedPanes must be built the same way, or paint does not
// find them.
QString joinWithNul(const QString& itemKey, const QString& paneKey)
{
    return itemKey + QChar(QChar::Null) + paneKey;
}

void GlazingBarCanvasOverlayPainter::paint(QPainter& painter) const
{
    const Canvas canvas(painter);
    for (const GlazingBarPaneArea& pane : panes) {
        if (!highlightedPanes.contains(joinWithNul(pane.itemKey, pane.paneKey)))
            continue;
        canvas.fill(pane.rect, withOpacity(accentColor, 0.13));
        canvas.outline(pane.rect, withOpacity(accentColor, 0.95), 2);
    }
    for (const GlazingBarAxisLine& axis : axes) {
        if (!highlightedAxes.contains(axis.axisId))
            continue;
        // The wide pale stroke goes first and remains visible as a glow on both sides of the
        // narrow one.
        canvas.line(axis.line, withOpacity(accentColor, 0.3), 10, Qt::RoundCap);
        canvas.line(axis.line, accentColor, 3, Qt::RoundCap);
    }
    for (const GlazingBarChainLine& chain : chains)
        drawChain(canvas, chain, withOpacity(accentColor, 0.86));
    // Leaves the whole method, so anything that does not depend on this flag has to be painted
    // above.
    if (!showCellDimensions)
        return;
    const QColor white = withOpacity(Qt::white, 0.66);
    for (const QLineF& cell : cellDimensions) {
        canvas.line(cell, white, 0.9);
        drawOpenArrowhead(canvas, cell, white, 0.9);
        drawOpenArrowhead(canvas, QLineF(cell.p2(), cell.p1()), white, 0.9);
    }
}

// Lists and sets count as changed when they were built anew: comparing them would cost more than painting.
bool GlazingBarCanvasOverlayPainter::shouldRepaint(const GlazingBarCanvasOverlayPainter& shown) const
{
    // Copies that still share their data have equal first iterators. An empty set has no first
    // element, so for it only the emptiness of the other one counts.
    const auto isSameSet = [](const QSet<QString>& one, const QSet<QString>& other) {
        return one.isEmpty() ? other.isEmpty() : one.constBegin() == other.constBegin();
    };
    return !panes.isSharedWith(shown.panes) || !axes.isSharedWith(shown.axes) || !chains.isSharedWith(shown.chains)
        || !cellDimensions.isSharedWith(shown.cellDimensions) || accentColor != shown.accentColor
        || showCellDimensions != shown.showCellDimensions || !isSameSet(highlightedPanes, shown.highlightedPanes)
        || !isSameSet(highlightedAxes, shown.highlightedAxes);
}

void GlazingBarGuidePainter::paint(QPainter& painter) const
{
    const Canvas canvas(painter);
    for (const GlazingBarGuideLine& guide : guides) {
        // Only top is told apart, so a custom attachment gets the colour of the bottom guide.
        const QColor color = guide.attachment == SprossReferenceGuideAttachment::top ? topGuideColor : bottomGuideColor;
        drawDashedSegment(canvas, guide.line, color, 1.8, 6);
        canvas.text(guide.line.p1() - QPointF(0, 18), guide.label, {.size = 10, .weight = 700, .color = color});
    }
    for (const GlazingBarHeightLine& height : heights) {
        // Without the check for an empty key, every line without a key would be highlighted while
        // highlightedHeightMarkKey is empty.
        const bool isHighlighted = !height.key.isEmpty() && height.key == highlightedHeightMarkKey;
        drawDashedSegment(canvas, height.line, heightColor, isHighlighted ? 3 : 2, isHighlighted ? 8 : 5);
    }
}

bool GlazingBarGuidePainter::shouldRepaint(const GlazingBarGuidePainter& shown) const
{
    return !heights.isSharedWith(shown.heights) || !guides.isSharedWith(shown.guides)
        || heightColor != shown.heightColor || bottomGuideColor != shown.bottomGuideColor
        || topGuideColor != shown.topGuideColor || highlightedHeightMarkKey != shown.highlightedHeightMarkKey;
}

void GlazingBarSizeChipPainter::paint(QPainter& painter) const
{
    const Canvas canvas(painter);
    for (const GlazingBarSizeChip& chip : cells) {
        // A chip is known by its rectangle alone, so hovered must hold the same rectangle as the
        // chip in the list.
        fillChip(canvas, chip.rect, 3, withOpacity(Qt::black, chip.rect == hovered ? 0.72 : 0.48));
        // Upright text runs along the height: a chip 14 wide and 40 high has room for 40.
        const double room = chip.isUpright ? chip.rect.height() : chip.rect.width();
        for (const double size : {10, 9, 8}) { // none rather than half a number
            const TextStyle style{.size = size, .weight = 600, .color = Qt::white};
            // The sizes go from large to small and the first that fits is drawn. If even 8 is too
            // wide, the chip keeps its dark fill without text.
            if (Canvas::textSize(chip.text, style).width() > room)
                continue;
            drawChipText(canvas, chip, style);
            break;
        }
    }
    for (const GlazingBarSizeChip& chip : chains) {
        if (chip.rect == hovered)
            fillChip(canvas, chip.rect, 4, withOpacity(accentColor, 0.1));
        // Chain sizes stand outside the glass and keep size 11, even where the text is wider than
        // the rectangle.
        drawChipText(canvas, chip, {.size = 11, .weight = 700, .color = accentColor});
    }
}
