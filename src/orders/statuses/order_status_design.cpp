#include "orders/statuses/order_status_design.h"

#include "core/text.h"
#include "order_data/order_status_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString newPrefix = u"new "_s; // the server's ids hold no blank

QString newSubstatusId()
{
    static int last = 0;
    return newPrefix + QString::number(++last);
}

QList<OrderSubstatus> OrderStatusDesign::substatusesOf(const QString& stageCode) const
{
    return activeSubstatusesOf({.substatuses = substatuses}, stageCode);
}

void OrderStatusDesign::moveStage(int index, int by)
{
    const int target = index + by;
    if (target >= 0 && target < stages.size())
        stages.swapItemsAt(index, target);
}

bool OrderStatusDesign::hasSubstatus(const QString& stageCode, const QString& label, const QString& exceptId) const
{
    const QString word = normalizeStatusWord(label);
    return std::ranges::any_of(substatuses, [&](const OrderSubstatus& one) {
        return one.id != exceptId && one.systemStatus == stageCode && normalizeStatusWord(one.label) == word;
    });
}

OrderStatusCatalog OrderStatusDesign::takeCreated(const OrderStatusCatalog& before, OrderStatusCatalog now)
{
    now.substatuses.removeIf([&](const OrderSubstatus& saved) {
        if (std::ranges::find(before.substatuses, saved.id, &OrderSubstatus::id) != before.substatuses.end())
            return false;
        const auto own = std::ranges::find_if(substatuses, [&](const OrderSubstatus& one) {
            return one.id.startsWith(newPrefix) && one.systemStatus == saved.systemStatus
                && normalizeStatusWord(one.label) == normalizeStatusWord(saved.label);
        });
        if (own == substatuses.end())
            return true; // a colleague's, which is not ours to delete
        own->id = saved.id;
        return false;
    });
    return now;
}

Task<> saveOrderStatusDesign(ApiClient& api, OrderStatusDesign design, OrderStatusCatalog before)
{
    co_await putSystemOrderStatuses(api, design.stages);
    for (const OrderSubstatus& substatus : std::as_const(design.substatuses)) {
        if (substatus.id.startsWith(newPrefix))
            co_await createOrderSubstatus(api, substatus);
        else if (!before.substatuses.contains(substatus))
            co_await patchOrderSubstatus(api, substatus);
    }
    for (const OrderSubstatus& substatus : std::as_const(before.substatuses))
        if (std::ranges::find(design.substatuses, substatus.id, &OrderSubstatus::id) == design.substatuses.end())
            co_await deleteOrderSubstatus(api, substatus.id);
}
