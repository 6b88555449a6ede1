#include "positions/module_operations.h"

#include "construction/edits/frame_edits.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "demo/orders/orders.h"
#include "positions/position_editor_page.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>
#include <QApplication>
#include <QContextMenuEvent>

namespace module_operations_test {

using namespace Qt::StringLiterals;

namespace {

const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
const QString optionsPath = u"/api/orders/%1/assembly-groups/connector-options"_s.arg(orderId);

class ModuleOperationsTest : public testing::Test {
protected:
    ModuleOperationsTest()
    {
        EXPECT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));
    }
    QString firstItem() { return textOf(service.data<DemoOrders>().find(orderId)->items.first(), u"id"); }
    const PositionDraft& draft() { return page->state().position().store().draft(); }
    void join()
    {
        page->modules()->addModule(AdditionalProfileSide::right);
        click(window, u"Добавить изделие"_s);
        ASSERT_TRUE(waitFor([&] { return draft().modules.size() == 2; }));
    }

    DemoService service;
    PageServices member{service};
    PositionEditorPage* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = firstItem()});
    TestWindow window{page};
};

} // namespace

TEST_F(ModuleOperationsTest, aModuleIsJoinedChangedAndRemoved)
{
    join();
    EXPECT_TRUE(draft().isAssembly);
    EXPECT_EQ(draft().module(1)->positionNumber, 1); // as the order numbers it
    const double before = draft().module(2)->x;

    page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
    click(window, u"Заменить соединитель"_s);
    click(window, u"Соединитель 20 мм"_s);
    click(window, u"Соединитель 70 мм"_s);
    click(window, u"Применить"_s);
    EXPECT_TRUE(waitFor([&] { return draft().module(2)->x == before + 50; }));
    EXPECT_EQ(service.requests("GET", optionsPath).size(), 2); // one for each finish, then remembered

    page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
    click(window, u"Настроить длину"_s);
    click(window, u"До монтажного края"_s);
    click(window, u"До края рамы"_s);
    click(window, u"Применить"_s);
    EXPECT_TRUE(waitFor([&] { return draft().connections.first().startPolicy == AssemblyPortPolicy::frameEdge; }));

    page->modules()->showModuleMenu(*page, 2, {400, 300});
    click(window, u"Удалить"_s);
    EXPECT_TRUE(shows(window, u"Будет удалена Позиция 2 и её соединитель"_s));
    click(window, u"Удалить"_s);
    EXPECT_TRUE(waitFor([&] { return !draft().isAssembly; }));
}

TEST_F(ModuleOperationsTest, aConnectorWithoutAProfileIsOfferedTheUsualOne)
{
    join();
    page->state().position().store().editDraft(u"Смена системы"_s, [](PositionDraft changed) {
        changed.connections.first().forgetProfile();
        return changed;
    });
    page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
    click(window, u"Заменить соединитель"_s);
    EXPECT_TRUE(shows(window, u"Соединитель 20 мм"_s));
    click(window, u"Применить"_s);
    EXPECT_TRUE(waitFor([&] { return !draft().connections.first().profileSystemElementId.isEmpty(); }));
}

// Only the editor remembers which one it was.
TEST_F(ModuleOperationsTest, aConnectorThatADraftWasSavedWithoutIsChosenByTheMember)
{
    join();
    page->state().position().store().editDraft(u"Смена системы"_s, [](PositionDraft changed) {
        changed.connections.first() = AssemblyConnection::fromJson(
            {{u"from_module_index"_s, 1}, {u"to_module_index"_s, 2}, {u"side"_s, u"right"_s}});
        return changed;
    });
    page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
    click(window, u"Заменить соединитель"_s);
    EXPECT_TRUE(shows(window, u"Соединитель не выбран. Выберите профиль."_s)) << "a corner never becomes straight so";
}

TEST_F(ModuleOperationsTest, aCornerThatIsNotOfferedForOtherFramesBecomesNoStraightOneUnasked)
{
    join();
    page->state().position().store().editDraft(u"Смена системы"_s, [](PositionDraft changed) {
        changed.connections.first().connectorName = u"C-60 · Угловой соединитель 60°"_s;
        changed.connections.first().forgetProfile();
        return changed;
    });
    page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
    click(window, u"Заменить соединитель"_s);
    EXPECT_TRUE(shows(
        window, u"Соединитель «C-60 · Угловой соединитель 60°» больше не предлагается. Выберите другой профиль."_s));
}

TEST_F(ModuleOperationsTest, tryingAColourReplacesNoConnector)
{
    join();
    const auto replace = [this] {
        page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
        click(window, u"Заменить соединитель"_s);
    };
    replace();
    click(window, u"Соединитель 20 мм"_s);
    click(window, u"Угловой соединитель 135°"_s);
    click(window, u"Применить"_s);
    ASSERT_TRUE(waitFor([&] { return draft().connections.first().connectorName.contains(u"135"_s); }));
    const AssemblyConnection corner = draft().connections.first();
    replace();
    click(window, u"В цвет рамы"_s);
    click(window, u"Белый"_s);
    click(window, u"В цвет рамы"_s);
    click(window, u"Применить"_s);
    EXPECT_TRUE(waitFor([&] { return draft().connections.first().finishMode == u"matching_frame"_s; }));
    EXPECT_EQ(draft().connections.first().profileSystemElementId, corner.profileSystemElementId);

    page->state().position().store().editDraft(u"Соединитель"_s, [](PositionDraft changed) {
        changed.connections.first().profileSystemElementId = u"no longer offered"_s;
        return changed;
    });
    replace();
    EXPECT_TRUE(shows(
        window, u"Соединитель «%1» больше не предлагается. Выберите другой профиль."_s.arg(corner.connectorName)));
}

TEST_F(ModuleOperationsTest, connectorsFollowTheColourOfTheFrames)
{
    join();
    ConstructorStore& store = page->state().position().store();
    const auto replace = [this] {
        page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
        click(window, u"Заменить соединитель"_s);
    };
    replace();
    click(window, u"Соединитель 20 мм"_s);
    click(window, u"Угловой соединитель 135°"_s);
    click(window, u"Применить"_s);
    ASSERT_TRUE(waitFor([&] { return draft().connections.first().connectorName.contains(u"135"_s); }));
    for (const int module : {2, 1}) {
        EXPECT_FALSE(draft().connections.first().profileSystemElementId.isEmpty()) << "one frame is still white";
        store.activate(module);
        store.edit(u"Цвет"_s, [&](const Construction& frame) {
            return setLaminationColor(frame, {LaminationColor::anthracite, LaminationType::both},
                page->state().facts().production.finishes.shown());
        });
    }
    EXPECT_TRUE(draft().connections.first().profileSystemElementId.isEmpty());
    replace();
    click(window, u"Применить"_s);
    ASSERT_TRUE(waitFor([&] { return draft().connections.first().finishMode == u"matching_frame"_s; }));
    EXPECT_TRUE(draft().connections.first().connectorName.contains(u"135"_s)) << "a corner stays one";
}

TEST_F(ModuleOperationsTest, anOlderAssemblyIsOfferedTheConnectorThatItHas)
{
    join();
    page->state().position().store().editDraft(u"Соединитель"_s, [](PositionDraft changed) {
        QJsonObject stored = changed.connections.first().toJson();
        stored.insert("connector_name"_L1, u"Угловой соединитель 135°"_s);
        changed.connections = AssemblyGroup::fromJson({{u"connections"_s, QJsonArray{stored}}}).connections;
        return changed;
    });
    ASSERT_TRUE(draft().connections.first().profileSystemElementId.isEmpty());
    page->modules()->showConnectorMenu(*page, {1, 2}, {400, 300});
    click(window, u"Заменить соединитель"_s);
    click(window, u"Применить"_s);
    ASSERT_TRUE(waitFor([&] { return !draft().connections.first().profileSystemElementId.isEmpty(); }));
    EXPECT_TRUE(draft().connections.first().connectorName.contains(u"135"_s)) << "a corner stays one";
}

// Two modules may look alike: which one is it that goes?
TEST_F(ModuleOperationsTest, theModuleOfAMenuStaysMarkedWhileItsQuestionIsOpen)
{
    join();
    ConstructorCanvas* canvas = page->editor()->canvas();
    ASSERT_TRUE(waitFor([&] { return canvas->view().assembly && canvas->view().assembly->moduleBoxes.size() == 2; }));
    const QPoint caption = canvas->view().assembly->moduleBoxes[1].labelRect.center().toPoint();
    QContextMenuEvent event(QContextMenuEvent::Mouse, caption, canvas->mapToGlobal(caption));
    QApplication::sendEvent(canvas, &event);
    click(window, u"Удалить"_s);
    ASSERT_TRUE(shows(window, u"Удалить изделие?"_s));
    ASSERT_TRUE(canvas->state().asked());
    EXPECT_EQ(canvas->state().asked()->index, 2);
    click(window, u"Отмена"_s);
    EXPECT_TRUE(waitFor([&] { return !canvas->state().asked(); }));
}

TEST_F(ModuleOperationsTest, pressedTwiceWhileTheServerIsSlowAsksOnce)
{
    const auto answer = service.hold("GET", optionsPath);
    page->modules()->addModule(AdditionalProfileSide::right);
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
    page->modules()->addModule(AdditionalProfileSide::right);
    answer->letGo();
    click(window, u"Добавить изделие"_s);
    ASSERT_TRUE(waitFor([&] { return draft().modules.size() == 2; }));
    EXPECT_TRUE(hides(window, u"Соединитель и новое изделие"_s));
}

TEST_F(ModuleOperationsTest, whatStandsAgainstANewModuleIsTold)
{
    service.answer("GET", optionsPath, 500, {});
    page->modules()->addModule(AdditionalProfileSide::right);
    EXPECT_TRUE(shows(window, u"Не удалось загрузить соединители: ошибка сервера (500)"_s));
    join();
    EXPECT_EQ(draft().connections.first().finishMode, u"white"_s);
    page->modules()->addModule(AdditionalProfileSide::left);
    EXPECT_TRUE(shows(window, u"Эта сторона уже занята межрамным соединителем."_s));
    EXPECT_EQ(draft().modules.size(), 2);
}

} // namespace module_operations_test
