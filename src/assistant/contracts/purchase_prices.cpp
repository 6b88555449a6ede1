#include "assistant/contracts/purchase_prices.h"

#include "assistant/contracts/contract_table.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<bool> purchaseAccess[] = {{true, "hidden"_L1}, {false, "visible"_L1}};

// Both kinds of prices travel in the same frame.
template <typename R> QList<Field<R>> purchaseFields(const QString& hiddenMessage, Field<R> lines)
{
    return QList<Field<R>>{field("access"_L1, &R::isHidden, purchaseAccess)}
    + inCase<R>("access"_L1, "hidden"_L1, {constantText<R>("message"_L1, hiddenMessage)})
        + inCase<R>("access"_L1, "visible"_L1,
            {oneOf({"complete"_L1, "partial"_L1, "missing"_L1, "not_requested"_L1, "not_applicable"_L1},
                 field("status"_L1, &R::status)),
                constantText<R>("currency"_L1, u"RUB"_s), std::move(lines),
                field("total_purchase_price"_L1, &R::totalPurchasePrice),
                fingerprint(field("projection_fingerprint"_L1, &R::projectionFingerprint))});
}

// A total stands exactly where every line has its price.
template <typename R> bool isTotalConsistent(const R& costs)
{
    const auto isPriced = [](const auto& line) { return line.status == "priced"_L1; };
    if (costs.status == "complete"_L1)
        return costs.totalPurchasePrice.value_or(0) > 0 && costs.projectionFingerprint && !costs.lines.isEmpty()
            && std::ranges::all_of(costs.lines, isPriced);
    const bool isWithoutLines = costs.status == "not_requested"_L1 || costs.status == "not_applicable"_L1;
    return !costs.totalPurchasePrice && !costs.projectionFingerprint && (costs.lines.isEmpty() || !isWithoutLines);
}

} // namespace

template <> QList<Field<AiWorkspacePurchaseLine>> Contract<AiWorkspacePurchaseLine>::fields()
{
    using R = AiWorkspacePurchaseLine;
    return {
        field("line_key"_L1, &R::lineKey),
        oneOf({"priced"_L1, "missing"_L1}, field("status"_L1, &R::status)),
        field("unit_purchase_price"_L1, &R::unitPurchasePrice),
        field("line_purchase_total"_L1, &R::linePurchaseTotal),
        oneOf({"production_hardware_override"_L1, "production_profile_component"_L1, "catalog_profile_component"_L1,
                  "resolved_hardware_line"_L1},
            field("provenance_code"_L1, &R::provenanceCode)),
    };
}

template <> bool Contract<AiWorkspacePurchaseLine>::isConsistent(const AiWorkspacePurchaseLine& line)
{
    if (line.status == "priced"_L1)
        return line.unitPurchasePrice.value_or(0) > 0 && line.linePurchaseTotal.value_or(0) > 0 && line.provenanceCode;
    return !line.unitPurchasePrice && !line.linePurchaseTotal && !line.provenanceCode;
}

template <> QList<Field<AiWorkspacePurchase>> Contract<AiWorkspacePurchase>::fields()
{
    return purchaseFields<AiWorkspacePurchase>(hiddenPurchaseMessage, field("lines"_L1, &AiWorkspacePurchase::lines));
}

template <> bool Contract<AiWorkspacePurchase>::isConsistent(const AiWorkspacePurchase& purchase)
{
    return purchase.isHidden
        || (areDistinct(purchase.lines, &AiWorkspacePurchaseLine::lineKey) && isTotalConsistent(purchase));
}

template <> QList<Field<AiWorkspaceMaterialCostLine>> Contract<AiWorkspaceMaterialCostLine>::fields()
{
    using R = AiWorkspaceMaterialCostLine;
    return {
        oneOf({"profiles"_L1, "reinforcements"_L1, "glazing_beads"_L1, "glass_units"_L1, "hardware"_L1,
                  "additional_profiles"_L1, "decorative_bars"_L1, "extras"_L1},
            field("category"_L1, &R::category)),
        field("label"_L1, &R::label),
        oneOf({"priced"_L1, "missing"_L1, "not_applicable"_L1}, field("status"_L1, &R::status)),
        field("purchase_total"_L1, &R::purchaseTotal),
    };
}

template <> bool Contract<AiWorkspaceMaterialCostLine>::isConsistent(const AiWorkspaceMaterialCostLine& line)
{
    return line.status == "priced"_L1 ? line.purchaseTotal.value_or(0) > 0 : !line.purchaseTotal;
}

template <> QList<Field<AiWorkspaceMaterialCosts>> Contract<AiWorkspaceMaterialCosts>::fields()
{
    return purchaseFields<AiWorkspaceMaterialCosts>(
        hiddenMaterialCostsMessage, field("lines"_L1, &AiWorkspaceMaterialCosts::lines));
}

template <> bool Contract<AiWorkspaceMaterialCosts>::isConsistent(const AiWorkspaceMaterialCosts& costs)
{
    constexpr double rounding = 0.005; // roubles
    if (costs.isHidden)
        return true;
    double sum = 0;
    for (const AiWorkspaceMaterialCostLine& line : costs.lines)
        sum += line.purchaseTotal.value_or(0);
    const bool isSum =
        costs.status != "complete"_L1 || std::abs(costs.totalPurchasePrice.value_or(0) - sum) <= rounding;
    return isSum && areDistinct(costs.lines, &AiWorkspaceMaterialCostLine::category) && isTotalConsistent(costs);
}
