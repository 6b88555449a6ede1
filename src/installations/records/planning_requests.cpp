#include "installations/records/planning_requests.h"

#include "installations/records/days_and_hours.h"
#include "installations/records/lenient_json.h"

using namespace Qt::StringLiterals;

static const QString scheduleSettingsPath = u"/api/installations/schedule-settings"_s;
static const QString externalInstallersPath = u"/api/installations/external-installers"_s;

Task<QList<InstallationAssignee>> fetchInstallationAssignees(ApiClient& api)
{
    co_return readList(co_await api.getList(u"/api/installations/assignees"_s), parseAssignee);
}

Task<QList<AvailabilitySlot>> fetchAvailabilitySlots(ApiClient& api, AssigneeRef assignee, QDate from)
{
    QUrlQuery query{{u"start_from"_s, formatIsoDate(from)}};
    if (!assignee.id.isEmpty()) {
        query.addQueryItem(u"assignee_kind"_s, encodeUriComponent(assignee.kind));
        query.addQueryItem(u"assignee_id"_s, encodeUriComponent(assignee.id));
    }
    query.addQueryItem(u"limit"_s, u"5"_s);
    const QJsonObject answer = co_await api.get(u"/api/installations/availability"_s, query);
    co_return readList(answer.value("slots"_L1), parseAvailabilitySlot);
}

Task<PlanningSettings> fetchPlanningSettings(ApiClient& api)
{
    co_return parsePlanningSettings(co_await fetchPlanningRecord(api));
}

Task<QJsonObject> fetchPlanningRecord(ApiClient& api)
{
    return api.get(scheduleSettingsPath);
}

Task<QJsonObject> savePlanningSettings(ApiClient& api, QJsonObject settings)
{
    co_return requiredAnswer(co_await api.put(scheduleSettingsPath, settings));
}

Task<QList<QJsonObject>> fetchExternalInstallers(ApiClient& api)
{
    co_return objectsOf(co_await api.getList(externalInstallersPath, {{u"include_inactive"_s, u"true"_s}}));
}

Task<QJsonObject> createExternalInstaller(ApiClient& api, QJsonObject installer)
{
    return api.post(externalInstallersPath, installer);
}

Task<QJsonObject> updateExternalInstaller(ApiClient& api, QString id, QJsonObject installer)
{
    return api.patch(externalInstallersPath + u'/' + encodeUriComponent(id), installer);
}
