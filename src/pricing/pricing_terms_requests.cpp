/*
 * Reads and saves the pricing terms of an order under one path; a save also carries the revision
 * it is given and Russian names for the fields of the body.
 */
#include "pricing/pricing_terms_requests.h"

#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

Task<QJsonObject> fetchPricingTerms(ApiClient& api, QString orderId)
{
    return api.getRevisioned(orderPath(orderId, u"/pricing-terms"_s), orderId);
}

Task<QJsonObject> putPricingTerms(ApiClient& api, QString orderId, QJsonObject body, std::optional<int> revision)
{
    // Three keys share one name because the markups come from a profile as one thing.
    return namingFields(api.write("PUT", orderPath(orderId, u"/pricing-terms"_s), {orderId, revision}, body),
        {{u"fake_discount"_s, u"Фиктивная скидка"_s}, {u"tax_terms"_s, u"НДС"_s},
            {u"stock_bar_pricing"_s, u"Целые хлысты"_s}, {u"pricing_profile_id"_s, u"Профиль наценок"_s},
            {u"default_markup_percent"_s, u"Профиль наценок"_s}, {u"category_rules"_s, u"Профиль наценок"_s}});
}
