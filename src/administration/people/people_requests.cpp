#include "administration/people/people_requests.h"

using namespace Qt::StringLiterals;

namespace {

// The same operations stand below both.
const QString ownCompany = u"/api/company"_s;

QString platformCompany(const QString& id)
{
    return u"/api/platform/companies/"_s + encodeUriComponent(id);
}

QString userPath(const QString& id)
{
    return u"/auth/users/"_s + encodeUriComponent(id);
}

QJsonObject bodyOf(const InvitationDraft& draft)
{
    QJsonObject body{{u"email"_s, draft.email.trimmed()}, {u"role"_s, codeOf(draft.role)}};
    if (const QString name = draft.fullName.trimmed(); !name.isEmpty())
        body.insert("full_name"_L1, name);
    if (const QString phone = draft.phone.trimmed(); !phone.isEmpty())
        body.insert("phone"_L1, phone);
    return body;
}

QJsonObject bodyOf(const MemberChange& change)
{
    QJsonObject body;
    if (change.role)
        body.insert("role"_L1, codeOf(*change.role));
    if (!change.status.isEmpty())
        body.insert("status"_L1, change.status);
    if (change.capabilities) {
        QStringList names = change.capabilities->values();
        names.sort();
        body.insert("capabilities"_L1, QJsonArray::fromStringList(names));
    }
    return body;
}

Task<CompanyInvitation> postInvitation(ApiClient& api, QString company, InvitationDraft draft)
{
    const QJsonObject answer = co_await api.post(company + u"/invitations"_s, bodyOf(draft));
    co_return CompanyInvitation::fromJson(requiredAnswer(answer));
}

Task<> deleteInvitation(ApiClient& api, QString company, QString id)
{
    return api.remove(company + u"/invitations/"_s + encodeUriComponent(id));
}

Task<CompanyMember> patchMember(ApiClient& api, QString company, QString id, MemberChange change)
{
    const QString path = company + u"/members/"_s + encodeUriComponent(id);
    co_return CompanyMember::fromJson(co_await api.patch(path, bodyOf(change)));
}

} // namespace

Task<CompanyInvitation> createCompanyInvitation(ApiClient& api, InvitationDraft draft)
{
    return postInvitation(api, ownCompany, draft);
}

Task<> revokeCompanyInvitation(ApiClient& api, QString invitationId)
{
    return deleteInvitation(api, ownCompany, invitationId);
}

Task<CompanyMember> updateCompanyMember(ApiClient& api, QString membershipId, MemberChange change)
{
    return patchMember(api, ownCompany, membershipId, change);
}

Task<CompanyTeam> fetchPlatformCompanyMembers(ApiClient& api, QString companyId)
{
    co_return CompanyTeam::fromJson(co_await api.get(platformCompany(companyId) + u"/members"_s));
}

Task<CompanyInvitation> createPlatformInvitation(ApiClient& api, QString companyId, InvitationDraft draft)
{
    return postInvitation(api, platformCompany(companyId), draft);
}

Task<> revokePlatformInvitation(ApiClient& api, QString companyId, QString invitationId)
{
    return deleteInvitation(api, platformCompany(companyId), invitationId);
}

Task<CompanyMember> updatePlatformMember(ApiClient& api, QString companyId, QString membershipId, MemberChange change)
{
    return patchMember(api, platformCompany(companyId), membershipId, change);
}

Task<> revokeUserSessions(ApiClient& api, QString userId)
{
    co_await api.post(userPath(userId) + u"/sessions/revoke"_s);
}

Task<> setUserActive(ApiClient& api, QString userId, bool isActive)
{
    co_await api.patch(userPath(userId) + u"/active"_s, QJsonObject{{u"is_active"_s, isActive}});
}

Task<> setTemporaryPassword(ApiClient& api, QString userId, QString password)
{
    co_await api.post(userPath(userId) + u"/reset-password"_s, QJsonObject{{u"password"_s, password}});
}
