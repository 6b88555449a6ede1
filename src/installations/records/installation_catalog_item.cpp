#include "installations/records/installation_catalog_item.h"

#include "installations/records/lenient_json.h"

using namespace Qt::StringLiterals;

InstallationCatalogItem parseInstallationCatalogItem(const QJsonObject& json)
{
    const InstallationCatalogItem usual;
    return {.id = firstText(json, {"id"_L1}),
        .kind = installationLineKindOf(firstOf(json, {"item_type"_L1, "line_type"_L1, "kind"_L1})),
        .name = firstTextOr(json, {"name"_L1, "title"_L1}, usual.name),
        .description = firstText(json, {"description"_L1}),
        .unit = firstTextOr(json, {"unit"_L1, "unit_name"_L1}, usual.unit),
        .defaultSalePrice = firstNumber(json, {"default_sale_price"_L1, "client_unit_price"_L1, "default_price"_L1}),
        .defaultCostPrice = firstNumber(json, {"default_cost_price"_L1, "internal_unit_cost"_L1, "default_cost"_L1}),
        .isActive = boolOf(json, u"is_active", true),
        .sortOrder = firstInt(json, {"sort_order"_L1, "position"_L1}).value_or(0)};
}
