#include "app/shell/destinations.h"

#include "api/access_rules.h"
#include "api/client_info.h"

#include <QUrl>

#include <algorithm>

using namespace Qt::StringLiterals;

QList<ShellDestination> shellDestinations(const SessionState& session)
{
    QList<ShellDestination> destinations;
    const auto add = [&destinations](bool isOpen, const ShellDestination& destination) {
        if (isOpen)
            destinations.append(destination);
    };
    const bool isSupport = isSupportSession(session);
    if (hasCompanyContext(session)) {
        const bool seesAll = currentCompanyRole(session) != CompanyMembershipRole::installer;
        add(seesAll && canViewAiAttention(session),
            {u"/ai"_s, u"AI"_s, {}, u"auto_awesome"_s, u"auto_awesome"_s, Branch::assistant});
        add(seesAll, {u"/orders"_s, u"Заказы"_s, {}, u"list_alt"_s, u"list_alt"_s, Branch::orders});
        add(canAccessInstallations(session),
            {u"/installations"_s, u"Монтажные работы"_s, {}, u"calendar_month"_s, u"calendar_month"_s,
                Branch::installations});
        add(seesAll, {u"/catalog"_s, u"Справочники"_s, u"Справ."_s, u"menu_book"_s, u"menu_book"_s, Branch::catalog});
        add(seesAll && canManageProductionCatalog(session),
            {u"/production"_s, u"Производство"_s, u"Произв."_s, u"factory"_s, u"factory"_s, Branch::production});
        add(seesAll && canReadFinance(session),
            {u"/finance"_s, u"Финансы"_s, {}, u"account_balance_wallet"_s, u"account_balance_wallet"_s,
                Branch::finance});
        add(seesAll,
            {u"/settings"_s, u"Настройки"_s, u"Настр."_s, u"settings"_s, u"settings"_s, Branch::settings,
                {u"/archive"_s, u"/settings/team"_s, u"/settings/sessions"_s, u"/settings/version"_s}});
    }
    add(isPlatformCompaniesReader(session) && !isSupport,
        {u"/service/companies"_s, u"Компании"_s, {}, u"apartment"_s, u"apartment"_s, Branch::service});
    add(!hasCompanyContext(session) && isMasterCatalogDeveloper(session) && !isSupport,
        {u"/catalog"_s, u"Мастер-каталог"_s, u"Каталог"_s, u"menu_book"_s, u"menu_book"_s, Branch::catalog});
    return destinations;
}

QList<ShellDestination> bottomBarDestinations(const QList<ShellDestination>& destinations)
{
    static const QStringList primary{u"/ai"_s, u"/orders"_s, u"/finance"_s, u"/settings"_s};
    QList<ShellDestination> shown;
    std::ranges::copy_if(destinations, std::back_inserter(shown),
        [](const ShellDestination& destination) { return primary.contains(destination.path); });
    return shown;
}

bool isDestinationSelected(const ShellDestination& destination, const QString& path)
{
    const auto covers = [&path](const QString& prefix) { return path == prefix || path.startsWith(prefix + u'/'); };
    return covers(destination.path) || std::ranges::any_of(destination.furtherPrefixes, covers);
}

int selectedDestinationIndex(const QList<ShellDestination>& destinations, const QString& path)
{
    const auto selected = std::ranges::find_if(
        destinations, [&path](const ShellDestination& one) { return isDestinationSelected(one, path); });
    return selected == destinations.end() ? -1 : int(selected - destinations.begin());
}

QString activitySectionOfLocation(const QString& path)
{
    const auto isIn = [&path](QLatin1StringView section) { return path == section || path.startsWith(section + u'/'); };
    if (isIn("/orders"_L1) || path == "/archive"_L1)
        return u"orders"_s;
    if (isIn("/installations"_L1))
        return u"installations"_s;
    if (isIn("/finance"_L1))
        return u"finance"_s;
    return isIn("/settings/team"_L1) ? u"access"_s : QString();
}

bool isLocalServer(const QString& baseUrl)
{
    const QString host = QUrl(baseUrl.trimmed()).host().toLower();
    static const QStringList local{u"localhost"_s, u"127.0.0.1"_s, u"::1"_s, u"0.0.0.0"_s};
    return !host.isEmpty() && (local.contains(host) || host == QUrl(developmentBaseUrl()).host());
}
