#pragma once

#include <QDate>
#include <QList>
#include <QWidget>

class ElidedLabel;
class IconButton;
class MonthView;
class QBoxLayout;

struct MonthPickerOptions {
    QDate first, last; // what can be chosen
    QDate shown; // at first
    int months = 1; // side by side
    bool isDense = false; // for a calendar among other fields
};

// Pages through months, one or two at a time. It tells which day was pressed; whoever owns the choice marks it.
//
//     auto* days = new MonthPicker({.first = today, .last = today.addYears(3), .shown = start});
//     days->setPeriod(start, start);
class MonthPicker : public QWidget {
    Q_OBJECT

public:
    explicit MonthPicker(const MonthPickerOptions& options);

    void setPeriod(QDate from, QDate to); // the same day twice for a single one
    void showDay(QDate day); // turns to it, and the arrow keys go on from there

    static int widthFor(int months);

signals:
    void dayPressed(QDate day);

private:
    void addMonth(QBoxLayout* months, MonthView* view, bool isFirst, bool isLast);
    void turnTo(QDate month);
    void page(int months);

    QDate first_, last_;
    QDate day_; // where the arrow keys are
    IconButton *previous_, *next_;
    QList<ElidedLabel*> titles_;
    QList<MonthView*> views_;
};
