#include "administration/companies/company_creation_dialog.h"
#include "administration/companies/platform_companies_screen.h"
#include "api/access_rules.h"
#include "demo/people/people.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/lists/data_table.h"

#include <QClipboard>
#include <QGuiApplication>

#include <gtest/gtest.h>

namespace platform_companies_test {

using namespace Qt::StringLiterals;

namespace {

const QString path = u"/api/platform/companies"_s;

struct Companies {
    DemoService service;
    PageServices member;
    std::unique_ptr<TestWindow> window;

    explicit Companies(const QString& name = u"operator"_s, QSize size = {1280, 800})
        : member(service, name + u"@rivton.test"_s)
    {
        open(size);
    }
    void open(QSize size = {1280, 800})
    {
        window = std::make_unique<TestWindow>(new PlatformCompaniesScreen(member), size);
    }
    DemoPeople& people() { return service.data<DemoPeople>(); }
    void fillCompany(const QString& slug)
    {
        click(*window, u"create-company-button"_s);
        type(*window, u"company-name-field"_s, u" Окна Сибири "_s);
        type(*window, u"company-slug-field"_s, slug);
        type(*window, u"owner-name-field"_s, u"Егор Титов"_s);
        type(*window, u"owner-email-field"_s, u"sib@rivton.test"_s);
    }
    bool showsNewestLink()
    {
        if (!shows(*window, u"owner-invitation-link"_s))
            return false;
        click(*window, u"Скопировать"_s);
        return QGuiApplication::clipboard()->text()
            == service.url() + u"/invite#token="_s + people().invitations.first().token;
    }
};

} // namespace

TEST(PlatformCompanies, takeShortCodesThatFitIntoAddresses)
{
    const QPair<QString, bool> cases[] = {{u"a"_s, true}, {u"7"_s, true}, {u" okna-2 "_s, true},
        {QString(100, u'a'), true}, {QString(101, u'a'), false}, {u"-okna"_s, false}, {u"okna-"_s, false},
        {u"Okna"_s, false}, {u"окна"_s, false}, {{}, false}, {u"a b"_s, false}};
    for (const auto& [slug, isRight] : cases)
        EXPECT_EQ(validateSlug(slug).isEmpty(), isRight) << qPrintable(slug);
}

TEST(PlatformCompanies, findTheOwnersLinkWhereverItStands)
{
    const auto read = [](const char* json) { return decodeJson(json).toObject(); };
    const auto plain = CompanyCreationResult::fromJson(
        read(R"({"id": "7", "name": "Окна", "invitation": {"token": "t", "invite_url": "/invite#token=t"}})"));
    EXPECT_EQ(plain.company.id, u"7");
    EXPECT_EQ(plain.invitationToken, u"t");
    EXPECT_EQ(plain.inviteUrl, u"/invite#token=t");
    const auto nested = CompanyCreationResult::fromJson(
        read(R"({"company": {"id": "8"}, "token": "outer", "owner_invitation": {"token": "inner"}})"));
    EXPECT_EQ(nested.company.id, u"8");
    EXPECT_EQ(nested.invitationToken, u"outer");

    const QPair<const char*, QString> answers[] = {{R"({"invitation": {"token": "a"}, "token": "b"})", u"a"_s},
        {R"({"invitation": {"token": null}, "token": "b"})", u"b"_s},
        {R"({"invitation": {}, "invitation_token": "c"})", u"c"_s}, {R"({"token": "d"})", u"d"_s}};
    for (const auto& [answer, token] : answers)
        EXPECT_EQ(ownerInvitationOf(read(answer)).token, token) << answer;
}

TEST(PlatformCompanies, fillATableWhereThereIsRoom)
{
    for (const auto& [width, isTable] : {std::pair(1200, true), std::pair(1199, false)}) {
        Companies companies(u"operator"_s, {width, 700});
        ASSERT_TRUE(shows(*companies.window, u"company-access-button-"_s + demoWaitingCompany));
        EXPECT_EQ(companies.window->findChild<DataTable*>()->isVisible(), isTable) << width;
    }
}

TEST(PlatformCompanies, offerWhatTheOperatorMayDo)
{
    for (const QSize size : {QSize(1280, 800), QSize(900, 800)}) {
        Companies companies(u"observer"_s, size);
        ASSERT_TRUE(shows(*companies.window, u"company-access-button-"_s + demoCompany));
        EXPECT_FALSE(findShown(*companies.window, u"create-company-button"_s));
        EXPECT_FALSE(findShown(*companies.window, u"company-owner-button-"_s + demoCompany));
        EXPECT_FALSE(findShown(*companies.window, u"company-support-button-"_s + demoCompany));

        companies.people()
            .withEmail(u"observer@rivton.test"_s)
            ->me.insert(
                "platform_capabilities"_L1, QJsonArray{u"platform.companies.read"_s, u"platform.companies.manage"_s});
        click(*companies.window, u"Обновить"_s);
        EXPECT_TRUE(shows(*companies.window, u"create-company-button"_s)) << "without a new sign-in";
    }
}

TEST(PlatformCompanies, showWhatIsMissing)
{
    Companies companies;
    ASSERT_TRUE(shows(*companies.window, u"company-access-button-"_s + demoCompany));
    for (const QJsonValue& answer :
        {QJsonValue(QJsonArray()), QJsonValue(QJsonObject{{u"items"_s, QJsonArray()}}), QJsonValue(QJsonObject())}) {
        companies.service.answer("GET", path, 200, answer);
        companies.open();
        EXPECT_TRUE(shows(*companies.window, u"Компаний пока нет"_s));
        EXPECT_TRUE(findShown(*companies.window, u"Добавить компанию"_s));
    }
    companies.service.answer("GET", path, 200, QJsonObject{{u"items"_s, QJsonArray{1}}});
    companies.open();
    EXPECT_TRUE(shows(*companies.window, u"Не удалось загрузить компании"_s));
    EXPECT_TRUE(findShown(*companies.window, u"create-company-button"_s));
    click(*companies.window, u"Повторить"_s);
    EXPECT_TRUE(shows(*companies.window, u"company-access-button-"_s + demoCompany));
}

TEST(PlatformCompanies, areMadeWithTheLinkOfTheirOwner)
{
    Companies companies;
    companies.fillCompany(u"Сибирь"_s);
    click(*companies.window, u"submit-company-button"_s);
    ASSERT_TRUE(shows(*companies.window, u"Укажите код латиницей"_s));
    type(*companies.window, u"company-slug-field"_s, u"balkony"_s);
    click(*companies.window, u"submit-company-button"_s);
    ASSERT_TRUE(shows(*companies.window, u"Код «balkony» уже занят другой компанией"_s));
    type(*companies.window, u"company-slug-field"_s, u" sibir "_s);
    const auto list = companies.service.hold("GET", path);
    click(*companies.window, u"submit-company-button"_s);
    ASSERT_TRUE(shows(*companies.window, u"owner-invitation-link"_s)) << "whatever becomes of the list";
    const QJsonObject sent = companies.service.requests("POST", path).last().json();
    EXPECT_EQ(textOf(sent, u"name"), u"Окна Сибири");
    EXPECT_EQ(textOf(sent, u"slug"), u"sibir");
    EXPECT_FALSE(sent.contains("owner_phone"_L1));
    clickAt(*companies.window, {5, 5});
    EXPECT_TRUE(companies.showsNewestLink()) << "there is no other copy";
    list->letGo();
    click(*companies.window, u"Готово"_s);
    EXPECT_TRUE(hides(*companies.window, u"owner-invitation-link"_s));
    EXPECT_TRUE(
        shows(*companies.window, u"company-access-button-"_s + companies.people().invitations.first().companyId));
}

TEST(PlatformCompanies, areMadeOnceWhenTheAnswerGetsLost)
{
    Companies companies;
    companies.service.breakOff("POST", path);
    companies.fillCompany(u"sibir"_s);
    click(*companies.window, u"submit-company-button"_s);
    for (int press = 0; press < 2; ++press) {
        EXPECT_TRUE(shows(*companies.window,
            u"Компания с кодом «sibir» уже есть в списке: «Окна Сибири». Если её только что создали вы, закройте это "
            "окно и выдайте ссылку кнопкой «Руководитель»."_s));
        click(*companies.window, u"submit-company-button"_s);
    }
    ASSERT_TRUE(waitFor([&] { return findShown(*companies.window, u"submit-company-button"_s)->isEnabled(); }));
    EXPECT_EQ(companies.service.requests("POST", path).size(), 1);
}

TEST(PlatformCompanies, appearWhenTheyAreMadeAfterTheFormWasClosed)
{
    Companies companies;
    companies.fillCompany(u"sibir"_s);
    auto* form = companies.window->findChild<CompanyCreationDialog*>();
    form->patience = std::chrono::milliseconds(50);
    const auto made = companies.service.hold("POST", path);
    click(*companies.window, u"submit-company-button"_s);
    ASSERT_TRUE(waitFor([&] { return made->hasArrived() && form->mayClose(); }));
    press(*companies.window, Qt::Key_Escape);
    ASSERT_TRUE(hides(*companies.window, u"company-name-field"_s));
    const auto lists = companies.service.requests("GET", path).size();
    made->letGo();
    EXPECT_TRUE(waitFor([&] { return companies.service.requests("GET", path).size() > lists; }));
    EXPECT_TRUE(companies.showsNewestLink()) << "there is no other copy";
}

TEST(PlatformCompanies, handOutANewLinkForAWaitingOwner)
{
    Companies companies;
    const QString button = u"company-owner-button-"_s + demoWaitingCompany;
    const QString link = path + u'/' + demoWaitingCompany + u"/owner-invitation"_s;
    const auto ask = [&] {
        auto* table = companies.window->findChild<DataTable*>();
        EXPECT_TRUE(waitFor([&] { return table->findPart(button).isEnabled; })) << "its ring has gone";
        click(*companies.window, button);
    };
    companies.service.answer(
        "GET", path + u'/' + demoWaitingCompany + u"/members"_s, 200, QJsonObject{{u"members"_s, QJsonArray()}});
    ask();
    ASSERT_TRUE(shows(*companies.window, u"Ожидающее приглашение изменилось. Обновите список компаний."_s));
    companies.service.answer(
        "GET", path + u'/' + demoWaitingCompany + u"/members"_s, 500, QJsonObject{{u"detail"_s, u"Сбой"_s}});
    ask();
    ASSERT_TRUE(shows(*companies.window, u"Не удалось загрузить сохранённые данные руководителя: Сбой"_s));

    ask();
    ASSERT_TRUE(shows(*companies.window, u"Новая ссылка отзовёт прежнее ожидающее приглашение."_s));
    companies.service.breakOff("POST", link);
    click(*companies.window, u"Перевыпустить"_s);
    ASSERT_TRUE(shows(*companies.window, u"Не удалось выдать доступ"_s));
    click(*companies.window, u"Перевыпустить"_s); // a lost link opens nothing any more
    EXPECT_TRUE(companies.showsNewestLink());
    EXPECT_EQ(textOf(companies.service.requests("POST", link).last().json(), u"email"), u"ural@rivton.test")
        << "the person stands there already";
}

TEST(PlatformCompanies, askWhyAnOperatorEnters)
{
    Companies companies;
    const QString entry = path + u'/' + demoCompany + u"/service-sessions"_s;
    const auto fill = [&](const QString& reason, const QString& password) {
        type(*companies.window, u"service-session-reason-field"_s, reason);
        type(*companies.window, u"service-session-password-field"_s, password);
    };
    click(*companies.window, u"company-support-button-"_s + demoCompany);
    fill(u" девять 12  "_s, {});
    press(*companies.window, Qt::Key_Return);
    EXPECT_TRUE(shows(*companies.window, u"Укажите причину не короче 10 символов"_s));
    EXPECT_TRUE(shows(*companies.window, u"Введите текущий пароль"_s));
    fill(u" десять 123 "_s, u" чужой "_s);
    press(*companies.window, Qt::Key_Return);
    EXPECT_TRUE(shows(*companies.window, u"Требуется явное подтверждение"_s));
    click(*companies.window, u"service-session-confirmation"_s);
    click(*companies.window, u"submit-service-session-button"_s);
    EXPECT_TRUE(shows(*companies.window, u"Неверный пароль"_s));
    ASSERT_EQ(companies.service.requests("POST", entry).size(), 1);
    const QJsonObject sent = companies.service.requests("POST", entry).last().json();
    EXPECT_EQ(textOf(sent, u"reason"), u"десять 123");
    EXPECT_EQ(textOf(sent, u"current_password"), u" чужой ");

    click(*companies.window, u"company-support-button-"_s + demoCompany); // the reason is still there
    type(*companies.window, u"service-session-password-field"_s, u"rivton"_s);
    click(*companies.window, u"service-session-confirmation"_s);
    click(*companies.window, u"submit-service-session-button"_s);
    EXPECT_TRUE(waitFor([&] { return isSupportSession(companies.member.session.state()); }));
}

} // namespace platform_companies_test
