/*
 * Shows the signed-in member's team and turns clicks into writes. The constructor builds the fixed
 * parts, connects them and starts the first load; from then on a change of the team state or of
 * the session leads to refresh(), which fills the cards and lists from both. Rows remember ids,
 * and their handlers look the member up again when used. Writes go through the team state, whose
 * messages come back as snack bars.
 */
#include "administration/team/team_screen.h"

#include "administration/people/access_status.h"
#include "administration/people/invite_member.h"
#include "administration/people/people_section.h"
#include "administration/people/role_dialog.h"
#include "administration/team/company_card.h"
#include "administration/team/manager_order_access_card.h"
#include "administration/team/team_changes.h"
#include "administration/team/team_row.h"
#include "api/access_rules.h"
#include "core/text.h"
#include "ui/controls/connect_work.h"
#include "ui/controls/menu.h"
#include "ui/controls/switch_row.h"
#include "ui/dialogs/toast.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/row_source.h"
#include "ui/overlays/hint.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

namespace {

using Action = MemberAction;

StatusChipOptions roleChip(const std::optional<CompanyMembershipRole>& role)
{
    return {.text = role ? labelOf(*role) : u"Роль не указана"_s, .icon = u"badge"_s};
}

// An account that is switched off outranks the membership's status: such a member would otherwise
// appear as active though the account is disabled.
StatusChipOptions statusChipOf(const CompanyMember& member)
{
    if (member.userIsActive)
        return accessStatusOf(member.status);
    return {.text = u"Пользователь отключён"_s, .icon = u"block"_s, .role = &UiColors::error};
}

TeamRowContent contentOf(const CompanyMember& member, const SessionState& session, bool canGiveIssueRight)
{
    TeamRowContent content{.icon = isWorking(member) ? u"account_circle"_s : u"block"_s,
        .isShutOut = !isWorking(member),
        .title = member.fullName,
        .detail = member.email,
        .chips = {roleChip(member.role), statusChipOf(member)}};
    // The right may come with the member or be given by name. The chip stands in for the switch:
    // whoever can give the right sees the switch instead, so the two are not shown together.
    const bool mayIssue = alwaysIssuesReadyOrders(member) || member.capabilities.contains(u"issue_ready_orders"_s);
    if (mayIssue && !canGiveIssueRight)
        content.chips.append({.text = u"Выдача заказов"_s, .icon = u"inventory_2"_s});
    if (isOneself(member, session))
        content.chips.append({.text = u"Это вы"_s, .role = &UiColors::main});
    return content;
}

TeamRowContent contentOf(const CompanyInvitation& invitation)
{
    // Without a usable name the address becomes the title, and the detail stays empty so that the
    // address is not shown twice.
    const bool hasName = isNonBlank(invitation.fullName);
    TeamRowContent content{.icon = u"mail"_s,
        .title = hasName ? invitation.fullName.trimmed() : invitation.email,
        .detail = hasName ? invitation.email : QString(),
        .chips = {roleChip(invitation.role), accessStatusOf(invitation.status)}};
    if (invitation.expiresAt)
        content.chips.append({.text = u"До "_s + formatDate(*invitation.expiresAt), .icon = u"event"_s});
    return content;
}

// Keeps the order of teamActionsOn and leaves out actions that have no text here. That is how
// issueReadyOrders stays out of the menu: it has a switch in the row. An empty result hides the
// menu button.
QList<MenuEntry<Action>> teamMenuOf(const CompanyMember& member, const SessionState& session)
{
    static const QHash<Action, PopupRow> rows{
        {Action::changeRole, {.text = u"Изменить роль"_s, .icon = u"badge"_s}},
        {Action::suspend, {.text = u"Заблокировать"_s, .icon = u"block"_s}},
        {Action::resume, {.text = u"Разблокировать"_s, .icon = u"lock_open"_s}},
        {Action::endSessions, {.text = u"Завершить все сессии"_s, .icon = u"logout"_s}},
    };
    QList<MenuEntry<Action>> entries;
    for (const Action action : teamActionsOn(member, session))
        if (rows.contains(action))
            entries.append({action, rows.value(action)});
    return entries;
}

} // namespace

TeamScreen::TeamScreen(const Services& services)
    : services_(services), state_(services.api, services.session), company_(new CompanyCard),
      access_(new ManagerOrderAccessCard),
      members_(new PeopleSection(u"people"_s, u"Сотрудники"_s, u"В команде пока нет сотрудников"_s)),
      invitations_(new PeopleSection(u"schedule_send"_s, u"Приглашения"_s, u"Нет ожидающих приглашений"_s)),
      lists_(new ScrollPage({.mostWidth = 1100})), view_(new LoadView(lists_, Reload::keepsContentUntilFailure))
{
    for (QWidget* part : std::initializer_list<QWidget*>{company_, access_, members_, invitations_})
        lists_->content()->addWidget(part);
    // Takes up spare height, so that short lists stay at the top of the page.
    lists_->content()->addStretch(1);
    auto* bar = new PageBar(u"Команда"_s);
    bar->setLeading(buildShellMenuButton());
    auto* reload = new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s});
    bar->addAction(reload);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(view_, 1);
    view_->setErrorLook(
        {.icon = u"group_off"_s, .title = u"Не удалось загрузить команду"_s, .buttonText = u"Повторить"_s});

    connect(reload, &IconButton::clicked, &state_, &TeamState::reload);
    connect(view_, &LoadView::retried, &state_, &TeamState::reload);
    connect(company_, &CompanyCard::inviteWanted, this, &TeamScreen::openInviteDialog);
    connect(access_, &ManagerOrderAccessCard::saveWanted, &state_, &TeamState::changeManagerOrderAccess);
    connect(&state_, &TeamState::changed, this, &TeamScreen::refresh);
    // Rights and the company stand in the session, not in the team state, so a change there must
    // redraw the page too.
    connect(&services_.session, &SessionController::changed, this, &TeamScreen::refresh);
    connect(&state_, &TeamState::told, this,
        [this](const QString& text, bool isError) { showSnackBar(*this, text, isError); });
    // Comes after the connections, so that no signal of the first load is missed.
    state_.reload();
}

// The margins belong to the scrolled content and depend on the page's width: 16 at the sides for a
// page of 719, 24 from 720 on.
void TeamScreen::resizeEvent(QResizeEvent* /*event*/)
{
    constexpr int narrowWidth = 720;
    const int side = width() < narrowWidth ? 16 : 24;
    lists_->widget()->layout()->setContentsMargins(side, 16, side, 24);
}

// The load view and the cards are updated even during a load, the lists only after it. That way
// the saving state of the access card shows at once. Without a company the cards keep what they
// showed before.
void TeamScreen::refresh()
{
    view_->show(state_.isLoading(), state_.errorText());
    const SessionState& session = services_.session.state();
    const std::optional<CompanyContext>& context = session.company;
    access_->setVisible(state_.showsAccessCard());
    if (context) {
        company_->set(context->company.name, canManageTeam(session));
        access_->set(context->company.managerOrderAccessMode, state_.isSavingAccess());
    }
    if (state_.isLoading()) // what was pressed would show its old state for a moment
        return;
    showMembers();
    showInvitations();
}

// `make` creates the widgets for an id and `refresh` fills them from a record. Whatever can differ
// between two loads belongs in `refresh`; what `make` captures stays as it was when the row was
// created.
void TeamScreen::showMembers()
{
    const auto make = [this](const CompanyMember& member) { return makeMemberRow(member.membershipId); };
    const auto refresh = [this](TeamRow* row, const CompanyMember& member) {
        // Read inside the lambda, so that rights are judged by the session at the time the row is
        // filled.
        const SessionState& session = services_.session.state();
        const bool canGiveIssueRight = teamActionsOn(member, session).contains(Action::issueReadyOrders);
        row->set(contentOf(member, session, canGiveIssueRight));
        // findChild takes the first match, which relies on makeMemberRow putting exactly one
        // MenuButton and one SwitchRow into the row. Both are always created and merely hidden, so
        // the results are not null.
        row->findChild<MenuButton*>()->setVisible(!teamMenuOf(member, session).isEmpty());
        auto* issue = row->findChild<SwitchRow*>();
        issue->setVisible(canGiveIssueRight);
        issue->setChecked(member.capabilities.contains(u"issue_ready_orders"_s));
    };
    members_->show(rowsOf(state_.team().members, &CompanyMember::membershipId, make, refresh));
}

// Takes the id and not the member, because the row's handlers run long after the record it was
// made from may have been replaced.
TeamRow* TeamScreen::makeMemberRow(const QString& membershipId)
{
    auto* menu = setElementKey(new MenuButton, u"member-actions-"_s + membershipId);
    auto* issue = setElementKey(new SwitchRow({.text = u"Выдача заказов"_s, .icon = u"inventory_2"_s}),
        u"member-issue-ready-orders-"_s + membershipId);
    setHint(issue, u"Право выдавать готовые заказы без монтажа"_s);
    // The switch is read when it is clicked, and its value is passed on as the wanted state of the
    // right.
    connectWork(issue, &SwitchRow::clicked, this,
        [this, issue, membershipId] { return giveIssueRight(membershipId, issue->isChecked()); });
    auto* row = new TeamRow(menu, issue);
    // The entries come from a lambda that looks up the member and the session anew, so that the
    // menu follows the latest data rather than the data of the row's creation.
    offerMenu<Action>(
        *this, row, menu,
        [this, membershipId] { return teamMenuOf(state_.memberOf(membershipId), services_.session.state()); },
        [this, membershipId](Action action) { perform(action, membershipId); });
    return row;
}

void TeamScreen::showInvitations()
{
    const auto make = [this](const CompanyInvitation& invitation) {
        auto* revoke = new IconButton({.icon = u"link_off"_s, .hint = u"Отозвать"_s});
        // Copies the invitation, as the reference given to `make` does not last until the click.
        connect(revoke, &IconButton::clicked, this, [this, invitation] {
            askAndWrite(*this, state_, invitation.id, confirmRevokeInvitation(services_.api, invitation));
        });
        return new TeamRow(setElementKey(revoke, u"revoke-invitation-"_s + invitation.id));
    };
    const auto refresh = [this](TeamRow* row, const CompanyInvitation& invitation) {
        row->set(contentOf(invitation));
        // Hides the button without removing it: TeamRow keeps its place, and the row needs no
        // rebuilding when the status or the right changes.
        row->findChild<IconButton*>()->setVisible(
            canManageTeam(services_.session.state()) && invitation.status == "pending"_L1);
    };
    invitations_->show(rowsOf(state_.shownInvitations(), &CompanyInvitation::id, make, refresh));
}

void TeamScreen::openInviteDialog()
{
    inviteMember(*this, services_.api, state_, {.roles = state_.teamRoleOptions()});
}

// The key given to run() is the membership id, the same as for the other writes about this member.
Task<> TeamScreen::giveIssueRight(QString membershipId, bool mayIssue)
{
    co_await state_.run(membershipId,
        [&api = services_.api, membershipId, mayIssue] { return toggleIssueReadyOrders(api, membershipId, mayIssue); });
}

Task<> TeamScreen::perform(MemberAction action, QString membershipId)
{
    // A copy, not a reference: the coroutine waits for dialogs below, and the list may be loaded
    // again in the meantime.
    const CompanyMember member = state_.memberOf(membershipId);
    if (member.membershipId.isEmpty()) // gone while the menu was open
        co_return;
    if (action == Action::changeRole) {
        const auto role = co_await askForRole(*this, state_.teamRoleOptions(), member.role);
        // No role means that none was chosen, and nothing is written.
        if (role)
            co_await state_.run(membershipId, [&api = services_.api, membershipId, role = *role] {
                return changeMemberRole(api, membershipId, role);
            });
    } else if (action == Action::endSessions) {
        co_await askAndWrite(*this, state_, membershipId, confirmRevokeSessions(services_.api, member));
    } else {
        // Left here are suspend and resume. toggleMemberBlock takes the direction from the
        // member's state and not from the action, and its question names what will happen.
        co_await askAndWrite(*this, state_, membershipId, toggleMemberBlock(services_.api, member));
    }
}
