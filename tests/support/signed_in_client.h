#pragma once

#include "api/api_client.h"
#include "demo/orders/orders.h"
#include "tests/support/finished.h"

// A client of the demo service in which somebody has signed in.
class SignedInClient : public ApiClient {
public:
    explicit SignedInClient(const DemoService& service, const QString& email = QStringLiteral("manager@rivton.test"))
        : ApiClient(service.url())
    {
        patience.doubting = patience.working; // a slow machine must not ask twice for what a test holds back
        const QJsonObject credentials{
            {QStringLiteral("email"), email}, {QStringLiteral("password"), QStringLiteral("rivton")}};
        beginSession(textOf(finished(post(QStringLiteral("/auth/login"), credentials)), u"access_token"));
    }
};
