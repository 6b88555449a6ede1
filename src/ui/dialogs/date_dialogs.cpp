/*
 * Lets a person pick one day or a period in the same dialog. Each pressed day goes through choose,
 * which updates the chosen range, and showChosen then refreshes the calendar, the confirm button
 * and the summary. The last day may still be open, so both display and answer take it from end().
 * The single-day function wraps its request as a range and returns the first day of the answer.
 */
#include "ui/dialogs/date_dialogs.h"

#include "core/clock.h"
#include "core/text.h"
#include "ui/dialogs/dialog.h"
#include "ui/dialogs/month_picker.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

class DatesDialog : public DialogOf<DateRange> {
public:
    DatesDialog(const DateRangePick& pick, const QString& cancelText, bool isPeriod)
        : DialogOf({.title = pick.helpText, .width = isPeriod ? MonthPicker::widthFor(2) + 48 : 368}),
          isPeriod_(isPeriod), last_(pick.last),
          daysAfterFirst_(pick.initial && pick.keepsLength ? pick.initial->from.daysTo(pick.initial->to) : 0),
          chosen_(pick.initial.value_or(DateRange())),
          months_(new MonthPicker(
              {.first = pick.first, .last = pick.last, .shown = firstShown(pick), .months = isPeriod ? 2 : 1}))
    {
        body()->addWidget(months_);
        connect(months_, &MonthPicker::dayPressed, this, &DatesDialog::choose);
        if (isPeriod)
            body()->addWidget(
                summary_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .alignment = Qt::AlignHCenter}));
        addCancelButton(cancelText);
        confirm_ =
            addButton({.text = pick.saveText.isEmpty() ? pick.confirmText : pick.saveText, .kind = ButtonKind::filled});
        connect(confirm_, &Button::clicked, this, [this] { closeWith({chosen_.from, end()}); });
        months_->show(); // what is still hidden does not get the focus
        months_->setFocus();
        showChosen();
    }

private:
    static QDate firstShown(const DateRangePick& pick)
    {
        const QDate wanted = pick.initial ? pick.initial->from : currentTime().toLocalTime().date();
        // Needs first to be no later than last, as std::clamp does.
        return std::clamp(wanted, pick.first, pick.last);
    }

    QDate end() const
    {
        // With 6 days to add and a limit on the 30th, pressing the 27th ends the period on the
        // 30th. Without a first day the result is null too, since a null date sorts before the
        // limit.
        return chosen_.to.isValid() ? chosen_.to : std::min(chosen_.from.addDays(daysAfterFirst_), last_);
    }

    void choose(QDate day)
    {
        // Pressing 10 and then 14 gives 10 to 14; a third press starts a new period. A second day
        // before the first also starts over, and the same day twice makes a period of one day.
        const bool isSecond = isPeriod_ && chosen_.from.isValid() && !chosen_.to.isValid() && day >= chosen_.from;
        chosen_ = isSecond ? DateRange{chosen_.from, day} : DateRange{day, isPeriod_ ? QDate() : day};
        showChosen();
    }

    void showChosen()
    {
        months_->setPeriod(chosen_.from, end());
        // A first day is enough to confirm, because end() supplies the last one.
        confirm_->setEnabled(chosen_.from.isValid());
        if (summary_)
            summary_->setText(summaryText());
    }

    QString summaryText() const
    {
        if (!chosen_.from.isValid())
            return u"Выберите первый день"_s;
        const QString first = formatDate(chosen_.from) + u" — "_s;
        if (!chosen_.to.isValid() && daysAfterFirst_ == 0)
            return first + u"выберите последний день"_s;
        const QString period = first + formatDate(end());
        return chosen_.to.isValid() ? period : period + u", или выберите другой последний день"_s;
    }

    bool isPeriod_;
    const QDate last_;
    const qint64 daysAfterFirst_;
    DateRange chosen_;
    MonthPicker* months_;
    ElidedLabel* summary_ = nullptr;
    Button* confirm_;
};

Task<std::optional<QDate>> showDatePickerDialog(QWidget& opener, DatePick pick)
{
    DateRangePick days{
        .first = pick.first, .last = pick.last, .helpText = pick.helpText, .confirmText = pick.confirmText};
    // An invalid date leaves the range empty, so the calendar opens at today, kept within the
    // limits.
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
