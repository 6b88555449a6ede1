#include "api/company_records.h"

#include "core/codes.h"
#include "core/json.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

namespace {

using Role = CompanyMembershipRole;
using Mode = ManagerOrderAccessMode;

constexpr Code<Role> roleCodes[] = {
    {Role::owner, "company_owner"_L1},
    {Role::owner, "owner"_L1},
    {Role::seniorManager, "senior_manager"_L1},
    {Role::manager, "manager"_L1},
    {Role::measurer, "measurer"_L1},
    {Role::productionHead, "production_head"_L1},
    {Role::warehouseKeeper, "warehouse_keeper"_L1},
    {Role::installer, "installer"_L1},
};
static_assert(isComplete(roleCodes));

constexpr Code<Mode> modeCodes[] = {
    {Mode::ownOnly, "own_only"_L1},
    {Mode::companyRead, "company_read"_L1},
    {Mode::companyEdit, "company_edit"_L1},
};
static_assert(isComplete(modeCodes));

QList<CompanyInvitation> invitationsOf(const QJsonObject& json)
{
    return recordsOf<CompanyInvitation>(firstOf(json, {"invitations"_L1, "pending_invitations"_L1}).toArray());
}

} // namespace

QString codeOf(CompanyMembershipRole role)
{
    return codeOf(roleCodes, role);
}

QString labelOf(CompanyMembershipRole role)
{
    switch (role) {
    case Role::owner:
        return u"Руководитель"_s;
    case Role::seniorManager:
        return u"Старший менеджер"_s;
    case Role::manager:
        return u"Менеджер"_s;
    case Role::measurer:
        return u"Замерщик"_s;
    case Role::productionHead:
        return u"Начальник производства"_s;
    case Role::warehouseKeeper:
        return u"Кладовщик"_s;
    case Role::installer:
        return u"Монтажник"_s;
    }
    return {};
}

std::optional<CompanyMembershipRole> parseCompanyRole(const QJsonValue& code)
{
    return memberOf(roleCodes, textOf(code).trimmed());
}

QString codeOf(ManagerOrderAccessMode mode)
{
    return codeOf(modeCodes, mode);
}

QString labelOf(ManagerOrderAccessMode mode)
{
    switch (mode) {
    case Mode::ownOnly:
        return u"Только свои заказы"_s;
    case Mode::companyRead:
        return u"Все заказы — только просмотр"_s;
    case Mode::companyEdit:
        return u"Все заказы — просмотр и редактирование"_s;
    }
    return {};
}

ManagerOrderAccessMode parseManagerOrderAccessMode(const QJsonValue& code)
{
    return memberOf(modeCodes, textOf(code)).value_or(Mode::companyRead);
}

QSet<QString> parseCapabilitySet(const QJsonValue& list)
{
    const QStringList names = textsOf(list.toArray());
    return {names.begin(), names.end()};
}

std::optional<QDateTime> parseOptionalDateTime(const QJsonValue& value)
{
    return tryParseDateTime(textOf(value));
}

CompanyInvitation CompanyInvitation::fromJson(const QJsonObject& json)
{
    return {.id = textOf(firstOf(json, {"id"_L1, "invitation_id"_L1})),
        .email = textOf(json, u"email"),
        .fullName = textOf(json, u"full_name"),
        .phone = textOf(json, u"phone"),
        .role = parseCompanyRole(json.value(u"role")),
        .status = textOr(json.value("status"_L1), u"pending"_s),
        .expiresAt = parseOptionalDateTime(json.value(u"expires_at")),
        .inviteUrl = textOf(firstOf(json, {"invite_url"_L1, "invitation_url"_L1, "activation_url"_L1})),
        .token = textOf(firstOf(json, {"token"_L1, "invitation_token"_L1}))};
}

CompanyMember CompanyMember::fromJson(const QJsonObject& json)
{
    const QJsonObject user = objectOf(json, u"user");
    const QString status = json.value(u"is_active") == false ? u"suspended"_s : u"active"_s;
    return {.membershipId = textOf(firstOf(json, {"id"_L1, "membership_id"_L1})),
        .userId = textOr(json.value("user_id"_L1), textOf(user, u"id")),
        .fullName = textOr(json.value("full_name"_L1), textOr(user.value("full_name"_L1), u"Без имени"_s)),
        .email = textOr(json.value("email"_L1), textOf(user, u"email")),
        .role = parseCompanyRole(json.value(u"role")),
        .capabilities = parseCapabilitySet(json.value(u"capabilities")),
        .status = textOr(json.value("status"_L1), status),
        .isCurrentUser = isTrue(json, u"is_current_user") || isTrue(json, u"is_self"),
        .isServiceAccess = isTrue(json, u"is_service_access"),
        .userIsActive = json.value(u"user_is_active") != false};
}

CompanyRecord CompanyRecord::fromJson(const QJsonObject& json)
{
    const QJsonValue invitation = firstOf(json, {"owner_invitation"_L1, "invitation"_L1});
    const QString invitationStatus = textOr(invitation.toObject().value("status"_L1), u"missing"_s);
    return {.id = textOf(firstOf(json, {"id"_L1, "company_id"_L1})),
        .name = textOr(firstOf(json, {"name"_L1, "company_name"_L1}), u"Компания"_s),
        .slug = textOf(json, u"slug"),
        .ownerInvitation = recordOf<CompanyInvitation>(invitation),
        .ownerAccessStatus = textOr(json.value("owner_access_status"_L1), invitationStatus),
        .ownerEmailMasked = textOf(json, u"owner_email_masked"),
        .managerOrderAccessMode = parseManagerOrderAccessMode(json.value(u"manager_order_access_mode")),
        .featureFlags = objectOf(json, u"feature_flags")};
}

CompanyContext CompanyContext::fromJson(const QJsonObject& json)
{
    const QJsonValue company = json.value(u"company");
    QList<Role> assignable;
    for (const QJsonValue& code : listOf(json, u"assignable_roles"))
        if (const auto role = parseCompanyRole(code); role && role != Role::owner)
            assignable.append(*role);
    return {.company = CompanyRecord::fromJson(company.isObject() ? company.toObject() : json),
        .membership = recordOf<CompanyMember>(firstOf(json, {"membership"_L1, "current_membership"_L1})),
        .capabilities = parseCapabilitySet(json.value(u"capabilities")),
        .assignableRoles = assignable,
        .invitations = invitationsOf(json)};
}

CompanyTeam CompanyTeam::fromJson(const QJsonValue& answer)
{
    if (answer.isArray())
        return {.members = recordsOf<CompanyMember>(answer.toArray()), .invitations = {}};
    if (!answer.isObject())
        throw FormatError(u"Сервер прислал не список сотрудников"_s);
    const QJsonObject json = answer.toObject();
    return {.members = recordsOf<CompanyMember>(firstOf(json, {"members"_L1, "items"_L1}).toArray()),
        .invitations = invitationsOf(json)};
}
