#include "ui/dialogs/date_dialogs.h"

#include "core/clock.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/month_view.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

#include <QLocale>

using namespace Qt::StringLiterals;

static constexpr int monthWidth = 280, monthGap = 32, sideRoom = 48;

static QString monthName(QDate month)
{
    QString name = QLocale(QLocale::Russian).standaloneMonthName(month.month());
    name[0] = name[0].toUpper();
    return name + u' ' + QString::number(month.year());
}

// Pages through months, one or two at a time.
class DatesDialog : public DialogOf<DateRange> {
public:
    DatesDialog(const DateRangePick& pick, const QString& cancelText, bool isPeriod)
        : DialogOf({.title = pick.helpText, .width = isPeriod ? 2 * monthWidth + monthGap + sideRoom : 368}),
          pick_(pick), isPeriod_(isPeriod)
    {
        previous_ = new IconButton({.icon = u"chevron_left"_s, .hint = u"Предыдущий месяц"_s});
        next_ = new IconButton({.icon = u"chevron_right"_s, .hint = u"Следующий месяц"_s});
        auto* months = addRow(body(), monthGap);
        months->addStretch();
        for (int i = 0; i < (isPeriod ? 2 : 1); ++i) {
            auto* month = addColumn(months, 4);
            auto* bar = addRow(month, 0); // the title stands over the middle of its month
            titles_ << new ElidedLabel({}, {.weight = Weight::medium, .alignment = Qt::AlignHCenter});
            const bool isFirst = i == 0, isLast = i == int(isPeriod);
            bar->addWidget(isFirst ? previous_ : spaceLike(previous_));
            bar->addWidget(titles_.last(), 1);
            bar->addWidget(isLast ? next_ : spaceLike(next_));
            auto* view = new MonthView;
            view->setBounds(pick.first, pick.last);
            connect(view, &MonthView::dayPressed, this, &DatesDialog::choose);
            connect(view, &MonthView::dayWanted, this, &DatesDialog::moveFocusTo);
            month->addWidget(view);
            views_ << view;
        }
        months->addStretch();
        connect(previous_, &IconButton::clicked, this, [this] { turnTo(views_.first()->month().addMonths(-1)); });
        connect(next_, &IconButton::clicked, this, [this] { turnTo(views_.first()->month().addMonths(1)); });
        if (isPeriod)
            body()->addWidget(
                summary_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .alignment = Qt::AlignHCenter}));
        addCancelButton(cancelText);
        confirm_ =
            addButton({.text = pick.saveText.isEmpty() ? pick.confirmText : pick.saveText, .kind = ButtonKind::filled});
        connect(confirm_, &Button::clicked, this, [this] { closeWith({chosen_.from, end()}); });

        if (pick.initial)
            chosen_ = *pick.initial;
        const QDate today = currentTime().toLocalTime().date();
        const QDate start = std::clamp(chosen_.from.isValid() ? chosen_.from : today, pick.first, pick.last);
        turnTo(start);
        moveFocusTo(start);
        views_.first()->show(); // what is still hidden does not get the focus
        views_.first()->setFocus();
        showChosen();
    }

private:
    static QWidget* spaceLike(const QWidget* control)
    {
        auto* space = new QWidget;
        space->setFixedSize(control->sizeHint());
        return space;
    }

    QDate end() const { return chosen_.to.isValid() ? chosen_.to : chosen_.from; }

    void choose(QDate day)
    {
        const bool isSecond = isPeriod_ && chosen_.from.isValid() && !chosen_.to.isValid() && day >= chosen_.from;
        chosen_ = isSecond ? DateRange{chosen_.from, day} : DateRange{day, isPeriod_ ? QDate() : day};
        for (MonthView* view : views_)
            view->setFocusDay(day);
        showChosen();
    }

    void showChosen()
    {
        for (MonthView* view : views_)
            view->setPeriod(chosen_.from, end());
        confirm_->setEnabled(chosen_.from.isValid());
        if (!summary_)
            return;
        const auto text = [](QDate day) { return day.toString(u"dd.MM.yyyy"_s); };
        summary_->setText(!chosen_.from.isValid() ? u"Выберите первый день"_s
                : !chosen_.to.isValid()           ? text(chosen_.from) + u" — выберите последний день"_s
                                                  : text(chosen_.from) + u" — "_s + text(chosen_.to));
    }

    void turnTo(QDate month)
    {
        month = QDate(month.year(), month.month(), 1);
        for (int i = 0; i < views_.size(); ++i) {
            views_[i]->setMonth(month.addMonths(i));
            titles_[i]->setText(monthName(month.addMonths(i)));
        }
        previous_->setEnabled(month > pick_.first);
        next_->setEnabled(month.addMonths(int(views_.size())) <= pick_.last);
    }

    void moveFocusTo(QDate day)
    {
        const QDate month(day.year(), day.month(), 1);
        if (month < views_.first()->month())
            turnTo(month);
        else if (month > views_.last()->month())
            turnTo(month.addMonths(1 - int(views_.size())));
        for (MonthView* view : views_) {
            view->setFocusDay(day);
            if (view->month() == month && QWidget::isAncestorOf(focusWidget()))
                view->setFocus(Qt::OtherFocusReason);
        }
    }

    DateRangePick pick_;
    bool isPeriod_;
    DateRange chosen_;
    IconButton *previous_, *next_;
    QList<ElidedLabel*> titles_;
    QList<MonthView*> views_;
    ElidedLabel* summary_ = nullptr;
    Button* confirm_;
};

Task<std::optional<QDate>> showDatePickerDialog(QWidget& opener, DatePick pick)
{
    DateRangePick days{
        .first = pick.first, .last = pick.last, .helpText = pick.helpText, .confirmText = pick.confirmText};
    if (pick.initial.isValid())
        days.initial = DateRange{pick.initial, pick.initial};
    const auto answer = co_await openDialog(opener, new DatesDialog(days, pick.cancelText, false));
    if (!answer)
        co_return std::nullopt;
    co_return answer->from;
}

Task<std::optional<DateRange>> showDateRangeDialog(QWidget& opener, DateRangePick pick)
{
    co_return co_await openDialog(opener, new DatesDialog(pick, u"Отмена"_s, true));
}
