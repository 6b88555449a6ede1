#include "order_data/order_comparison.h"

#include "order_data/order_record.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The states of the positions that an assembled one joins, in an order of their own.
QList<QJsonObject> assemblyModuleStatuses(const QJsonObject& group)
{
    QList<QJsonObject> statuses;
    for (const QJsonObject& module : objectsOf(listOf(group, u"modules"))) {
        if (!module.value("item"_L1).isObject())
            continue;
        const QJsonObject item = objectOf(module, u"item");
        statuses.append({{u"module_index"_s, module.value("module_index"_L1)}, {u"item_id"_s, moduleItemIdOf(module)},
            {u"position_status"_s, item.value("position_status"_L1)}});
    }
    std::ranges::sort(statuses, {},
        [](const QJsonObject& status) { return textOf(status, u"module_index") + u'|' + textOf(status, u"item_id"); });
    return statuses;
}

} // namespace

bool orderChangedSinceEditorOpened(const OrderView& shown, const OrderView& fresh)
{
    if (readRevision(shown.order) != readRevision(fresh.order)
        || textOf(shown.order, u"production_id") != textOf(fresh.order, u"production_id")
        || shown.order.value("access"_L1) != fresh.order.value("access"_L1))
        return true;
    if (shown.item || fresh.item)
        if (!shown.item || !fresh.item
            || shown.item->value("position_status"_L1) != fresh.item->value("position_status"_L1))
            return true;
    if (!shown.assemblyGroup && !fresh.assemblyGroup)
        return false;
    return !shown.assemblyGroup || !fresh.assemblyGroup
        || assemblyModuleStatuses(*shown.assemblyGroup) != assemblyModuleStatuses(*fresh.assemblyGroup);
}
