#include "installations/calendar/month_grid.h"

#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/sideways_row.h"

using namespace Qt::StringLiterals;

static constexpr int futureHeight = 32;

MonthGrid::MonthGrid()
    : title_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold, .alignment = Qt::AlignHCenter})),
      days_(new MonthDays), future_(new QWidget), futureRow_(new SidewaysRow(6))
{
    columnIn(this, 4, {12, 8, 12, 12});
    buildHeader();
    layout()->addWidget(days_);
    buildFutureMonths();
    connect(days_, &MonthDays::dayWanted, this, &MonthGrid::dayWanted);
}

void MonthGrid::buildHeader()
{
    auto* header = new QWidget;
    auto* row = rowIn(header);
    auto* previous = new IconButton({.icon = u"chevron_left"_s, .hint = u"Предыдущий месяц"_s});
    auto* next = new IconButton({.icon = u"chevron_right"_s, .hint = u"Следующий месяц"_s});
    row->addWidget(previous);
    row->addWidget(title_, 1);
    row->addWidget(next);
    layout()->addWidget(header);
    connect(previous, &IconButton::clicked, this, [this] { emit monthShifted(-1); });
    connect(next, &IconButton::clicked, this, [this] { emit monthShifted(1); });
}

void MonthGrid::buildFutureMonths()
{
    auto* column = columnIn(future_, 6, {0, 8, 0, 0});
    column->addWidget(new ElidedLabel(
        u"Будущие месяцы"_s, {.size = 12, .weight = Weight::medium, .color = &UiColors::secondaryText}));
    column->addWidget(futureRow_);
    futureRow_->row()->addStretch(1);
    futureRow_->setFixedHeight(futureHeight); // its buttons come later
    layout()->addWidget(future_);
}

Button* MonthGrid::buildFutureMonth(QDate first)
{
    auto* month = new Button({.text = {}, .icon = u"event"_s, .kind = ButtonKind::outlined, .height = futureHeight});
    connect(month, &Button::clicked, this, [this, first] { emit dayWanted(first); });
    return month;
}

void MonthGrid::growTo(int height)
{
    constexpr int around = 140; // the title and the later months
    days_->growTo(height - around);
}

void MonthGrid::showMonth(QDate month, const QList<FutureMonthCount>& future)
{
    title_->setText(russianMonthName(month));
    future_->setVisible(!future.isEmpty());
    // Each month keeps its button: the second half of a double click must not open the month that moves up.
    QHash<QDate, Button*> old = std::exchange(futureMonths_, {});
    for (int i = 0; i < future.size(); ++i) {
        const auto& [first, count] = future[i];
        Button* button = old.take(first);
        if (!button)
            button = buildFutureMonth(first);
        futureMonths_.insert(first, button);
        if (futureRow_->row()->indexOf(button) != i)
            futureRow_->row()->insertWidget(i, button);
        button->setText(russianMonthName(first, first.year() != month.year()) + u" · "_s + QString::number(count));
    }
    for (Button* gone : std::as_const(old)) {
        gone->hide();
        gone->deleteLater();
    }
}
