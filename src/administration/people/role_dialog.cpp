#include "administration/people/role_dialog.h"

#include "ui/dialogs/questions.h"

using namespace Qt::StringLiterals;

QList<CompanyMembershipRole> rolesBesidesOwner()
{
    QList<CompanyMembershipRole> roles(std::begin(companyRoles), std::end(companyRoles));
    roles.removeOne(CompanyMembershipRole::owner);
    return roles;
}

Task<std::optional<CompanyMembershipRole>> askForRole(
    QWidget& opener, QList<CompanyMembershipRole> roles, std::optional<CompanyMembershipRole> current)
{
    QList<PopupRow> rows;
    for (const CompanyMembershipRole role : roles)
        rows << PopupRow{.text = labelOf(role), .isCurrent = role == current};
    const std::optional<int> index = co_await choiceDialog(opener, {.title = u"Роль сотрудника"_s, .rows = rows});
    if (!index || roles[*index] == current)
        co_return std::nullopt;
    co_return roles[*index];
}
