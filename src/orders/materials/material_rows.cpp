#include "orders/materials/material_rows.h"

#include "core/text.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/labeled_value.h"
#include "ui/display/status_chip.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

namespace {

QString roublesOr(std::optional<double> amount, const QString& otherwise, const QString& unit = {})
{
    return amount ? formatMoney(*amount, 2, 2) + unit : otherwise;
}

QString joined(QStringList parts)
{
    parts.removeAll(QString());
    parts.removeAll(u"—"_s);
    return parts.join(u" · "_s);
}

QWidget* emptyNotice(const QString& key, const AdditionalMaterialsGroup* group)
{
    if (group && group->status == "blocked"_L1)
        return new StatePanel({.icon = u"warning_amber"_s,
            .title = u"Раздел требует проверки"_s,
            .text = u"Данные раздела пока нельзя использовать в расчёте."_s});
    if (!group && key != "additional_profiles"_L1)
        return new StatePanel({.icon = u"inventory_2"_s,
            .title = u"Раздел ещё не подключён"_s,
            .text = u"Здесь появятся материалы, когда раздел будет подключён к расчёту."_s});
    return new StatePanel({.icon = u"inventory_2"_s,
        .title = u"Материалы не добавлены"_s,
        .text = group ? u"В этой позиции пока нет материалов данной группы."_s
                      : u"Добавьте расширительный профиль через правый клик по раме в конструкторе."_s});
}

QWidget* extenderCard(int number, const AdditionalMaterialItem& item)
{
    const QString unpriced = u"Цена не определена"_s;
    auto* card = new Card;
    if (item.lacksPrice())
        card->setEdge(&UiColors::error);
    auto* column = columnIn(card, 8);
    auto* head = addRow(column, 12);
    head->addWidget(new StatusChip({.text = QString::number(number)}));
    auto* names = addColumn(head, 0, 1);
    const QString title = item.widthMm ? u"Расширитель %1 мм"_s.arg(formatMillimetres(*item.widthMm)) : item.name;
    names->addWidget(new ElidedLabel(title, {.weight = Weight::bold}));
    names->addWidget(
        new ElidedLabel(item.article + u" · "_s + item.colorLabel, {.size = 12, .color = &UiColors::secondaryText}));
    head->addWidget(new StatusChip({.text = item.sourceBadge}));

    auto* facts = addRow(column, 16);
    const auto addFact = [&](const QString& caption, const QString& value) {
        auto* fact = new LabeledValue(caption, value);
        fact->setColor(value == unpriced ? &UiColors::error : &UiColors::text);
        facts->addWidget(fact, 1);
    };
    addFact(u"Длина"_s, item.lengthMm ? formatMillimetres(*item.lengthMm) + u" мм"_s : u"Уточнить"_s);
    addFact(u"Количество"_s, item.quantity ? formatMillimetres(*item.quantity) + u" шт"_s : u"—"_s);
    addFact(u"Клиентская цена"_s, roublesOr(item.pricePerMeter, unpriced, u" / м"_s));
    addFact(u"Итого по позиции"_s, roublesOr(item.total, unpriced));
    if (item.lacksPrice())
        column->addWidget(new ElidedLabel(u"Позицию нельзя считать полностью: клиентская цена профиля отсутствует."_s,
            {.size = 12, .color = &UiColors::error, .lines = 0}));
    return card;
}

QWidget* materialCard(const AdditionalMaterialItem& item)
{
    auto* card = new Card;
    auto* row = rowIn(card, 12);
    row->addWidget(new IconView(u"lock"_s, 18));
    auto* names = addColumn(row, 2, 1);
    names->addWidget(new ElidedLabel(item.name, {.weight = Weight::medium, .lines = 2}));
    const QString quantity = item.quantity ? formatMillimetres(*item.quantity) + u" шт"_s : QString();
    names->addWidget(new ElidedLabel(
        joined({item.article, item.colorLabel, quantity}), {.size = 12, .color = &UiColors::secondaryText}));
    row->addWidget(new ElidedLabel(roublesOr(item.total, u"Цена не определена"_s),
        {.weight = Weight::medium, .color = item.total ? &UiColors::text : &UiColors::error}));
    return card;
}

void addPriceFooter(QVBoxLayout* column, const MaterialsPriceState& price)
{
    const auto role = [](bool isAlert, QColor UiColors::*usual) { return isAlert ? &UiColors::error : usual; };
    auto* row = addRow(column, 16);
    row->setContentsMargins(0, 8, 0, 0);
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(
        price.headline, {.weight = Weight::medium, .color = role(price.isHeadlineAlert, &UiColors::text), .lines = 2}));
    texts->addWidget(new ElidedLabel(
        price.detail, {.size = 12, .color = role(price.isDetailAlert, &UiColors::secondaryText), .lines = 3}));
    auto* total = addColumn(row, 2);
    total->addWidget(
        new ElidedLabel(u"ИТОГО"_s, {.size = 11, .color = &UiColors::secondaryText, .alignment = Qt::AlignRight}));
    total->addWidget(new ElidedLabel(roublesOr(price.total, u"Цена не определена"_s),
        {.size = 16,
            .weight = Weight::bold,
            .color = role(!price.total, &UiColors::text),
            .alignment = Qt::AlignRight}));
}

} // namespace

QWidget* materialsContents(const AdditionalMaterialsSummary& summary, const AdditionalMaterialsCategory& category)
{
    const AdditionalMaterialsGroup* group = summary.group(category.key);
    if (!group || group->items.isEmpty())
        return emptyNotice(category.key, group);

    auto* contents = new QWidget;
    auto* column = columnIn(contents, 8, {24, 8, 24, 24});
    if (category.key == "additional_profiles"_L1) {
        for (const SideOfMaterials& side : materialsBySide(group->items)) {
            column->addWidget(new ElidedLabel(side.title, {.size = 12, .weight = Weight::bold}));
            for (int place = 0; place < side.items.size(); ++place)
                column->addWidget(extenderCard(place + 1, side.items[place]));
        }
        addPriceFooter(column, priceStateOf(summary, *group));
    } else {
        for (const AdditionalMaterialItem& item : group->items)
            column->addWidget(materialCard(item));
    }
    column->addStretch(1);
    return contents;
}
