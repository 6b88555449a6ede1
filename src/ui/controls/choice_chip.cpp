#include "ui/controls/choice_chip.h"

#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>

using namespace Qt::StringLiterals;

static constexpr int chipHeight = 32, chipPadding = 12, chipGap = 6, chipPictogram = 16, badgeHeight = 18;

ChoiceChip::ChoiceChip(ChoiceChipOptions options, QWidget* parent) : Pressable(parent), options_(std::move(options))
{
    setCheckable(true);
    setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    set(options_);
}

void ChoiceChip::set(const ChoiceChipOptions& options)
{
    options_ = options;
    setText(options.text);
    updateGeometry();
    update();
}

int ChoiceChip::badgeWidth() const
{
    if (options_.count < 0)
        return 0;
    const QFontMetricsF metrics(textFont(11, Weight::bold));
    return std::max(badgeHeight, int(std::ceil(metrics.horizontalAdvance(QString::number(options_.count)))) + 10);
}

QSize ChoiceChip::sizeHint() const
{
    // The bold text of a chosen chip has its place from the start.
    const qreal text = QFontMetricsF(textFont(13, Weight::bold)).horizontalAdvance(options_.text);
    const int badge = badgeWidth();
    return {int(std::ceil(text)) + 2 * chipPadding + (hasMark() ? chipPictogram + chipGap : 0)
            + (badge ? badge + chipGap - 4 : 0) + (options_.isClearable ? chipPictogram + chipGap - 4 : 0),
        chipHeight};
}

void ChoiceChip::drawBadge(QPainter& painter, const QRectF& place, const QColor& color) const
{
    const UiColors& colors = colorsOf(this);
    drawBox(painter, place, badgeHeight / 2.0, isChecked() ? color : faded(color, 0.18));
    painter.setFont(textFont(11, Weight::bold));
    const QColor onColor = color.lightnessF() > 0.6 ? QColor(Qt::black) : QColor(Qt::white);
    painter.setPen(isChecked() ? onColor : legible(color, colors));
    drawLine(painter, place, QString::number(options_.count), Qt::AlignHCenter);
}

void ChoiceChip::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QColor color = options_.color.isValid() ? options_.color : colors.main;
    const qreal radius = chipHeight / 2.0;
    QPainter painter(this);
    if (!isEnabled())
        painter.setOpacity(disabledShare);
    if (isChecked())
        drawBox(painter, rect(), radius, faded(color, colors.isDark ? 0.18 : 0.12),
            faded(color, colors.isDark ? 0.55 : 0.4));
    else
        drawBox(painter, rect(), radius, colors.surface, colors.outline);
    drawBox(painter, rect(), radius, stateLayer(colors.text));

    const qreal side = chipPadding + std::floor(std::max(0, width() - sizeHint().width()) / 2.0);
    QRectF place = QRectF(rect()).adjusted(side, 0, -side, 0);
    const QColor ink = options_.color.isValid() || isChecked() ? legible(color, colors) : colors.text;
    if (hasMark()) {
        const QRectF mark(place.left(), (chipHeight - chipPictogram) / 2, chipPictogram, chipPictogram);
        if (options_.swatch.isValid())
            drawBox(painter, mark.adjusted(1, 1, -1, -1), 7, options_.swatch, faded(colors.text, 0.25));
        else
            drawIcon(painter, mark, options_.icon, ink);
        place.setLeft(place.left() + chipPictogram + chipGap);
    }
    if (options_.isClearable) {
        place.setRight(place.right() + 4 - chipPictogram);
        drawIcon(painter, QRectF(place.right(), (chipHeight - chipPictogram) / 2, chipPictogram, chipPictogram),
            u"close"_s, ink);
        place.setRight(place.right() - chipGap);
    }
    if (const int badge = badgeWidth()) {
        place.setRight(place.right() + 4 - badge);
        drawBadge(painter, QRectF(place.right(), (chipHeight - badgeHeight) / 2, badge, badgeHeight), color);
        place.setRight(place.right() - chipGap);
    }
    painter.setFont(textFont(13, isChecked() ? Weight::bold : Weight::medium));
    painter.setPen(ink);
    drawLine(painter, place, options_.text, Qt::AlignHCenter);
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colors);
}
