#include "catalog_data/readiness.h"

using namespace Qt::StringLiterals;

namespace {

const QString readinessPath = u"/api/company/production-catalog-readiness"_s;

int countOf(const QJsonValue& value, const QJsonValue& otherwise)
{
    return int(parseInteger(value.isUndefined() ? otherwise : value).value_or(0));
}

ReadinessIssue parseReadinessIssue(const QJsonValue& issue)
{
    return {textOf(issue.isObject() ? firstOf(issue.toObject(), {"message"_L1, "detail"_L1, "code"_L1}) : issue)};
}

bool hasIssueText(const ReadinessIssue& issue)
{
    return !issue.message.trimmed().isEmpty();
}

QList<ReadinessIssue> issuesIn(const QJsonValue& list)
{
    QList<ReadinessIssue> issues;
    for (const QJsonValue& value : list.toArray())
        if (const ReadinessIssue issue = parseReadinessIssue(value); hasIssueText(issue))
            issues.append(issue);
    return issues;
}

} // namespace

ProductionCatalogReadiness parseCatalogReadiness(const QJsonObject& answer)
{
    const QJsonObject counts = objectOf(answer, u"counts");
    return {.isReady = isTrue(answer, u"is_ready"),
        .isComplete = isTrue(answer, u"is_completed") || isTrue(answer, u"is_complete"),
        .canComplete = isTrue(answer, u"can_complete"),
        .enabledProfileSystemCount = countOf(firstOf(answer, {"enabled_profile_systems"_L1}),
            firstOf(counts, {"profile_systems"_L1, "enabled_profile_systems"_L1})),
        .enabledWindowHardwareSystemCount =
            countOf(firstOf(answer, {"enabled_window_hardware_systems"_L1, "enabled_hardware_systems"_L1}),
                firstOf(counts,
                    {"window_hardware_systems"_L1, "hardware_systems"_L1, "enabled_window_hardware_systems"_L1})),
        .issues = issuesIn(firstOf(answer, {"issues"_L1, "blockers"_L1})),
        .warnings = issuesIn(answer["warnings"_L1])};
}

Task<ProductionCatalogReadiness> fetchCatalogReadiness(ApiClient& api)
{
    co_return parseCatalogReadiness(requiredAnswer(co_await api.get(readinessPath)));
}

Task<ProductionCatalogReadiness> completeProductionCatalogSetupRequest(ApiClient& api)
{
    co_return parseCatalogReadiness(requiredAnswer(co_await api.post(readinessPath + u"/complete"_s)));
}
