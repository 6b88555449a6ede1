#pragma once

#include "demo/demo_service.h"

#include <QDateTime>

extern const QString demoCompany;
extern const QString demoNewCompany; // which has set up nothing yet
extern const QString demoLargeCompany; // people and invitations in every state
extern const QString demoOwnerlessCompany;
extern const QString demoWaitingCompany; // for its owner to accept

// One account that can sign in.
struct DemoMember {
    QString email;
    QString password;
    QString about; // for the list of sample accounts
    QJsonObject me; // what /auth/me answers
    QString companyId; // empty: none
    QJsonObject membership; // in that company; empty: staff of the service
    bool isActive = true; // the account itself: false shuts the person out everywhere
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
    QJsonObject json; // as the team's list shows it: without the token
};

bool isPending(const DemoInvitation& invitation); // can still be accepted

struct DemoPeople {
    DemoPeople();
    DemoMember* withEmail(const QString& email);
    DemoMember* withUserId(const QString& id);
    QList<DemoMember*> ofCompany(const QString& companyId);
    QJsonArray invitationsOf(const QString& companyId) const; // those that nobody has accepted
    // `person`: e-mail, name, phone and role, as they are sent. The newest stands first.
    DemoInvitation& invite(const QString& companyId, const QJsonObject& person);

    DemoSession& beginSession(const QString& userId, const DemoRequest& request);
    QString newTokenFor(const DemoSession& session); // the ones before it stay good
    DemoSession* sessionOf(const HttpRequest& request); // by the bearer token
    void endSessions(const std::function<bool(const DemoSession&)>& isMeant);

    QList<DemoMember> members; // one company each
    QHash<QString, QJsonObject> companies; // by id
    QList<DemoInvitation> invitations;
    QHash<QString, DemoSession> sessions; // by id
    QHash<QString, QString> sessionIdsOfTokens;
    bool rotatesTokens = false; // each answer of /auth/me brings a new one
};

DemoMember* memberOf(DemoService& service, const HttpRequest& request);
QString newDemoId(); // a random UUID
QJsonObject actorOf(const DemoMember& member); // who did something, as histories name him
DemoReply notAllowed();

bool hasPlatformRight(const DemoMember& member, const QString& name);
bool hasCompanyRight(const DemoMember& member, const QString& name); // given by name, as to support
bool mayManageTeam(const DemoMember& member);
bool isServiceAccount(const DemoMember& member); // staff of the service inside the company
QJsonArray rolesToGive(); // everybody's but the owner's
// As the lists show somebody to this reader.
QJsonObject membershipFor(const DemoMember& member, const DemoMember& reader);
// The answer to whoever invited: the only one that carries the token and the link.
QJsonObject withLink(const DemoService& service, const DemoInvitation& invitation);

// As operators of the platform see it: with what has become of its owner's access.
QJsonObject companyForPlatform(DemoPeople& people, const QString& id);

bool mayManageProduction(const DemoMember& member); // an owner, a head of production, or who was given the right
bool mayReadFinance(const DemoMember& member); // whoever the client opens that section to
bool mayUseFinance(const DemoRequest& request); // there: a change takes more than a look
bool mayPriceOrders(const DemoMember& member); // their terms and offers
bool seesPurchasePrices(const DemoMember& member); // what an order costs the company
bool mayManageMasterCatalog(const DemoMember& member);

void addPeopleOperations(DemoService& service); // sign-in, own sessions, the company and its members
void addInvitationOperations(DemoService& service); // what the invited person does
void addAccessOperations(DemoService& service); // members and invitations, changed by their team or by the platform
void addAccountOperations(DemoService& service);
void addCompanyOperations(DemoService& service); // the customers of the platform
void addSupportSessionOperations(DemoService& service);
