/*
 * Paints a small label with an optional pictogram, tinted from a single colour. The options are
 * the only state: set() stores them and asks for a new layout and a repaint, and size, tooltip and
 * painting are all worked out from them.
 */
#include "ui/status_chip.h"

#include "ui/colors.h"
#include "ui/fonts.h"
#include "ui/hint.h"
#include "ui/icons.h"
#include "ui/painting.h"

#include <QEvent>
#include <QFontMetricsF>
#include <QPainter>

#include <cmath>

static constexpr int chipHeight = 22, padding = 8, pictogram = 13, gap = 4;

StatusChip::StatusChip(StatusChipOptions options, QWidget* parent) : QWidget(parent)
{
    setFont(textFont(11, Weight::medium));
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    set(options);
}

void StatusChip::set(const StatusChipOptions& options)
{
    options_ = options;
    // Readers get the whole text, even where the painted one is cut.
    setAccessibleName(options.text);
    updateGeometry();
    update();
}

int StatusChip::textWidth() const
{
    // Rounded up, as a width rounded down could cut the last letter.
    return int(std::ceil(QFontMetricsF(font()).horizontalAdvance(options_.text)));
}

QSize StatusChip::sizeHint() const
{
    // A text 60 wide with a pictogram needs 60 + 16 + 17 = 93, without one 76.
    return {textWidth() + 2 * padding + (options_.icon.isEmpty() ? 0 : pictogram + gap), chipHeight};
}

QSize StatusChip::minimumSizeHint() const
{
    constexpr int least = 40;
    // A long text may be squeezed to 40, while a chip that is naturally narrower keeps its own
    // width.
    return {std::min(least, sizeHint().width()), chipHeight};
}

bool StatusChip::event(QEvent* event)
{
    // The chip steps in only when its text is cut and nobody has given it a hint; otherwise the
    // usual tooltip handling goes on.
    if (event->type() != QEvent::ToolTip || !hintOf(this).isEmpty() || width() >= sizeHint().width())
        return QWidget::event(event);
    showHint(this, rect(), options_.text); // what was cut
    return true;
}

void StatusChip::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QColor color = options_.color.isValid() ? options_.color : colors.secondaryText;
    // Text and pictogram get the adjusted colour, while filling and edge keep the given one, only
    // fainter.
    const QColor ink = legible(color, colors);
    QPainter painter(this);
    drawBox(painter, rect(), options_.isPill ? chipHeight / 2.0 : 6, faded(color, 0.1), faded(color, 0.35));
    QRectF place = QRectF(rect()).adjusted(padding, 0, -padding, 0);
    if (!options_.icon.isEmpty()) {
        drawIcon(
            painter, QRectF(place.left(), (chipHeight - pictogram) / 2.0, pictogram, pictogram), options_.icon, ink);
        // The text starts after the pictogram and is elided within what is left.
        place.setLeft(place.left() + pictogram + gap);
    }
    painter.setPen(ink);
    drawLine(painter, place, options_.text);
}
