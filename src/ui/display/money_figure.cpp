#include "ui/display/money_figure.h"

#include "core/text.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

static void showAmount(ElidedLabel* label, double roubles, bool isWarning)
{
    label->setText(formatMoney(roubles, 0, 2));
    label->setColor(isWarning ? &UiColors::error : &UiColors::text);
}

MoneyFigure::MoneyFigure(const QString& caption, double roubles, bool isEmphasised, QWidget* parent)
    : QWidget(parent),
      amount_(new ElidedLabel({}, {.size = 12, .weight = isEmphasised ? Weight::bold : Weight::medium})),
      isEmphasised_(isEmphasised)
{
    auto* column = columnIn(this, 0);
    column->addWidget(new ElidedLabel(caption, {.size = 10, .color = &UiColors::secondaryText}));
    column->addWidget(amount_);
    setAmount(roubles);
}

void MoneyFigure::setAmount(double roubles)
{
    showAmount(amount_, roubles, isEmphasised_ && roubles < 0);
}

MoneyColumn::MoneyColumn(const QString& caption, double roubles, bool isEmphasised, QWidget* parent)
    : QWidget(parent), amount_(new ElidedLabel({}, {.weight = isEmphasised ? Weight::bold : Weight::medium}))
{
    constexpr int usualWidth = 180;
    auto* column = columnIn(this, 2);
    auto* words = new ElidedLabel(caption, {.size = 11, .color = &UiColors::secondaryText});
    column->addWidget(words);
    setFixedWidth(std::max(usualWidth, words->sizeHint().width()));
    column->addWidget(amount_);
    setAmount(roubles);
}

void MoneyColumn::setAmount(double roubles)
{
    showAmount(amount_, roubles, roubles < 0);
}
