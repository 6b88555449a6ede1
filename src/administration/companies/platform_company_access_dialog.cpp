/*
 * Shows an operator who has access to one company, in three sections, and lets him change it.
 * state_ loads the team and signals when it has changed; refresh() then splits the members by
 * isServiceAccess and hands members, service accesses and invitations to their sections, where
 * rows are keyed by id. An action from a row's menu is written through state_.run(), directly or
 * by way of askAndWrite(), and what state_ has to tell appears as a snack bar. The dialog keeps no
 * list of its own beside the one in state_.
 */
#include "administration/companies/platform_company_access_dialog.h"

#include "administration/companies/access_row.h"
#include "administration/companies/temporary_password_dialog.h"
#include "administration/people/access_status.h"
#include "administration/people/invite_member.h"
#include "administration/people/people_section.h"
#include "administration/people/role_dialog.h"
#include "core/text.h"
#include "ui/controls/menu.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/toast.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/row_source.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

namespace {

using Action = MemberAction;

PopupRow menuRowOf(Action action)
{
    switch (action) {
    case Action::changeRole:
        return {.text = u"Изменить роль"_s, .icon = u"badge"_s};
    case Action::suspend:
        return {.text = u"Приостановить в компании"_s, .icon = u"pause"_s};
    case Action::resume:
        return {.text = u"Возобновить в компании"_s, .icon = u"play_arrow"_s};
    case Action::setPassword:
        return {.text = u"Установить временный пароль"_s, .icon = u"key"_s};
    case Action::blockAccount:
        return {.text = u"Заблокировать во всей Rivton"_s, .icon = u"lock"_s};
    case Action::unblockAccount:
        return {.text = u"Разблокировать учётную запись"_s, .icon = u"lock_open"_s};
    case Action::remove:
        return {.text = u"Удалить доступ из компании"_s, .icon = u"person_remove"_s, .isDestructive = true};
    // Named instead of left to a default, so that a compiler that checks switches over enums can
    // point out an action added later. Both end in the empty row below.
    case Action::issueReadyOrders:
    case Action::endSessions:
        break;
    }
    return {};
}

// Keeps the order that platformActionsOn() gives and only adds dividers, so changeRole, suspend,
// remove becomes changeRole, suspend, divider, remove.
QList<MenuEntry<Action>> menuOf(const CompanyMember& member, const PlatformRights& rights)
{
    QList<MenuEntry<Action>> entries;
    for (const Action action : platformActionsOn(member, rights)) {
        // The check for an empty list keeps a divider from opening the menu when setPassword or
        // remove is the first action offered.
        if (!entries.isEmpty() && (action == Action::setPassword || action == Action::remove))
            entries.append({{}, PopupRow::divider()});
        // These three act on the user's account and not on the membership. A member without a
        // userId has no account to act on, so the rows stay in the menu but are disabled.
        const bool isForAccount =
            action == Action::setPassword || action == Action::blockAccount || action == Action::unblockAccount;
        PopupRow row = menuRowOf(action);
        row.isEnabled = !isForAccount || !member.userId.isEmpty();
        entries.append({action, row});
    }
    return entries;
}

// A disabled user outranks the membership: with status "active" and userIsActive false the row
// still says that the user is disabled. A status without a wording of its own is shown as it came.
QString platformMemberStatusLabel(const CompanyMember& member)
{
    if (!member.userIsActive)
        return u"Пользователь отключён"_s;
    if (member.status == "active"_L1)
        return u"Активен"_s;
    return member.status == "suspended"_L1 ? u"Доступ приостановлен"_s : u"Статус: "_s + member.status;
}

QString roleLabel(const std::optional<CompanyMembershipRole>& role)
{
    return role ? labelOf(*role) : u"Роль не указана"_s;
}

AccessRowTexts textsOf(const CompanyMember& member)
{
    QStringList details{member.email.trimmed(),
        member.isServiceAccess ? u"Сервисный администратор"_s : roleLabel(member.role),
        platformMemberStatusLabel(member)};
    // A null QString equals an empty one, so this drops an email that is blank after trimming. The
    // line then reads "Роль не указана · Активен", without a separator in front.
    details.removeAll(QString());
    return {.icon = member.isServiceAccess ? u"admin_panel_settings"_s : u"person"_s,
        .title = member.fullName,
        .detail = details.join(u" · "_s)};
}

AccessRowTexts textsOf(const CompanyInvitation& invitation)
{
    const QString name = invitation.fullName.trimmed();
    QString state = accessStatusOf(invitation.status).text;
    // The date is added only while the invitation is pending; after that the status alone says
    // what matters.
    if (invitation.status == "pending"_L1 && invitation.expiresAt)
        state += u" до "_s + formatDate(*invitation.expiresAt);
    return {.icon = u"mail"_s,
        .title = name.isEmpty() ? invitation.email : name,
        .detail = QStringList{invitation.email, roleLabel(invitation.role), state}.join(u" · "_s)};
}

// An invitation without a role is treated like an owner's: neither can be revoked from here. Only
// "revoked" and "cancelled" count as over, so an expired invitation still gets the button.
bool mayRevoke(const CompanyInvitation& invitation, const PlatformRights& rights)
{
    const bool isOver = invitation.status == "revoked"_L1 || invitation.status == "cancelled"_L1;
    return rights.invitations && invitation.role && invitation.role != CompanyMembershipRole::owner && !isOver;
}

} // namespace

// The fields are initialised in the order of their declaration, and view_ has to come last:
// buildLists() already reads company_ and rights_ and puts the three sections into the column.
PlatformCompanyAccessDialog::PlatformCompanyAccessDialog(
    ApiClient& api, const CompanyRecord& company, PlatformRights rights)
    : Dialog({.title = u"Кому выдан доступ"_s, .subtitle = company.name, .width = 680, .bodyShare = 72}), api_(api),
      company_(company), rights_(rights), state_(api, company.id),
      members_(
          new PeopleSection(u"people"_s, u"Пользователи с доступом"_s, u"Рабочие пользователи пока не добавлены."_s)),
      invitations_(new PeopleSection(u"schedule_send"_s, u"Ожидают активации"_s, u"Нет ожидающих приглашений."_s)),
      service_(new PeopleSection(u"admin_panel_settings"_s, u"Служебный доступ"_s, {})),
      view_(new LoadView(buildLists(), Reload::keepsContentUntilFailure))
{
    setObjectName(u"platform-company-access-dialog"_s);
    view_->setMinimumHeight(280); // the dialog grows once, when the lists are here
    body()->addWidget(view_);
    addCancelButton(u"Закрыть"_s);
    view_->setErrorLook(
        {.icon = u"cloud_off"_s, .title = u"Не удалось загрузить список доступов"_s, .buttonText = u"Повторить"_s});
    connect(view_, &LoadView::retried, &state_, &PeopleState::reload);
    connect(&state_, &PeopleState::changed, this, &PlatformCompanyAccessDialog::refresh);
    connect(&state_, &PeopleState::told, this,
        [this](const QString& text, bool isError) { showSnackBar(*this, text, isError); });
    // Comes after the connections, so that whatever the first load signals reaches refresh() and
    // the snack bar.
    state_.reload();
}

// Runs once, from the constructor. The note about a missing owner and the invite button therefore
// follow the company and the rights as they were at opening, and a later reload leaves them alone.
QWidget* PlatformCompanyAccessDialog::buildLists()
{
    auto* lists = new QWidget;
    QVBoxLayout* column = columnIn(lists, 16);
    if (company_.ownerAccessStatus != "accepted"_L1)
        column->addWidget(new NoteBox(
            {.text = u"Руководитель компании не назначен. Существующие рабочие и служебные доступы при этом "
                     "могут оставаться активными."_s,
                .icon = u"person_off"_s,
                .tone = NoteTone::attention}));
    if (rights_.invitations) {
        auto* invite = new Button({.text = u"Пригласить сотрудника"_s, .icon = u"person_add"_s});
        column->addWidget(setElementKey(invite, u"platform-invite-member-button"_s), 0, Qt::AlignLeft);
        connect(invite, &Button::clicked, this, &PlatformCompanyAccessDialog::invitePlatformMember);
    }
    for (PeopleSection* section : {members_, invitations_, service_})
        column->addWidget(section);
    return lists;
}

void PlatformCompanyAccessDialog::refresh()
{
    QList<CompanyMember> members, service;
    for (const CompanyMember& member : state_.team().members)
        (member.isServiceAccess ? service : members).append(member);
    showMembers(*members_, members);
    showMembers(*service_, service);
    // This section was given no text for an empty list, so it disappears instead of standing there
    // with a bare title.
    service_->setVisible(!service.isEmpty());
    showInvitations();
    view_->show(state_.isLoading(), state_.errorText());
}

// Serves both the working members and the service accesses. make builds what hangs on the id and
// on the kind of access; refresh sets the texts and the menu's visibility, which may differ after
// a reload.
void PlatformCompanyAccessDialog::showMembers(PeopleSection& section, const QList<CompanyMember>& members)
{
    const auto make = [this](const CompanyMember& member) {
        const QString id = member.membershipId;
        if (member.isServiceAccess)
            return setElementKey(new AccessRow, u"platform-company-service-member-"_s + id);
        auto* menu = setElementKey(new MenuButton(u"Управление доступом"_s), u"platform-member-actions-"_s + id);
        auto* row = setElementKey(new AccessRow(menu), u"platform-company-member-"_s + id);
        // The callbacks keep the id and not the member, so the entries are worked out from what
        // state_ holds when they are asked for, not from what it held when the row was made.
        offerMenu<Action>(
            *this, row, menu, [this, id] { return menuOf(state_.memberOf(id), rights_); },
            [this, id](Action action) { perform(action, id); });
        return row;
    };
    const auto refresh = [this](AccessRow* row, const CompanyMember& member) {
        row->set(textsOf(member));
        // A service row was made without a menu, hence the check. Elsewhere the button is hidden
        // and not removed, because another status may bring actions back.
        if (auto* menu = row->findChild<MenuButton*>())
            menu->setVisible(!platformActionsOn(member, rights_).isEmpty());
    };
    section.show(rowsOf(members, &CompanyMember::membershipId, make, refresh));
}

void PlatformCompanyAccessDialog::showInvitations()
{
    const auto make = [this](const CompanyInvitation& invitation) {
        auto* revoke = new IconButton({.icon = u"link_off"_s, .hint = u"Отозвать приглашение"_s});
        setElementKey(revoke, u"cancel-platform-invitation-"_s + invitation.id);
        // Captured by value, because the reference that make receives does not last until the
        // click.
        connect(revoke, &IconButton::clicked, this, [this, invitation] {
            askAndWrite(*this, state_, invitation.id, confirmRevokePlatformInvitation(api_, company_, invitation));
        });
        return setElementKey(new AccessRow(revoke), u"platform-company-invitation-"_s + invitation.id);
    };
    const auto refresh = [this](AccessRow* row, const CompanyInvitation& invitation) {
        row->set(textsOf(invitation));
        // Needs no check for null, unlike the members' menu: make gives each invitation row its
        // button, and mayRevoke() decides only whether it shows.
        row->findChild<IconButton*>()->setVisible(mayRevoke(invitation, rights_));
    };
    invitations_->show(rowsOf(state_.team().invitations, &CompanyInvitation::id, make, refresh));
}

// The owner's role is left out here and in the role change of perform(), just as mayRevoke()
// refuses an owner's invitation.
void PlatformCompanyAccessDialog::invitePlatformMember()
{
    inviteMember(*this, api_, state_, {.roles = rolesBesidesOwner(), .company = company_});
}

// The id is taken by value because the coroutine goes on after its caller has returned, and a
// reference could dangle across the first co_await.
Task<> PlatformCompanyAccessDialog::perform(MemberAction action, QString membershipId)
{
    // A copy, so that the dialogs and writes below work with one and the same member even if
    // state_ loads a new team while they wait.
    const CompanyMember member = state_.memberOf(membershipId);
    if (member.membershipId.isEmpty()) // gone while the menu was open
        co_return;
    switch (action) {
    case Action::changeRole:
        // An empty answer means that no role was chosen, and nothing is written. Choosing the role
        // is itself the consent, so no second question follows.
        if (const auto role = co_await askForRole(*this, rolesBesidesOwner(), member.role))
            co_await state_.run(membershipId, changePlatformMemberRole(api_, company_, member, *role));
        break;
    case Action::setPassword:
        // Here the dialog is handed the write as a function of the password, while the role dialog
        // only returns its answer. The lambda copies member, so it doesn't lean on this
        // coroutine's variables.
        co_await openDialog(
            *this, new TemporaryPasswordDialog(member.fullName, {.send = [this, member](const QString& password) {
                return state_.run(member.membershipId, setMemberTemporaryPassword(api_, member, password));
            }}));
        break;
    // One call serves both directions. The action isn't passed on, so the member looked up above
    // decides whether this suspends or resumes; blocking and unblocking below work likewise.
    case Action::suspend:
    case Action::resume:
        co_await askAndWrite(*this, state_, membershipId, toggleMemberSuspension(api_, company_, member));
        break;
    case Action::blockAccount:
    case Action::unblockAccount:
        co_await askAndWrite(*this, state_, membershipId, toggleUserBlock(api_, member));
        break;
    case Action::remove:
        co_await askAndWrite(*this, state_, membershipId, removeMemberFromCompany(api_, company_, member));
        break;
    case Action::issueReadyOrders:
    case Action::endSessions:
        break; // the team's own business
    }
}
