#pragma once

#include "demo/demo_service.h"

// One account that can sign in.
struct DemoMember {
    QString email;
    QString password;
    QString about; // for the list of sample accounts
    QJsonObject me; // what /auth/me answers
    QString companyId; // empty: none
    QJsonObject membership;
};

struct DemoPeople {
    DemoPeople();
    DemoMember* withEmail(const QString& email);
    DemoMember* withUserId(const QString& id);

    QList<DemoMember> members;
    QHash<QString, QJsonObject> companies; // by id
    QHash<QString, QString> userIdsOfTokens;
    int lastToken = 0;
};

DemoMember* memberOf(DemoService& service, const HttpRequest& request); // by the bearer token
void addPeopleOperations(DemoService& service);
