#include "administration/companies/company_requests.h"

using namespace Qt::StringLiterals;

static const QString companiesPath = u"/api/platform/companies"_s;

CompanyCreationResult CompanyCreationResult::fromJson(const QJsonObject& answer)
{
    const QJsonValue company = answer.value(u"company");
    const CompanyInvitation invitation =
        CompanyInvitation::fromJson(firstOf(answer, {"owner_invitation"_L1, "invitation"_L1}).toObject());
    return {.company = CompanyRecord::fromJson(company.isObject() ? company.toObject() : answer),
        .inviteUrl = textOr(firstOf(answer, {"invite_url"_L1, "invitation_url"_L1}), invitation.inviteUrl),
        .invitationToken = textOr(firstOf(answer, {"invitation_token"_L1, "token"_L1}), invitation.token)};
}

CompanyInvitation ownerInvitationOf(const QJsonObject& answer)
{
    const QJsonValue nested = answer.value(u"invitation");
    QJsonObject invitation = nested.isObject() ? nested.toObject() : answer;
    if (!invitation.contains("invite_url"_L1))
        invitation.insert("invite_url"_L1, answer.value(u"invite_url"));
    if (invitation.value(u"token").isNull() || !invitation.contains("token"_L1))
        invitation.insert("token"_L1, firstOf(answer, {"token"_L1, "invitation_token"_L1}));
    return CompanyInvitation::fromJson(invitation);
}

Task<QList<CompanyRecord>> fetchPlatformCompanies(ApiClient& api)
{
    const ApiReply reply = co_await api.send({.path = companiesPath, .headers = api.sessionHeaders()});
    api.checkApiResponse(reply);
    const QJsonValue answer = responseJson(reply);
    const QJsonValue items = answer.isObject() ? answer.toObject().value(u"items") : answer;
    const bool isMissing = answer.isObject() && (items.isUndefined() || items.isNull());
    const QJsonArray list = items.toArray();
    if ((!items.isArray() && !isMissing) || objectsOf(list).size() != list.size())
        throw FormatError(u"Сервер прислал не список компаний"_s);
    co_return recordsOf<CompanyRecord>(list);
}

Task<CompanyCreationResult> createPlatformCompany(ApiClient& api, QString name, QString slug, OwnerDraft owner)
{
    QJsonObject body{{u"name"_s, name.trimmed()}, {u"slug"_s, slug.trimmed()},
        {u"owner_email"_s, owner.email.trimmed()}, {u"owner_full_name"_s, owner.fullName.trimmed()}};
    insertIfSet(body, u"owner_phone", owner.phone.trimmed());
    co_return CompanyCreationResult::fromJson(requiredAnswer(co_await api.post(companiesPath, body)));
}

Task<CompanyInvitation> requestOwnerInvitation(ApiClient& api, QString companyId, OwnerDraft owner)
{
    QJsonObject body{{u"email"_s, owner.email.trimmed()}, {u"full_name"_s, owner.fullName.trimmed()}};
    insertIfSet(body, u"phone", owner.phone.trimmed());
    const QString path = companiesPath + u'/' + encodeUriComponent(companyId) + u"/owner-invitation"_s;
    co_return ownerInvitationOf(requiredAnswer(co_await api.post(path, body)));
}
