#include "api/session_requests.h"
#include "core/pause.h"
#include "demo/orders/orders.h"
#include "demo/people/people.h"
#include "demo/releases.h"
#include "order_data/order_requests.h"
#include "tests/app/test_client.h"
#include "tests/support/finished.h"
#include "ui/dialogs/dialog.h"
#include "ui/fields/text_field.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QSessionManager>
#include <QTimer>
#include <QVBoxLayout>

namespace client_test {

using namespace Qt::StringLiterals;

TEST(Client, opensTheSectionsOfEachRole)
{
    const struct {
        QString email;
        QString home;
        QString seen;
        QString unseen;
    } cases[] = {
        {u"owner@rivton.test"_s, u"/ai"_s, u"rail-finance"_s, u"rail-service-companies"_s},
        {u"manager@rivton.test"_s, u"/orders"_s, u"rail-orders"_s, u"rail-finance"_s},
        {u"installer@rivton.test"_s, u"/installations"_s, u"rail-installations"_s, u"rail-orders"_s},
        {u"operator@rivton.test"_s, u"/service/companies"_s, u"rail-service-companies"_s, u"rail-orders"_s},
    };
    for (const auto& [email, home, seen, unseen] : cases) {
        TestClient client;
        ASSERT_TRUE(shows(client.window(), u"Войти"_s));
        client.signIn(email);
        EXPECT_TRUE(waitFor([&] { return client.location() == home; })) << qPrintable(client.location());
        EXPECT_TRUE(shows(client.window(), seen));
        EXPECT_FALSE(findShown(client.window(), unseen));
        client.picture(u"home-"_s + email.section(u'@', 0, 0));
    }
}

TEST(Client, theTypedEmailSurvivesAFailedSignIn)
{
    TestClient client;
    type(client.window(), u"sign-in-email"_s, u"nobody@rivton.test"_s);
    type(client.window(), u"sign-in-password"_s, u"wrong"_s);
    client.picture(u"sign-in"_s);
    click(client.window(), u"sign-in-button"_s);
    EXPECT_TRUE(shows(client.window(), u"Неверный email или пароль"_s));
    EXPECT_TRUE(shows(client.window(), u"nobody@rivton.test"_s));
    client.picture(u"sign-in-refused"_s);
}

TEST(Client, comesBackSignedInAfterARestart)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    client.restart();
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
    EXPECT_EQ(client.location(), u"/orders"_s);
}

struct FormPage : Page {
    FormPage() { setObjectName(u"form-page"_s); }
    bool hasUnsavedWork() const override { return true; }
};

// By accident nothing unsaved is lost, wherever it stands.
TEST(Client, asksBeforeUnsavedWorkIsLost)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    auto* page = new FormPage;
    Navigation& navigation = client.services().navigation;
    navigation.push(page);
    const QString closing = u"Закрыть без сохранения?"_s;
    const struct {
        std::function<void()> happens;
        QString question;
    } accidents[] = {
        {[&] { navigation.back(page); }, closing}, {[&] { click(client.window(), u"rail-orders"_s); }, closing},
        {[&] { client.window().close(); }, closing},
        {[&] { navigation.goTo(u"/orders/"_s + sampleOrderId(SampleOrder::changedSinceOffer)); }, // out of the journal
            closing},
        {[&] {
             click(client.window(), u"shell-member-menu"_s);
             click(client.window(), u"Выйти"_s);
         },
            u"Выйти без сохранения?"_s},
        {[&] { emit qApp->commitDataRequest(*qApp->findChild<QSessionManager*>()); }, closing}, // a shutdown
    };
    for (const auto& accident : accidents) {
        accident.happens();
        ASSERT_TRUE(shows(client.window(), accident.question));
        click(client.window(), u"Вернуться"_s);
        EXPECT_TRUE(hides(client.window(), accident.question));
        EXPECT_TRUE(shows(client.window(), u"form-page"_s));
    }
    const auto calculation = client.service.hold("POST", u"/api/software-updates/1/read"_s);
    client.services().api.calculate(u"/api/software-updates/1/read"_s);
    client.window().showMinimized();
    client.window().close();
    ASSERT_TRUE(shows(client.window(), closing)) << "nobody waits for a calculation";
    EXPECT_FALSE(client.window().isMinimized());
    calculation->letGo();
    click(client.window(), u"Вернуться"_s);

    navigation.back(page);
    click(client.window(), u"Закрыть"_s);
    EXPECT_TRUE(hides(client.window(), u"form-page"_s));

    click(client.window(), u"Новый заказ"_s); // a dialog of the page below
    type(client.window(), u"Имя нового клиента"_s, u"Анна"_s);
    client.window().close();
    click(client.window(), u"Вернуться"_s);
    EXPECT_TRUE(shows(client.window(), u"Анна"_s));
}

TEST(Client, asksNothingWhenTheAnswerToTheLastClickHasSettledIt)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const auto create = [&] {
        click(client.window(), u"Новый заказ"_s);
        type(client.window(), u"Имя нового клиента"_s, u"Анна"_s);
        type(client.window(), u"Мобильный телефон"_s, u"+79990001122"_s);
        click(client.window(), u"Создать"_s);
        client.window().close();
        EXPECT_FALSE(findShown(client.window(), u"Закрыть без сохранения?"_s));
    };
    client.service.answer("POST", u"/api/orders/"_s, DemoReply::failure(422, u"Клиент закрыт"_s));
    create();
    ASSERT_TRUE(shows(client.window(), u"Клиент закрыт"_s));
    EXPECT_FALSE(findShown(client.window(), u"Закрыть без сохранения?"_s)) << "the form is still there";
    click(client.window(), u"Отмена"_s);
    const auto created = client.service.hold("POST", u"/api/orders/"_s);
    create();
    ASSERT_TRUE(waitFor([&] { return created->hasArrived(); }));
    created->letGo();
    EXPECT_TRUE(waitFor([&] { return !client.window().isVisible(); }));
}

TEST(Client, closesWhenTheSaveEndsThatItHasAskedAbout)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    auto* dialog = new DialogOf<bool>({.title = u"Сохранение"_s});
    dialog->body()->addWidget(new TextField({.label = u"Имя"_s}));
    showDialog(client.window(), dialog);
    type(client.window(), u"Имя"_s, u"Анна"_s);
    dialog->setBusy(true);
    client.window().close();
    ASSERT_TRUE(shows(client.window(), u"Закрыть, не дождавшись сервера?"_s));
    closeDialog(dialog); // it is saved
    EXPECT_TRUE(waitFor([&] { return !client.window().isVisible(); }));
}

// Else nobody would learn that it was refused.
TEST(Client, staysSignedInWhenTheSaveIsRefusedThatItHasAskedAbout)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    const QString orderId = sampleOrderId(SampleOrder::changedSinceOffer);
    const auto refusal = client.service.hold("PATCH", u"/api/orders/%1/status"_s.arg(orderId));
    const Task<> change = waitForEnd(patchOrderStatus(client.services().api, orderId, u"nowhere"_s, {}, {}));
    click(client.window(), u"shell-member-menu"_s);
    click(client.window(), u"Выйти"_s);
    ASSERT_TRUE(shows(client.window(), u"Выйти, не дождавшись сервера?"_s));
    refusal->letGo();
    EXPECT_TRUE(hides(client.window(), u"Выйти, не дождавшись сервера?"_s));
    finished(pause(std::chrono::milliseconds(300)));
    EXPECT_TRUE(findShown(client.window(), u"rail-orders"_s));
}

TEST(Client, endsOtherSessions)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    client.credentials.write(u"rivton.auth.access_token.v1"_s, {}); // another computer
    client.restart();
    client.signIn(u"manager@rivton.test"_s);
    client.open(u"/settings"_s);
    click(client.window(), u"Устройства и сессии"_s);
    ASSERT_TRUE(shows(client.window(), u"Текущая"_s));
    client.service.answer("POST", u"/auth/sessions/revoke-others"_s, 500, QJsonObject());
    click(client.window(), u"Завершить остальные"_s);
    EXPECT_TRUE(shows(client.window(), u"Не удалось завершить сессии:"_s));
    for (const QString& id : client.service.data<DemoPeople>().sessions.keys())
        client.service.breakOff("DELETE", u"/auth/sessions/"_s + id); // it ends all the same
    const auto list = client.service.hold("GET", u"/auth/sessions"_s); // which tells what has become of it
    click(client.window(), u"Завершить"_s);
    click(client.window(), u"Завершить"_s); // an impatient second click
    list->letGo();
    EXPECT_TRUE(waitFor([&] { return client.service.data<DemoPeople>().sessions.size() == 1; }));
    EXPECT_TRUE(waitFor([&] { return !findShown(client.window(), u"Завершить остальные"_s)->isEnabled(); }));
    EXPECT_EQ(client.service.requests("DELETE").size(), 1);
    EXPECT_FALSE(findShown(client.window(), u"Не удалось завершить сессию: нет соединения с сервером"_s));
    press(client.window(), Qt::Key_Left, Qt::AltModifier);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/settings"_s; }));
}

TEST(Client, comesBackFromThePasswordPageToWhereItWas)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    client.open(u"/settings/sessions"_s);
    click(client.window(), u"shell-member-menu"_s);
    click(client.window(), u"Изменить пароль"_s);
    type(client.window(), u"current-password-field"_s, u"wrong"_s);
    type(client.window(), u"new-password-field"_s, u"longer-secret"_s);
    type(client.window(), u"confirm-password-field"_s, u"longer-secret"_s);
    click(client.window(), u"save-password-button"_s);
    EXPECT_TRUE(shows(client.window(), u"Текущий пароль указан неверно"_s));
    click(client.window(), u"Назад"_s);
    EXPECT_EQ(client.location(), u"/settings/sessions"_s);
}

TEST(Client, whoseNewPasswordGotNoAnswerPressesAgain)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    client.open(u"/change-password"_s);
    type(client.window(), u"current-password-field"_s, u"rivton"_s);
    for (const QString& field : {u"new-password-field"_s, u"confirm-password-field"_s})
        type(client.window(), field, u"longer-secret"_s);
    client.service.answer("POST", u"/auth/change-password"_s, 504, {});
    click(client.window(), u"save-password-button"_s);
    ASSERT_TRUE(shows(client.window(), u"Нажмите «Сохранить пароль» ещё раз, чтобы проверить это."_s));
    client.service.data<DemoPeople>().withEmail(u"manager@rivton.test"_s)->password = u"longer-secret"_s; // by now
    click(client.window(), u"save-password-button"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
}

TEST(Client, tellsOfUpdates)
{
    TestClient client(u"/"_s, 0, [](DemoService& service) {
        auto& releases = service.data<DemoReleases>();
        releases.notes = sampleUpdateNotes();
        releases.newest.insert("latest_version"_L1, u"1.5.0"_s);
    });
    client.signIn(u"manager@rivton.test"_s);
    client.service.answer("POST", u"/api/software-updates/update-2/read"_s, 500, QJsonObject());
    click(client.window(), u"Понятно"_s);
    const auto isRead = [&] {
        return client.service.requests("POST", u"/api/software-updates/update-1/read"_s).size();
    };
    EXPECT_TRUE(waitFor(isRead)); // although the note before it could not be marked

    click(client.window(), u"Позже"_s);
    EXPECT_TRUE(hides(client.window(), u"Доступно обновление Rivton 1.5.0"_s));
    client.open(u"/settings/version"_s);
    click(client.window(), u"Проверить обновления"_s);
    EXPECT_TRUE(shows(client.window(), u"Доступно обновление Rivton 1.5.0"_s));

    const QString elsewhere = u"https://elsewhere.example/setup.exe"_s;
    client.service.data<DemoReleases>().newest.insert("url"_L1, elsewhere);
    client.service.data<DemoReleases>().newest.insert("minimum_supported_version"_L1, u"1.4.3"_s);
    click(client.window(), u"Проверить обновления"_s);
    EXPECT_TRUE(shows(client.window(), u"Требуется обновление Rivton"_s));
    EXPECT_TRUE(hides(client.window(), u"rail-orders"_s));
    click(client.window(), u"Обновить сейчас"_s);
    EXPECT_TRUE(shows(client.window(), u"Не удалось открыть загрузку. Откройте её в браузере: "_s + elsewhere));
    client.service.answer("GET", u"/api/client-releases/windows"_s, 500, {});
    click(client.window(), u"Проверить ещё раз"_s);
    EXPECT_TRUE(shows(client.window(), u"Сервер обновлений сейчас недоступен."_s));
    EXPECT_FALSE(findShown(client.window(), u"rail-orders"_s)) << "a failed check opens nothing";
    client.service.data<DemoReleases>().newest.insert("minimum_supported_version"_L1, u"1.4.2"_s);
    click(client.window(), u"Проверить ещё раз"_s);
    EXPECT_TRUE(shows(client.window(), u"rail-orders"_s));
}

// Whoever closes the window right after a click on "save" finds the change at the next start.
TEST(Client, endsWhenTheLastChangeIsSaved)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const auto answer = client.service.hold("POST", u"/auth/sessions/revoke-others"_s);
    postRevokeOtherSessions(client.services().api);
    bool isSaved = false;
    QTimer::singleShot(0, &client.window(), &QWidget::close);
    QTimer::singleShot(3500, &client.window(), [&] { // the server is slow today
        isSaved = true;
        answer->letGo();
    });
    QCoreApplication::exec();
    EXPECT_TRUE(isSaved);
}

TEST(Client, leadsFromTheListIntoAnOrderAndBack)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString id = sampleOrderId(SampleOrder::changedSinceOffer);
    click(client.window(), u"Зайцев Виктор Павлович"_s);
    EXPECT_TRUE(shows(client.window(), u"5 позиций (8 изделий)"_s));
    EXPECT_EQ(client.location(), u"/orders/"_s + id);
    client.picture(u"order"_s);
    click(client.window(), u"Открыть позицию 1 "_s);
    EXPECT_TRUE(shows(client.window(), u"Сохранить"_s));
    click(client.window(), u"Отмена"_s);
    EXPECT_TRUE(shows(client.window(), u"5 позиций (8 изделий)"_s));
    click(client.window(), u"Назад"_s);
    EXPECT_TRUE(waitFor([&] { return client.location() == u"/orders"_s; }));
}

TEST(Client, whatLeftTheArchiveIsInTheListThoughAnOrdersPageLayOnIt)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"1–50 из 759"_s));
    click(client.window(), u"Зайцев Виктор Павлович"_s);
    click(client.window(), u"rail-settings"_s);
    ASSERT_TRUE(waitFor([&] { return client.location() == u"/settings"_s; }));
    ApiClient& api = client.services().api;
    const QString id = sampleOrderId(SampleOrder::archived);
    finished(postOrderRestore(api, id, readRevision(finished(fetchOrder(api, id)))));
    click(client.window(), u"rail-orders"_s);
    click(client.window(), u"Назад"_s);
    EXPECT_TRUE(shows(client.window(), u"1–50 из 760"_s));
}

// The list shows the order as it was before the quantity. The change of stage is the member's own work all the same.
TEST(Client, changesTheStageOfAnOrderRightAfterAQuantity)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString card = u"orders-desktop-card-"_s + sampleOrderId(SampleOrder::changedSinceOffer);
    const DemoOrder* order = client.service.data<DemoOrders>().find(sampleOrderId(SampleOrder::changedSinceOffer));
    const int before = order->revision;
    click(client.window(), card);
    client.picture(u"order-opening"_s);
    ASSERT_TRUE(shows(client.window(), u"Увеличить количество"_s));
    click(client.window(), u"Увеличить количество"_s);
    ASSERT_TRUE(waitFor([&] { return order->revision == before + 1; }));
    client.picture(u"order-counted"_s);
    click(client.window(), u"Увеличить количество"_s);
    const auto held =
        client.service.hold("PUT", u"/api/orders/%1/items/%2"_s.arg(order->id, textOf(order->items.first(), u"id")));
    click(client.window(), u"Назад"_s);
    ASSERT_TRUE(shows(client.window(), u"Сохраняем количество…"_s));
    client.picture(u"order-leaving"_s);
    held->letGo();
    click(client.window(), card, Qt::RightButton);
    click(client.window(), u"Изменить статус"_s);
    click(client.window(), u"order-status-forward-in_work"_s);
    EXPECT_TRUE(shows(client.window(), u"Статус изменён: "_s));
    EXPECT_EQ(order->status, u"in_work"_s);
    client.picture(u"order-stage-changed"_s);
}

// The window closes at once, the last click is written a moment later.
TEST(Client, comesBackWhenTheLastChangeIsRefused)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    const QString id = sampleOrderId(SampleOrder::changedSinceOffer);
    const QString item = textOf(client.service.data<DemoOrders>().find(id)->items.first(), u"id");
    client.open(u"/orders/"_s + id);
    client.service.answer(
        "PUT", u"/api/orders/%1/items/%2"_s.arg(id, item), DemoReply::failure(500, u"Сервер перезагружается"_s));
    click(client.window(), u"Увеличить количество"_s);
    const auto look = client.service.hold("GET", u"/api/orders/%1/full"_s.arg(id));
    client.window().close();
    ASSERT_TRUE(waitFor([&] { return look->hasArrived(); }));
    EXPECT_FALSE(client.window().isVisible()) << "there is nothing to read yet";
    look->letGo();
    EXPECT_TRUE(waitFor([&] { return client.window().isVisible(); }));
    EXPECT_TRUE(shows(client.window(), u"Не удалось сохранить количество"_s));
}

// What nobody waits for does not call anybody back.
TEST(Client, staysClosedWhenTheServerRefusesToSignOut)
{
    TestClient client;
    client.signIn(u"manager@rivton.test"_s);
    ASSERT_TRUE(shows(client.window(), u"rail-orders"_s));
    client.service.answer("POST", u"/auth/logout"_s, 500, QJsonObject());
    client.services().session.signOut();
    client.window().close();
    ASSERT_TRUE(waitFor([&] { return client.services().api.writesUnderWay() == 0; }));
    EXPECT_FALSE(client.window().isVisible());
}

} // namespace client_test
