#include "installations/card/estimate_totals.h"

#include "installations/card/installation_card_state.h"
#include "ui/display/elided_label.h"
#include "ui/display/money_figure.h"
#include "ui/flow_layout.h"

using namespace Qt::StringLiterals;

EstimateTotals::EstimateTotals()
    : Card({.isTinted = true}), ownSale_(new MoneyColumn(u"Локальный предпросмотр · цена"_s, 0)),
      ownCost_(new MoneyColumn(u"Локальный предпросмотр · затраты"_s, 0)),
      sale_(new MoneyColumn(u"По данным сервера · цена"_s, 0, true)),
      cost_(new MoneyColumn(u"По данным сервера · затраты"_s, 0, true)),
      margin_(new MoneyColumn(u"По данным сервера · маржа"_s, 0, true)),
      unpriced_(new ElidedLabel({}, {.weight = Weight::medium, .color = &UiColors::error}))
{
    auto* figures = new FlowLayout(this, {.gap = 24, .lineGap = 10});
    for (QWidget* figure : std::initializer_list<QWidget*>{ownSale_, unpriced_, ownCost_, sale_, cost_, margin_})
        figures->addWidget(figure);
}

void EstimateTotals::refresh(const InstallationCardState& card)
{
    const InstallationSummary& summary = card.summary();
    double sale = 0, cost = 0;
    for (const InstallationLine& line : card.draft().lines) {
        sale += line.saleAmount.value_or(0);
        cost += line.costAmount.value_or(0);
    }
    ownSale_->setAmount(sale);
    ownCost_->setAmount(cost);
    sale_->setAmount(summary.totalSale);
    cost_->setAmount(summary.totalCost);
    margin_->setAmount(summary.totalSale - summary.totalCost);
    unpriced_->setText(u"Без цены: "_s + QString::number(summary.unpricedLineCount));
    unpriced_->setVisible(!summary.isPricingComplete);
}
