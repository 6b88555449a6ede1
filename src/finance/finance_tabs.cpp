#include "finance/finance_tabs.h"

#include "finance/finance_screen_state.h"
#include "finance/markups/markup_rules_section.h"
#include "finance/prices/filling_prices.h"
#include "finance/prices/glazing_bar_price_dialog.h"
#include "finance/prices/hardware_prices.h"
#include "finance/prices/installation_material_prices.h"
#include "finance/prices/profile_prices.h"
#include "finance/prices/purchase_price_section.h"

#include <algorithm>

using namespace Qt::StringLiterals;

const QList<PriceTabEntry>& priceTabs()
{
    static const QList<PriceTabEntry> tabs{
        {.key = u"profiles"_s,
            .text = u"Профили"_s,
            .tab = FinancePriceTab::profiles,
            .system = &FinanceChoice::profileSystemId,
            .load =
                [](ApiClient& api, PricePlace place) {
                    return fetchProfilePriceCoverage(api, place.productionId, place.systemId);
                },
            .table = [](const FinanceChoice&) -> const PriceTable& { return profilePriceTable(); }},
        {.key = u"glass"_s,
            .text = u"Заполнение"_s,
            .tab = FinancePriceTab::glass,
            .load = [](ApiClient& api, PricePlace place) { return fetchGlassPriceCoverage(api, place.productionId); },
            .table = [](const FinanceChoice&) -> const PriceTable& { return fillingPriceTable(); }},
        {.key = u"hardware"_s,
            .text = u"Фурнитура"_s,
            .tab = FinancePriceTab::hardware,
            .system = &FinanceChoice::hardwareSystemId,
            .load =
                [](ApiClient& api, PricePlace place) {
                    return fetchHardwarePriceCoverage(api, place.productionId, place.systemId);
                },
            .table = [](const FinanceChoice& choice) -> const PriceTable& {
                return hardwarePriceTable(choice.hardwareScope);
            }},
        {.key = u"additional-profiles"_s, .text = u"Дополнительные профили"_s},
        {.key = u"glazing-bars"_s,
            .text = u"Шпросы"_s,
            .open =
                [](QWidget& page, FinanceScreenState& state) {
                    openGlazingBarPricesDialog(page, state.api(), state.choice().productionId, state.productionName());
                }},
        {.key = u"installation-materials"_s,
            .text = u"Монтажные материалы"_s,
            .tab = FinancePriceTab::installationMaterials,
            .load = [](ApiClient& api,
                        PricePlace place) { return fetchInstallationMaterialCoverage(api, place.productionId); },
            .table = [](const FinanceChoice&) -> const PriceTable& { return installationMaterialPriceTable(); }},
    };
    return tabs;
}

const PriceTabEntry& priceTabOf(FinancePriceTab tab)
{
    return *std::ranges::find(priceTabs(), std::optional(tab), &PriceTabEntry::tab);
}

const QList<FinanceSectionEntry>& financeSections()
{
    static const QList<FinanceSectionEntry> sections{
        {.key = u"purchase-prices"_s,
            .text = u"Закупочные цены"_s,
            .section = FinanceSection::purchasePrices,
            .build = [](FinanceScreenState& state) -> QWidget* { return new PurchasePriceSection(state); }},
        {.key = u"pricing-rules"_s,
            .text = u"Наценки по умолчанию"_s,
            .section = FinanceSection::pricingRules,
            .build = [](FinanceScreenState& state) -> QWidget* { return new MarkupRulesSection(state.markupRules()); }},
    };
    return sections;
}
