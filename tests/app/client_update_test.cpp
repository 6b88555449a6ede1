#include "app/updates/client_update.h"
#include "demo/demo_service.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>

namespace client_update_test {

using namespace Qt::StringLiterals;

TEST(ClientUpdate, comparesVersions)
{
    const struct {
        QString version;
        int build;
        QString other;
        int otherBuild;
        int order;
    } cases[] = {
        {u"1.4.0"_s, 10, u"1.4.0"_s, 12, -1},
        {u"1.10.0"_s, 0, u"1.9.9"_s, 99, 1},
        {u"2.0"_s, 3, u"2.0.0"_s, 3, 0},
        {u"2.1.0-beta.3"_s, 1, u"2.1.0+7"_s, 1, 0},
        {u"1.x"_s, 0, u"1.0.1"_s, 0, -1},
        {u""_s, 0, u"0.0.0"_s, 0, 0},
    };
    for (const auto& [version, build, other, otherBuild, order] : cases) {
        EXPECT_EQ(compareClientVersions(version, build, other, otherBuild), order) << qPrintable(version);
        EXPECT_EQ(compareClientVersions(other, otherBuild, version, build), -order) << qPrintable(version);
    }
}

TEST(ClientUpdate, readsWhatTheServerSays)
{
    using enum ClientUpdateStatus;
    const struct {
        int status;
        const char* answer;
        ClientUpdateStatus found;
    } cases[] = {
        {200, R"({"latest_version":"1.4.0","latest_build":12,"minimum_supported_version":"1.3.0"})", available},
        {200, R"({"minimum_supported_version":"1.4.0","minimum_supported_build":"11"})", critical},
        {200, R"({"latest_version":"1.4.0","latest_build":10})", current},
        {200, "{}", current},
        {200, "[]", unavailable},
        {401, "{}", unavailable},
    };
    DemoService service;
    ApiClient api(service.url());
    api.setClientInfo({.version = u"1.4.0"_s, .build = u"10"_s, .platform = u"windows"_s});
    api.beginSession(u"token"_s);
    UpdateController updates(api);
    for (const auto& [status, answer, found] : cases) {
        service.answer("GET", u"/api/client-releases/windows"_s, status, decodeJson(answer));
        finished(updates.checkForClientUpdate());
        EXPECT_EQ(updates.status(), found) << answer;
    }
    EXPECT_TRUE(api.hasToken()); // a refusal here says nothing about the session

    updates.timeout = std::chrono::milliseconds(20);
    const auto held = service.hold("GET", u"/api/client-releases/windows"_s);
    finished(updates.checkForClientUpdate());
    EXPECT_EQ(updates.status(), unavailable);
}

TEST(ClientUpdate, opensTheDownloadServerOnly)
{
    const std::pair<QString, bool> links[] = {
        {u"https://download.rivton.example/setup.exe"_s, true},
        {u"http://download.rivton.example/setup.exe"_s, false},
        {u"https://download.rivton.example.evil.example/setup.exe"_s, false},
        {u"https://download.rivton.example@evil.example/setup.exe"_s, false},
        {u"file:///etc/passwd"_s, false},
        {u"https://download.rivton.example/ setup"_s, false},
        {u""_s, false},
    };
    for (const auto& [link, isOurs] : links)
        EXPECT_EQ(isClientDownload(link), isOurs) << qPrintable(link);
}

} // namespace client_update_test
