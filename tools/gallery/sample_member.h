#pragma once

#include "api/session_controller.h"
#include "demo/people/people.h"
#include "ui/navigation.h"
#include "ui/services.h"
#include "ui/theme/theme.h"

#include <QSettings>

// For screens that load by themselves: a member signed in to a sample company that lives as long as the gallery. The
// links on his screens lead nowhere.
class SampleMember : private Navigation {
public:
    explicit SampleMember(const QString& email = QStringLiteral("owner@rivton.test")) : api_(service.url())
    {
        auto& people = service.data<DemoPeople>();
        const DemoSession& session = people.beginSession(textOf(people.withEmail(email)->me, u"id"), {});
        api_.beginSession(people.newTokenFor(session));
    }
    operator Services()
    {
        return {.api = api_, .session = session_, .theme = theme_, .preferences = preferences_, .navigation = *this};
    }

    DemoService service;

private:
    void goTo(const QString& /*location*/, std::any /*extra*/) override { }
    QFuture<std::optional<std::any>> push(const QString& /*location*/, std::any /*extra*/) override { return {}; }
    QFuture<std::optional<std::any>> push(Page* page) override
    {
        delete page;
        return {};
    }
    void back(Page* /*page*/, std::any /*result*/, bool /*isForced*/) override { }
    bool canPopRoute(const Page* /*page*/) const override { return false; }
    void goHome() override { }
    QString location() const override { return {}; }

    ApiClient api_;
    SessionController session_{api_};
    QSettings preferences_{QStringLiteral("/dev/null"), QSettings::IniFormat};
    ThemeController theme_{preferences_};
};
