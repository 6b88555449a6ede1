#include "price_lists/price_list_panel.h"

#include "catalog_data/profile_elements.h"
#include "demo/catalogs/price_lists.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/system_dialogs.h"

#include <gtest/gtest.h>

#include <QSignalSpy>

namespace price_list_panel_test {

using namespace Qt::StringLiterals;

// A list that lacks the reinforced frame F-70U, and all components but one.
const QByteArray shortList = "Артикул;Цена\nF-70;310\nS-77;335\nK-10;20\nK-10;25\nНет такого;1\n";

class PriceLists : public testing::Test {
protected:
    void open(PriceListKind kind = PriceListKind::profiles, const QString& reason = {})
    {
        panel = new PriceListPanel(member, kind);
        window.emplace(panel);
        const QString system = kind == PriceListKind::profiles ? u"system-70"_s : u"hardware-roto-nx-pvc-v1"_s;
        panel->setTarget({kind, demoMainProduction, system}, reason);
    }
    void pick(const QString& button, const QByteArray& bytes = shortList)
    {
        QFile file(folder.filePath(u"Прайс 70.csv"_s));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(bytes));
        file.close();
        click(*window, button);
        answerFileDialog(file.fileName());
    }
    void check()
    {
        pick(u"Прикрепить прайс"_s);
        click(*window, u"Проверить прайс"_s);
        click(*window, u"Перейти к подтверждению"_s);
    }
    QStringList offeredFrames()
    {
        QStringList articles;
        for (const ProfileCatalogElement& element :
            finished(fetchProfileSystemElements(member.api, u"system-70"_s, false, demoMainProduction)))
            if (element.role == ProfileSystemElementRole::frame && element.isEnabledForProduction)
                articles << element.article;
        return articles;
    }
    QString confirmPath() const // of the list that was checked last
    {
        QString path = service.requests("POST").constLast().path;
        return path.replace(u"/preview"_s, u"/confirm-assortment"_s);
    }
    int confirmations() const
    {
        const QList<DemoRequest> requests = service.requests("POST");
        return int(std::ranges::count_if(
            requests, [](const DemoRequest& request) { return request.path.endsWith("/confirm-assortment"_L1); }));
    }

    QTemporaryDir folder;
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    std::optional<TestWindow> window;
    PriceListPanel* panel = nullptr;
};

TEST_F(PriceLists, restrictTheProfilesUntilTheyAreWithdrawn)
{
    ASSERT_TRUE(offeredFrames().contains(u"F-70U"_s));
    open();
    QSignalSpy busy(panel, &PriceListPanel::busyChanged), attached(panel, &PriceListPanel::attachmentChanged),
        changed(panel, &PriceListPanel::changed);
    pick(u"Прикрепить прайс"_s);
    ASSERT_TRUE(shows(*window, u"Прайс загружен и ожидает проверки"_s));
    click(*window, u"Проверить прайс"_s);
    ASSERT_TRUE(shows(*window, u"Найдено: 3"_s));
    EXPECT_TRUE(shows(*window, u"• K-10: уже есть в строке 4\n• Нет такого: нет в каталоге этой системы"_s));
    EXPECT_TRUE(offeredFrames().contains(u"F-70U"_s)); // nothing is written yet

    click(*window, u"Перейти к подтверждению"_s);
    click(*window, u"Подтвердить и отключить"_s);
    ASSERT_TRUE(shows(*window, u"Рабочий ассортимент подтверждён"_s));
    EXPECT_TRUE(shows(*window, u"Прайс прикреплён; отключено комплектующих: 6"_s));
    EXPECT_EQ(offeredFrames(), QStringList(u"F-70"_s));
    EXPECT_EQ(confirmations(), 1);
    EXPECT_EQ(changed.size(), 1);
    EXPECT_TRUE(attached.constLast()[0].toBool());
    EXPECT_FALSE(busy.constLast()[0].toBool());

    click(*window, u"Отключить ограничение"_s);
    ASSERT_TRUE(shows(*window, u"Отключить ограничение прайсом?"_s));
    press(*window, Qt::Key_Return);
    ASSERT_TRUE(shows(*window, u"Рабочий прайс ещё не прикреплён."_s));
    EXPECT_TRUE(offeredFrames().contains(u"F-70U"_s));
}

TEST_F(PriceLists, areConfirmedOnceWhenTheAnswerGetsLost)
{
    open();
    check();
    ASSERT_TRUE(shows(*window, u"Только подтвердить"_s));
    service.breakOff("POST", confirmPath());
    click(*window, u"Только подтвердить"_s);
    ASSERT_TRUE(shows(*window, u"Рабочий ассортимент подтверждён"_s));
    EXPECT_EQ(confirmations(), 1);
}

TEST_F(PriceLists, areNotWrittenOverBeforeTheMemberHasSeenThem)
{
    const PriceListTarget target{PriceListKind::profiles, demoMainProduction, u"system-70"_s};
    SignedInClient client(service, u"owner@rivton.test"_s);
    AnsweredDialogs notices;
    WorkingAssortment colleague(client, notices);
    const auto confirm = [&](const QString& file) {
        finished(colleague.upload({.bytes = shortList, .name = file}));
        finished(colleague.check());
        finished(colleague.confirm(false));
    };
    open();
    check();
    click(*window, u"Отмена"_s);
    colleague.setTarget(target, {});
    confirm(u"Его прайс.csv"_s);
    click(*window, u"Перейти к подтверждению"_s);
    ASSERT_TRUE(shows(*window,
        u"В другом окне или другим сотрудником уже подтверждён прайс «Его прайс.csv». Чтобы оставить своё решение, нажмите ещё раз."_s));
    EXPECT_TRUE(findShown(*window, u"Рабочий ассортимент подтверждён"_s));
    EXPECT_FALSE(findShown(*window, u"Только подтвердить"_s));
    click(*window, u"Перейти к подтверждению"_s);
    click(*window, u"Только подтвердить"_s);
    ASSERT_TRUE(waitFor([&] { return confirmations() == 2 && !panel->isBusy(); }));
    EXPECT_TRUE(findShown(*window, u"Прайс 70.csv"_s));

    finished(colleague.withdraw());
    click(*window, u"Отключить ограничение"_s);
    EXPECT_TRUE(shows(*window, u"В другом окне или другим сотрудником уже отключено ограничение прайсом."_s));
    EXPECT_FALSE(findShown(*window, u"Отключить ограничение прайсом?"_s));
}

TEST_F(PriceLists, stayOnTheirWayWhenTheServerRefuses)
{
    open();
    pick(u"Прикрепить прайс"_s, "PK\x03\x04");
    ASSERT_TRUE(shows(*window, u"Этот файл не читается. Сохраните прайс как CSV с точкой с запятой."_s));
    check();
    ASSERT_TRUE(shows(*window, u"Только подтвердить"_s));
    service.data<DemoPeople>().withEmail(u"owner@rivton.test"_s)->membership = {};
    click(*window, u"Только подтвердить"_s);
    ASSERT_TRUE(shows(*window, u"Производство настраивает руководитель компании"_s));
    EXPECT_TRUE(findShown(*window, u"Перейти к подтверждению"_s)->isEnabled());
    EXPECT_TRUE(findShown(*window, u"Найдено: 3"_s));
}

TEST_F(PriceLists, areConfirmedAlsoWhenTheirDialogHasClosed)
{
    open();
    offeredFrames();
    check();
    ASSERT_TRUE(shows(*window, u"Только подтвердить"_s));
    const auto held = service.hold("POST", confirmPath());
    click(*window, u"Только подтвердить"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_TRUE(panel->isBusy());
    window.reset();
    held->letGo();
    EXPECT_TRUE(waitFor([&] { return offeredFrames() == QStringList(u"F-70"_s); })); // not what was known before
}

TEST_F(PriceLists, tellWhatIsConfirmedOnlyWhenTheyKnow)
{
    service.answer("GET", u"/api/finance/hardware-price-list-attachment"_s, 500, QJsonObject());
    open(PriceListKind::hardware);
    ASSERT_TRUE(shows(*window, u"Повторить"_s));
    EXPECT_FALSE(findShown(*window, u"Прайс ещё не загружен."_s));
    click(*window, u"Повторить"_s);
    EXPECT_TRUE(shows(*window, u"Прайс ещё не загружен."_s));
}

TEST_F(PriceLists, areNotAskedForWhereTheyCannotBeUsed)
{
    open(PriceListKind::hardware, u" Каталог не сверяется с прайсом. "_s);
    EXPECT_TRUE(shows(*window, u"Каталог не сверяется с прайсом."_s));
    EXPECT_FALSE(findShown(*window, u"Выбрать прайс"_s));
    EXPECT_TRUE(service.requests("GET", u"/api/finance/hardware-price-list-attachment"_s).isEmpty());
    panel->setTarget({PriceListKind::hardware, demoMainProduction, u"hardware-roto-nx-pvc-v1"_s}, u" "_s);
    EXPECT_TRUE(shows(*window, u"Выбрать прайс"_s));
}

} // namespace price_list_panel_test
