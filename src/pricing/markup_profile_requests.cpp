#include "pricing/markup_profile_requests.h"

using namespace Qt::StringLiterals;

static const QString pricingProfilesPath = u"/api/order-pricing-profiles"_s;

static QString pathOfProfile(const QString& profileId)
{
    return pricingProfilesPath + u'/' + encodeUriComponent(profileId);
}

static const FieldLabels labelsOfProfile{{u"name"_s, u"Название профиля"_s},
    {u"default_markup_percent"_s, u"Базовая наценка профиля"_s}, {u"category_rules"_s, u"Наценки по группам"_s}};

static QJsonObject writtenProfile(const QJsonObject& answer)
{
    if (textOf(answer, u"id").isEmpty())
        throw FormatError(u"Сервер прислал не то, что ожидалось"_s);
    return answer;
}

Task<PricingProfiles> fetchPricingProfiles(ApiClient& api, QString productionId)
{
    const QJsonObject answer = co_await api.get(pricingProfilesPath, {{u"production_id"_s, productionId}});
    co_return {objectsOf(listOf(answer, u"profiles")), isTrue(answer, u"can_create_shared")};
}

Task<QJsonObject> createPricingProfile(ApiClient& api, QJsonObject body)
{
    co_return writtenProfile(co_await namingFields(api.post(pricingProfilesPath, body), labelsOfProfile));
}

Task<QJsonObject> updatePricingProfile(ApiClient& api, QString profileId, QJsonObject body)
{
    co_return writtenProfile(co_await namingFields(api.put(pathOfProfile(profileId), body), labelsOfProfile));
}

Task<> deletePricingProfile(ApiClient& api, QString profileId)
{
    co_await api.remove(pathOfProfile(profileId));
}
