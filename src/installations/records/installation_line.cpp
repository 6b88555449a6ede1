#include "installations/records/installation_line.h"

#include "core/codes.h"
#include "core/text.h"
#include "installations/records/lenient_json.h"

using namespace Qt::StringLiterals;

static constexpr Code<InstallationLineKind> lineKindCodes[] = {
    {InstallationLineKind::work, "work"_L1}, {InstallationLineKind::material, "material"_L1}};
static_assert(isComplete(lineKindCodes));

InstallationLineKind installationLineKindOf(const QJsonValue& value)
{
    return memberOf(lineKindCodes, textOf(value).trimmed().toLower()).value_or(InstallationLineKind::work);
}

QLatin1StringView codeOf(InstallationLineKind kind)
{
    return codeOf(lineKindCodes, kind);
}

QString labelOf(InstallationLineKind kind)
{
    return kind == InstallationLineKind::material ? u"Материал"_s : u"Работа"_s;
}

// Companies name their units themselves: an abbreviation stands behind any number, a whole word would have to agree.
QString quantityText(const InstallationLine& line)
{
    constexpr int longestSign = 3; // "м²", "шт", "кг"
    const QString number = formatNumber(line.quantity, 0, 2);
    const QString unit = line.unit.trimmed();
    const bool isWord = unit.size() > longestSign && !unit.contains(u'.') && !unit.contains(u' ');
    return isWord ? unit + u": "_s + number : (number + u' ' + unit).trimmed();
}

static std::optional<double> product(std::optional<double> price, double quantity)
{
    return price ? std::optional(*price * quantity) : std::nullopt;
}

InstallationLine parseInstallationLine(const QJsonObject& json)
{
    const InstallationLine usual;
    const QString kind =
        textOf(firstOf(json, {"item_type_snapshot"_L1, "item_type"_L1, "line_type"_L1, "kind"_L1})).trimmed().toLower();
    InstallationLine line{.id = firstText(json, {"id"_L1}),
        .catalogItemId = firstText(json, {"catalog_item_id"_L1, "installation_catalog_item_id"_L1}),
        .kind = installationLineKindOf(kind),
        .unknownKind = memberOf(lineKindCodes, kind) ? QString() : kind,
        .name = firstTextOr(json, {"name_snapshot"_L1, "name"_L1, "title"_L1}, usual.name),
        .description = firstText(json, {"description_snapshot"_L1, "description"_L1}),
        .unit = firstTextOr(json, {"unit_snapshot"_L1, "unit"_L1, "unit_name"_L1}, usual.unit),
        .quantity = firstNumberOr(json, {"quantity"_L1, "qty"_L1}, usual.quantity),
        .unitSalePrice = firstNumber(json, {"unit_sale_price"_L1, "client_unit_price"_L1, "unit_price"_L1, "price"_L1}),
        .unitCostPrice = firstNumber(json, {"unit_cost_price"_L1, "internal_unit_cost"_L1, "unit_cost"_L1, "cost"_L1}),
        .saleAmount = firstNumber(json, {"sale_amount"_L1, "client_total"_L1, "total_price"_L1, "price_total"_L1}),
        .costAmount = firstNumber(json, {"cost_amount"_L1, "internal_total"_L1, "total_cost"_L1, "cost_total"_L1}),
        .notes = firstText(json, {"notes"_L1, "comment"_L1}),
        .sortOrder = firstInt(json, {"sort_order"_L1, "position"_L1}).value_or(0)};
    if (!line.saleAmount)
        line.saleAmount = product(line.unitSalePrice, line.quantity);
    if (!line.costAmount)
        line.costAmount = product(line.unitCostPrice, line.quantity);
    return line;
}

QJsonObject installationLineToJson(const InstallationLine& line, int index)
{
    QJsonObject json{{u"item_type"_s, line.unknownKind.isEmpty() ? QString(codeOf(line.kind)) : line.unknownKind},
        {u"name"_s, line.name.trimmed()}, {u"unit"_s, line.unit.trimmed()}, {u"quantity"_s, line.quantity},
        {u"sort_order"_s, index}};
    insertIfSet(json, u"id", line.id);
    insertIfSet(json, u"catalog_item_id", line.catalogItemId);
    insertIfSet(json, u"description", line.description.trimmed());
    insertIfSet(json, u"notes", line.notes.trimmed());
    if (line.kind == InstallationLineKind::work) {
        insertIfSet(json, u"unit_sale_price", line.unitSalePrice);
        insertIfSet(json, u"unit_cost_price", line.unitCostPrice);
    }
    return json;
}

QJsonArray installationLinesToJson(const QList<InstallationLine>& lines)
{
    QJsonArray list;
    for (const InstallationLine& line : lines)
        list.append(installationLineToJson(line, int(list.size())));
    return list;
}

InstallationLine withSums(InstallationLine line, const InstallationLine& before)
{
    const auto sum = [&](std::optional<double> price, std::optional<double> priceBefore,
                         std::optional<double> sumBefore) {
        return price == priceBefore && line.quantity == before.quantity ? sumBefore : product(price, line.quantity);
    };
    line.saleAmount = sum(line.unitSalePrice, before.unitSalePrice, before.saleAmount);
    line.costAmount = sum(line.unitCostPrice, before.unitCostPrice, before.costAmount);
    return line;
}

MaterialSuggestion parseMaterialSuggestion(const QJsonObject& json)
{
    return {.line = {.catalogItemId = firstText(json, {"catalog_item_id"_L1}),
                .kind = installationLineKindOf(json.value("item_type"_L1)),
                .name = firstText(json, {"name"_L1}),
                .description = firstText(json, {"description"_L1}),
                .unit = firstTextOr(json, {"unit"_L1}, u"шт."_s),
                .quantity = firstNumberOr(json, {"quantity"_L1}, 1),
                .unitSalePrice = firstNumber(json, {"unit_sale_price"_L1}),
                .unitCostPrice = firstNumber(json, {"unit_cost_price"_L1}),
                .saleAmount = firstNumber(json, {"sale_amount"_L1}),
                .costAmount = firstNumber(json, {"cost_amount"_L1}),
                .sortOrder = firstInt(json, {"sort_order"_L1}).value_or(0)},
        .suggestionRule = firstTextOr(json, {"suggestion_rule"_L1}, u"manual"_s)};
}
