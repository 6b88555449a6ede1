#include "installations/records/installation_requests.h"

#include "api/cached_reads.h"
#include "documents/pdf_requests.h"
#include "installations/records/days_and_hours.h"
#include "installations/records/lenient_json.h"
#include "order_data/order_errors.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

namespace {

const QString installationsPath = u"/api/installations"_s;

QString installationPath(const QString& id, const QString& rest = {})
{
    return installationsPath + u'/' + encodeUriComponent(id) + rest;
}

void rememberOrderRevision(ApiClient& api, const InstallationSummary& installation)
{
    if (!installation.orderId.isEmpty() && installation.orderRevision)
        api.revisions().remember(installation.orderId, *installation.orderRevision);
}

InstallationRecord decodeInstallationResponse(ApiClient& api, const ApiReply& reply)
{
    InstallationRecord record = parseInstallation(responseObject(reply));
    bool isNumber = false;
    const int tag = reply.header("etag").replace('"', "").trimmed().toInt(&isNumber); // the order's
    if (isNumber)
        record.summary.orderRevision = std::max(record.summary.orderRevision, std::optional(tag));
    rememberOrderRevision(api, record.summary);
    return record;
}

Task<InstallationRecord> readInstallation(ApiClient& api, QString path)
{
    const ApiReply reply = co_await api.send({.path = path, .headers = api.sessionHeaders()});
    api.checkApiResponse(reply);
    co_return decodeInstallationResponse(api, reply);
}

// As the card, its lines and the dialogs of its schedule name what they send.
const FieldLabels& labelsOfInstallation()
{
    static const FieldLabels labels{{u"assignee"_s, u"Монтажник"_s}, {u"scheduled_start_date"_s, u"Дата или период"_s},
        {u"scheduled_end_date"_s, u"Дата или период"_s}, {u"scheduled_start_time"_s, u"Время начала"_s},
        {u"scheduled_end_time"_s, u"Время окончания"_s}, {u"address_override"_s, u"Адрес монтажа"_s},
        {u"floor_override"_s, u"Этаж"_s}, {u"has_elevator_override"_s, u"Лифт"_s},
        {u"contact_phone_override"_s, u"Контактный телефон"_s}, {u"technical_assignment"_s, u"Техническое задание"_s},
        {u"notes"_s, u"Примечания"_s}, {u"lines"_s, u"Работы и материалы"_s}, {u"name"_s, u"Наименование"_s},
        {u"unit"_s, u"Единица"_s}, {u"quantity"_s, u"Количество"_s},
        {u"unit_sale_price"_s, u"Цена клиенту за единицу"_s},
        {u"unit_cost_price"_s, u"Внутренняя стоимость за единицу"_s}, {u"note"_s, u"Комментарий"_s},
        {u"reason"_s, u"Причина"_s}, {u"completion_notes"_s, u"Итоговый комментарий"_s}};
    return labels;
}

Task<InstallationRecord> writeInstallation(
    ApiClient& api, QByteArray method, QString path, Guard order, QJsonValue body = QJsonValue::Undefined)
{
    const auto wholeWrite = api.announceWrite(order.entityKey);
    order.revision = api.revisions().afterOwnWrites(order.entityKey, order.revision);
    if (!order.revision && !order.entityKey.isEmpty())
        order.revision = readRevision(co_await fetchOrder(api, order.entityKey));
    const ApiReply reply = co_await api.send({.method = method,
        .path = path,
        .headers = api.sessionHeadersWithIfMatch(order),
        .body = body.isUndefined() ? QByteArray() : encodeJson(body)});
    try {
        api.checkApiResponse(reply);
    } catch (const ApiException& refusal) {
        throw refusal.naming(labelsOfInstallation());
    }
    const InstallationRecord record = decodeInstallationResponse(api, reply);
    api.revisions().noteOwnWrite(order.entityKey, order.revision, record.summary.orderRevision);
    co_return record;
}

QList<InstallationSummary> parseInstallations(const QJsonValue& answer)
{
    return readList(answer, parseInstallationSummary);
}

Task<QList<InstallationSummary>> readInstallations(ApiClient& api, QString path, InstallationsQuery query)
{
    QUrlQuery keys;
    const auto add = [&keys](const QString& key, const QString& value) {
        if (!value.isEmpty())
            keys.addQueryItem(key, encodeUriComponent(value));
    };
    add(u"status"_s, query.status.trimmed());
    add(u"date_from"_s, formatIsoDate(query.from));
    add(u"date_to"_s, formatIsoDate(query.to));
    add(u"search"_s, query.search.trimmed());
    const QList<InstallationSummary> installations = co_await getAgain(api, path, keys, parseInstallations);
    for (const InstallationSummary& installation : installations)
        rememberOrderRevision(api, installation);
    co_return installations;
}

} // namespace

Task<QList<InstallationSummary>> fetchInstallations(ApiClient& api, InstallationsQuery query)
{
    return readInstallations(api, installationsPath, query);
}

Task<InstallationRecord> fetchInstallation(ApiClient& api, QString id)
{
    return readInstallation(api, installationPath(id));
}

Task<QList<InstallationSummary>> fetchMyInstallations(ApiClient& api, InstallationsQuery query)
{
    query.search.clear();
    return readInstallations(api, installationsPath + u"/my"_s, query);
}

Task<InstallationRecord> fetchMyInstallation(ApiClient& api, QString id)
{
    return readInstallation(api, installationsPath + u"/my/"_s + encodeUriComponent(id));
}

Task<InstallationRecord> createInstallation(ApiClient& api, Guard order, QJsonObject body)
{
    return writeInstallation(api, "POST", installationsPath, order, body);
}

Task<InstallationRecord> updateInstallation(ApiClient& api, QString id, Guard order, QJsonObject body)
{
    return writeInstallation(api, "PATCH", installationPath(id), order, body);
}

Task<InstallationRecord> replaceInstallationLines(
    ApiClient& api, QString id, Guard order, QList<InstallationLine> lines)
{
    return writeInstallation(api, "PUT", installationPath(id, u"/lines"_s), order,
        QJsonObject{{u"lines"_s, installationLinesToJson(lines)}});
}

Task<InstallationRecord> rescheduleInstallation(
    ApiClient& api, QString id, Guard order, ScheduleChoice schedule, bool allowConflict)
{
    QJsonObject body{{u"scheduled_start_date"_s, formatIsoDate(schedule.startDate)},
        {u"scheduled_start_time"_s, schedule.startTime}, {u"assignee"_s, assigneeToJson(schedule.assignee)},
        {u"allow_conflict"_s, allowConflict}};
    insertIfSet(body, u"scheduled_end_date", formatIsoDate(schedule.endDate));
    insertIfSet(body, u"scheduled_end_time", schedule.endTime);
    return writeInstallation(api, "POST", installationPath(id, u"/reschedule"_s), order, body);
}

Task<InstallationRecord> refreshInstallationPrices(ApiClient& api, QString id, Guard order)
{
    return writeInstallation(api, "POST", installationPath(id, u"/refresh-prices"_s), order);
}

Task<InstallationRecord> postInstallationAction(
    ApiClient& api, QString id, Guard order, QString action, QJsonObject body)
{
    return writeInstallation(api, "POST", installationPath(id, u'/' + action), order, body);
}

Task<QList<MaterialSuggestion>> fetchMaterialSuggestions(ApiClient& api, QString id)
{
    const QJsonObject answer = co_await api.calculate(installationPath(id, u"/material-suggestions"_s));
    co_return readList(answer.value("suggestions"_L1), parseMaterialSuggestion);
}

static const QString assignmentFileName = u"installation-assignment.pdf"_s;

Task<DownloadedFile> fetchInstallationAssignmentPdf(ApiClient& api, QString id)
{
    return fetchPdf(api, installationPath(id, u"/assignment.pdf"_s), {}, assignmentFileName);
}

Task<DownloadedFile> fetchMyInstallationAssignmentPdf(ApiClient& api, QString id)
{
    return fetchPdf(
        api, installationsPath + u"/my/"_s + encodeUriComponent(id) + u"/assignment.pdf"_s, {}, assignmentFileName);
}

bool isScheduleOverlap(const std::exception& failure)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && refusal->statusCode == 409 && !isOrderRevisionConflict(failure);
}

Task<std::optional<InstallationRecord>> sendSchedule(
    QObject& /*asker*/, Dialogs& dialogs, Confirmation overlap, SendSchedule send)
{
    try {
        co_return co_await send(false);
    } catch (const ApiException& refusal) {
        if (!isScheduleOverlap(refusal))
            throw;
        overlap.text = overlap.text.isEmpty() ? refusal.message : refusal.message + u"\n\n"_s + overlap.text;
    }
    if (!co_await dialogs.confirm(overlap))
        co_return std::nullopt;
    co_return co_await send(true);
}
