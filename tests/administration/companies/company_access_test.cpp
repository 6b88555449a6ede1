#include "administration/companies/platform_company_access_dialog.h"
#include "administration/people/invitation_dialog.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <QClipboard>
#include <QGuiApplication>

#include <gtest/gtest.h>

namespace company_access_test {

using namespace Qt::StringLiterals;

namespace {

struct Access {
    DemoService service;
    SignedInClient api{service, u"operator@rivton.test"_s};
    TestWindow window{new QWidget};

    explicit Access(PlatformRights rights = {.invitations = true, .members = true, .users = true})
    {
        const QJsonObject company = companyForPlatform(service.data<DemoPeople>(), demoLargeCompany);
        showDialog(window, new PlatformCompanyAccessDialog(api, CompanyRecord::fromJson(company), rights));
    }
    void invite(const QString& email)
    {
        click(window, u"platform-invite-member-button"_s);
        type(window, u"platform-member-email-field"_s, email);
        click(window, u"submit-platform-member-invitation"_s);
    }
    qsizetype sent(const char* method, const QString& end) const
    {
        return std::ranges::count_if(
            service.requests(method), [&](const DemoRequest& request) { return request.path.endsWith(end); });
    }

    const QString invitations = u"/api/platform/companies/"_s + demoLargeCompany + u"/invitations"_s;
};

QString rowOf(int number)
{
    return u"platform-member-actions-b0000000-0000-0000-0000-%1"_s.arg(number, 12, 10, QChar(u'0'));
}

} // namespace

TEST(CompanyAccess, showsTheOneTimeLinkUntilItIsPutAway)
{
    Access access;
    access.invite(u" без адреса "_s);
    EXPECT_TRUE(shows(access.window, u"Укажите email"_s));
    type(access.window, u"platform-member-email-field"_s, u" Fresh@rivton.test "_s);
    press(access.window, Qt::Key_Return); // leads to the next field: the role may still be another one
    typeKeys(access.window, u"Анна"_s);
    const auto lists = access.service.hold("GET", u"/api/platform/companies/"_s + demoLargeCompany + u"/members"_s);
    click(access.window, u"submit-platform-member-invitation"_s);
    ASSERT_TRUE(shows(access.window, u"platform-member-invitation-link"_s)) << "whatever becomes of the lists";
    press(access.window, Qt::Key_Return); // still on its way from the form
    const QString link =
        access.service.url() + u"/invite#token="_s + access.service.data<DemoPeople>().invitations.first().token;
    EXPECT_EQ(textOf(access.service.data<DemoPeople>().invitations.first().json, u"full_name"), u"Анна"_s);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), link);
    clickAt(access.window, {5, 5});
    EXPECT_TRUE(shows(access.window, u"platform-member-invitation-link"_s));
    lists->letGo();
    click(access.window, u"Готово"_s);
    EXPECT_TRUE(hides(access.window, u"platform-member-invitation-link"_s));
    EXPECT_TRUE(shows(access.window, u"fresh@rivton.test"_s));
}

TEST(CompanyAccess, aLostAnswerInvitesNobodyTwice)
{
    Access access;
    access.service.breakOff("POST", access.invitations);
    const QString isThere =
        u"fresh@rivton.test уже есть среди приглашений, которые ждут активации. Ссылка показывается только один раз: "
        "если её ни у кого нет, отзовите это приглашение и создайте новое."_s;
    access.invite(u"fresh@rivton.test"_s);
    ASSERT_TRUE(shows(access.window, isThere));
    press(access.window, Qt::Key_Escape);
    click(access.window, u"Закрыть"_s); // without saving
    ASSERT_TRUE(hides(access.window, u"platform-member-email-field"_s));
    access.invite(u"Fresh@rivton.test"_s); // once more, in a form of its own
    EXPECT_TRUE(shows(access.window, u"уже есть среди приглашений"_s));
    EXPECT_EQ(access.sent("POST", u"/invitations"_s), 1);

    type(access.window, u"platform-member-email-field"_s, u"other@rivton.test"_s);
    click(access.window, u"submit-platform-member-invitation"_s);
    EXPECT_TRUE(shows(access.window, u"platform-member-invitation-link"_s));
}

// The line has given up on a server that was still at work.
TEST(CompanyAccess, anInvitationThatIsMadeLateIsFoundAndNotMadeTwice)
{
    Access access;
    access.service.answer("POST", access.invitations, 504, {});
    access.invite(u"fresh@rivton.test"_s);
    ASSERT_TRUE(shows(access.window, u"Не удалось создать приглашение"_s));
    access.service.data<DemoPeople>().invite(
        demoLargeCompany, {{u"email"_s, u"fresh@rivton.test"_s}, {u"role"_s, u"manager"_s}});
    click(access.window, u"submit-platform-member-invitation"_s);
    EXPECT_TRUE(shows(access.window, u"fresh@rivton.test уже есть среди приглашений"_s));
    EXPECT_EQ(access.sent("POST", u"/invitations"_s), 1);
}

TEST(CompanyAccess, showsALinkThatComesAfterTheFormWasClosed)
{
    Access access;
    click(access.window, u"platform-invite-member-button"_s);
    access.window.findChild<InvitationDialog*>()->patience = std::chrono::milliseconds(1);
    type(access.window, u"platform-member-email-field"_s, u"fresh@rivton.test"_s);
    const auto answer = access.service.hold("POST", access.invitations);
    click(access.window, u"submit-platform-member-invitation"_s);
    ASSERT_TRUE(shows(access.window,
        u"Это занимает больше времени, чем обычно. Окно можно закрыть (Esc), но потом проверьте, всё ли сохранилось."_s));
    press(access.window, Qt::Key_Escape);
    ASSERT_TRUE(hides(access.window, u"platform-member-email-field"_s));
    answer->letGo();
    EXPECT_TRUE(shows(access.window, u"platform-member-invitation-link"_s));
    EXPECT_TRUE(shows(access.window, u"fresh@rivton.test"_s));
}

TEST(CompanyAccess, whoIsBeingInvitedIsNotInvitedInAnotherForm)
{
    Access access;
    click(access.window, u"platform-invite-member-button"_s);
    access.window.findChild<InvitationDialog*>()->patience = std::chrono::milliseconds(1);
    type(access.window, u"platform-member-email-field"_s, u"fresh@rivton.test"_s);
    const auto answer = access.service.hold("POST", access.invitations);
    click(access.window, u"submit-platform-member-invitation"_s);
    ASSERT_TRUE(shows(access.window, u"Окно можно закрыть (Esc)"_s));
    press(access.window, Qt::Key_Escape);
    ASSERT_TRUE(hides(access.window, u"platform-member-email-field"_s));
    access.invite(u"fresh@rivton.test"_s);
    EXPECT_FALSE(waitFor([&] { return access.sent("POST", u"/invitations"_s) > 1; }, std::chrono::milliseconds(200)));
    answer->letGo();
    EXPECT_TRUE(shows(access.window, u"platform-member-invitation-link"_s));
    EXPECT_EQ(access.sent("POST", u"/invitations"_s), 1);
}

TEST(CompanyAccess, changesWhatWasConfirmed)
{
    Access access;
    const auto choose = [&](int member, const QString& entry) {
        click(access.window, rowOf(member));
        click(access.window, entry);
    };
    choose(33, u"Приостановить в компании"_s);
    click(access.window, u"Отмена"_s);
    choose(33, u"Приостановить в компании"_s);
    click(access.window, u"Приостановить"_s);
    EXPECT_TRUE(shows(access.window, u"Доступ к компании приостановлен"_s));
    EXPECT_EQ(access.sent("PATCH", u"33"_s), 1);

    choose(33, u"Изменить роль"_s);
    click(access.window, u"Замерщик"_s);
    EXPECT_TRUE(shows(access.window, u"Роль обновлена"_s));

    choose(33, u"Установить временный пароль"_s);
    type(access.window, u"temporary-password-field"_s, u"семь..."_s);
    click(access.window, u"save-temporary-password-button"_s);
    EXPECT_TRUE(shows(access.window, u"Минимум 8 символов"_s));
    type(access.window, u"temporary-password-field"_s, u" пароль "_s);
    click(access.window, u"save-temporary-password-button"_s);
    EXPECT_TRUE(shows(access.window, u"Пароли не совпадают"_s));
    type(access.window, u"temporary-password-confirmation-field"_s, u" пароль "_s);
    access.service.answer("POST", u"/auth/users/a0000000-0000-0000-0000-000000000033/reset-password"_s,
        DemoReply::failure(422, u"Этот пароль уже был"_s));
    click(access.window, u"save-temporary-password-button"_s);
    ASSERT_TRUE(shows(access.window, u"Этот пароль уже был"_s));
    click(access.window, u"save-temporary-password-button"_s); // nobody types it again
    EXPECT_TRUE(shows(access.window, u"Временный пароль установлен"_s));
    const DemoMember* member = access.service.data<DemoPeople>().withUserId(u"a0000000-0000-0000-0000-000000000033"_s);
    EXPECT_EQ(member->password, u" пароль "_s) << "as it was typed";
    EXPECT_EQ(textOf(member->membership, u"role"), u"measurer"_s);
    EXPECT_EQ(textOf(member->membership, u"status"), u"suspended"_s);
}

} // namespace company_access_test
