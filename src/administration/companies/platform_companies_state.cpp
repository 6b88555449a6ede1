#include "administration/companies/platform_companies_state.h"

#include "administration/people/people_requests.h"
#include "api/access_rules.h"

#include <algorithm>

using namespace Qt::StringLiterals;

bool canManagePlatformCompanies(const SessionState& session)
{
    return hasPlatformCapability(session, u"platform.companies.manage"_s)
        || hasPlatformCapability(session, u"manage_platform_companies"_s);
}

CompanyRecord PlatformCompaniesState::companyOf(const QString& id) const
{
    const auto found = std::ranges::find(companies_, id, &CompanyRecord::id);
    return found == companies_.end() ? CompanyRecord() : *found;
}

Task<> PlatformCompaniesState::reloadPlatformCompanies()
{
    touch();
    const int load = co_await load_.begin(api_);
    QList<CompanyRecord> companies;
    QString error;
    try {
        const Task<> rights = session_.refreshMember();
        const Task<QList<CompanyRecord>> list = fetchPlatformCompanies(api_);
        co_await allEnded(rights, list);
        companies = co_await list;
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty())
        companies_ = companies;
    touch();
}

Task<PlatformCompaniesState::OwnerLookUp> PlatformCompaniesState::findOwnerInvitation(QString companyId)
{
    const CompanyRecord company = companyOf(companyId);
    if (company.ownerInvitation || company.ownerAccessStatus != "pending"_L1)
        co_return OwnerLookUp{.waiting = company.ownerInvitation, .problem = {}};
    const BusyGuard lookingUp = marked(lookUps_, companyId);
    try {
        const CompanyTeam team = co_await fetchPlatformCompanyMembers(api_, companyId);
        const auto waiting = std::ranges::find_if(team.invitations, [](const CompanyInvitation& one) {
            return one.role == CompanyMembershipRole::owner && one.status == "pending"_L1;
        });
        if (waiting != team.invitations.end())
            co_return OwnerLookUp{.waiting = *waiting, .problem = {}};
    } catch (const std::exception& failure) {
        const QString text = u"Не удалось загрузить сохранённые данные руководителя: "_s + failureText(failure);
        co_return OwnerLookUp{.waiting = {}, .problem = text};
    }
    reloadPlatformCompanies();
    co_return OwnerLookUp{.waiting = {}, .problem = u"Ожидающее приглашение изменилось. Обновите список компаний."_s};
}
