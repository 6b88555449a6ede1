#include "ui/dialogs/time_dialog.h"

#include "ui/dialogs/dialog.h"
#include "ui/dialogs/time_dial.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QTime>

using namespace Qt::StringLiterals;

// The field that has the focus decides which part the dial shows.
class TimeDialog : public DialogOf<QString> {
public:
    explicit TimeDialog(const TimePick& pick) : DialogOf({.title = pick.helpText, .width = 360, .gap = 16})
    {
        const QTime initial = QTime::fromString(pick.initial, u"HH:mm"_s); // "24:00" opens at midnight
        hours_ = {.name = TimeDial::Part::hours, .last = 23, .value = std::max(0, initial.hour())};
        minutes_ = {.name = TimeDial::Part::minutes, .last = 59, .value = std::max(0, initial.minute())};
        auto* row = addRow(body(), 8);
        row->addStretch();
        addField(row, hours_, u"Часы"_s);
        auto* colon = new ElidedLabel(u":"_s, {.size = 28, .weight = Weight::medium});
        colon->setContentsMargins(0, 16, 0, 0); // level with the fields, whose labels stand above them
        row->addWidget(colon);
        addField(row, minutes_, u"Минуты"_s);
        row->addStretch();
        body()->addWidget(dial_ = new TimeDial, 0, Qt::AlignHCenter);
        connect(dial_, &TimeDial::turned, this, [this](int value) {
            shown_->value = value;
            fill(*shown_);
        });
        connect(dial_, &TimeDial::released, this, [this] { goTo(minutes_); });
        addCancelButton(pick.cancelText);
        confirm_ = addButton({.text = pick.confirmText, .kind = ButtonKind::filled});
        connect(confirm_, &Button::clicked, this,
            [this] { closeWith(twoDigits(hours_.value) + u':' + twoDigits(minutes_.value)); });
        goTo(hours_);
    }

    bool hasUnsavedWork() const override { return false; } // typed again at once

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        for (Part* part : {&hours_, &minutes_}) {
            if (!part->field || watched != part->field->editor())
                continue;
            if (event->type() == QEvent::FocusIn)
                showOnDial(*part);
            else if (event->type() == QEvent::FocusOut)
                fill(*part);
            else if (event->type() == QEvent::KeyPress && takeKey(*part, *static_cast<QKeyEvent*>(event)))
                return true;
        }
        return DialogOf::eventFilter(watched, event);
    }

private:
    struct Part {
        TimeDial::Part name;
        int last, value;
        NumberField* field = nullptr;
    };

    static QString twoDigits(int value) { return QString::number(value).rightJustified(2, u'0'); }

    void addField(QBoxLayout* row, Part& part, const QString& label)
    {
        part.field = new NumberField(Digits::only, {.label = label, .limit = 2, .height = 56});
        part.field->setFixedWidth(96);
        part.field->editor()->setFont(textFont(28, Weight::medium));
        qobject_cast<QLineEdit*>(part.field->editor())->setAlignment(Qt::AlignHCenter);
        part.field->editor()->installEventFilter(this);
        connect(part.field, &TextField::edited, this, [this, &part] { take(part); });
        row->addWidget(part.field);
        fill(part);
    }

    void fill(Part& part)
    {
        part.field->setText(twoDigits(part.value));
        if (confirm_)
            confirm_->setEnabled(true);
    }

    void showOnDial(Part& part)
    {
        shown_ = &part;
        dial_->setValue(part.name, part.value);
    }

    void goTo(Part& part)
    {
        part.field->show(); // what is still hidden does not get the focus
        part.field->setFocus();
        part.field->selectAll();
        showOnDial(part);
    }

    void take(Part& part)
    {
        if (part.field->text().toInt() > part.last) // the last key does nothing
            part.field->setText(part.field->text().chopped(1));
        const QString text = part.field->text();
        const bool isNumber = !text.isEmpty() && part.field->problem().isEmpty();
        confirm_->setEnabled(isNumber);
        if (!isNumber)
            return;
        part.value = text.toInt();
        const bool isWhole = text.size() == 2 || part.value * 10 > part.last; // no other digit can follow
        isLedOn_ = &part == &hours_ && isWhole;
        if (isLedOn_)
            goTo(minutes_);
        else
            showOnDial(part);
    }

    // Up and down count, and a colon or point after the hours leads to the minutes. So does Tab: where the second digit
    // has led there already, it must not lead on to the buttons.
    bool takeKey(Part& part, const QKeyEvent& key)
    {
        const bool isLedOn = std::exchange(isLedOn_, false);
        const int step = key.key() == Qt::Key_Up ? 1 : key.key() == Qt::Key_Down ? -1 : 0;
        if (step) {
            part.value = (part.value + step + part.last + 1) % (part.last + 1);
            fill(part);
            part.field->selectAll();
            showOnDial(part);
        } else if (!key.text().isEmpty() && u":.,- "_s.contains(key.text())) {
            if (&part == &hours_)
                goTo(minutes_);
        } else {
            return isLedOn && key.key() == Qt::Key_Tab;
        }
        return true;
    }

    Part hours_, minutes_;
    Part* shown_ = nullptr; // on the dial
    bool isLedOn_ = false; // from the hours by the last key
    TimeDial* dial_;
    Button* confirm_ = nullptr;
};

Task<std::optional<QString>> showTimePickerDialog(QWidget& opener, TimePick pick)
{
    co_return co_await openDialog(opener, new TimeDialog(pick));
}
