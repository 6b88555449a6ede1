#pragma once

#include "api/session_controller.h"
#include "demo/demo_service.h"
#include "tests/support/finished.h"
#include "tests/support/test_window.h"
#include "ui/navigation.h"
#include "ui/services.h"

// Notes where a page wanted to go, and lets a test answer for the pages that it opened.
class NotedNavigation : public Navigation {
public:
    QStringList visited; // "/orders", "+/orders/7/items/1" for a pushed one, "back"
    std::any extra; // of the last one
    std::shared_ptr<Answer<std::any>> pushed; // give it an answer: the pushed page closes
    std::unique_ptr<Page> pushedPage; // one that was made by its opener; reset it: it closes

    void goTo(const QString& location, std::any extraOfIt) override
    {
        visited << location;
        extra = std::move(extraOfIt);
    }
    QFuture<std::optional<std::any>> push(const QString& location, std::any extraOfIt) override
    {
        goTo(u'+' + location, std::move(extraOfIt));
        pushed = std::make_shared<Answer<std::any>>();
        return pushed->future();
    }
    QFuture<std::optional<std::any>> push(Page* page) override
    {
        visited << u'+' + page->objectName();
        pushedPage.reset(page);
        return page->answer.future();
    }
    void back(Page* page, std::any result, bool isForced) override
    {
        if (isForced || page->prepareToLeave(result))
            visited << QStringLiteral("back");
    }
    bool canPopRoute(const Page*) const override { return true; }
    void goHome() override { visited << QStringLiteral("home"); }
    QString location() const override { return visited.value(visited.size() - 1); }
};

// What the program hands to its pages, for one page in a TestWindow: a client in which somebody has signed in.
//
//     PageServices member(service, u"manager@rivton.test"_s);
//     TestWindow window(new OrderDetailPage(member, orderId));
class PageServices : private TestTheme {
public:
    explicit PageServices(const DemoService& service, const QString& email = QStringLiteral("manager@rivton.test"))
        : api(service.url())
    {
        api.patience.doubting = api.patience.working; // a slow machine must not ask twice for what a test holds back
        finished(session.signIn(email, QStringLiteral("rivton")));
    }
    operator Services()
    {
        return {.api = api,
            .session = session,
            .theme = theme,
            .preferences = preferences.settings,
            .navigation = navigation};
    }

    ApiClient api;
    SessionController session{api};
    NotedNavigation navigation;
};
