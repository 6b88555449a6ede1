#include "demo/orders/orders.h"

using namespace Qt::StringLiterals;

namespace {

DemoOrderRights everything(const QString& relation)
{
    return {true, true, true, true, true, relation};
}

bool waitsForItsClient(const DemoOrder& order)
{
    return order.status == "ready"_L1 && order.facts.value("installation_required"_L1) == false;
}

} // namespace

DemoOrderReader::DemoOrderReader(DemoService& service, const DemoMember& member)
    : userId_(textOf(member.me, u"id")), companyId_(member.companyId), role_(textOf(member.membership, u"role")),
      isSupport_(textOf(member.me, u"session_kind") == "platform_support"_L1)
{
    const QJsonObject company = service.data<DemoPeople>().companies.value(companyId_);
    managerMode_ = textOf(company, u"manager_order_access_mode");
    const QJsonArray granted = listOf(member.me, u"company_capabilities");
    mayManageInSupport_ = granted.contains(u"orders.manage"_s);
    mayReadInSupport_ = mayManageInSupport_ || granted.contains(u"orders.read"_s);
    mayPrice_ = mayPriceOrders(member);
}

DemoOrderRights DemoOrderReader::rightsByRole(const DemoOrder& order) const
{
    const QString relation = order.managerId.isEmpty() ? u"unassigned"_s
        : order.managerId == userId_                   ? u"own"_s
                                                       : u"peer"_s;
    if (isSupport_)
        return mayManageInSupport_ ? everything(relation) : DemoOrderRights{.canRead = mayReadInSupport_};
    if (role_ == "company_owner"_L1 || role_ == "senior_manager"_L1)
        return everything(relation);
    if (role_ == "manager"_L1) {
        const bool isPeer = relation == "peer"_L1;
        const bool mayEdit = !isPeer || managerMode_ == "company_edit"_L1;
        return {!isPeer || managerMode_ != "own_only"_L1, mayEdit, mayEdit, mayEdit, false, relation};
    }
    if (role_ == "measurer"_L1) {
        const bool isHisTurn = order.status == "measurement"_L1;
        return {true, isHisTurn, isHisTurn, false, false, relation};
    }
    if (role_ == "production_head"_L1) {
        const bool isOwn = relation == "own"_L1; // to try the catalogs out
        const bool decidesHowItLeaves = order.status == "ready"_L1;
        const bool isHisTurn = // until it leaves: what he has called ready too early, he takes back
            order.status == "in_work"_L1 || order.status == "production"_L1 || decidesHowItLeaves;
        return {true, isOwn || decidesHowItLeaves, isOwn || isHisTurn, false, false, relation};
    }
    const bool isStoreman = role_ == "warehouse_keeper"_L1; // he hands the orders out
    return {isStoreman, isStoreman && waitsForItsClient(order), false, false, false, relation};
}

DemoOrderRights DemoOrderReader::rightsOf(const DemoOrder& order) const
{
    if (companyId_.isEmpty() || companyId_ != order.companyId)
        return {};
    DemoOrderRights rights = rightsByRole(order);
    const bool isAway = order.archivedAt.isValid() || order.status == "cancelled"_L1;
    rights.canDelete = isAway && role_ == "company_owner"_L1;
    // What lies in the archive is only looked at until it is restored.
    rights.canRestore = rights.canRestore && order.archivedAt.isValid();
    rights.canEdit = rights.canEdit && !isAway;
    rights.canPrice = rights.canEdit && mayPrice_;
    return rights;
}
