/*
 * Shows the price of an order as a row of captioned amounts with the discount field beside or
 * below them. The amounts arrive as finished texts through `show()` and go into cells made once in
 * the constructor. What the member does leaves as signals: `taxPressed` from the tax cell and
 * `discountTyped` from the field. The panel keeps no terms of its own, so new amounts appear only
 * with the next `show()`.
 */
#include "pricing/pricing_summary_panel.h"

#include "core/json.h"
#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/fields/number_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

#include <limits>

using namespace Qt::StringLiterals;

// An empty field is no discount. What is no number is refused with the save.
static double typedDiscount(const QString& typed)
{
    const auto percent = parseNumericText(QStringView(typed));
    // A blank field gives 0, text that doesn't parse gives NaN. The two stay apart so that
    // `validateFakeDiscount` can refuse the second.
    return typed.trimmed().isEmpty() ? 0 : percent.value_or(std::numeric_limits<double>::quiet_NaN());
}

// A caption above its amount. That of the tax has a frame and is pressed.
class SummaryCell : public Card {
public:
    SummaryCell()
        : Card({.padding = 6}), label_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})),
          pencil_(new IconView(u"edit"_s, 14)), amount_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold}))
    {
        QVBoxLayout* column = columnIn(this, 2);
        QHBoxLayout* caption = addRow(column, 4);
        caption->addWidget(label_);
        caption->addWidget(pencil_);
        column->addWidget(amount_);
    }
    // A cell is used again for other rows, so everything that depends on the row is set each time.
    // That includes the empty hint, which takes "Настроить НДС" off a cell that held the tax
    // before.
    void set(const PricingSummaryRow& row)
    {
        label_->setText(row.label);
        amount_->setText(row.amount);
        isTax_ = row.isTax;
        pencil_->setVisible(isTax_);
        setClickable(isTax_);
        setEdge(&UiColors::attention);
        setHint(this, row.isTax ? u"Настроить НДС"_s : QString());
        setAccessibleName(row.label + u' ' + row.amount);
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        // The edge is set on every cell, but the card is painted only for the tax. The labels are
        // child widgets and paint themselves, so the other cells still show their text.
        if (isTax_)
            Card::paintEvent(event);
    }

private:
    ElidedLabel* label_;
    IconView* pencil_;
    ElidedLabel* amount_;
    bool isTax_ = false;
};

PricingSummaryPanel::PricingSummaryPanel(QWidget* parent)
    : Card({}, parent), discount_(new NumberField(Digits::withSignAndDecimals,
                            {.label = u"Фиктивная скидка"_s, .suffix = u"%"_s, .height = 36})),
      parts_(withGap(new QBoxLayout(QBoxLayout::LeftToRight, this), 12))
{
    auto* cells = new QWidget;
    auto* flow = new FlowLayout(cells, {.gap = 6, .lineGap = 0}); // the cells have room of their own
    // `pricingSummaryRows` gives four rows, and a fifth when there is a discount. `show()` drops
    // rows beyond this number, so a further row there needs a further cell here.
    constexpr int mostRows = 5;
    for (int i = 0; i < mostRows; ++i) {
        cells_.append(new SummaryCell);
        flow->addWidget(cells_.last());
        // Which cell holds the tax is known only in `set()`, so all are connected and
        // `setClickable` there picks the one to press.
        connect(cells_.last(), &SummaryCell::clicked, this, &PricingSummaryPanel::taxPressed);
    }
    parts_->addWidget(cells, 1);
    parts_->addWidget(discountField(), 0, Qt::AlignRight | Qt::AlignVCenter);
    connect(discount_, &NumberField::edited, this,
        [this](const QString& typed) { emit discountTyped(typedDiscount(typed)); });
}

QWidget* PricingSummaryPanel::discountField()
{
    auto* help = new HelpButton(u"Фиктивная скидка"_s,
        u"Фиктивная скидка не меняет итоговую цену заказа. Она нужна только для коммерческого предложения: система "
        "показывает клиенту более высокую цену до скидки и строку скидки, но финальный итог остается тем же. Например, "
        "если итог 100 000 ₽ и указать 10%, в КП будет цена до скидки 111 111 ₽, скидка 11 111 ₽ и итог 100 000 ₽."_s);
    help->setHint(u"Что делает фиктивная скидка"_s);
    auto* box = new QWidget;
    box->setFixedWidth(198);
    QHBoxLayout* row = rowIn(box, 4);
    row->addWidget(discount_, 1);
    row->addWidget(help, 0, Qt::AlignBottom);
    return box;
}

void PricingSummaryPanel::show(const QList<PricingSummaryRow>& rows)
{
    // Four rows fill the cells 0 to 3 and hide the last one, which keeps its old text unseen.
    for (int i = 0; i < cells_.size(); ++i) {
        if (i < rows.size())
            cells_[i]->set(rows[i]);
        cells_[i]->setVisible(i < rows.size());
    }
}

void PricingSummaryPanel::setDiscount(double percent)
{
    discount_->setText(formatMarkupPercent(percent));
}

void PricingSummaryPanel::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWidePanel = 640;
    // The same layout is turned instead of rebuilt: at 640 the field stands beside the amounts, at
    // 639 below them.
    parts_->setDirection(width() >= leastWidePanel ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    Card::resizeEvent(event);
}
