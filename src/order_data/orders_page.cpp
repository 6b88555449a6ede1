#include "order_data/orders_page.h"

#include "api/cached_reads.h"
#include "core/json.h"
#include "core/numbers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

int nonNegativeIntOf(const QJsonValue& value)
{
    const double number = value.isDouble() ? value.toDouble() : double(parseInteger(value).value_or(0));
    return std::max(0, wholeNumber(number));
}

} // namespace

OrdersPage parseOrdersPage(const QJsonObject& answer)
{
    OrdersPage page{
        .total = nonNegativeIntOf(answer.value("total"_L1)), .skip = nonNegativeIntOf(answer.value("skip"_L1))};
    for (const QJsonValue& item : listOf(answer, u"items")) {
        if (!item.isObject())
            throw FormatError(u"Сервер прислал в списке не заказ"_s);
        page.items.append(item.toObject());
    }
    const QJsonObject counts = objectOf(answer, u"status_counts");
    for (auto count = counts.begin(); count != counts.end(); ++count)
        page.statusCounts.insert(count.key(), nonNegativeIntOf(*count));
    return page;
}

Task<OrdersPage> fetchOrdersPage(ApiClient& api, OrdersQuery query)
{
    const auto flag = [](bool value) { return value ? u"true"_s : u"false"_s; };
    QUrlQuery keys{{u"skip"_s, QString::number(query.skip)}, {u"limit"_s, QString::number(ordersPageSize)},
        {u"archived"_s, flag(query.isArchived)}, {u"mine_only"_s, flag(query.isMineOnly)}};
    if (!query.status.isEmpty())
        keys.addQueryItem(u"status"_s, query.status);
    // Encoded here: QUrlQuery leaves a plus alone, which the server would read as a blank. Phones begin with one.
    if (const QString search = query.search.trimmed(); !search.isEmpty())
        keys.addQueryItem(u"search"_s, encodeUriComponent(search));
    const OrdersPage page = parseOrdersPage(co_await getAgain(api, u"/api/orders/page"_s, keys, requiredObject));
    for (const QJsonObject& order : page.items)
        if (const QString id = textOf(order, u"id"); !id.isEmpty())
            api.revisions().apply(id, order);
    co_return page;
}
