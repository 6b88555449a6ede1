/*
 * Describes the price table of installation materials and sends its two kinds of changes: one
 * material's purchase price and the markup of the whole production. A record has the catalogue
 * data in a nested "material" object, with the purchase price, client price and markup beside it.
 * Only the purchase price is edited in a row; the client price is shown as it arrived and never
 * calculated here. The writes answer the new coverage, from which the table can be brought up to
 * date.
 */
#include "finance/prices/installation_material_prices.h"

#include "construction/catalog_item.h"
#include "finance/markups/installation_markup_editor.h"

using namespace Qt::StringLiterals;

namespace {

QJsonObject materialOfRow(const PriceRow& row)
{
    return objectOf(row.record, u"material");
}

QString unitOrPlaceholder(const QString& unit)
{
    // Used only inside a price, where something must follow the slash; the unit column shows a
    // dash instead. That is why the row itself keeps an empty unit.
    return unit.isEmpty() ? u"ед."_s : unit;
}

PriceRow readMaterial(const QJsonObject& record)
{
    // Identity, name, unit and order come from the nested object, but the price comes from the
    // record around it; reading it from material would miss it.
    const QJsonObject material = objectOf(record, u"material");
    return {.id = textOf(material, u"id"),
        .name = textOr(material.value("name"_L1), u"Материал"_s),
        .unit = trimmedTextOf(material, u"unit"),
        .rank = integerOf(material, u"sort_order"),
        .price = parseNumericText(record.value("purchase_price"_L1)),
        .record = record};
}

bool isMaterialBefore(const PriceRow& one, const PriceRow& other)
{
    // The catalogue's own order goes first: rank 5 stands before rank 10 whatever the names are.
    // Names, compared without regard to case, decide only between equal ranks.
    return one.rank != other.rank ? one.rank < other.rank : one.name.compare(other.name, Qt::CaseInsensitive) < 0;
}

TableCell nameCell(const PriceRow& row)
{
    // Only a true is_active counts as active, so a material without that member gets the note as
    // well. A switched-off material keeps its row and its price.
    const bool isActive = isTrue(materialOfRow(row), u"is_active");
    return {.text = row.name,
        .detail = isActive ? QString() : u"Отключён в справочнике"_s,
        .lines = 2,
        .weight = Weight::medium,
        .hint = row.name};
}

TableCell purchasePriceCell(const PriceRow& row)
{
    return {.text = installationMaterialPriceLabel(row.price, row.unit),
        .lines = 2,
        .weight = Weight::bold,
        .color = row.price ? &UiColors::text : &UiColors::error};
}

TableCell clientPriceCell(const PriceRow& row)
{
    // The row's price field holds the purchase price, so the client price is taken from the record
    // each time the cell is drawn.
    const auto price = parseNumericText(row.record.value("client_price"_L1));
    return {.text = installationMaterialPriceLabel(price, row.unit), .lines = 2, .weight = Weight::bold};
}

PriceQuestion askForPurchasePrice(const PriceRow& row)
{
    // Zero and no price are different answers here: 0 is a valid price, while clearing removes it.
    // Clearing is offered only when there is a price to remove.
    return {.title = u"Закупочная цена"_s,
        .name = row.name,
        .label = u"Закупочная цена"_s,
        .suffix = u"₽ / "_s + unitOrPlaceholder(row.unit),
        .price = textOf(numberOrNull(row.price)), // not rounded: saving it again must not change it
        .isLeastAllowed = true, // what a supplier gives away costs nothing
        .problem = u"Введите цену не меньше 0"_s,
        .mayBeCleared = row.price.has_value()};
}

} // namespace

const PriceTable& installationMaterialPriceTable()
{
    // Built at the first call and shared from then on, so the functions in it must take everything
    // they need from their arguments. The name column stays first because PriceBlock makes its
    // heading from it.
    static const PriceTable table{.texts = {.title = u"Цены монтажных материалов"_s,
                                      .counts = u"%1 из %2 позиций рассчитано, требуют цены: %3"_s,
                                      .heading = {},
                                      .updating = u"Обновляем цены монтажных материалов..."_s,
                                      .empty = u"Справочник выбранного производства пока пуст."_s,
                                      .emptyTitle = u"Материалы не добавлены"_s,
                                      .saved = u"Закупочная цена сохранена"_s,
                                      .cleared = u"Закупочная цена очищена"_s,
                                      .failed = u"Не удалось сохранить закупочную цену"_s,
                                      .savedLook = TopToastType::success,
                                      .icon = u"construction"_s},
        .lists = {u"rows"_s},
        .read = readMaterial,
        .isBefore = isMaterialBefore,
        .columns = {{{.title = u"Материал"_s, .share = 5}, nameCell},
            {{.title = u"Ед. изм."_s, .width = 88},
                [](const PriceRow& row) { return TableCell{.text = row.unit.isEmpty() ? u"—"_s : row.unit}; }},
            {{.title = u"Закупочная цена"_s, .share = 3, .alignment = Qt::AlignRight}, purchasePriceCell},
            {{.title = u"Расчётная цена"_s, .share = 3, .alignment = Qt::AlignRight}, clientPriceCell},
            {{.title = u"Статус"_s, .width = 146},
                [](const PriceRow& row) { return TableCell{.chip = materialStatusChip(row)}; }}},
        .leastWidth = 830, // in the smallest window the buttons are in sight, and long units take a second line
        .rowHeight = 60, // a name of two lines and the note below it
        .mostHeight = 480,
        .blocksBelow = 720,
        .ask = askForPurchasePrice,
        .write =
            [](ApiClient& api, PriceWrite write) {
                // The optional is passed on as it is; replacing a missing price with 0 would turn
                // clearing into a free material.
                return patchMaterialPurchasePrice(api, write.row.id, write.place.productionId, write.price);
            },
        .answersCoverage = true,
        .buildTools = [](FinanceScreenState& state) -> QWidget* { return new InstallationMarkupEditor(state); }};
    return table;
}

Task<QJsonObject> patchMaterialPurchasePrice(
    ApiClient& api, QString materialId, QString productionId, std::optional<double> price)
{
    const QString path =
        u"/api/finance/installation-materials/"_s + encodeUriComponent(materialId) + u"/purchase-price"_s;
    // The member is sent even without a price: 12.5 goes out as a number, no price as null, which
    // tells the server to remove the stored one.
    return writePrice(api, productionId,
        api.patch(path, QJsonObject{{u"purchase_price"_s, numberOrNull(price)}}, {{u"production_id"_s, productionId}}));
}

// No material is named, since this one percentage applies to all materials of the production.
Task<QJsonObject> putInstallationMaterialsMarkup(ApiClient& api, QString productionId, double percent)
{
    return writePrice(api, productionId,
        api.put(u"/api/finance/installation-materials/markup"_s, QJsonObject{{u"markup_percent"_s, percent}},
            {{u"production_id"_s, productionId}}));
}

QString installationMaterialPriceLabel(std::optional<double> price, const QString& unit)
{
    // The unit is trimmed before it is tested, so a unit of blanks gets the placeholder too: 12.5
    // with " " gives "12.5 ₽ / ед.". A price of 0 is still shown as a price.
    return price ? formatTrimmedNumber(*price) + u" ₽ / "_s + unitOrPlaceholder(unit.trimmed()) : u"Не задано"_s;
}

// The first test that applies gives the chip, so their order is a ranking: a switched-off material
// without a price says "Отключён", not that the price is missing.
StatusChipOptions materialStatusChip(const PriceRow& row)
{
    if (!isTrue(materialOfRow(row), u"is_active"))
        return {.text = u"Отключён"_s, .role = &UiColors::secondaryText};
    if (!row.price)
        return {.text = u"Цена не задана"_s, .role = &UiColors::error};
    // Reached only with a purchase price present, so the markup is the next thing to ask for. A
    // markup of 0 counts as set.
    if (!parseNumericText(row.record.value("markup_percent"_L1)))
        return {.text = u"Наценка не задана"_s, .role = &UiColors::attention};
    // The server's flag decides whether the calculation is finished. With price and markup both
    // present but no flag, the material falls through to "Не рассчитано".
    if (isTrue(row.record, u"pricing_complete"))
        return {.text = u"Готово"_s, .role = &UiColors::success};
    return {.text = u"Не рассчитано"_s, .role = &UiColors::error};
}
