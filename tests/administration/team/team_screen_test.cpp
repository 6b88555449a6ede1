#include "administration/people/invitation_dialog.h"
#include "administration/team/team_screen.h"
#include "demo/people/people.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <QAbstractButton>

#include <gtest/gtest.h>

namespace team_screen_test {

using namespace Qt::StringLiterals;

namespace {

QString membershipId(int number)
{
    return u"b0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
}

QString menuOf(int number)
{
    return u"member-actions-"_s + membershipId(number);
}

QString issueSwitchOf(int number)
{
    return u"member-issue-ready-orders-"_s + membershipId(number);
}

struct Team {
    DemoService service;
    PageServices member;
    TestWindow window;

    explicit Team(const QString& name = u"kama"_s)
        : member(service, name + u"@rivton.test"_s), window(new TeamScreen(member), {1280, 2400})
    {
        EXPECT_TRUE(shows(window, u"Сотрудники"_s));
    }
    QJsonObject& membership(int number)
    {
        return service.data<DemoPeople>()
            .withUserId(u"a0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0')))
            ->membership;
    }
    QJsonObject& company() { return service.data<DemoPeople>().companies[demoLargeCompany]; }
    void choose(int number, const QString& entry)
    {
        click(window, menuOf(number));
        click(window, entry);
    }
    bool isEnabled(const QString& key) const
    {
        const QWidget* control = findShown(window, key);
        return control && control->isEnabled();
    }
    bool isChosen(const QString& key) const
    {
        const auto* row = qobject_cast<QAbstractButton*>(findShown(window, key));
        return row && row->isChecked();
    }
};

} // namespace

TEST(TeamScreen, offersToEachOneWhatHeMayDo)
{
    enum { owner = 30, partner, teamLead, manager, warehouse = 38 };
    Team team;
    EXPECT_TRUE(shows(team.window, u"Это вы"_s));
    EXPECT_TRUE(shows(team.window, u"Пользователь отключён"_s));
    EXPECT_TRUE(shows(team.window, u"manager-order-access-card"_s));
    EXPECT_FALSE(findShown(team.window, menuOf(owner)));
    EXPECT_FALSE(findShown(team.window, issueSwitchOf(warehouse))) << "he always has the right";

    click(team.window, menuOf(partner));
    EXPECT_TRUE(shows(team.window, u"Завершить все сессии"_s));
    EXPECT_FALSE(findShown(team.window, u"Изменить роль"_s));
    press(team.window, Qt::Key_Escape);

    Team led(u"team"_s);
    EXPECT_FALSE(findShown(led.window, u"manager-order-access-card"_s)) << "the owner's decision";
    EXPECT_TRUE(findShown(led.window, u"invite-member-button"_s));
    EXPECT_FALSE(findShown(led.window, issueSwitchOf(teamLead)));
    EXPECT_TRUE(findShown(led.window, issueSwitchOf(manager)));
}

TEST(TeamScreen, changesOneRightAndLeavesTheOthersAsTheyAreNow)
{
    constexpr int manager = 33, measurer = 34;
    Team team;
    ASSERT_TRUE(team.isChosen(issueSwitchOf(manager)));
    // Meanwhile somebody else gives one right; the page still shows the old ones.
    team.membership(manager).insert("capabilities"_L1, QJsonArray{u"orders.read"_s, u"issue_ready_orders"_s});
    click(team.window, issueSwitchOf(manager));
    ASSERT_TRUE(shows(team.window, u"Право выдачи отключено"_s));
    EXPECT_EQ(team.membership(manager).value("capabilities"_L1), (QJsonArray{u"orders.read"_s}));
    EXPECT_FALSE(team.isChosen(issueSwitchOf(manager)));

    team.service.answer(
        "PATCH", u"/api/company/members/"_s + membershipId(measurer), DemoReply::failure(409, u"Заказы сверяются"_s));
    click(team.window, issueSwitchOf(measurer));
    EXPECT_TRUE(shows(team.window, u"Заказы сверяются"_s));
    EXPECT_TRUE(waitFor([&] { return !team.isChosen(issueSwitchOf(measurer)); })) << "as before the press";
}

TEST(TeamScreen, blocksAndUnblocks)
{
    constexpr int manager = 33, switchedOff = 37;
    Team team;
    team.choose(manager, u"Заблокировать"_s);
    click(team.window, u"Отмена"_s);
    team.choose(manager, u"Заблокировать"_s);
    click(team.window, u"Заблокировать"_s);
    ASSERT_TRUE(shows(team.window, u"Сотрудник заблокирован"_s));
    EXPECT_EQ(textOf(team.membership(manager), u"status"), u"suspended"_s);
    EXPECT_EQ(team.service.requests("PATCH").size(), 1);

    team.choose(switchedOff, u"Разблокировать"_s);
    click(team.window, u"Разблокировать"_s);
    EXPECT_TRUE(
        shows(team.window, u"Доступ к компании открыт, но учётная запись отключена. Обратитесь в поддержку Rivton."_s))
        << "he still cannot sign in";
}

TEST(TeamScreen, keepsAnUnsavedAccessModeUntilTheCompanyHasAnotherOne)
{
    const QString own = u"manager-order-access-own_only"_s, read = u"manager-order-access-company_read"_s,
                  edit = u"manager-order-access-company_edit"_s, save = u"save-manager-order-access"_s;
    Team team;
    EXPECT_TRUE(team.isChosen(read));
    EXPECT_FALSE(team.isEnabled(save));
    click(team.window, edit);
    EXPECT_TRUE(team.isEnabled(save));
    click(team.window, read);
    EXPECT_FALSE(team.isEnabled(save));

    const auto reload = [&] {
        const auto reads = team.service.requests("GET", u"/api/company/members"_s).size();
        const auto answer = team.service.hold("GET", u"/api/company/members"_s);
        click(team.window, u"Обновить"_s);
        ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
        answer->letGo();
        EXPECT_EQ(team.service.requests("GET", u"/api/company/members"_s).size(), reads + 1);
    };
    click(team.window, edit);
    reload();
    EXPECT_TRUE(team.isChosen(edit));
    team.company().insert("manager_order_access_mode"_L1, u"own_only"_s);
    reload();
    EXPECT_TRUE(waitFor([&] { return team.isChosen(own); }));

    click(team.window, edit);
    const auto writing = team.service.hold("PUT", u"/api/company/order-access-policy"_s);
    click(team.window, save);
    ASSERT_TRUE(waitFor([&] { return writing->hasArrived(); }));
    EXPECT_FALSE(team.isEnabled(save));
    EXPECT_FALSE(team.isEnabled(read));
    // The write counts, whatever becomes of the lists.
    team.service.answer("GET", u"/api/company"_s, DemoReply::failure(503, u"Сервис обновляется"_s));
    writing->letGo();
    EXPECT_TRUE(shows(team.window, u"Доступ менеджеров обновлён"_s));
    EXPECT_TRUE(shows(team.window, u"Не удалось загрузить команду"_s));
    EXPECT_EQ(textOf(team.company(), u"manager_order_access_mode"), u"company_edit"_s);
    click(team.window, u"Повторить"_s);
    ASSERT_TRUE(shows(team.window, edit));
    EXPECT_TRUE(team.isChosen(edit));
    EXPECT_FALSE(team.isEnabled(save));
    EXPECT_TRUE(team.isEnabled(read));
}

TEST(TeamScreen, invitesAndRevokes)
{
    Team team;
    click(team.window, u"invite-member-button"_s);
    type(team.window, u"member-email-field"_s, u" Fresh@rivton.test "_s);
    click(team.window, u"submit-member-invitation-button"_s);
    ASSERT_TRUE(shows(team.window, u"member-invitation-link"_s));
    clickAt(team.window, {5, 5});
    clickAt(team.window, {5, 5}, Qt::BackButton);
    click(team.window, u"Вернуться"_s);
    click(team.window, u"Готово"_s);
    click(team.window, u"Вернуться"_s);
    EXPECT_TRUE(shows(team.window, u"member-invitation-link"_s)) << "there is no other copy";
    click(team.window, u"Скопировать"_s);
    press(team.window, Qt::Key_Escape);
    EXPECT_TRUE(hides(team.window, u"member-invitation-link"_s));
    ASSERT_TRUE(shows(team.window, u"fresh@rivton.test"_s));

    const DemoInvitation& invitation = team.service.data<DemoPeople>().invitations.first();
    click(team.window, u"revoke-invitation-"_s + textOf(invitation.json, u"id"));
    click(team.window, u"Отозвать"_s);
    EXPECT_TRUE(shows(team.window, u"Приглашение отозвано"_s));
    EXPECT_EQ(textOf(invitation.json, u"status"), u"revoked"_s);
}

TEST(TeamScreen, aLinkThatComesLateIsSeenWhereverTheMemberHasGone)
{
    for (const bool isPageClosed : {false, true}) {
        Team team;
        click(team.window, u"invite-member-button"_s);
        auto* form = team.window.findChild<InvitationDialog*>();
        form->patience = std::chrono::milliseconds(1);
        type(team.window, u"member-email-field"_s, u"fresh@rivton.test"_s);
        const auto answer = team.service.hold("POST", u"/api/company/invitations"_s);
        click(team.window, u"submit-member-invitation-button"_s);
        ASSERT_TRUE(waitFor([&] { return answer->hasArrived() && form->mayClose(); }));
        press(team.window, Qt::Key_Escape);
        ASSERT_TRUE(hides(team.window, u"member-email-field"_s));
        auto* page = team.window.findChild<TeamScreen*>();
        page->hide(); // another section is in front
        if (isPageClosed)
            delete page;
        answer->letGo();
        EXPECT_TRUE(shows(team.window, u"member-invitation-link"_s)) << isPageClosed;
    }
}

} // namespace team_screen_test
