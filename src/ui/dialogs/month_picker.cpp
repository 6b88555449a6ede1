#include "ui/dialogs/month_picker.h"

#include "core/text.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/month_view.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int monthGap = 32, denseCell = 32;

static QWidget* spaceLike(const QWidget* control)
{
    auto* space = new QWidget;
    space->setFixedSize(control->sizeHint());
    return space;
}

MonthPicker::MonthPicker(const MonthPickerOptions& options)
    : first_(options.first), last_(options.last),
      previous_(new IconButton({.icon = u"chevron_left"_s, .hint = u"Предыдущий месяц"_s})),
      next_(new IconButton({.icon = u"chevron_right"_s, .hint = u"Следующий месяц"_s}))
{
    auto* row = rowIn(this, monthGap);
    row->addStretch();
    for (int i = 0; i < options.months; ++i)
        addMonth(
            row, new MonthView(options.isDense ? denseCell : MonthView::usualCell), i == 0, i == options.months - 1);
    row->addStretch();
    setFocusProxy(views_.first());
    connect(previous_, &IconButton::clicked, this, [this] { page(-1); });
    connect(next_, &IconButton::clicked, this, [this] { page(1); });
    turnTo(options.shown);
    showDay(options.shown);
}

int MonthPicker::widthFor(int months)
{
    return months * (7 * MonthView::usualCell + monthGap) - monthGap;
}

void MonthPicker::addMonth(QBoxLayout* months, MonthView* view, bool isFirst, bool isLast)
{
    auto* month = addColumn(months, 4);
    auto* bar = addRow(month, 0); // the title stands over the middle of its month
    titles_ << new ElidedLabel({}, {.weight = Weight::medium, .alignment = Qt::AlignHCenter});
    bar->addWidget(isFirst ? previous_ : spaceLike(previous_));
    bar->addWidget(titles_.last(), 1);
    bar->addWidget(isLast ? next_ : spaceLike(next_));
    view->setBounds(first_, last_);
    connect(view, &MonthView::dayPressed, this, [this](QDate day) {
        showDay(day);
        emit dayPressed(day);
    });
    connect(view, &MonthView::dayWanted, this, &MonthPicker::showDay);
    month->addWidget(view);
    views_ << view;
}

void MonthPicker::setPeriod(QDate from, QDate to)
{
    for (MonthView* view : std::as_const(views_))
        view->setPeriod(from, to);
}

void MonthPicker::turnTo(QDate month)
{
    month = QDate(month.year(), month.month(), 1);
    for (int i = 0; i < views_.size(); ++i) {
        const QDate shown = month.addMonths(i);
        views_[i]->setMonth(shown);
        titles_[i]->setText(russianMonthName(shown));
    }
    previous_->setEnabled(month > first_);
    next_->setEnabled(month.addMonths(int(views_.size())) <= last_);
}

// The day that the keys are at goes along: Enter would take one that is out of sight.
void MonthPicker::page(int months)
{
    turnTo(views_.first()->month().addMonths(months));
    showDay(std::clamp(day_.addMonths(months), first_, last_));
}

void MonthPicker::showDay(QDate day)
{
    day_ = day;
    const QDate month(day.year(), day.month(), 1);
    if (month < views_.first()->month())
        turnTo(month);
    else if (month > views_.last()->month())
        turnTo(month.addMonths(1 - int(views_.size())));
    const bool hasFocus = std::ranges::any_of(views_, &QWidget::hasFocus); // not one of the arrows
    for (MonthView* view : std::as_const(views_)) {
        view->setFocusDay(day);
        if (hasFocus && view->month() == month)
            view->setFocus(Qt::OtherFocusReason);
    }
}
