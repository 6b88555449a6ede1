#include "installations/card/installation_card.h"

#include "demo/installations/installations.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace installation_card_test {

using namespace Qt::StringLiterals;

class InstallationCardScreen : public testing::Test {
protected:
    Task<bool> open(SampleInstallation installation)
    {
        id = sampleInstallationId(installation);
        return showInstallationCard(*page, api, {.id = id}, {});
    }

    DemoService service;
    SignedInClient api{service};
    QWidget* page = new QWidget;
    TestWindow window{page};
    QString id;
};

TEST_F(InstallationCardScreen, asksOnEveryWayOutOfUnsavedChanges)
{
    const Task<bool> closed = open(SampleInstallation::overlap);
    ASSERT_TRUE(shows(window, u"Сохранено"_s));
    type(window, u"Примечания"_s, u"Собака"_s);
    ASSERT_TRUE(shows(window, u"Есть несохранённые изменения"_s));
    const std::function<void()> ways[] = {[&] { press(window, Qt::Key_Escape); }, [&] { click(window, u"Закрыть"_s); }};
    for (const auto& leave : ways) {
        leave();
        ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
        click(window, u"Вернуться"_s);
        ASSERT_TRUE(hides(window, u"Закрыть без сохранения?"_s));
    }
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(shows(window, u"Закрыть без сохранения?"_s));
    click(window, u"Закрыть"_s);
    EXPECT_FALSE(finished(closed));
}

TEST_F(InstallationCardScreen, canBeAskedForAgain)
{
    service.answer("GET", u"/api/installations/"_s + sampleInstallationId(SampleInstallation::overlap),
        DemoReply::failure(500, u"База данных не отвечает"_s));
    open(SampleInstallation::overlap);
    ASSERT_TRUE(shows(window, u"База данных не отвечает"_s));
    EXPECT_FALSE(findShown(window, u"Сохранить"_s));
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"Сохранить"_s));
}

TEST_F(InstallationCardScreen, ofACancelledInstallationCanOnlyBeRead)
{
    const Task<bool> closed = open(SampleInstallation::cancelled);
    ASSERT_TRUE(shows(window, u"Сохранить"_s));
    EXPECT_FALSE(findShown(window, u"Сохранить"_s)->isEnabled());
    EXPECT_FALSE(findShown(window, u"Очистить"_s));
    EXPECT_TRUE(shows(window, u"Причина: Клиент уехал до весны"_s));
    press(window, Qt::Key_Escape);
    EXPECT_FALSE(finished(closed));
}

} // namespace installation_card_test
