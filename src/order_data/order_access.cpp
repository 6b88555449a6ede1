#include "order_data/order_access.h"

#include "core/codes.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<OrderAccessRelation> relations[] = {
    {OrderAccessRelation::own, "own"_L1},
    {OrderAccessRelation::peer, "peer"_L1},
    {OrderAccessRelation::unassigned, "unassigned"_L1},
};
static_assert(isComplete(relations));

} // namespace

OrderAccess orderAccessOf(const QJsonObject& order)
{
    const QJsonValue access = order.value("access"_L1);
    return access.isObject() ? parseOrderAccess(access) : OrderAccess();
}

OrderAccess parseOrderAccess(const QJsonValue& access)
{
    const QJsonObject json = access.toObject();
    const bool canEdit = isTrue(json, u"can_edit") || textOf(json, u"level") == "edit"_L1;
    return {
        .canEdit = canEdit,
        .canRestore = isTrue(json, u"can_restore"),
        .canChangeStatus = json.contains("can_change_status"_L1) ? isTrue(json, u"can_change_status") : canEdit,
        .canReassign = isTrue(json, u"can_reassign"),
    };
}

OrderAccessRelation parseOrderAccessRelation(const QJsonValue& access)
{
    return memberOf(relations, textOf(access.toObject(), u"relation")).value_or(OrderAccessRelation::own);
}
