#include "ui/dialogs/time_dial.h"

#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QMouseEvent>
#include <QPainter>

#include <cmath>
#include <numbers>

using namespace Qt::StringLiterals;

// px from the middle. The hours from 1 to 12 stand in the outer ring, those of the afternoon inside it.
static constexpr qreal outerRing = 104, innerRing = 68, disc = 18;
static constexpr int minuteStep = 5; // finer than that a mouse does not aim; the field takes any minute

TimeDial::TimeDial(QWidget* parent) : QWidget(parent)
{
    setFixedSize(TimeDial::sizeHint());
    setCursor(Qt::PointingHandCursor);
}

void TimeDial::setValue(Part part, int value)
{
    part_ = part;
    value_ = value;
    update();
}

QPointF TimeDial::placeOf(int value) const
{
    const bool isInside = part_ == Part::hours && (value == 0 || value > 12);
    const qreal turn = part_ == Part::hours ? value / 12.0 : value / 60.0, angle = 2 * std::numbers::pi * turn;
    return QRectF(rect()).center() + (isInside ? innerRing : outerRing) * QPointF(std::sin(angle), -std::cos(angle));
}

int TimeDial::valueAt(const QPointF& point) const
{
    const QPointF way = point - QRectF(rect()).center();
    const qreal turn = std::atan2(way.x(), -way.y()) / (2 * std::numbers::pi);
    const int twelfth = (qRound(turn * 12) + 12) % 12;
    if (part_ == Part::minutes)
        return twelfth * minuteStep;
    const bool isInside = std::hypot(way.x(), way.y()) < (outerRing + innerRing) / 2;
    return isInside ? (twelfth ? twelfth + 12 : 0) : (twelfth ? twelfth : 12);
}

void TimeDial::turnTo(const QPointF& point)
{
    if (std::exchange(value_, valueAt(point)) != value_)
        emit turned(value_);
    update();
}

void TimeDial::mousePressEvent(QMouseEvent* event)
{
    const bool isSecond = event->type() == QEvent::MouseButtonDblClick; // it would meet the minutes
    isTurning_ = event->button() == Qt::LeftButton && !isSecond;
    if (isTurning_)
        turnTo(event->position());
}

void TimeDial::mouseMoveEvent(QMouseEvent* event)
{
    if (isTurning_)
        turnTo(event->position());
}

void TimeDial::mouseReleaseEvent(QMouseEvent* /*event*/)
{
    if (std::exchange(isTurning_, false))
        emit released();
}

void TimeDial::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QPointF middle = QRectF(rect()).center(), chosen = placeOf(value_);
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    drawBox(painter, rect(), width() / 2.0, faded(colors.text, hoverShare));
    painter.setPen(QPen(colors.main, 2));
    painter.drawLine(middle, chosen);
    const auto around = [](const QPointF& point, qreal radius) {
        return QRectF(point, QSizeF()).adjusted(-radius, -radius, radius, radius);
    };
    drawBox(painter, around(middle, 4), 4, colors.main);
    drawBox(painter, around(chosen, disc), disc, colors.main);

    const bool hasHours = part_ == Part::hours;
    for (int value = 0; value < (hasHours ? 24 : 60); value += hasHours ? 1 : minuteStep) {
        const bool isInside = hasHours && (value == 0 || value > 12), isChosen = value == value_;
        painter.setFont(textFont(isInside ? 12 : 14, isChosen ? Weight::bold : Weight::normal));
        painter.setPen(isChosen ? colors.onMain : isInside ? colors.secondaryText : colors.text);
        const int digits = hasHours && value ? 1 : 2;
        drawLine(painter, around(placeOf(value), disc), QString::number(value).rightJustified(digits, u'0'),
            Qt::AlignHCenter);
    }
}
