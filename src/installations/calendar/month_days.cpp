#include "installations/calendar/month_days.h"

#include "core/clock.h"
#include "core/text.h"
#include "installations/calendar/installation_month.h"
#include "ui/display/spoken_label.h"
#include "ui/focus/tab_order.h"
#include "ui/overlays/hint.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QHelpEvent>
#include <QHoverEvent>
#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr int daysInWeek = 7, weeks = 6;
static constexpr int usualRow = 46, namesHeight = 26; // px of a week, and of the weekdays above

MonthDays::MonthDays()
{
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::StrongFocus);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

int MonthDays::rowHeight() const
{
    return qRound(usualRow * scale_);
}

QSize MonthDays::sizeHint() const
{
    return {daysInWeek * usualRow, namesHeight + weeks * rowHeight()};
}

// On a large screen the month is read from across the room.
void MonthDays::growTo(int height)
{
    constexpr qreal most = 1.5;
    const qreal scale = std::clamp(qreal(height - namesHeight) / (weeks * usualRow), 1.0, most);
    if (std::exchange(scale_, scale) != scale)
        updateGeometry();
}

void MonthDays::show(QDate month, QDate selectedDay, const InstallationsByDay& installations, MonthKnowledge knowledge)
{
    cells_.clear();
    const QDate first = month.addDays(1 - month.dayOfWeek());
    for (int i = 0; i < weeks * daysInWeek; ++i) {
        const QDate day = first.addDays(i);
        const auto ofDay = installations.value(day);
        cells_.append({day, ofDay.size(), tonesOf(ofDay), firstDayOfMonth(day) == month});
    }
    knowledge_ = knowledge;
    waiting_.setActive(knowledge == MonthKnowledge::loading);
    if (selectedDay != selectedDay_) {
        previousDay_ = std::exchange(selectedDay_, selectedDay);
        selection_.jumpTo(0);
        selection_.glideTo(1);
    }
    const QString place = spokenTextOf(cells_[first.daysTo(selectedDay)]);
    setSpokenPlace(*this, place);
    setSpokenLabel(this, place, QAccessible::Cell, true);
    update();
}

QString MonthDays::spokenTextOf(const CalendarDayCell& cell) const
{
    const QString day = formatDate(cell.day);
    return knowledge_ == MonthKnowledge::known ? day + u", "_s + installationCountText(cell.count) : day;
}

QRectF MonthDays::placeOf(qsizetype index) const
{
    const qreal width = qreal(this->width()) / daysInWeek;
    return {qreal(index % daysInWeek) * width, qreal(namesHeight + index / daysInWeek * rowHeight()), width,
        qreal(rowHeight())};
}

const CalendarDayCell* MonthDays::cellAt(const QPointF& point) const
{
    for (qsizetype i = 0; i < cells_.size(); ++i)
        if (placeOf(i).contains(point))
            return &cells_[i];
    return nullptr;
}

bool MonthDays::event(QEvent* event)
{
    if (event->type() == QEvent::HoverMove || event->type() == QEvent::HoverLeave) {
        const bool isInside = event->type() == QEvent::HoverMove;
        const CalendarDayCell* cell = isInside ? cellAt(static_cast<QHoverEvent*>(event)->position()) : nullptr;
        setCursor(cell ? Qt::PointingHandCursor : Qt::ArrowCursor);
        const QDate day = cell ? cell->day : QDate();
        if (std::exchange(hoveredDay_, day) != day)
            update();
    } else if (event->type() == QEvent::ToolTip) {
        if (const CalendarDayCell* cell = cellAt(static_cast<QHelpEvent*>(event)->pos()))
            showHint(this, placeOf(cell - cells_.constData()).toRect(), spokenTextOf(*cell));
        return true;
    }
    return QWidget::event(event);
}

void MonthDays::mousePressEvent(QMouseEvent* event)
{
    const CalendarDayCell* cell = cellAt(event->position());
    if (event->button() == Qt::LeftButton && cell)
        emit dayWanted(cell->day);
}

void MonthDays::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Left:
        return emit dayWanted(selectedDay_.addDays(-1));
    case Qt::Key_Right:
        return emit dayWanted(selectedDay_.addDays(1));
    case Qt::Key_Up:
        return emit dayWanted(selectedDay_.addDays(-daysInWeek));
    case Qt::Key_Down:
        return emit dayWanted(selectedDay_.addDays(daysInWeek));
    case Qt::Key_Home:
        return emit dayWanted(firstDayOfMonth(selectedDay_));
    case Qt::Key_End:
        return emit dayWanted(lastDayOfMonth(selectedDay_));
    case Qt::Key_PageUp:
        return emit dayWanted(selectedDay_.addMonths(-1));
    case Qt::Key_PageDown:
        return emit dayWanted(selectedDay_.addMonths(1));
    default:
        QWidget::keyPressEvent(event);
    }
}

void MonthDays::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    painter.setFont(textFont(11, Weight::medium));
    painter.setPen(colorsOf(this).secondaryText);
    const QStringList names{u"Пн"_s, u"Вт"_s, u"Ср"_s, u"Чт"_s, u"Пт"_s, u"Сб"_s, u"Вс"_s};
    for (int i = 0; i < daysInWeek; ++i)
        drawLine(painter, QRectF(placeOf(i).left(), 0, placeOf(i).width(), namesHeight), names[i], Qt::AlignHCenter);
    for (qsizetype i = 0; i < cells_.size(); ++i)
        drawCell(painter, cells_[i], placeOf(i));
}

void MonthDays::drawCell(QPainter& painter, const CalendarDayCell& cell, const QRectF& place) const
{
    constexpr qreal todayFilling = 0.35, todayEdge = 0.45, past = 0.68;
    constexpr int radius = 8;
    const UiColors& colors = colorsOf(this);
    const QRectF box = place.adjusted(2, 2, -2, -2);
    const QDate today = currentTime().toLocalTime().date();
    const bool isSelected = cell.day == selectedDay_, isToday = cell.day == today;

    if (isUnknown() && cell.isInMonth) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(QBrush(colors.outline, Qt::BDiagPattern));
        painter.drawRoundedRect(box, radius, radius);
    }
    if (isToday)
        drawBox(painter, box, radius, faded(colors.main, todayFilling), faded(colors.main, todayEdge));
    if (isSelected || cell.day == previousDay_)
        drawBox(painter, box, radius, faded(colors.main, isSelected ? qreal(selection_) : 1 - selection_));
    if (cell.day == hoveredDay_)
        drawBox(painter, box, radius, faded(isSelected ? colors.onMain : colors.text, pressShare));
    if (isSelected && showsFocusRing(*this))
        drawFocusRing(painter, box, radius, colors);

    QColor ink = colors.text;
    if (isSelected)
        ink = mixed(colors.text, colors.onMain, selection_);
    else if (isToday)
        ink = colors.text; // its filling needs it, also in another month
    else if (!cell.isInMonth)
        ink = faded(colors.secondaryText, disabledShare);
    else if (cell.day < today)
        ink = faded(colors.secondaryText, past);
    painter.setPen(ink);
    painter.setFont(textFont(qRound(12 * scale_), isSelected || isToday ? Weight::bold : Weight::medium));
    const QRectF number(place.left(), place.top() + 6 * scale_, place.width(), 18 * scale_);
    drawLine(painter, number, QString::number(cell.day.day()), Qt::AlignHCenter);
    drawTones(painter, cell, place);
}

void MonthDays::drawTones(QPainter& painter, const CalendarDayCell& cell, const QRectF& place) const
{
    constexpr int most = 3;
    const int dot = qRound(5 * scale_), gap = qRound(2 * scale_);
    const UiColors& colors = colorsOf(this);
    const qsizetype count = std::min<qsizetype>(most, cell.tones.size());
    if (!count)
        return;
    const int width = int(count) * (dot + gap) - gap;
    QRectF spot(place.center().x() - width / 2.0, place.top() + 30 * scale_, dot, dot);
    if (cell.day == selectedDay_) // the dots keep their colours on the dark filling
        drawBox(painter, QRectF(spot.topLeft(), QSizeF(width, dot)).adjusted(-3, -2, 3, 2), dot, colors.surface);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    for (qsizetype i = 0; i < count; ++i, spot.translate(dot + gap, 0)) {
        painter.setBrush(toneColor(cell.tones[i], colors));
        painter.drawEllipse(spot);
    }
    painter.restore();
}
