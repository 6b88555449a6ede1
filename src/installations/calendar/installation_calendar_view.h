#pragma once

#include "installations/calendar/installations_state.h"

#include <QWidget>

class CalendarFilterBar;
class DayHeading;
class LazyRows;
class LoadView;
class MonthGrid;
class ScrollPage;
class ThinProgress;
class QVBoxLayout;

// A month of installations, and those of the selected day: beside each other, or below in a narrow window.
class InstallationCalendarView : public QWidget {
    Q_OBJECT

public:
    explicit InstallationCalendarView(InstallationsState& state);

signals:
    void openWanted(const InstallationSummary& installation);
    void rescheduleWanted(const InstallationSummary& installation); // only from members who may manage

protected:
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    QWidget* buildContent();
    void placeParts();
    void refresh();
    void showDay(QList<InstallationSummary> installations, bool isKnown);

    InstallationsState& state_;
    CalendarFilterBar* filters_;
    ThinProgress* progress_;
    MonthGrid* month_;
    DayHeading* heading_;
    LoadView* instead_; // of the day's installations, when there are none to show
    LazyRows* cards_;
    ScrollPage* monthColumn_;
    QWidget* line_; // between the two columns
    QVBoxLayout *besideMonth_, *aboveCards_; // the heading stands in one of them, the month in a wide window in neither
    bool isWide_ = true;
    QDate shownDay_;
};
