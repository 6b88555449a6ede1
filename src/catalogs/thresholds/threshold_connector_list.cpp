#include "catalogs/thresholds/threshold_connector_list.h"

#include "catalogs/thresholds/threshold_texts.h"
#include "construction/catalog_item.h"
#include "ui/beside_or_below.h"
#include "ui/display/detail_line.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

class ThresholdConnectorRow : public QWidget {
public:
    ThresholdConnectorRow() : text_(new DetailLine(u"link"_s)), price_(new ElidedLabel)
    {
        constexpr int besideIcon = 29;
        auto* row = new BesideOrBelow(this, {.leastWidth = 520, .gap = 12, .lineGap = 0, .indent = besideIcon});
        row->addWidget(text_);
        row->addWidget(price_);
    }
    void refresh(const QJsonObject& component, bool isPriced)
    {
        text_->setText(thresholdComponentLabel(component));
        const auto roubles = parseNumericText(component.value(u"price_per_unit"));
        price_->setText(roubles ? formatTrimmedNumber(*roubles) + u" ₽/шт"_s : u"цена за штуку не задана"_s);
        price_->setColor(roubles ? &UiColors::secondaryText : &UiColors::error);
        price_->setVisible(isPriced);
    }

private:
    DetailLine* text_;
    ElidedLabel* price_;
};

ThresholdConnectorList::ThresholdConnectorList()
    : missing_(
        new ElidedLabel(u"Точный комплект ещё не подтверждён каталогом."_s, {.color = &UiColors::error, .lines = 0})),
      rows_(new KeyedRows({.gap = 0}))
{
    auto* column = columnIn(this, 4);
    column->addWidget(new ElidedLabel(u"Соединители порога"_s, {.weight = Weight::bold}));
    column->addWidget(missing_);
    column->addWidget(rows_);
}

void ThresholdConnectorList::refresh(const QJsonObject& variant, bool isPriced)
{
    const QList<QJsonObject> components = objectsOf(listOf(variant, u"components"));
    missing_->setVisible(components.isEmpty());
    rows_->setVisible(!components.isEmpty());
    rows_->show(rowsOf(
        components, [](const QJsonObject& component) { return textOf(component, u"article"); },
        [](const QJsonObject&) { return new ThresholdConnectorRow; },
        [isPriced](ThresholdConnectorRow* row, const QJsonObject& component) { row->refresh(component, isPriced); }));
}
