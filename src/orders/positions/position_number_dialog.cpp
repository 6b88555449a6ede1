#include "orders/positions/position_number_dialog.h"

#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static constexpr int longestLabel = 64; // that the server takes

PositionNumberDialog::PositionNumberDialog(const PositionNumberChoice& now, Sending<PositionNumberChoice> sending)
    : SendingDialog({.title = u"Номер позиции"_s, .width = 420, .hasCross = false}, std::move(sending)),
      number_(new NumberField(Digits::only, {.label = u"Номер"_s})),
      label_(new TextField({.label = u"Метка"_s, .hint = u"Кухня-1, 9а, Балкон"_s})), preview_(paragraphLabel({}))
{
    for (QWidget* part : std::initializer_list<QWidget*>{number_, label_, preview_})
        body()->addWidget(part);
    addCancelButton();
    save_ = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save_, &Button::clicked, this, [this] {
        if (number())
            submit({.number = *number(), .label = label_->text().trimmed()});
    });
    number_->setText(QString::number(now.number));
    label_->setText(now.label);
    connect(number_, &TextField::changed, this, &PositionNumberDialog::refresh);
    connect(label_, &TextField::changed, this, &PositionNumberDialog::refresh);
    refresh();
    number_->selectAll();
    number_->editor()->setFocus();
}

std::optional<int> PositionNumberDialog::number() const
{
    bool isNumber = false;
    const int number = number_->text().toInt(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

void PositionNumberDialog::refresh()
{
    const QString label = label_->text().trimmed();
    const bool isTooLong = label.size() > longestLabel;
    const QString shown =
        !number() ? u"—"_s : QString::number(*number()) + (label.isEmpty() ? QString() : u" · "_s + label);
    preview_->setText(u"Будет показано: "_s + shown);
    number_->setError(number_->problem());
    label_->setError(isTooLong ? u"Не больше %1 символов"_s.arg(longestLabel) : QString());
    save_->setEnabled(number().value_or(0) >= 1 && !isTooLong);
}
