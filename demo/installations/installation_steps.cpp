#include "demo/installations/installation_operations.h"
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

// How an installation moves on, and its order with it.

namespace {

struct Step {
    QString path;
    QString event;
    QString from = {}; // the status that it needs; empty: planned or under way
    QString to = {}; // empty: as before
    QString orderStatus = {}; // empty: as before
    QString time = {}; // the member that keeps when it was
};

const QList<Step>& installationSteps()
{
    static const QList<Step> steps{
        {.path = u"/confirm-task"_s, .event = u"task_confirmed"_s, .time = u"task_confirmed_at"_s},
        {.path = u"/confirm-materials"_s, .event = u"materials_confirmed"_s, .time = u"materials_confirmed_at"_s},
        {u"/start"_s, u"started"_s, u"planned"_s, u"in_progress"_s, u"on_installation"_s, u"started_at"_s},
        {u"/complete"_s, u"completed"_s, u"in_progress"_s, u"completed"_s, u"completed"_s, u"completed_at"_s},
        {u"/cancel"_s, u"cancelled"_s, u"planned"_s, u"cancelled"_s, {}, u"cancelled_at"_s},
    };
    return steps;
}

std::optional<DemoReply> take(
    DemoService& service, const Step& step, const DemoRequest& request, DemoInstallation& installation)
{
    const QJsonObject body = request.json();
    const bool isPossible = step.from.isEmpty() ? installation.isActive() : installation.status == step.from;
    if (!isPossible)
        return DemoReply::failure(409, u"Сейчас это невозможно: монтаж уже в другом состоянии"_s);
    if (step.to == "cancelled"_L1 && trimmedTextOf(body, u"reason").isEmpty())
        return DemoReply::failure(422, u"Укажите причину отмены"_s);
    DemoOrder& order = service.data<DemoOrders>().open(*InstallationAnswers(service).orderOf(installation));
    if (step.to == "in_progress"_L1 && order.status != "ready"_L1)
        return DemoReply::failure(409, u"Заказ ещё не готов к монтажу"_s);
    if (!step.to.isEmpty())
        installation.status = step.to;
    if (!step.orderStatus.isEmpty())
        moveOrder(service, request, order, step.orderStatus);
    installation.facts.insert(step.time, QDateTime::currentDateTimeUtc().toString(Qt::ISODate));
    insertIfSet(installation.facts, u"completion_notes", trimmedTextOf(body, u"completion_notes"));
    note(installation, request, step.event, body);
    return std::nullopt;
}

} // namespace

void addInstallationSteps(DemoService& service)
{
    for (const Step& step : installationSteps())
        onInstallationWrite(
            service, "POST", step.path, [&service, step](const DemoRequest& request, DemoInstallation& installation) {
                return take(service, step, request, installation);
            });
}
