#include "catalog_data/profile_finishes.h"

#include "api/whole_lists.h"

using namespace Qt::StringLiterals;

namespace {

QList<ProfileFinishOption> filmsOf(const QList<LaminationColorOption>& colors)
{
    QList<ProfileFinishOption> films;
    for (const LaminationColorOption& color : colors)
        if (isLegacyLaminationColorOption(color))
            films += legacyFinishOptions(color);
    if (!films.isEmpty())
        films.prepend(builtInProfileFinishOption());
    return films;
}

} // namespace

Task<QList<ProfileFinishOption>> fetchProfileFinishOptions(ApiClient& api, QString systemId, QString productionId)
{
    QUrlQuery query;
    if (!productionId.isEmpty())
        query.addQueryItem(u"production_id"_s, productionId);
    const QString path = u"/api/constructor/profile-systems/%1/finish-options"_s.arg(encodeUriComponent(systemId));
    QList<ProfileFinishOption> options;
    for (const QJsonObject& entry : co_await getWholeList(api, path, query))
        options.append(parseProfileFinishOption(entry));
    co_return options;
}

Task<QList<LaminationColorOption>> fetchLaminationColors(ApiClient& api)
{
    QList<LaminationColorOption> colors;
    for (const QJsonObject& entry : co_await getWholeList(api, u"/api/constructor/lamination-colors"_s))
        colors.append(parseLaminationColorOption(entry));
    co_return colors;
}

Task<QList<ProfileFinishOption>> loadProfileFinishOptions(ApiClient& api, QString systemId, QString productionId)
{
    if (systemId.isEmpty())
        co_return {builtInProfileFinishOption()};
    try {
        QList<ProfileFinishOption> options = co_await fetchProfileFinishOptions(api, systemId, productionId);
        options.removeIf([](const ProfileFinishOption& option) { return !option.isActive; });
        co_return options;
    } catch (const std::exception& failure) {
        if (!isRefusedForGood(failure)) // an older server knows no finishes
            throw;
    }
    co_return filmsOf(co_await fetchLaminationColors(api));
}
