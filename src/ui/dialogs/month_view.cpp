#include "ui/dialogs/month_view.h"

#include "core/clock.h"
#include "ui/display/spoken_label.h"
#include "ui/focus/tab_order.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QHoverEvent>
#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

MonthView::MonthView(int cell, QWidget* parent) : QWidget(parent), cell_(cell), names_(cell * 7 / 10)
{
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::StrongFocus);
    setFixedSize(MonthView::sizeHint());
    setFont(textFont(13));
}

QSize MonthView::sizeHint() const
{
    return {7 * cell_, names_ + 6 * cell_};
}

void MonthView::setBounds(QDate first, QDate last)
{
    first_ = first;
    last_ = last;
    update();
}

void MonthView::setMonth(QDate anyDay)
{
    month_ = QDate(anyDay.year(), anyDay.month(), 1);
    update();
}

void MonthView::setPeriod(QDate from, QDate to)
{
    from_ = from;
    to_ = to;
    update();
}

void MonthView::setFocusDay(QDate day)
{
    focusDay_ = day;
    setSpokenPlace(*this, day.toString(u"dd.MM.yyyy"_s));
    update();
}

QRectF MonthView::placeOf(QDate day) const
{
    const int index = int(month_.daysTo(day)) + month_.dayOfWeek() - 1;
    return {qreal(index % 7 * cell_), qreal(names_ + index / 7 * cell_), qreal(cell_), qreal(cell_)};
}

QDate MonthView::dayAt(const QPointF& point) const
{
    if (point.y() < names_ || point.x() < 0 || point.x() >= 7 * cell_)
        return {};
    const int index = int(point.y() - names_) / cell_ * 7 + int(point.x()) / cell_;
    const QDate day = month_.addDays(index - month_.dayOfWeek() + 1);
    return day.month() == month_.month() && isOffered(day) ? day : QDate();
}

bool MonthView::event(QEvent* event)
{
    if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverLeave) {
        const bool isInside = event->type() == QEvent::HoverMove;
        const QDate day = isInside ? dayAt(static_cast<QHoverEvent*>(event)->position()) : QDate();
        setCursor(day.isValid() ? Qt::PointingHandCursor : Qt::ArrowCursor);
        if (std::exchange(hoveredDay_, day) != day)
            update();
    }
    return QWidget::event(event);
}

void MonthView::mousePressEvent(QMouseEvent* event)
{
    const QDate day = dayAt(event->position());
    const bool isSecond = event->type() == QEvent::MouseButtonDblClick; // it would end the period on its first day
    if (event->button() == Qt::LeftButton && !isSecond && day.isValid())
        emit dayPressed(day);
}

void MonthView::keyPressEvent(QKeyEvent* event)
{
    QDate day = focusDay_;
    switch (event->key()) {
    case Qt::Key_Left:
        day = day.addDays(-1);
        break;
    case Qt::Key_Right:
        day = day.addDays(1);
        break;
    case Qt::Key_Up:
        day = day.addDays(-7);
        break;
    case Qt::Key_Down:
        day = day.addDays(7);
        break;
    case Qt::Key_PageUp:
        day = day.addMonths(-1);
        break;
    case Qt::Key_PageDown:
        day = day.addMonths(1);
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (day == from_ || day == to_) // it is chosen: Enter is for the dialog
            return QWidget::keyPressEvent(event);
        [[fallthrough]];
    case Qt::Key_Space:
        if (isOffered(day))
            emit dayPressed(day);
        return;
    default:
        return QWidget::keyPressEvent(event);
    }
    if (isOffered(day))
        emit dayWanted(day);
}

void MonthView::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    painter.setOpacity(isEnabled() ? 1 : disabledShare);
    painter.setFont(textFont(12, Weight::medium));
    painter.setPen(colorsOf(this).secondaryText);
    const QStringList days{u"Пн"_s, u"Вт"_s, u"Ср"_s, u"Чт"_s, u"Пт"_s, u"Сб"_s, u"Вс"_s};
    for (int i = 0; i < 7; ++i)
        drawLine(painter, QRectF(i * cell_, 0, cell_, names_), days[i], Qt::AlignHCenter);
    drawPeriod(painter);
    for (QDate day = month_; day.month() == month_.month(); day = day.addDays(1))
        drawDay(painter, day);
}

// One band for each week, from the first to the last day of the period.
void MonthView::drawPeriod(QPainter& painter) const
{
    if (!from_.isValid() || from_ >= to_)
        return;
    const QDate last = std::min(to_, month_.addMonths(1).addDays(-1));
    for (QDate day = std::max(from_, month_); day <= last; day = day.addDays(8 - day.dayOfWeek())) {
        const QDate end = std::min(last, day.addDays(7 - day.dayOfWeek()));
        const QRectF band = placeOf(day).united(placeOf(end)).adjusted(2, 2, -2, -2);
        drawBox(painter, band, band.height() / 2, faded(colorsOf(this).main, choiceShare));
    }
}

void MonthView::drawDay(QPainter& painter, QDate day) const
{
    const UiColors& colors = colorsOf(this);
    const QRectF place = placeOf(day), disc = place.adjusted(2, 2, -2, -2);
    const qreal radius = disc.width() / 2;
    const bool isEnd = day == from_ || day == to_;
    if (isEnd)
        drawBox(painter, disc, radius, colors.main);
    else if (day == currentTime().toLocalTime().date())
        drawBox(painter, disc, radius, {}, colors.main);
    if (day == hoveredDay_)
        drawBox(painter, disc, radius, faded(isEnd ? colors.onMain : colors.text, pressShare));
    if (showsFocusRing(*this) && day == focusDay_)
        drawFocusRing(painter, place, place.width() / 2, colors);
    const QColor ink = isEnd ? colors.onMain : colors.text;
    painter.setFont(textFont(13, isEnd ? Weight::bold : Weight::normal));
    painter.setPen(isOffered(day) ? ink : faded(colors.text, disabledShare));
    drawLine(painter, place, QString::number(day.day()), Qt::AlignHCenter);
}
