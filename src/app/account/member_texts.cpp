#include "app/account/member_texts.h"

#include "api/access_rules.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

QString memberDisplayName(const SessionState& session)
{
    const QString name = trimmedTextOf(session.me, u"full_name");
    const QString email = textOf(session.me, u"email");
    return !name.isEmpty() ? name : !email.isEmpty() ? email : u"Пользователь"_s;
}

QString sessionCompanyName(const SessionState& session)
{
    if (const auto support = parseSupportSession(session.me))
        return support->companyName;
    return session.company ? session.company->company.name : textOf(session.me, u"company_name");
}

QString sessionRoleCaption(const SessionState& session)
{
    const QString company = sessionCompanyName(session);
    if (isSupportSession(session))
        return (company.isEmpty() ? u"Компания не определена"_s : company) + u" · Сервисный режим"_s;
    const QString platformRole = textOf(session.me, u"platform_role");
    if (isTrue(session.me, u"is_service_admin") || isTrue(session.me, u"is_platform_admin")
        || platformRole == "platform_admin"_L1 || platformRole == "service_admin"_L1)
        return u"Сервисный администратор"_s;
    if (isMasterCatalogDeveloper(session))
        return u"Разработчик мастер-каталога"_s;
    if (isPlatformCompaniesReader(session))
        return u"Разработчик платформы"_s;
    if (!company.isEmpty())
        return company;
    const auto role = currentCompanyRole(session);
    return role ? labelOf(*role) : QString();
}
