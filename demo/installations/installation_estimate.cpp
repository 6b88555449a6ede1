#include "demo/catalogs/prices.h"
#include "demo/installations/installation_lines.h"
#include "demo/installations/installation_operations.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// Works and materials are written, priced and suggested. Works cost what the member says, materials what the finance
// page says.

namespace {

using Price = std::optional<double>;

DemoMaterialPrice priceOfMaterial(const DemoCatalogs& catalogs, const QString& id)
{
    const QJsonObject* material = withId(catalogs.installationMaterials, id);
    return material ? installationMaterialPriceOf(catalogs, *material) : DemoMaterialPrice();
}

std::optional<DemoReply> refusalOfLine(const DemoCatalogs& catalogs, const QJsonObject& line)
{
    const QString name = trimmedTextOf(line, u"name");
    if (name.isEmpty() || trimmedTextOf(line, u"unit").isEmpty())
        return DemoReply::failure(422, u"У каждой строки нужны наименование и единица"_s);
    if (!(numberOf(line, u"quantity") > 0))
        return DemoReply::failure(422, u"«%1»: количество должно быть больше нуля"_s.arg(name));
    if (textOf(line, u"item_type") == "material"_L1
        && !withId(catalogs.installationMaterials, textOf(line, u"catalog_item_id")))
        return DemoReply::failure(422, u"«%1»: выберите материал из справочника"_s.arg(name));
    return std::nullopt;
}

// A material that stays keeps the price of its day; a new one gets today's.
QJsonObject savedLine(const DemoCatalogs& catalogs, const QJsonObject& sent, const QJsonObject* before)
{
    QJsonObject entry = sent;
    entry.insert("id"_L1, sent["catalog_item_id"_L1].isUndefined() ? QJsonValue() : sent["catalog_item_id"_L1]);
    Price sale = parseNumeric(sent["unit_sale_price"_L1]), cost = parseNumeric(sent["unit_cost_price"_L1]);
    if (textOf(sent, u"item_type") == "material"_L1) {
        const QString id = textOf(sent, u"catalog_item_id");
        if (before && textOf(*before, u"catalog_item_id") == id) {
            sale = parseNumeric(before->value("unit_sale_price"_L1));
            cost = parseNumeric(before->value("unit_cost_price"_L1));
        } else {
            const DemoMaterialPrice price = priceOfMaterial(catalogs, id);
            sale = price.client;
            cost = price.purchase;
        }
    }
    QJsonObject line = installationLine(entry, numberOf(sent, u"quantity"), sale, cost);
    line.insert("id"_L1, before ? before->value("id"_L1) : newDemoId());
    line.insert("notes"_L1, textOrNull(textOf(sent, u"notes")));
    return line;
}

std::optional<DemoReply> replaceLines(
    const DemoCatalogs& catalogs, const DemoRequest& request, DemoInstallation& installation)
{
    QList<QJsonObject> lines;
    for (const QJsonObject& sent : objectsOf(listOf(request.json(), u"lines"))) {
        if (auto refusal = refusalOfLine(catalogs, sent))
            return refusal;
        lines.append(savedLine(catalogs, sent, withId(installation.lines, textOf(sent, u"id"))));
    }
    installation.lines = lines;
    note(installation, request, u"lines_replaced"_s, {{u"lines_count"_s, lines.size()}});
    return std::nullopt;
}

std::optional<DemoReply> refreshPrices(
    const DemoCatalogs& catalogs, const DemoRequest& request, DemoInstallation& installation)
{
    for (QJsonObject& line : installation.lines) {
        if (textOf(line, u"item_type_snapshot") != "material"_L1)
            continue;
        const DemoMaterialPrice price = priceOfMaterial(catalogs, textOf(line, u"catalog_item_id"));
        setLinePrices(line, price.client, price.purchase);
    }
    note(installation, request, u"updated"_s);
    return std::nullopt;
}

DemoReply suggestMaterials(DemoService& service, const DemoRequest& request)
{
    const DemoInstallation* installation = installationFor(service, request);
    if (!installation)
        return DemoReply::failure(404, u"Монтаж не найден"_s);
    const DemoOrder& order = service.data<DemoOrders>().open(*InstallationAnswers(service).orderOf(*installation));
    DemoProductFigures figures;
    for (const QJsonObject& position : positionsOf(order)) {
        const int quantity = integerOf(position, u"quantity", 1);
        const double width = numberOf(position, u"width_mm") / 1000, height = numberOf(position, u"height_mm") / 1000;
        figures.units += quantity;
        figures.perimeterM += 2 * (width + height) * quantity;
        figures.areaM2 += width * height * quantity;
    }
    const QString production = textOr(order.facts["production_id"_L1], demoMainProduction);
    return {.json = QJsonObject{{u"installation_id"_s, installation->id},
                {u"suggestions"_s, listToJson(suggestedMaterials(service.data<DemoCatalogs>(), production, figures))}}};
}

} // namespace

void addInstallationEstimate(DemoService& service)
{
    const auto on = [&service](const QByteArray& method, const QString& path,
                        std::optional<DemoReply> (*work)(const DemoCatalogs&, const DemoRequest&, DemoInstallation&)) {
        onInstallationWrite(service, method, path,
            [&service, work](const DemoRequest& request, DemoInstallation& installation) -> std::optional<DemoReply> {
                if (!installation.isActive())
                    return DemoReply::failure(422, u"Этот монтаж уже закончен"_s);
                return work(service.data<DemoCatalogs>(), request, installation);
            });
    };
    on("PUT", u"/lines"_s, replaceLines);
    on("POST", u"/refresh-prices"_s, refreshPrices);
    onInstallations(service, "POST", u"/:id/material-suggestions"_s, InstallationRight::manage,
        [&service](const DemoRequest& request) { return suggestMaterials(service, request); });
}
