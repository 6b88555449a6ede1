#include "ui/display/status_chip.h"

#include "ui/overlays/hint.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QEvent>
#include <QFontMetricsF>
#include <QPainter>

#include <cmath>

static constexpr int chipHeight = 22, padding = 8, pictogram = 13, gap = 4;

static QFont chipFont()
{
    return textFont(11, Weight::medium);
}

QSize sizeOfStatusChip(const StatusChipOptions& options)
{
    const int text = int(std::ceil(QFontMetricsF(chipFont()).horizontalAdvance(options.text)));
    return {text + 2 * padding + (options.icon.isEmpty() ? 0 : pictogram + gap), chipHeight};
}

void drawStatusChip(QPainter& painter, const QRectF& place, const StatusChipOptions& options, const UiColors& colors)
{
    const QColor given = options.role ? colors.*options.role : options.color;
    const QColor color = given.isValid() ? given : colors.secondaryText;
    const QColor ink = legible(color, colors);
    drawBox(painter, place, options.isPill ? chipHeight / 2.0 : 6, faded(color, 0.1), faded(color, 0.35));
    QRectF inside = place.adjusted(padding, 0, -padding, 0);
    if (!options.icon.isEmpty()) {
        QRectF icon(inside.left(), 0, pictogram, pictogram);
        icon.moveTop(place.center().y() - pictogram / 2.0);
        drawIcon(painter, icon, options.icon, ink);
        inside.setLeft(inside.left() + pictogram + gap);
    }
    painter.setFont(chipFont());
    painter.setPen(ink);
    drawLine(painter, inside, options.text);
}

StatusChip::StatusChip(StatusChipOptions options, QWidget* parent) : QWidget(parent)
{
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    set(options);
}

void StatusChip::set(const StatusChipOptions& options)
{
    options_ = options;
    setAccessibleName(options.text);
    updateGeometry();
    update();
}

QSize StatusChip::minimumSizeHint() const
{
    constexpr int least = 40;
    return {std::min(least, sizeHint().width()), chipHeight};
}

bool StatusChip::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip || !hintOf(this).isEmpty() || width() >= sizeHint().width())
        return QWidget::event(event);
    showHint(this, rect(), options_.text); // what was cut
    return true;
}

void StatusChip::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    drawStatusChip(painter, rect(), options_, colorsOf(this));
}
