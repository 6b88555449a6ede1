#include "finance/prices/price_dialog.h"

#include "core/json.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

PriceDialog::PriceDialog(const PriceQuestion& question, Send send)
    : SendingDialog(
        {.title = question.title, .width = 420}, {.send = [this](PriceAnswer answer) { return sendPrice(answer); }}),
      question_(question), send_(std::move(send)),
      price_(new NumberField(
          Digits::withSignAndDecimals, {.label = question.label, .help = question.help, .suffix = question.suffix}))
{
    body()->addWidget(paragraphLabel(question.name));
    body()->addWidget(price_);
    price_->setText(question.price);
    if (question.mayBeCleared)
        connect(addButton({.text = u"Очистить"_s, .kind = ButtonKind::text}), &Button::clicked, this,
            [this] { submitPrice({}); });
    addCancelButton();
    connect(addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled}), &Button::clicked, this,
        &PriceDialog::submitTyped);
    connect(price_, &NumberField::edited, this, [this] { price_->setError({}); });
    price_->editor()->setFocus();
    price_->selectAll();
}

void PriceDialog::submitTyped()
{
    const auto price = parseNumericText(QStringView(price_->text()));
    const bool isGood = price && (*price > question_.least || (question_.isLeastAllowed && *price == question_.least));
    price_->setError(isGood ? QString() : question_.problem);
    if (isGood)
        submitPrice({price});
}

Task<> PriceDialog::submitPrice(PriceAnswer answer)
{
    setError({});
    co_await submit(answer);
    setError(failure_);
}

Task<bool> PriceDialog::sendPrice(PriceAnswer answer)
{
    failure_ = co_await send_(answer.price);
    co_return failure_.isEmpty();
}
