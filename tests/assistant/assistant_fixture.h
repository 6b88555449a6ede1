#pragma once

#include "assistant/assistant_controller.h"
#include "assistant/order_actions/draft_orders.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

// The assistant of an owner. His company has one production, so that nobody is asked for it.
struct AssistantFixture : testing::Test {
    DemoService service;
    SignedInClient client{service, QStringLiteral("owner@rivton.test")};
    AnsweredDialogs dialogs;
    AiAssistantController assistant{client, dialogs, dialogs};

    AssistantFixture()
    {
        assistant.setCanChat(true);
        service.data<DemoCatalogs>().productions.removeIf(
            [](const QJsonObject& one) { return textOf(one, u"id") != demoMainProduction; });
    }
    void say(const QString& text) { finished(assistant.routeAssistantMessage(text)); }
};

// … with the page over which drafts are ordered.
struct OrderingFixture : AssistantFixture {
    static inline const QString completeWindow =
        QStringLiteral("окно 1300 на 1400, глухое, белое, профиль VEKA Softline 70, стеклопакет 4М1-16-4М1");

    QWidget* page = new QWidget;
    TestWindow window{page};
    DraftOrders orders{client, assistant, *page};
};
