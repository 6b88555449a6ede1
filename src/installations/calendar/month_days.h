#pragma once

#include "installations/calendar/installations_by_day.h"
#include "ui/display/spinner.h"
#include "ui/theme/animate.h"

#include <QWidget>

enum class MonthKnowledge { known, loading, failed };

// One day of the calendar, as it is painted.
struct CalendarDayCell {
    QDate day;
    qsizetype count = 0; // of its installations
    QList<InstallationCalendarTone> tones = {}; // the most urgent first
    bool isInMonth = true;
};

// The six weeks around a month. Each day shows what kinds of installations it has; one day is selected. Days whose
// installations are not known are hatched, so that nobody takes them for free.
class MonthDays : public QWidget {
    Q_OBJECT

public:
    MonthDays();

    void show(QDate month, QDate selectedDay, const InstallationsByDay& installations, MonthKnowledge knowledge);
    using QWidget::show;
    void growTo(int height); // of the whole; the weeks keep between their usual height and half as much again
    QSize sizeHint() const override;

signals:
    void dayWanted(QDate day);

protected:
    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* /*event*/) override { } // another month may lie under its second half
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    int rowHeight() const;
    QRectF placeOf(qsizetype index) const;
    const CalendarDayCell* cellAt(const QPointF& point) const;
    QString spokenTextOf(const CalendarDayCell& cell) const;
    bool isUnknown() const { return knowledge_ == MonthKnowledge::failed || waiting_.isShown(); }
    void drawCell(QPainter& painter, const CalendarDayCell& cell, const QRectF& place) const;
    void drawTones(QPainter& painter, const CalendarDayCell& cell, const QRectF& place) const;

    QList<CalendarDayCell> cells_;
    QDate month_, selectedDay_, previousDay_, hoveredDay_;
    GlidingValue selection_{this, 200}; // from the previous day, 0, to the selected one, 1
    qreal scale_ = 1; // of all sizes in a day
    MonthKnowledge knowledge_ = MonthKnowledge::loading;
    Spinner waiting_{this}; // shown: the month has been on its way for a while
};
