#include "pricing/pricing_terms_requests.h"

#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

Task<QJsonObject> fetchPricingTerms(ApiClient& api, QString orderId)
{
    return api.getRevisioned(orderPath(orderId, u"/pricing-terms"_s), orderId);
}

Task<QJsonObject> putPricingTerms(ApiClient& api, QString orderId, QJsonObject body, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId, u"/pricing-terms"_s), {orderId, revision}, body);
}
