#include "demo/installations/installation_operations.h"
#include "demo/orders/order_operations.h"

#include <algorithm>
#include <array>

using namespace Qt::StringLiterals;

// An installation is made, changed and moved.

namespace {

constexpr std::array factKeys{"address_override"_L1, "floor_override"_L1, "has_elevator_override"_L1,
    "contact_phone_override"_L1, "technical_assignment"_L1, "notes"_L1};

// Without an end it takes as long as usual.
void fillEnd(DemoSchedule& schedule, int usualMinutes)
{
    if (schedule.endTime.isEmpty() && !schedule.startTime.isEmpty()) {
        const QDateTime start(schedule.startDate, QTime::fromString(schedule.startTime, u"HH:mm"_s), Qt::UTC);
        const QDateTime end = start.addSecs(usualMinutes * 60);
        schedule.endTime = end.toString(u"HH:mm"_s);
        schedule.endDate = std::max(schedule.endDate, end.date());
    }
    schedule.endDate = std::max(schedule.endDate, schedule.startDate);
}

// What the request leaves out stays. Nothing: it names an installer who can't be chosen.
std::optional<DemoSchedule> wantedSchedule(DemoService& service, const DemoRequest& request, DemoSchedule schedule)
{
    const QJsonObject body = request.json();
    if (body.contains("scheduled_start_date"_L1)) {
        schedule.startDate = QDate::fromString(textOf(body, u"scheduled_start_date"), Qt::ISODate);
        schedule.endDate = QDate::fromString(textOf(body, u"scheduled_end_date"), Qt::ISODate);
    }
    if (body.contains("scheduled_start_time"_L1)) {
        schedule.startTime = textOf(body, u"scheduled_start_time");
        schedule.endTime = textOf(body, u"scheduled_end_time");
    }
    const QString& company = request.member->companyId;
    fillEnd(
        schedule, integerOf(planningOf(service.data<DemoInstallations>(), company), u"default_duration_minutes", 240));
    const QString id = textOf(objectOf(body, u"assignee"), u"id");
    if (!body.contains("assignee"_L1) || (!id.isEmpty() && id == schedule.installer.id)) // he may have left since
        return schedule;
    if (id.isEmpty()) {
        schedule.installer = {};
        return schedule;
    }
    const QList<DemoInstaller> installers = installersOf(service, company);
    const auto chosen = std::ranges::find(installers, id, &DemoInstaller::id);
    if (chosen == installers.end())
        return std::nullopt;
    schedule.installer = *chosen;
    return schedule;
}

std::optional<DemoReply> refusalOf(
    DemoService& service, const DemoRequest& request, const DemoSchedule& schedule, const QString& ownId)
{
    const bool isOneDay = schedule.endDate == schedule.startDate;
    if (isOneDay && !schedule.endTime.isEmpty() && schedule.endTime <= schedule.startTime)
        return DemoReply::failure(422, u"Окончание монтажа должно быть позже начала"_s);
    const auto conflicts = conflictsOf(service.data<DemoInstallations>(), schedule, ownId);
    if (conflicts.isEmpty() || request.json().value("allow_conflict"_L1).toBool())
        return std::nullopt;
    const DemoInstallation& other = *conflicts.first();
    const DemoOrder& order = *InstallationAnswers(service).orderOf(other);
    return DemoReply::failure(409,
        u"%1: %2 с %3 до %4 уже есть монтаж, заказ %5, %6"_s.arg(schedule.installer.name,
            other.schedule.startDate.toString(u"dd.MM.yyyy"_s), textOr(other.schedule.startTime, u"00:00"_s),
            textOr(other.schedule.endTime, u"24:00"_s), order.displayNumber(), order.address),
        u"installation_schedule_conflict"_s);
}

std::optional<DemoReply> change(DemoService& service, const DemoRequest& request, DemoInstallation& installation)
{
    const std::optional<DemoSchedule> schedule = wantedSchedule(service, request, installation.schedule);
    if (!schedule)
        return DemoReply::failure(422, u"Этого монтажника нельзя выбрать: он отключён или удалён"_s);
    if (*schedule != installation.schedule)
        if (auto refusal = refusalOf(service, request, *schedule, installation.id))
            return refusal;
    installation.schedule = *schedule;
    const QJsonObject body = request.json();
    for (const QLatin1StringView key : factKeys)
        if (body.contains(key))
            installation.facts.insert(key, body.value(key));
    return std::nullopt;
}

DemoReply savedInstallation(DemoService& service, DemoInstallation& installation)
{
    const InstallationAnswers answers(service);
    ++installation.revision;
    const int revision = ++answers.orderOf(installation)->revision;
    return {.json = answers.recordOf(installation), .headers = {{"ETag", '"' + QByteArray::number(revision) + '"'}}};
}

DemoReply create(DemoService& service, const DemoRequest& request)
{
    auto& all = service.data<DemoInstallations>();
    const DemoOrder* order = service.data<DemoOrders>().find(textOf(request.json(), u"order_id"));
    if (!order || order->companyId != request.member->companyId)
        return DemoReply::failure(404, u"Заказ не найден"_s);
    if (auto refusal = refusalOfRevision(request, *order))
        return *refusal;
    if (order->status != "ready"_L1 || !order->facts.value("installation_required"_L1).toBool())
        return DemoReply::failure(422, u"Монтаж можно запланировать, когда заказ готов и выбрано «С монтажом»"_s);
    if (const DemoInstallation* present = all.ofOrder(order->id); present && present->isActive())
        return DemoReply::failure(422, u"Для этого заказа монтаж уже запланирован"_s);
    DemoInstallation made{.id = newDemoId(), .orderId = order->id, .schedule = {}, .isOpened = true};
    if (auto refusal = change(service, request, made))
        return *refusal;
    note(made, request, u"created"_s);
    all.installations.append(made);
    DemoReply reply = savedInstallation(service, all.installations.last());
    reply.status = 201;
    return reply;
}

} // namespace

void note(DemoInstallation& installation, const DemoRequest& request, const QString& event, const QJsonObject& payload)
{
    installation.events.append({{u"id"_s, newDemoId()}, {u"event_type"_s, event},
        {u"actor_name"_s, request.member->me.value("full_name"_L1)}, {u"actor"_s, actorOf(*request.member)},
        {u"created_at"_s, QDateTime::currentDateTimeUtc().toString(Qt::ISODateWithMs)}, {u"payload"_s, payload}});
}

void onInstallationWrite(DemoService& service, const QByteArray& method, const QString& path,
    std::function<std::optional<DemoReply>(const DemoRequest&, DemoInstallation&)> work)
{
    onInstallations(service, method, u"/:id"_s + path, InstallationRight::manage,
        [&service, work = std::move(work)](const DemoRequest& request) -> DemoReply {
            DemoInstallation* installation = installationFor(service, request);
            if (!installation)
                return DemoReply::failure(404, u"Монтаж не найден"_s);
            if (auto refusal = refusalOfRevision(request, *InstallationAnswers(service).orderOf(*installation)))
                return *refusal;
            const std::optional<DemoReply> refusal = work(request, *installation);
            return refusal ? *refusal : savedInstallation(service, *installation);
        });
}

void addInstallationWriting(DemoService& service)
{
    onInstallations(service, "POST", {}, InstallationRight::manage,
        [&service](const DemoRequest& request) { return create(service, request); });
    const auto add = [&service](const QByteArray& method, const QString& path, const QString& event) {
        onInstallationWrite(service, method, path,
            [&service, event](const DemoRequest& request, DemoInstallation& installation) -> std::optional<DemoReply> {
                if (!installation.isActive())
                    return DemoReply::failure(422, u"Этот монтаж уже закончен"_s);
                const auto refusal = change(service, request, installation);
                if (!refusal)
                    note(installation, request, event);
                return refusal;
            });
    };
    add("PATCH", {}, u"updated"_s);
    add("POST", u"/reschedule"_s, u"rescheduled"_s);
    onInstallations(service, "PUT", u"/schedule-settings"_s, InstallationRight::changeSettings,
        [&service](const DemoRequest& request) -> DemoReply {
            service.data<DemoInstallations>().planning.insert(request.member->companyId, request.json());
            return {.json = request.json()};
        });
}
