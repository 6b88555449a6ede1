/*
 * Runs the whole installations screen against a demo service and checks what different members are
 * offered and how the screen follows data that changes on the server. The tests reach into the
 * demo service's own records, either to prepare them before the screen is made or to play a
 * colleague afterwards. To have such a change noticed, they tell the window that it has come to
 * the front, which makes the screen read again.
 */
#include "installations/calendar/installations_screen.h"

#include "demo/installations/installations.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>
#include <QApplication>

namespace installations_screen_test {

using namespace Qt::StringLiterals;

TEST(InstallationsScreen, offersPlanningToThoseWhoMayPlan)
{
    const std::pair<QString, bool> members[] = {
        {u"owner@rivton.test"_s, true}, {u"manager@rivton.test"_s, true}, {u"installer@rivton.test"_s, false}};
    for (const auto& [email, mayPlan] : members) {
        const DemoService service;
        PageServices member(service, email);
        const TestWindow window(new InstallationsScreen(member, u"/installations"_s));
        // Waits until the screen is up; otherwise a control could be missing merely because the
        // test looked too early.
        ASSERT_TRUE(shows(window, u"Все монтажи"_s));
        for (const QString& control : {u"Настройки монтажа"_s, u"Новый монтаж"_s})
            EXPECT_EQ(findShown(window, control) != nullptr, mayPlan) << qPrintable(email + u": "_s + control);
    }
}

// They come later than the calendar, and not all who have ever installed something can still be sent.
TEST(InstallationsScreen, offersTheFittersOfTheCompanyAsSoonAsTheyAreKnown)
{
    DemoService service;
    const QString path = u"/api/installations/assignees"_s;
    service.on("GET", path, [](const DemoRequest&) {
        const auto person = [](const QString& name, bool isActive) {
            return QJsonObject{{u"id"_s, name}, {u"full_name"_s, name}, {u"is_active"_s, isActive}};
        };
        return DemoReply{.json = QJsonArray{person(u"Новенький"_s, true), person(u"Отключённый"_s, false)}};
    });
    PageServices member(service);
    // Has to be in place before the screen is made, which could otherwise get its list of fitters
    // at once.
    const auto list = service.hold("GET", path);
    const TestWindow window(new InstallationsScreen(member, u"/installations"_s));
    // Opens a form, lets the list arrive while it stands open and expects the new name to turn up
    // there. The field is opened by a click on chosen, the text it shows at the moment.
    const auto offersHim = [&](const QString& opener, const QString& chosen) {
        click(window, opener);
        ASSERT_TRUE(shows(window, u"Монтажник"_s));
        list->letGo();
        // Each round opens the choice, looks and closes it again with Escape, because one opened
        // before the arrival may hold the old names. The disabled fitter must not turn up in any
        // round.
        ASSERT_TRUE(waitFor([&] {
            click(window, chosen);
            const bool isThere = findShown(window, u"Новенький"_s);
            EXPECT_FALSE(findShown(window, u"Отключённый"_s));
            press(window, Qt::Key_Escape);
            return isThere;
        }));
        press(window, Qt::Key_Escape);
        ASSERT_TRUE(hides(window, u"Монтажник"_s));
    };
    const auto* planned = service.data<DemoInstallations>().find(sampleInstallationId(SampleInstallation::overlap));
    click(window, u"Все монтажи"_s);
    // Narrows the list to one installation, so that the click below can only mean this one.
    type(window, u"Заказ, клиент или адрес"_s, service.data<DemoOrders>().find(planned->orderId)->displayNumber());
    ASSERT_TRUE(shows(window, u"1 монтаж"_s));
    offersHim(u"Назначить или перенести"_s, planned->schedule.installer.name);
    offersHim(u"Новый монтаж"_s, u"Не назначен"_s);
}

// Unlike the card, it does not ask whether a fitter may be at two places.
TEST(InstallationsScreen, keepsARefusedMoveUntilItIsPossible)
{
    DemoService service;
    PageServices member(service);
    TestWindow window(new InstallationsScreen(member, u"/installations"_s));
    auto* planned = service.data<DemoInstallations>().find(sampleInstallationId(SampleInstallation::overlap));
    const DemoOrder* order = service.data<DemoOrders>().find(planned->orderId);
    click(window, u"Все монтажи"_s);
    type(window, u"Заказ, клиент или адрес"_s, order->displayNumber());
    ASSERT_TRUE(shows(window, u"1 монтаж"_s));

    // The refusal serves one request; the second save reaches the demo service itself.
    service.answer("POST", u"/api/installations/%1/reschedule"_s.arg(planned->id),
        DemoReply::failure(409, u"Рустам уже занят"_s, u"installation_schedule_conflict"_s));
    click(window, u"Назначить или перенести"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось перенести монтаж: Рустам уже занят"_s));
    // The form is still open after the refusal, so the fitter can be taken out without starting
    // over.
    click(window, planned->schedule.installer.name);
    click(window, u"Не назначен"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Монтаж "_s + order->displayNumber() + u" перенесён"_s));
    EXPECT_TRUE(planned->schedule.installer.id.isEmpty());
    EXPECT_TRUE(shows(window, u"Монтажник не назначен"_s)); // read anew

    planned->schedule.startTime = u"07:45"_s; // by a colleague, while the window lies behind another program's
    EXPECT_TRUE(waitFor([&] { // nothing is read again while the list is still being read
        // Sent and not posted: the event lives on the stack, and a posted one would be deleted by
        // Qt.
        QEvent toTheFront(QEvent::WindowActivate);
        QApplication::sendEvent(&window, &toTheFront);
        return findShown(window, u"07:45"_s) != nullptr;
    }));
}

// He has looked an address up in another program, with the installation open.
TEST(InstallationsScreen, tellsAFitterWithAnOpenInstallationWhereToGoByNow)
{
    DemoService service;
    PageServices fitter(service, u"fitter@rivton.test"_s);
    DemoInstallation* his =
        service.data<DemoInstallations>().find(sampleInstallationId(SampleInstallation::withoutInstaller));
    his->schedule.installer = {u"member"_s, textOf(fitter.session.state().me, u"id"), u"Константин Жаров"_s};
    TestWindow window(new InstallationsScreen(fitter, u"/installations"_s));
    click(window, u"Все монтажи"_s);
    click(window, u"Заказ "_s + service.data<DemoOrders>().find(his->orderId)->displayNumber());
    // A caption inside the open installation, which stands here for whether it is open.
    const QString panel = u"Монтажное задание PDF"_s;
    ASSERT_TRUE(shows(window, panel));
    const auto comeBack = [&] {
        QEvent toTheFront(QEvent::WindowActivate);
        QApplication::sendEvent(&window, &toTheFront);
    };
    his->facts.insert("address_override"_L1, u"Тольятти, ул. Новая, 5"_s);
    his->facts.insert("contact_phone_override"_L1, u"+7 900 000-00-05"_s);
    comeBack();
    EXPECT_TRUE(shows(window, u"+7 900 000-00-05"_s)); // only the open installation tells it
    // Taken from him, the installation has to close when he comes back, since it is no longer his
    // to see.
    his->schedule.installer = {};
    comeBack();
    EXPECT_TRUE(hides(window, panel));
}

} // namespace installations_screen_test
