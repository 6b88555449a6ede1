#pragma once

#include <QDateTime>
#include <QJsonObject>
#include <QList>
#include <QSet>

#include <optional>

// What the server says about a company and its people. Every change comes back from the server as a new record.

enum class CompanyMembershipRole {
    owner,
    seniorManager,
    manager,
    measurer,
    productionHead,
    warehouseKeeper,
    installer
};
constexpr CompanyMembershipRole companyRoles[] = {CompanyMembershipRole::owner, CompanyMembershipRole::seniorManager,
    CompanyMembershipRole::manager, CompanyMembershipRole::measurer, CompanyMembershipRole::productionHead,
    CompanyMembershipRole::warehouseKeeper, CompanyMembershipRole::installer};
QString codeOf(CompanyMembershipRole role); // as the server writes it: "company_owner"
QString labelOf(CompanyMembershipRole role); // "Руководитель"
std::optional<CompanyMembershipRole> parseCompanyRole(const QJsonValue& code);

enum class ManagerOrderAccessMode { ownOnly, companyRead, companyEdit };
constexpr ManagerOrderAccessMode managerOrderAccessModes[] = {
    ManagerOrderAccessMode::ownOnly, ManagerOrderAccessMode::companyRead, ManagerOrderAccessMode::companyEdit};
QString codeOf(ManagerOrderAccessMode mode);
QString labelOf(ManagerOrderAccessMode mode);
ManagerOrderAccessMode parseManagerOrderAccessMode(const QJsonValue& code);

// Names of rights: trimmed, without blank ones; empty when there is no list.
QSet<QString> parseCapabilitySet(const QJsonValue& list);
// Nothing when absent, blank or no date.
std::optional<QDateTime> parseOptionalDateTime(const QJsonValue& value);

struct CompanyInvitation {
    QString id;
    QString email;
    QString fullName;
    QString phone;
    std::optional<CompanyMembershipRole> role;
    QString status; // "pending", "expired", "revoked", "cancelled" or a word that we don't know yet
    std::optional<QDateTime> expiresAt;
    QString inviteUrl; // a ready link of the server; check it before it is shown
    QString token; // opens the account: never written down anywhere

    static CompanyInvitation fromJson(const QJsonObject& json);
    bool operator==(const CompanyInvitation&) const = default;
};

struct CompanyMember {
    QString membershipId;
    QString userId; // empty: no account yet
    QString fullName;
    QString email;
    std::optional<CompanyMembershipRole> role;
    QSet<QString> capabilities;
    QString status; // "active", "blocked", "suspended", "removed" or a word that we don't know yet
    bool isCurrentUser = false;
    bool isServiceAccess = false; // staff of the service, no colleague
    bool userIsActive = true; // the account itself, in every company

    static CompanyMember fromJson(const QJsonObject& json);
    bool operator==(const CompanyMember&) const = default;
};

struct CompanyRecord {
    QString id;
    QString name;
    QString slug;
    std::optional<CompanyInvitation> ownerInvitation;
    QString ownerAccessStatus;
    QString ownerEmailMasked;
    ManagerOrderAccessMode managerOrderAccessMode = ManagerOrderAccessMode::companyRead;
    QJsonObject featureFlags;

    static CompanyRecord fromJson(const QJsonObject& json);
    bool operator==(const CompanyRecord&) const = default;
};

// The signed-in member's company.
struct CompanyContext {
    CompanyRecord company;
    std::optional<CompanyMember> membership; // the member's own
    QSet<QString> capabilities;
    QList<CompanyMembershipRole> assignableRoles; // that this member may give; never owner
    QList<CompanyInvitation> invitations;

    static CompanyContext fromJson(const QJsonObject& json);
    bool operator==(const CompanyContext&) const = default;
};

struct CompanyTeam {
    QList<CompanyMember> members;
    QList<CompanyInvitation> invitations;

    static CompanyTeam fromJson(const QJsonValue& answer); // throws FormatError when it is neither list nor object
};
