#include "installations/records/installation_record.h"

#include "installations/records/days_and_hours.h"
#include "installations/records/lenient_json.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

// Sums stand beside the installation or in one of two members; the outermost counts.
double amountOf(const QJsonObject& json, JsonKeys keys)
{
    const QJsonObject places[]{json, objectOf(json, u"financials"), objectOf(json, u"totals")};
    for (const QLatin1StringView key : keys)
        for (const QJsonObject& place : places)
            if (place.contains(key)) {
                if (const auto amount = parseNumeric(place.value(key)))
                    return *amount;
                break;
            }
    return 0;
}

bool isConfirmed(const QJsonObject& json, QLatin1StringView flag, QLatin1StringView time)
{
    return json.value(flag).toBool() || !firstOf(json, {time}).isUndefined();
}

// The installation's own "revision" is another number, and nothing is written under it.
std::optional<int> orderRevisionOf(const QJsonObject& json, const QJsonObject& order)
{
    const auto beside = firstInt(json, {"order_revision"_L1});
    const auto inside = order.contains("order_number"_L1) ? firstInt(order, {"revision"_L1}) : std::nullopt;
    return std::max(beside, inside);
}

ScheduleChoice scheduleOf(const QJsonObject& json, const QJsonObject& assignee)
{
    ScheduleChoice schedule{
        .startDate = parseDateOnly(firstOf(json, {"scheduled_start_date"_L1, "scheduled_date"_L1, "scheduled_at"_L1})),
        .endDate = parseDateOnly(firstOf(json, {"scheduled_end_date"_L1, "end_date"_L1})),
        .startTime =
            normalizeClockText(firstOf(json, {"scheduled_start_time"_L1, "start_time"_L1, "scheduled_time"_L1})),
        .endTime = normalizeClockText(firstOf(json, {"scheduled_end_time"_L1, "end_time"_L1}))};
    QString id = firstText(assignee, {"id"_L1});
    if (id.isEmpty())
        id = firstText(json, {"installer_id"_L1, "external_installer_id"_L1});
    if (!id.isEmpty())
        schedule.assignee = {firstTextOr(assignee, {"kind"_L1}, AssigneeRef().kind), id};
    return schedule;
}

QString assigneeNameOf(const QJsonObject& json, const QJsonObject& assignee)
{
    const QJsonObject installer = firstMap(json, {"installer"_L1});
    return firstTextOr(assignee, {"name"_L1},
        firstTextOr(installer, {"full_name"_L1, "name"_L1}, firstText(json, {"installer_name"_L1})));
}

} // namespace

InstallationAssignee InstallationSummary::assignee() const
{
    InstallationAssignee person{.id = schedule.assignee.id, .kind = schedule.assignee.kind};
    if (!assigneeName.isEmpty())
        person.name = assigneeName;
    return person;
}

InstallationSummary parseInstallationSummary(const QJsonObject& json)
{
    const QJsonObject order = firstMap(json, {"order"_L1}), assignee = firstMap(json, {"assignee"_L1});
    const auto orderFirst = [&](JsonKeys keys, const QString& fallback = {}) {
        return firstTextOr(order, keys, firstTextOr(json, keys, fallback));
    };
    const InstallationSummary usual;
    return {.id = firstText(json, {"id"_L1}),
        .orderId = firstTextOr(json, {"order_id"_L1}, firstText(order, {"id"_L1})),
        .orderRevision = orderRevisionOf(json, order),
        .productionId = orderFirst({"production_id"_L1}),
        .orderNumber = orderFirst({"order_number_display"_L1, "order_number"_L1}, usual.orderNumber),
        .clientName = orderFirst({"client_name"_L1}, usual.clientName),
        .clientPhone = firstText(order, {"client_phone"_L1}),
        .address = firstTextOr(
            json, {"effective_address"_L1, "address"_L1}, firstTextOr(order, {"address"_L1}, usual.address)),
        .floor = firstInt(json, {"effective_floor"_L1, "floor"_L1}),
        .hasElevator = firstBool(json, {"effective_has_elevator"_L1, "has_elevator"_L1}),
        .contactPhone = firstText(json, {"effective_contact_phone"_L1, "contact_phone"_L1}),
        .schedule = scheduleOf(json, assignee),
        .assigneeName = assigneeNameOf(json, assignee),
        .status = firstTextOr(json, {"status"_L1}, usual.status),
        .totalSale = amountOf(json, {"total_sale_amount"_L1, "client_total"_L1, "total_price"_L1, "price_total"_L1}),
        .totalCost = amountOf(json, {"total_cost_amount"_L1, "internal_total"_L1, "total_cost"_L1, "cost_total"_L1}),
        .isTaskConfirmed = isConfirmed(json, "task_confirmed"_L1, "task_confirmed_at"_L1),
        .areMaterialsConfirmed = isConfirmed(json, "materials_confirmed"_L1, "materials_confirmed_at"_L1),
        .isPricingComplete = boolOf(json, u"pricing_complete", true),
        .unpricedLineCount = firstInt(json, {"unpriced_line_count"_L1}).value_or(0),
        .conflictWarningCount = int(unwrapListResponse(json.value("conflict_warnings"_L1)).size()),
        .raw = json};
}

QString installationEventLabel(const QString& code)
{
    static const QHash<QString, QString> labels{{u"created"_s, u"Монтаж создан"_s},
        {u"updated"_s, u"Данные обновлены"_s}, {u"lines_replaced"_s, u"Работы и материалы обновлены"_s},
        {u"lines_updated"_s, u"Работы и материалы обновлены"_s},
        {u"task_confirmed"_s, u"Техническое задание подтверждено"_s},
        {u"materials_confirmed"_s, u"Материалы подтверждены"_s}, {u"rescheduled"_s, u"Монтаж перенесён"_s},
        {u"started"_s, u"Монтаж начат"_s}, {u"completed"_s, u"Монтаж завершён"_s},
        {u"cancelled"_s, u"Монтаж отменён"_s}, {u"canceled"_s, u"Монтаж отменён"_s}};
    return labels.value(code.trimmed().toLower(), code);
}

InstallationEvent parseInstallationEvent(const QJsonObject& json)
{
    return {.label = installationEventLabel(
                firstTextOr(json, {"event_type"_L1, "event"_L1, "action"_L1, "status"_L1}, u"updated"_s)),
        .actorName = firstText(json, {"actor_name"_L1, "user_name"_L1, "changed_by_name"_L1}),
        .payload = firstMap(json, {"payload"_L1}),
        .time = parseLocalDateTime(firstOf(json, {"created_at"_L1, "timestamp"_L1, "changed_at"_L1}))};
}

InstallationRecord parseInstallation(const QJsonObject& answer)
{
    QJsonObject json = answer;
    const QJsonObject inner = firstMap(answer, {"installation"_L1, "item"_L1, "data"_L1});
    for (auto field = inner.begin(); field != inner.end(); ++field)
        json.insert(field.key(), field.value());
    const QJsonObject assignment = firstMap(json, {"technical_assignment"_L1});
    return {.summary = parseInstallationSummary(json),
        .addressOverride = firstText(json, {"address_override"_L1}),
        .floorOverride = firstInt(json, {"floor_override"_L1}),
        .hasElevatorOverride = firstBool(json, {"has_elevator_override"_L1}),
        .contactPhoneOverride = firstText(json, {"contact_phone_override"_L1}),
        .technicalAssignment = assignment.isEmpty() ? QJsonObject{{u"version"_s, 1}} : assignment,
        .notes = firstText(json, {"notes"_L1}),
        .lines = readList(json.value("lines"_L1), parseInstallationLine),
        .events = readList(firstOf(json, {"events"_L1, "history"_L1}), parseInstallationEvent)};
}

// The summary holds what counts now: the order's only where nothing overrides it.
SiteOfOrder siteOfOrder(const InstallationRecord& record)
{
    const InstallationSummary& summary = record.summary;
    const QJsonObject order = firstMap(summary.raw, {"order"_L1});
    const bool isPhoneOfOrder = record.contactPhoneOverride.isEmpty() && !summary.contactPhone.isEmpty();
    return {.address = record.addressOverride.isEmpty() ? summary.address : firstText(order, {"address"_L1}),
        .floor = record.floorOverride ? firstInt(order, {"floor"_L1}) : summary.floor,
        .phone = isPhoneOfOrder ? summary.contactPhone : summary.clientPhone};
}
