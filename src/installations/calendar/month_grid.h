#pragma once

#include "installations/calendar/installation_month.h"
#include "installations/calendar/month_days.h"

#include <QHash>

class Button;
class ElidedLabel;
class IconButton;
class SidewaysRow;

// A month with its title, and the later months in which something is planned.
class MonthGrid : public QWidget {
    Q_OBJECT

public:
    MonthGrid();

    MonthDays& days() const { return *days_; }
    void growTo(int height); // where there is room
    void showMonth(QDate month, const QList<FutureMonthCount>& future);

signals:
    void monthShifted(int step);
    void dayWanted(QDate day);

private:
    void buildHeader();
    void buildFutureMonths();
    Button* buildFutureMonth(QDate first);

    ElidedLabel* title_;
    MonthDays* days_;
    QWidget* future_;
    SidewaysRow* futureRow_;
    QHash<QDate, Button*> futureMonths_; // by their first days
};
