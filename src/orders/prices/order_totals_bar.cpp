#include "orders/prices/order_totals_bar.h"

#include "core/text.h"
#include "orders/open_order/order_page_state.h"
#include "orders/prices/order_totals.h"
#include "orders/prices/print_order_documents.h"
#include "ui/controls/button.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr QChar minus = u'\u2212';

void showText(ElidedLabel* label, const QString& text)
{
    label->setText(text);
    label->setVisible(!text.isEmpty());
}

// Somebody reads it to his client on the phone.
void showTotal(ElidedLabel* label, const OrderTotals& totals, const QString& name, const QString& unknown)
{
    label->setText(name + totals.totalText(unknown));
    label->setColor(totals.isSettled ? &UiColors::text : &UiColors::secondaryText);
}

void addDocumentsMenu(OrderTotalsBar* bar, OrderPageState& state, QAbstractButton* button)
{
    offerMenu<DocumentFamily>(
        *bar, nullptr, button,
        [] {
            return QList<MenuEntry<DocumentFamily>>{
                {DocumentFamily::production, {.text = u"Производственная документация"_s}},
                {DocumentFamily::financial, {.text = u"Финансовая документация"_s}},
            };
        },
        [bar, &state](DocumentFamily family) { openOrderPrintDialog(state, *bar, family, bar->mayPrice()); });
}

} // namespace

class OrderTotalsColumn : public QWidget {
public:
    OrderTotalsColumn()
        : counts_(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText})),
          cost_(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText})),
          discount_(new ElidedLabel({}, {.size = 13})),
          total_(new ElidedLabel({}, {.size = 17, .weight = Weight::bold}))
    {
        QVBoxLayout* column = columnIn(this, 2);
        for (ElidedLabel* line : {counts_, cost_, discount_, total_})
            column->addWidget(line);
    }
    void show(const OrderTotals& totals)
    {
        showText(counts_, totals.products > 0 ? totals.countsText() : QString());
        showText(cost_, totals.cost > 0 ? u"Себестоимость: "_s + formatMoney(totals.cost) : QString());
        showText(discount_, totals.discount > 0 ? u"Скидка: "_s + minus + formatMoney(totals.discount) : QString());
        showTotal(total_, totals, u"ИТОГО: "_s, u"—"_s);
    }
    using QWidget::show;

private:
    ElidedLabel *counts_, *cost_, *discount_, *total_;
};

class OrderTotalsCompactLine : public QWidget {
public:
    OrderTotalsCompactLine()
        : counts_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})),
          cost_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})),
          total_(new ElidedLabel({}, {.size = 18, .weight = Weight::bold})),
          discount_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText}))
    {
        QVBoxLayout* column = columnIn(this, 2);
        QHBoxLayout* above = addRow(column, 12);
        above->addWidget(counts_);
        above->addWidget(cost_);
        above->addStretch(1);
        QHBoxLayout* below = addRow(column, 12);
        below->addWidget(total_);
        below->addWidget(discount_);
        below->addStretch(1);
    }
    void show(const OrderTotals& totals)
    {
        counts_->setText(totals.countsText());
        showText(cost_, totals.cost > 0 ? u"Себестоимость "_s + formatMoney(totals.cost) : QString());
        showTotal(total_, totals, {}, u"— ₽"_s);
        showText(discount_, totals.discount > 0 ? u"Скидка "_s + minus + formatMoney(totals.discount) : QString());
    }
    using QWidget::show;

private:
    ElidedLabel *counts_, *cost_, *total_, *discount_;
};

OrderTotalsBar::OrderTotalsBar(OrderPageState& state, QWidget* parent)
    : QWidget(parent), state_(state), column_(new OrderTotalsColumn),
      documents_(new Button({.text = u"Документы"_s, .icon = u"folder_open"_s, .kind = ButtonKind::outlined})),
      compactLine_(new OrderTotalsCompactLine),
      compactDocuments_(new IconButton(
          {.icon = u"folder_open"_s, .hint = u"Документы"_s, .kind = IconButtonKind::outlined, .size = 44}))
{
    QHBoxLayout* row = rowIn(this, 16);
    row->setContentsMargins(16, 10, 16, 10);
    row->addWidget(column_, 1);
    row->addWidget(documents_);
    row->addWidget(compactLine_, 1);
    row->addWidget(compactDocuments_);
    compactLine_->hide();
    compactDocuments_->hide();
    addDocumentsMenu(this, state, documents_);
    addDocumentsMenu(this, state, compactDocuments_);
    connect(&state, &OrderPageState::quantityChanged, this, &OrderTotalsBar::refresh);
}

void OrderTotalsBar::refresh()
{
    OrderTotals totals = orderTotalsOf(
        state_.order(), [this](const QJsonObject& item) { return state_.shownQuantityOf(item); },
        state_.lastRecalcResults());
    totals.isSettled = state_.isTotalSettled();
    column_->show(totals);
    compactLine_->show(totals);
}

void OrderTotalsBar::resizeEvent(QResizeEvent* /*event*/)
{
    constexpr int leastWideBar = 760;
    const bool isWide = width() >= leastWideBar;
    column_->setVisible(isWide);
    documents_->setVisible(isWide);
    compactLine_->setVisible(!isWide);
    compactDocuments_->setVisible(!isWide);
}

void OrderTotalsBar::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), colors.surface);
    painter.fillRect(QRect(0, 0, width(), 1), colors.outline);
}
