#include "ui/lists/table_painter.h"

#include "ui/display/spinner.h"
#include "ui/display/text_lines.h"
#include "ui/theme/icons.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

#include <cmath>

static constexpr int cellPadding = 12, buttonGap = 8, buttonSize = 32, buttonPictogram = 18;

static QFont buttonFont()
{
    return textFont(13, Weight::medium);
}

static int widthOf(const TableButton& button)
{
    if (button.text.isEmpty())
        return buttonSize;
    const int text = int(std::ceil(QFontMetricsF(buttonFont()).horizontalAdvance(button.text)));
    return text + 2 * buttonGap + (button.icon.isEmpty() ? 0 : buttonPictogram + 6);
}

static int widthOfButtons(const TableCell& cell)
{
    int width = 0;
    for (const TableButton& button : cell.buttons)
        width += widthOf(button);
    return width;
}

static QSizeF sizeOf(TableMark mark)
{
    return mark == TableMark::tick ? QSizeF(tickSize, tickSize) : QSizeF(switchWidth, switchHeight);
}

static bool hasTexts(const TableCell& cell)
{
    return !cell.text.isEmpty() || !cell.detail.isEmpty() || cell.chip;
}

// What the marks and buttons of a cell leave to its texts.
static QRectF textPlace(const TableCell& cell, QRectF place)
{
    place.adjust(cellPadding, 0, -cellPadding, 0);
    if (cell.mark != TableMark::none)
        place.setLeft(place.left() + sizeOf(cell.mark).width() + buttonGap);
    if (!cell.buttons.isEmpty())
        place.setRight(place.right() - widthOfButtons(cell) - buttonGap);
    return place;
}

QList<TablePart> partsOf(const TableCell& cell, int column, const QRectF& place, Qt::Alignment side)
{
    QList<TablePart> parts;
    const qreal middle = place.center().y();
    if (cell.mark != TableMark::none) {
        const QSizeF size = sizeOf(cell.mark);
        parts << TablePart{column, -1, {{place.left() + cellPadding, std::round(middle - size.height() / 2)}, size}};
    }
    if (cell.buttons.isEmpty())
        return parts;
    // The pictogram, not the round place around it, stands in line with the column's texts.
    const int inset = cell.buttons.last().text.isEmpty() ? (buttonSize - buttonPictogram) / 2 : buttonGap;
    const int width = widthOfButtons(cell);
    qreal left = place.right() - cellPadding - width + inset;
    if (!hasTexts(cell) && cell.mark == TableMark::none && !(side & Qt::AlignRight))
        left = side & Qt::AlignHCenter ? place.center().x() - width / 2.0 : place.left() + cellPadding - inset;
    for (int i = 0; i < cell.buttons.size(); ++i) {
        const int own = widthOf(cell.buttons[i]);
        parts << TablePart{column, i, QRectF(left, std::round(middle - buttonSize / 2.0), own, buttonSize)};
        left += own;
    }
    return parts;
}

static void drawButton(QPainter& painter, const TableButton& button, const QRectF& place, bool isEnabled,
    const UiColors& colors, qreal glow, Spinner& spinner)
{
    const QColor ink = button.text.isEmpty() ? colors.*button.color : colors.main;
    const qreal radius = button.text.isEmpty() ? buttonSize / 2.0 : 8;
    if (isEnabled && glow > 0)
        drawBox(painter, place, radius, faded(ink, glow));
    QRectF icon(place.left() + (button.text.isEmpty() ? (buttonSize - buttonPictogram) / 2 : buttonGap),
        place.center().y() - buttonPictogram / 2.0, buttonPictogram, buttonPictogram);
    if (button.isBusy) {
        if (!button.text.isEmpty())
            icon.moveCenter(place.center());
        return spinner.draw(painter, icon.adjusted(1, 1, -1, -1), ink);
    }
    const QColor color = isEnabled ? ink : faded(colors.text, disabledShare);
    if (!button.icon.isEmpty())
        drawIcon(painter, icon, button.icon, color);
    if (button.text.isEmpty())
        return;
    painter.setFont(buttonFont());
    painter.setPen(color);
    const qreal left = button.icon.isEmpty() ? place.left() + buttonGap : icon.right() + 6;
    drawLine(painter, QRectF(left, place.top(), place.right() - buttonGap - left, place.height()), button.text);
}

static void drawTexts(
    QPainter& painter, const TableCell& cell, const QRectF& place, Qt::Alignment side, const UiColors& colors)
{
    TextLines text, detail;
    const int width = int(place.width());
    int height = 0;
    if (!cell.text.isEmpty()) {
        text.layOut(cell.text, textFont(cell.size, cell.weight), width, cell.lines, side);
        height += text.height();
    }
    if (!cell.detail.isEmpty()) {
        detail.layOut(cell.detail, textFont(12), width, 1, side);
        height += detail.height();
    }
    const QSize chip = cell.chip ? sizeOfStatusChip(*cell.chip).boundedTo({width, 100}) : QSize(0, 0);
    if (cell.chip)
        height += chip.height() + (height ? 4 : 0);

    const qreal top = std::round(place.center().y() - height / 2.0);
    painter.setPen(colors.*cell.color);
    text.draw(painter, {place.left(), top});
    painter.setPen(colors.secondaryText);
    detail.draw(painter, {place.left(), top + text.height()});
    if (cell.chip)
        drawStatusChip(painter, {{place.left(), top + height - chip.height()}, chip}, *cell.chip, colors);
}

void drawCell(QPainter& painter, const TableRow& row, int column, const QRectF& place, Qt::Alignment side,
    const UiColors& colors, const TableTouch& touch, Spinner& spinner)
{
    const TableCell& cell = row.cells[column];
    if (hasTexts(cell))
        drawTexts(painter, cell, textPlace(cell, place), side, colors);
    for (const TablePart& part : partsOf(cell, column, place, side)) {
        const bool isMark = part.button < 0;
        const bool isEnabled = !row.isBusy && (isMark ? cell.isMarkEnabled : cell.buttons[part.button].isEnabled);
        const qreal glow = part == touch.pressed ? 2 * pressShare : part == touch.hovered ? 2 * hoverShare : 0;
        if (!isMark)
            drawButton(painter, cell.buttons[part.button], part.place, isEnabled, colors, glow, spinner);
        else if (cell.mark == TableMark::tick)
            drawTick(painter, part.place, cell.isMarked ? Qt::Checked : Qt::Unchecked, colors, isEnabled);
        else
            drawSwitch(painter, part.place, cell.isMarked, colors, isEnabled);
        if (part == touch.focused)
            drawFocusRing(painter, isMark ? part.place.adjusted(-3, -3, 3, 3) : part.place, 8, colors);
    }
}

int heightOf(const TableCell& cell, int width)
{
    constexpr int around = 16;
    const QRectF place = textPlace(cell, QRectF(0, 0, width, 0));
    int height = 0;
    if (!cell.text.isEmpty()) {
        TextLines text;
        text.layOut(cell.text, textFont(cell.size, cell.weight), int(place.width()), cell.lines);
        height += text.height();
    }
    if (!cell.detail.isEmpty())
        height += linePitch(12);
    if (cell.chip)
        height += sizeOfStatusChip(*cell.chip).height() + (height ? 4 : 0);
    return std::max(height, cell.buttons.isEmpty() && cell.mark == TableMark::none ? 0 : buttonSize) + around;
}
