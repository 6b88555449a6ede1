#include "installations/calendar/installations_screen.h"

#include "demo/installations/installations.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>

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
        ASSERT_TRUE(shows(window, u"Все монтажи"_s));
        for (const QString& control : {u"Настройки монтажа"_s, u"Новый монтаж"_s})
            EXPECT_EQ(findShown(window, control) != nullptr, mayPlan) << qPrintable(email + u": "_s + control);
    }
}

// Unlike the card, it does not ask whether a fitter may be at two places.
TEST(InstallationsScreen, keepsARefusedMoveUntilItIsPossible)
{
    DemoService service;
    PageServices member(service);
    const TestWindow window(new InstallationsScreen(member, u"/installations"_s));
    auto* planned = service.data<DemoInstallations>().find(sampleInstallationId(SampleInstallation::overlap));
    const DemoOrder* order = service.data<DemoOrders>().find(planned->orderId);
    click(window, u"Все монтажи"_s);
    type(window, u"Заказ, клиент или адрес"_s, order->displayNumber());
    ASSERT_TRUE(shows(window, u"1 монтаж"_s));

    service.answer("POST", u"/api/installations/%1/reschedule"_s.arg(planned->id),
        DemoReply::failure(409, u"Рустам уже занят"_s, u"installation_schedule_conflict"_s));
    click(window, u"Назначить или перенести"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось перенести монтаж: Рустам уже занят"_s));
    click(window, planned->schedule.installer.name);
    click(window, u"Не назначен"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Монтаж "_s + order->displayNumber() + u" перенесён"_s));
    EXPECT_TRUE(planned->schedule.installer.id.isEmpty());
    EXPECT_TRUE(shows(window, u"Монтажник не назначен"_s)); // read anew
}

} // namespace installations_screen_test
