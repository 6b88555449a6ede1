#pragma once

#include "demo/demo_service.h"

#include <QDateTime>

extern const QString demoCompany;
extern const QString demoNewCompany; // which has set up nothing yet

// One account that can sign in.
struct DemoMember {
    QString email;
    QString password;
    QString about; // for the list of sample accounts
    QJsonObject me; // what /auth/me answers
    QString companyId; // empty: none
    QJsonObject membership; // in that company; empty: staff of the service
};

// One sign-in on one device.
struct DemoSession {
    QString id;
    QString userId;
    QJsonObject device; // as the list of own sessions shows it
    std::optional<DemoMember> support; // the operator as he stands in a customer's company
};

struct DemoInvitation {
    QString token;
    QString companyId;
    QJsonObject json; // as the team's list shows it
};

struct DemoPeople {
    DemoPeople();
    DemoMember* withEmail(const QString& email);
    DemoMember* withUserId(const QString& id);
    QList<DemoMember*> ofCompany(const QString& companyId);
    QJsonArray invitationsOf(const QString& companyId) const;

    DemoSession& beginSession(const QString& userId, const DemoRequest& request);
    QString newTokenFor(const DemoSession& session); // the ones before it stay good
    DemoSession* sessionOf(const HttpRequest& request); // by the bearer token
    void endSessions(const std::function<bool(const DemoSession&)>& isMeant);

    QList<DemoMember> members;
    QHash<QString, QJsonObject> companies; // by id
    QList<DemoInvitation> invitations;
    QHash<QString, DemoSession> sessions; // by id
    QHash<QString, QString> sessionIdsOfTokens;
    bool rotatesTokens = false; // each answer of /auth/me brings a new one
};

DemoMember* memberOf(DemoService& service, const HttpRequest& request);
QString newDemoId(); // a random UUID

bool mayManageProduction(const DemoMember& member); // an owner, a head of production, or who was given the right
bool mayManageMasterCatalog(const DemoMember& member);

void addPeopleOperations(DemoService& service); // sign-in, own sessions, the company and its members
void addInvitationOperations(DemoService& service);
void addSupportSessionOperations(DemoService& service);
