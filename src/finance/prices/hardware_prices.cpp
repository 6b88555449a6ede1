/*
 * Describes how the prices of hardware articles are read, sorted, filtered, shown, asked for and
 * written, as two PriceTable values: one for windows, one for doors. Each server record becomes a
 * PriceRow, and the other functions work on that row. Both tables share these functions; doors
 * additionally get a supplier column, a bar of tools and a text for an empty filter. The tables
 * are built once and handed out by reference.
 */
#include "finance/prices/hardware_prices.h"

#include "finance/supplier_requests/supplier_filter.h"
#include "finance/supplier_requests/supplier_request_bar.h"

#include <tuple>

using namespace Qt::StringLiterals;

namespace {

// What the first of these members says that is not blank.
QString articleTextOf(const QJsonObject& article, std::initializer_list<QStringView> keys, const QString& otherwise)
{
    // The order of the keys is the order of preference: a blank display_name gives way to name,
    // and only when both are blank is the fallback used.
    for (const QStringView key : keys)
        if (const auto text = trimmedOrNull(article, key))
            return *text;
    return otherwise;
}

QString hardwareArticleUnitLabel(const QJsonObject& article)
{
    // Case and outer blanks do not matter, so " Комплект " counts as a set. Any other unit, or
    // none, is priced by the piece.
    return trimmedTextOf(article, u"unit").toLower() == u"комплект"_s ? u"за комплект"_s : u"за штуку"_s;
}

PriceRow readHardwareArticle(const QJsonObject& article)
{
    // The code is settled first because the fallback name contains it: an article with neither
    // names nor a code is called "Артикул —".
    const QString code = articleTextOf(article, {u"article_code"}, u"—"_s);
    return {.id = trimmedTextOf(article, u"article_id"),
        .name = articleTextOf(article, {u"display_name", u"name"}, u"Артикул "_s + code),
        .article = code,
        .group = articleTextOf(article, {u"family_name", u"family_code"}, u"—"_s),
        .supplier = articleTextOf(article, {u"supplier_name", u"supplierName"}, {}),
        .unit = hardwareArticleUnitLabel(article),
        .price = plainPriceOf(article.value("price_per_unit"_L1)),
        .record = article};
}

// Sorts by supplier, then group, name and article, each deciding only when those before it are
// equal. The comparison is by character code, so capitals come before small letters.
bool isHardwareArticleBefore(const PriceRow& one, const PriceRow& other)
{
    const auto order = [](const PriceRow& row) {
        // Rows without a supplier are sorted under the text of noSupplier, which keeps them
        // together. std::tie stores references, so this must stay a reference to something that
        // outlives the lambda; a local copy would dangle.
        const QString& supplier = row.supplier.isEmpty() ? noSupplier : row.supplier;
        return std::tie(supplier, row.group, row.name, row.article);
    };
    return order(one) < order(other);
}

bool isHardwareArticleShown(const PriceRow& row, const FinanceChoice& choice)
{
    // Asks whether there is a price at all, not whether it is above zero. It comes first, so a
    // priced article stays hidden in this mode even if its supplier is the chosen one.
    if (choice.hardwareCoverage == HardwarePriceCoverageMode::missing && row.price)
        return false;
    // For windows the chosen supplier is ignored, so a choice made for doors cannot hide window
    // articles.
    return choice.hardwareScope == FinanceHardwareScope::window || choice.hardwareSupplier == allHardwareSuppliers
        || choice.hardwareSupplier == supplierKeyOf(row, missingHardwareSupplier);
}

PriceQuestion askForHardwarePrice(const PriceRow& row)
{
    // The unit already holds its preposition, so the label reads "Закупочная цена за штуку".
    return {.title = u"Цена артикула фурнитуры"_s,
        .name = row.name,
        .label = u"Закупочная цена "_s + row.unit,
        .suffix = row.unit,
        .price = priceAsTyped(row.price)};
}

// The name must stay the first column: PriceBlock uses the first one as its heading and the rest
// as captioned values.
QList<PriceColumn> hardwarePriceColumns(bool hasSuppliers)
{
    QList<PriceColumn> columns{
        {{.title = u"Наименование"_s, .share = 2},
            [](const PriceRow& row) { return TableCell{.text = row.name, .lines = 2, .hint = row.name}; }},
        {{.title = u"Артикул"_s},
            [](const PriceRow& row) { return TableCell{.text = row.article, .lines = 2, .hint = row.article}; }}};
    if (hasSuppliers)
        columns.append({{.title = u"Поставщик"_s},
            [](const PriceRow& row) { return TableCell{.text = supplierNameOrPlaceholder(row), .lines = 2}; }});
    columns.append(
        {{.title = u"Цена за единицу"_s, .width = 170, .alignment = Qt::AlignRight}, [](const PriceRow& row) {
             // The label and the colour test the same optional price, so "Нет цены" always has the
             // error colour.
             return TableCell{.text = hardwareArticlePriceLabel(row),
                 .weight = Weight::bold,
                 .color = row.price ? &UiColors::success : &UiColors::error};
         }});
    return columns;
}

PriceTable hardwareTableOf(FinanceHardwareScope scope)
{
    const bool isOfDoors = scope == FinanceHardwareScope::door;
    // In the genitive, because it completes both the title and the heading: "Покрытие цен дверной
    // фурнитуры".
    const QString what = isOfDoors ? u"дверной фурнитуры"_s : u"оконной фурнитуры"_s;
    PriceTable table{.texts = {.title = u"Покрытие цен "_s + what,
                         .counts = u"%1 из %2 позиций с ценой, без цены: %3"_s,
                         .heading = u"Артикулы "_s + what,
                         .updating = u"Обновляем список артикулов фурнитуры..."_s,
                         .empty = u"В выбранной системе фурнитуры пока нет включённых артикулов."_s,
                         .saved = u"Цена артикула фурнитуры сохранена"_s},
        .lists = {u"articles"_s, u"missing_articles"_s},
        .clearedPrice = u"price_per_unit"_s,
        .read = readHardwareArticle,
        .isBefore = isHardwareArticleBefore,
        .isShown = isHardwareArticleShown,
        .columns = hardwarePriceColumns(isOfDoors),
        .ask = askForHardwarePrice,
        .write = [](ApiClient& api, PriceWrite write) {
            // The request takes a plain number, so a write that carries no price sends 0.
            return putHardwareArticlePrice(api, write.row.id, write.place, write.price.value_or(0));
        }};
    if (isOfDoors) {
        table.texts.emptyFilter = u"По выбранному фильтру нет артикулов."_s;
        table.buildTools = [](FinanceScreenState& state) -> QWidget* { return new SupplierRequestBar(state); };
    }
    return table;
}

} // namespace

// Both tables are created at the first call and live until the program ends, so callers may keep
// the reference. Any scope other than door gets the table for windows.
const PriceTable& hardwarePriceTable(FinanceHardwareScope scope)
{
    static const PriceTable ofWindows = hardwareTableOf(FinanceHardwareScope::window);
    static const PriceTable ofDoors = hardwareTableOf(FinanceHardwareScope::door);
    return scope == FinanceHardwareScope::door ? ofDoors : ofWindows;
}

Task<QJsonObject> putHardwareArticlePrice(ApiClient& api, QString articleId, PricePlace place, double price)
{
    // An article's price is addressed by production and hardware system together, so both go into
    // the query while the body holds only the price.
    const QUrlQuery query{{u"production_id"_s, place.productionId}, {u"hardware_system_id"_s, place.systemId}};
    const QJsonObject body{{u"price_per_unit"_s, price}};
    co_return co_await writePrice(api, place.productionId,
        api.put(u"/api/finance/hardware-prices/"_s + encodeUriComponent(articleId), body, query));
}

QString hardwareArticlePriceLabel(const PriceRow& article)
{
    return article.price ? formatPrice(*article.price) + u' ' + article.unit : u"Нет цены"_s;
}
