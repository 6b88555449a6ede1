#include "api/access_rules.h"
#include "app/shell/destinations.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace destinations_test {

using namespace Qt::StringLiterals;

namespace {

SessionState signedIn(const QJsonObject& me)
{
    return {.isAuthenticated = true, .me = me};
}

QString labels(const QList<ShellDestination>& destinations)
{
    QStringList texts;
    for (const ShellDestination& one : destinations)
        texts.append(one.label);
    return texts.join(u", "_s);
}

} // namespace

TEST(Destinations, areThoseThatTheMemberMayUse)
{
    const auto member = [](const QString& role) { return signedIn({{u"company_id"_s, u"2"_s}, {u"role"_s, role}}); };
    const auto staff = [](const QString& kind) {
        return signedIn({{u"session_kind"_s, kind},
            {u"platform_capabilities"_s, QJsonArray{u"platform.companies.read"_s, u"master_catalog.manage"_s}}});
    };
    SessionState support = staff(u"platform_support"_s);
    support.me.insert("company_id"_L1, u"2"_s);
    const struct {
        SessionState session;
        QString all;
        QString atTheBottom;
    } cases[] = {
        {member(u"company_owner"_s), u"AI, Заказы, Монтажные работы, Справочники, Производство, Финансы, Настройки"_s,
            u"AI, Заказы, Финансы, Настройки"_s},
        {member(u"measurer"_s), u"Заказы, Справочники, Настройки"_s, u"Заказы, Настройки"_s},
        {member(u"installer"_s), u"Монтажные работы"_s, u""_s},
        {staff(u"platform"_s), u"Компании, Мастер-каталог"_s, u""_s},
        {support, u"Заказы, Справочники, Настройки"_s, u"Заказы, Настройки"_s},
    };
    for (const auto& [session, all, atTheBottom] : cases) {
        const QList<ShellDestination> destinations = shellDestinations(session);
        EXPECT_EQ(labels(destinations), all);
        EXPECT_EQ(labels(bottomBarDestinations(destinations)), atTheBottom);
    }
}

TEST(Destinations, followTheLocation)
{
    const QList<ShellDestination> destinations =
        shellDestinations(signedIn({{u"company_id"_s, u"2"_s}, {u"role"_s, u"company_owner"_s}}));
    const struct {
        QString path;
        QString section; // that is marked
        QString module; // that the activity journal shows first
    } cases[] = {
        {u"/orders/7/items/2"_s, u"Заказы"_s, u"orders"_s},
        {u"/archive"_s, u"Настройки"_s, u"orders"_s},
        {u"/settings/team/8"_s, u"Настройки"_s, u"access"_s},
        {u"/settings/version"_s, u"Настройки"_s, u""_s},
        {u"/installations"_s, u"Монтажные работы"_s, u"installations"_s},
        {u"/catalog/glass"_s, u"Справочники"_s, u""_s},
        {u"/catalogue"_s, u""_s, u""_s},
        {u"/activity"_s, u""_s, u""_s},
    };
    for (const auto& [path, section, module] : cases) {
        const int index = selectedDestinationIndex(destinations, path);
        EXPECT_EQ(index < 0 ? QString() : destinations[index].label, section) << qPrintable(path);
        EXPECT_EQ(activitySectionOfLocation(path), module) << qPrintable(path);
    }
}

TEST(Destinations, knowLocalServers)
{
    for (const auto* url : {" http://LOCALHOST:8001 ", "http://127.0.0.1:9", "http://[::1]:80", "http://0.0.0.0"})
        EXPECT_TRUE(isLocalServer(QString::fromLatin1(url))) << url;
    for (const auto* url : {"https://app.rivton.example", "https://localhost.rivton.example", "http://", ""})
        EXPECT_FALSE(isLocalServer(QString::fromLatin1(url))) << url;
}

} // namespace destinations_test
