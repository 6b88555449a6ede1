#include "finance/prices/filling_prices.h"

#include "construction/catalog_item.h"
#include "core/numbers.h"
#include "finance/finance_screen_state.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

QString formulaOrPlaceholder(const QJsonObject& filling)
{
    return trimmedOrNull(filling, u"formula").value_or(u"Формула не указана"_s);
}

std::optional<int> wholeThicknessOf(const QJsonObject& filling)
{
    const int mm = wholeNumber(double(parseLooseInt(filling.value("thickness_mm"_L1)).value_or(0)));
    return mm < 1 ? std::nullopt : std::optional(mm);
}

std::optional<double> glassPricePerSqmOf(const QJsonObject& filling)
{
    return plainPriceOf(filling.value("price_per_sqm"_L1));
}

QString glassPriceSupplierKey(const PriceRow& row)
{
    return supplierKeyOf(row, missingGlassSupplier);
}

PriceRow readFilling(const QJsonObject& filling)
{
    return {.id = textOf(filling, u"glass_type_id"),
        .name = fillingPriceTitle(filling),
        .article = formulaOrPlaceholder(filling),
        .group = fillingThicknessText(filling),
        .supplier = supplierOf(filling),
        .rank = wholeThicknessOf(filling).value_or(std::numeric_limits<int>::max()), // those without one come last
        .price = glassPricePerSqmOf(filling),
        .record = filling};
}

bool isFillingBefore(const PriceRow& one, const PriceRow& other)
{
    if (const int suppliers = supplierNameOrPlaceholder(one).compare(supplierNameOrPlaceholder(other)))
        return suppliers < 0;
    return std::tie(one.rank, one.article) < std::tie(other.rank, other.article);
}

bool isFillingShown(const PriceRow& row, const FinanceChoice& filters)
{
    return filters.glassSupplier == allGlassSuppliers || filters.glassSupplier == glassPriceSupplierKey(row);
}

void resolveGlassSupplierFilterKey(FinanceChoice& filters, const QList<PriceRow>& rows)
{
    filters.glassSupplier =
        resolveSupplierFilterKey(collectGlassSuppliers(rows), filters.glassSupplier, allGlassSuppliers);
}

TableCell wordsCell(const QString& words)
{
    return {.text = words, .lines = 2, .hint = words};
}

TableCell fillingPriceCell(const PriceRow& row)
{
    return {.text = fillingPriceText(row),
        .weight = Weight::bold,
        .color = row.price ? &UiColors::success : &UiColors::error};
}

PriceQuestion askForFillingPrice(const PriceRow& row)
{
    return {.title = u"Цена заполнения"_s,
        .name = row.name,
        .label = u"Закупочная цена за м²"_s,
        .suffix = u"за м²"_s,
        .price = priceAsTyped(row.price)};
}

void showSuppliers(QWidget* tools, DropdownField* field, const FinanceScreenState& state)
{
    if (state.prices().table() != &fillingPriceTable())
        return;
    const QList<SupplierOption> suppliers = collectGlassSuppliers(state.prices().rows());
    field->setChoices(QList<Choice>{{allGlassSuppliers, u"Все поставщики"_s}} + suppliers, allGlassSuppliers);
    field->setCurrent(state.choice().glassSupplier);
    setElementKey(field, u"glass-supplier-%1-%2"_s.arg(field->current()).arg(suppliers.size()));
    if (suppliers.isEmpty() || tools->parentWidget()) // without a parent it would open as a window
        tools->setVisible(!suppliers.isEmpty());
}

QWidget* buildSupplierFilter(FinanceScreenState& state)
{
    auto* tools = new QWidget;
    auto* field = new DropdownField({.label = u"Поставщик"_s});
    field->setFixedWidth(280);
    QHBoxLayout* row = rowIn(tools, 0);
    row->addWidget(field);
    row->addStretch(1);
    QObject::connect(field, &DropdownField::chosen, &state, &FinanceScreenState::selectGlassSupplierFilter);
    QObject::connect(
        &state, &FinanceScreenState::changed, tools, [tools, field, &state] { showSuppliers(tools, field, state); });
    showSuppliers(tools, field, state);
    return tools;
}

} // namespace

const PriceTable& fillingPriceTable()
{
    static const PriceTable table{
        .texts = {.title = u"Покрытие цен заполнений"_s,
            .counts = u"%1 из %2 позиций с ценой, без цены: %3"_s,
            .heading = u"Заполнения из справочника"_s,
            .updating = u"Обновляем список заполнений..."_s,
            .empty = u"В выбранном производстве пока нет заполнений. Добавьте формулы в разделе «Справочники → "
                     "Заполнение»."_s,
            .saved = u"Цена заполнения сохранена"_s},
        .lists = {u"glass_types"_s, u"missing_glass_types"_s},
        .clearedPrice = u"price_per_sqm"_s,
        .read = readFilling,
        .isBefore = isFillingBefore,
        .isShown = isFillingShown,
        .settleFilters = resolveGlassSupplierFilterKey,
        .columns = {{{.title = u"Наименование"_s, .share = 8}, [](const PriceRow& row) { return wordsCell(row.name); }},
            {{.title = u"Поставщик"_s, .share = 5},
                [](const PriceRow& row) { return wordsCell(supplierNameOrPlaceholder(row)); }},
            {{.title = u"Формула"_s, .share = 6}, [](const PriceRow& row) { return wordsCell(row.article); }},
            {{.title = u"Толщина"_s, .width = 90, .alignment = Qt::AlignRight},
                [](const PriceRow& row) { return TableCell{.text = row.group}; }},
            {{.title = u"Цена за м²"_s, .width = 130, .alignment = Qt::AlignRight}, fillingPriceCell}},
        .headerHeight = 56,
        .rowHeight = 56,
        .ask = askForFillingPrice,
        .write =
            [](ApiClient& api, PriceWrite write) {
                return putGlassPrice(api, write.row.id, write.place.productionId, write.price.value_or(0));
            },
        .buildTools = buildSupplierFilter};
    return table;
}

Task<QJsonObject> putGlassPrice(ApiClient& api, QString glassTypeId, QString productionId, double price)
{
    return writePrice(api, productionId,
        api.put(u"/api/finance/glass-prices/"_s + encodeUriComponent(glassTypeId),
            QJsonObject{{u"price_per_sqm"_s, price}}, {{u"production_id"_s, productionId}}));
}

QString fillingPriceTitle(const QJsonObject& filling)
{
    const QString title =
        trimmedOrNull(filling, u"filling_type_name").value_or(u"Заполнение"_s) + u' ' + formulaOrPlaceholder(filling);
    const QString thickness = fillingThicknessText(filling);
    return thickness == u"—"_s ? title : title + u", "_s + thickness;
}

QString fillingThicknessText(const QJsonObject& filling)
{
    const QString text =
        thicknessLabel(parseNumeric(filling.value("thickness_exact_mm"_L1)), wholeThicknessOf(filling));
    return text.isEmpty() ? u"—"_s : text;
}

QString fillingPriceText(const PriceRow& row)
{
    return row.price ? formatPrice(*row.price) + u" за м²"_s : u"Нет цены"_s;
}

QList<SupplierOption> collectGlassSuppliers(const QList<PriceRow>& rows)
{
    return collectSuppliers(rows, missingGlassSupplier);
}
