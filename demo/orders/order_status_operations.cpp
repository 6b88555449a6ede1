#include "demo/installations/installation_operations.h"
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

// How an order moves through its stages.

namespace {

const QStringList stages{u"measurement"_s, u"calculation"_s, u"in_work"_s, u"production"_s, u"ready"_s,
    u"on_installation"_s, u"completed"_s};

QJsonObject transition(const QString& status, const QString& kind, const QString& warning = {})
{
    return {{u"status"_s, status}, {u"kind"_s, kind}, {u"requires_reason"_s, kind != "forward"_L1},
        {u"warning"_s, textOrNull(warning)}};
}

// One step on, one step back, or out. Orders end by an installation or by being handed over, not by hand.
QJsonArray transitionsOf(const DemoOrder& order)
{
    const auto place = stages.indexOf(order.status);
    if (place < 0 || order.status == "completed"_L1 || order.status == "on_installation"_L1)
        return {};
    QJsonArray transitions;
    if (order.status != "ready"_L1) {
        const bool lacksOffer = order.status == "calculation"_L1 && order.offers.isEmpty();
        transitions.append(
            transition(stages[place + 1], u"forward"_s, lacksOffer ? u"По заказу ещё не выдано КП."_s : QString()));
    }
    if (place > 0)
        transitions.append(transition(stages[place - 1], u"rollback"_s));
    transitions.append(transition(u"cancelled"_s, u"cancel"_s));
    return transitions;
}

QString labelOf(const DemoOrders& orders, const QString& status)
{
    for (const QJsonValue& stage : orders.systemStatuses)
        if (stage["status_code"_L1] == status)
            return stage["label"_L1].toString();
    return status;
}

class StatusOperations {
public:
    explicit StatusOperations(DemoService& service) : service_(service) { }

    DemoReply moveTo(const QString& status, const DemoRequest& request, DemoOrder& order) const
    {
        moveOrder(service_, request, order, status);
        return {.json = summaryOf(service_, *request.member, order)};
    }

    DemoReply change(const DemoRequest& request, DemoOrder& order) const
    {
        const QString target = textOf(request.json(), u"new_status");
        for (const QJsonValue& allowed : transitionsOf(order)) {
            if (allowed["status"_L1] != target)
                continue;
            if (allowed["requires_reason"_L1].toBool() && trimmedTextOf(request.json(), u"reason").isEmpty())
                return DemoReply::failure(422, u"Укажите причину"_s);
            return moveTo(target, request, order);
        }
        return DemoReply::failure(409, u"Этот переход сейчас невозможен"_s);
    }

    DemoReply release(const DemoRequest& request, DemoOrder& order) const
    {
        if (order.status != "ready"_L1 || order.facts.value("installation_required"_L1) != false)
            return DemoReply::failure(409, u"Выдать можно только готовый заказ без монтажа"_s);
        order.facts.insert("released_at"_L1, QDateTime::currentDateTimeUtc().toString(Qt::ISODate));
        return moveTo(u"completed"_s, request, order);
    }

    DemoReply revokeRelease(const DemoRequest& request, DemoOrder& order) const
    {
        if (order.facts.take("released_at"_L1).toString().isEmpty())
            return DemoReply::failure(409, u"Заказ не выдан"_s);
        return moveTo(u"ready"_s, request, order);
    }

    DemoReply reopen(const DemoRequest& request, DemoOrder& order) const
    {
        if (order.status != "cancelled"_L1)
            return DemoReply::failure(409, u"Заказ не отменён"_s);
        return moveTo(order.cancelledIn, request, order);
    }

private:
    DemoService& service_;
};

} // namespace

void moveOrder(DemoService& service, const DemoRequest& request, DemoOrder& order, const QString& status)
{
    const auto& orders = service.data<DemoOrders>();
    QJsonArray changes{changeOf(u"Статус"_s, labelOf(orders, order.status), labelOf(orders, status))};
    for (const auto& [key, label] : {std::pair{u"reason"_s, u"Причина"_s}, {u"note"_s, u"Примечание к выдаче"_s}})
        if (const QString words = trimmedTextOf(request.json(), key); !words.isEmpty())
            changes.append(changeOf(label, {}, words));
    note(order, request, {.action = u"status_changed"_s, .changes = changes});
    if (status == "cancelled"_L1)
        order.cancelledIn = order.status;
    order.status = status;
    order.facts.remove("substatus_id"_L1); // it belonged to the stage before
    auto& installations = service.data<DemoInstallations>();
    const DemoInstallation* last = installations.ofOrder(order.id);
    if (status == "cancelled"_L1 && last && last->isActive()) { // nobody has to come any more
        DemoInstallation& installation = *installations.find(last->id);
        installation.status = status;
        note(installation, request, status, {{u"reason"_s, request.json().value("reason"_L1)}});
    }
}

void addOrderStatusOperations(DemoService& service)
{
    const StatusOperations operations(service);
    onOrderRead(service, u"/api/orders/:id/available-transitions"_s, [](const DemoRequest&, DemoOrder& order) {
        return QJsonObject{{u"current_status"_s, order.status}, {u"transitions"_s, transitionsOf(order)}};
    });
    const auto on = [&](const QByteArray& method, const QString& path, OrderRight right,
                        DemoReply (StatusOperations::*work)(const DemoRequest&, DemoOrder&) const) {
        onOrderWrite(service, method, u"/api/orders/:id"_s + path, right,
            [operations, work](
                const DemoRequest& request, DemoOrder& order) { return (operations.*work)(request, order); });
    };
    on("PATCH", u"/status"_s, OrderRight::changeStatus, &StatusOperations::change);
    on("POST", u"/reopen"_s, OrderRight::changeStatus, &StatusOperations::reopen);
    on("POST", u"/release"_s, OrderRight::edit, &StatusOperations::release);
    on("POST", u"/release/revoke"_s, OrderRight::edit, &StatusOperations::revokeRelease);
    onOrderWrite(service, "DELETE", u"/api/orders/:id"_s, OrderRight::edit,
        [operations](const DemoRequest& request, DemoOrder& order) -> DemoReply {
            operations.moveTo(u"cancelled"_s, request, order);
            return {.status = 204};
        });
}
