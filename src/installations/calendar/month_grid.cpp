#include "installations/calendar/month_grid.h"

#include "core/text.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/sideways_row.h"

using namespace Qt::StringLiterals;

MonthGrid::MonthGrid()
    : title_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold, .alignment = Qt::AlignHCenter})),
      days_(new MonthDays), future_(new QWidget)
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
    auto* months = new SidewaysRow(6);
    column->addWidget(months);
    for (int i = 0; i < mostFutureMonths; ++i) {
        auto* month = new Button({.text = {}, .icon = u"event"_s, .kind = ButtonKind::outlined, .height = 32});
        months->row()->addWidget(month);
        futureMonths_.append(month);
        connect(month, &Button::clicked, this, [this, i] { emit dayWanted(futureDays_.value(i)); });
    }
    months->row()->addStretch(1);
    layout()->addWidget(future_);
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
    futureDays_.clear();
    for (qsizetype i = 0; i < futureMonths_.size(); ++i) {
        futureMonths_[i]->setVisible(i < future.size());
        if (i >= future.size())
            continue;
        const auto& [first, count] = future[i];
        futureDays_.append(first);
        futureMonths_[i]->setText(
            russianMonthName(first, first.year() != month.year()) + u" · "_s + QString::number(count));
    }
}
