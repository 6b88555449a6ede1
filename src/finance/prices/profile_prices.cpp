#include "finance/prices/profile_prices.h"

#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

// How elements of one unit are bought.
struct PurchaseUnit {
    QString suffix, label, priceKey;
};

PurchaseUnit purchaseUnitOf(const QString& unit)
{
    if (unit == "piece"_L1)
        return {u"₽/шт"_s, u"Закупочная цена за штуку"_s, u"price_per_unit"_s};
    return {u"₽/м"_s, u"Закупочная цена за метр"_s, u"price_per_meter"_s};
}

PriceRow readElement(const QJsonObject& element)
{
    PriceRow row{.id = textOf(element, u"element_id"),
        .name = trimmedOrNull(element, u"name").value_or(u"Профильный элемент"_s),
        .article = trimmedOrNull(element, u"article").value_or(u"—"_s),
        .group = profileRoleLabel(textOf(element, u"role")),
        .unit = profilePriceUnitOf(element),
        .price = profileElementPriceOf(element),
        .record = element};
    if (row.unit == "unsupported"_L1)
        row.obstacle = {u"Нужна единица"_s, u"Сначала подтвердите единицу закупки комплектующей в каталожной связи"_s};
    return row;
}

QColor UiColors::*profilePriceColor(const PriceRow& row)
{
    if (row.obstacle)
        return &UiColors::attention;
    return row.price ? &UiColors::success : &UiColors::error;
}

PriceQuestion askForPrice(const PriceRow& row)
{
    const PurchaseUnit unit = purchaseUnitOf(row.unit);
    return {.title = u"Цена профильного элемента"_s,
        .name = row.name,
        .label = unit.label,
        .suffix = unit.suffix,
        .price = priceAsTyped(row.price)};
}

} // namespace

const PriceTable& profilePriceTable()
{
    static const PriceTable table{.texts = {.title = u"Покрытие закупочных цен профилей"_s,
                                      .counts = u"%1 из %2 позиций готовы к расчёту, без цены или единицы: %3"_s,
                                      .heading = u"Профильные элементы"_s,
                                      .updating = u"Обновляем список профильных элементов..."_s,
                                      .empty = u"В выбранной профильной системе пока нет включённых элементов."_s,
                                      .saved = u"Цена профильного элемента сохранена"_s},
        .lists = {u"elements"_s, u"missing_elements"_s},
        .clearedPrice = u"price_per_meter"_s,
        .read = readElement,
        .columns = {{{.title = u"Наименование"_s, .share = 9},
                        [](const PriceRow& row) { return TableCell{.text = row.name, .lines = 2, .hint = row.name}; }},
            {{.title = u"Артикул"_s, .share = 3}, [](const PriceRow& row) { return TableCell{.text = row.article}; }},
            {{.title = u"Роль"_s, .share = 4}, [](const PriceRow& row) { return TableCell{.text = row.group}; }},
            {{.title = u"Закупочная цена"_s, .width = 136, .alignment = Qt::AlignRight},
                [](const PriceRow& row) {
                    return TableCell{
                        .text = profilePriceText(row), .weight = Weight::bold, .color = profilePriceColor(row)};
                }}},
        .ask = askForPrice,
        .write = [](ApiClient& api, PriceWrite write) {
            return putProfileElementPrice(api, write.row.id, write.row.unit, write.place, write.price.value_or(0));
        }};
    return table;
}

Task<QJsonObject> putProfileElementPrice(
    ApiClient& api, QString elementId, QString priceUnit, PricePlace place, double price)
{
    if (priceUnit != "meter"_L1 && priceUnit != "piece"_L1)
        throw std::invalid_argument("priceUnit: Допустимы только meter или piece");
    const QUrlQuery query{{u"production_id"_s, place.productionId}, {u"profile_system_id"_s, place.systemId}};
    const QJsonObject body{{purchaseUnitOf(priceUnit).priceKey, price}};
    co_return co_await writePrice(api, place.productionId,
        api.put(u"/api/finance/profile-prices/"_s + encodeUriComponent(elementId), body, query));
}

QString profilePriceUnitOf(const QJsonObject& element)
{
    const QString unit = textOf(element, u"price_unit");
    return unit == "piece"_L1 || unit == "unsupported"_L1 ? unit : u"meter"_s;
}

std::optional<double> profileElementPriceOf(const QJsonObject& element)
{
    const QString unit = profilePriceUnitOf(element);
    return unit == "unsupported"_L1 ? std::nullopt : plainPriceOf(element.value(purchaseUnitOf(unit).priceKey));
}

QString profilePriceText(const PriceRow& row)
{
    if (row.obstacle)
        return row.obstacle->text;
    return row.price ? formatPrice(*row.price) + u' ' + purchaseUnitOf(row.unit).suffix : u"Нет цены"_s;
}

QString profileRoleLabel(const QString& role)
{
    static const QHash<QString, QString> labels{{u"frame"_s, u"Рама"_s}, {u"sash"_s, u"Створка"_s},
        {u"stulp"_s, u"Штульп"_s}, {u"mullion"_s, u"Импост"_s}, {u"glazing_bead"_s, u"Штапик"_s},
        {u"reinforcement"_s, u"Армирование"_s}, {u"component"_s, u"Комплектующая"_s},
        {u"additional"_s, u"Дополнительный"_s}};
    return role.isEmpty() ? u"—"_s : labels.value(role, role);
}
