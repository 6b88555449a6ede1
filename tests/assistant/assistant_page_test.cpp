#include "assistant/assistant_page.h"

#include "assistant/draft_view/workspace_idle_card.h"
#include "construction/position_record.h"
#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/constructor_canvas.h"
#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>
#include <QTest>

#include <QApplication>
#include <QMouseEvent>
#include <QPaintEvent>
#include <QPlainTextEdit>
#include <QScopedValueRollback>
#include <QScrollBar>

namespace assistant_page_test {

using namespace Qt::StringLiterals;

static void drag(QWidget& widget, QPointF from, QPointF by)
{
    QTest::mousePress(&widget, Qt::LeftButton, {}, from.toPoint());
    for (const double part : {0.5, 1.0}) {
        const QPointF place = from + by * part;
        QMouseEvent move(
            QEvent::MouseMove, place, widget.mapToGlobal(place), Qt::NoButton, Qt::LeftButton, Qt::NoModifier);
        QApplication::sendEvent(&widget, &move);
    }
    QTest::mouseRelease(&widget, Qt::LeftButton, {}, (from + by).toPoint());
}

struct AssistantPageTest : testing::Test {
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};

    void say(const QWidget& window, const QString& text)
    {
        type(window, u"ai-chat-input"_s, text);
        press(window, Qt::Key_Return);
    }
};

TEST_F(AssistantPageTest, aMemberDescribesAWindowAndSeesItDrawn)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    EXPECT_TRUE(shows(window, u"ai-chat-welcome"_s));
    EXPECT_TRUE(shows(window, u"ai-workspace-idle"_s));
    say(window, u"окно 1300 на 1400, две створки"_s);
    click(window, u"Основное производство · main"_s);
    EXPECT_TRUE(shows(window, u"constructor-quick-estimate-layout"_s));
    EXPECT_TRUE(shows(window, u"· Не сохранено"_s));
    EXPECT_TRUE(shows(window, u"ai-product-tab-select-1"_s));
    click(window, u"ai-product-tab-close-1"_s);
    EXPECT_TRUE(shows(window, u"ai-workspace-idle"_s));
    EXPECT_TRUE(shows(window, u"Черновик отменён. Ничего не рассчитано и не сохранено."_s));
}

// Counts how often a widget is painted, and how much of it.
struct PaintWatch : QObject {
    int times = 0;
    QRegion painted;

    explicit PaintWatch(QWidget& widget) { widget.installEventFilter(this); }
    bool eventFilter(QObject* /*watched*/, QEvent* event) override
    {
        if (event->type() == QEvent::Paint) {
            ++times;
            painted |= static_cast<QPaintEvent*>(event)->region();
        }
        return false;
    }
    bool isPaintedAgain(std::chrono::milliseconds limit = std::chrono::seconds(20)) // several times from now on
    {
        times = 0;
        painted = {};
        return waitFor([this] { return times > 3; }, limit);
    }
    bool isResting() { return !isPaintedAgain(std::chrono::milliseconds(500)); }
};

TEST_F(AssistantPageTest, theInvitationMovesForAWhileAndOnlyWhereItIsSeen)
{
    const QScopedValueRollback motion(isMotionReduced, std::function<bool()>([] { return false; }));
    const QScopedValueRollback<std::chrono::milliseconds> time(invitationMotion, std::chrono::hours(1));
    TestWindow window(new WorkspaceIdleCard, {900, 700});
    QTest::qWait(100); // it has appeared
    PaintWatch watch(*window.findChild<WorkspaceIdleCard*>());
    EXPECT_TRUE(watch.isPaintedAgain());
    EXPECT_LT(watch.painted.boundingRect().width(), 500);

    QWidget other(nullptr, Qt::Dialog);
    other.show();
    other.activateWindow();
    ASSERT_TRUE(waitFor([&] { return !window.isActiveWindow(); }));
    EXPECT_TRUE(watch.isResting());
    window.activateWindow();
    EXPECT_TRUE(watch.isPaintedAgain());
    invitationMotion = {};
    QTest::qWait(100);
    EXPECT_TRUE(watch.isResting());
}

TEST_F(AssistantPageTest, wordsAfterAButtonGoIntoTheMessage)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    say(window, u"окно 1300 на 1400, две створки"_s);
    click(window, u"Основное производство · main"_s);
    ASSERT_TRUE(waitFor([&] {
        const QWidget* button = findShown(window, u"ai-product-calculate"_s);
        return button && button->isEnabled();
    }));
    findShown(window, u"ai-product-calculate"_s)->setFocus();
    for (const auto key : {Qt::Key_A, Qt::Key_Space, Qt::Key_1})
        QTest::keyClick(window.focusWidget(), key);
    EXPECT_EQ(qobject_cast<QPlainTextEdit*>(window.focusWidget())->toPlainText(), u"a 1"_s);
}

TEST_F(AssistantPageTest, whatWasTypedOrDrawnIsUnsavedWork)
{
    auto* page = new AssistantPage(member);
    const TestWindow window(page, {1440, 900});
    EXPECT_TRUE(shows(window, u"ai-chat-welcome"_s));
    EXPECT_FALSE(page->hasUnsavedWork());
    type(window, u"ai-chat-input"_s, u"новое окно 1300 на 1400"_s);
    EXPECT_TRUE(page->hasUnsavedWork());
    press(window, Qt::Key_Return);
    click(window, u"Основное производство · main"_s);
    EXPECT_TRUE(shows(window, u"constructor-quick-estimate-layout"_s));
    EXPECT_TRUE(page->hasUnsavedWork());
    click(window, u"ai-product-cancel"_s);
    EXPECT_TRUE(shows(window, u"ai-workspace-idle"_s));
    EXPECT_FALSE(page->hasUnsavedWork());
}

TEST_F(AssistantPageTest, aDoubleClickOpensAndClosesOneDraft)
{
    service.data<DemoCatalogs>().productions.removeIf(
        [](const QJsonObject& one) { return textOf(one, u"id") != demoMainProduction; }); // nobody is asked
    const TestWindow window(new AssistantPage(member), {1440, 900});
    const auto clickTwice = [&](const QString& key) {
        ASSERT_TRUE(shows(window, key));
        const QWidget* button = findShown(window, key);
        QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {}, button->mapTo(&window, button->rect().center()));
    };
    click(window, u"ai-start-product-draft"_s);
    ASSERT_TRUE(shows(window, u"ai-product-tab-select-1"_s));
    clickTwice(u"ai-product-tab-add"_s);
    ASSERT_TRUE(shows(window, u"ai-product-tab-select-2"_s));
    click(window, u"ai-product-tab-add"_s);
    ASSERT_TRUE(shows(window, u"ai-product-tab-select-3"_s)); // the third, not the fourth
    clickTwice(u"ai-exit-product-draft"_s);
    EXPECT_TRUE(hides(window, u"ai-product-tab-select-3"_s));
    EXPECT_TRUE(findShown(window, u"ai-product-tab-select-2"_s));
}

TEST_F(AssistantPageTest, theDetailsOfADraftLeadToItsHardware)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    EXPECT_TRUE(shows(window, u"ai-chat-welcome"_s));
    say(window, u"окно 1300 на 1400, две створки"_s);
    click(window, u"Основное производство · main"_s);
    click(window, u"ai-workspace-core-link"_s);
    EXPECT_TRUE(shows(window, u"ai-workspace-core-dialog"_s));
    ASSERT_TRUE(waitFor([&] {
        const QWidget* hardware = findShown(window, u"ai-workspace-show-hardware"_s);
        return hardware && hardware->isEnabled();
    }));
    click(window, u"ai-workspace-show-hardware"_s);
    EXPECT_TRUE(shows(window, u"Состав фурнитуры"_s));
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(shows(window, u"Действия с заказом"_s)) << "The details are still there";
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return !findShown(window, u"ai-workspace-core-dialog"_s); }));
}

TEST_F(AssistantPageTest, aRefusedConstructionIsToldAboveItsDrawing)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    EXPECT_TRUE(shows(window, u"ai-chat-welcome"_s));
    for (int check = 0; check < 5; ++check) // what the constructor learns a little later is checked again
        service.answer("POST", u"/api/ai/product-drafts/workspace/replace"_s, 409, {});
    say(window, u"окно 1300 на 1400, две створки"_s);
    click(window, u"Основное производство · main"_s);
    EXPECT_TRUE(shows(window,
        u"Core не подтвердил изменения. Последний подтверждённый черновик сохранён, зависимое "
        u"действие заблокировано."_s));
}

TEST_F(AssistantPageTest, catalogsThatDidNotComeAreAskedForAgain)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    EXPECT_TRUE(shows(window, u"ai-chat-welcome"_s));
    service.answer("GET", u"/api/constructor/glass-types"_s, 500, {});
    say(window, u"окно 1300 на 1400, две створки"_s);
    click(window, u"Основное производство · main"_s);
    click(window, u"ai-constructor-catalog-retry"_s);
    EXPECT_TRUE(shows(window, u"constructor-quick-estimate-layout"_s));
}

TEST_F(AssistantPageTest, aDescribedWindowGoesIntoAnOrderThatExists)
{
    auto& productions = service.data<DemoCatalogs>().productions;
    productions.removeIf([](const QJsonObject& one) { return textOf(one, u"id") != demoMainProduction; });
    const TestWindow window(new AssistantPage(member), {1440, 900});
    say(window, u"новое окно 1300 на 1400, глухое, белое, профиль VEKA Softline 70, стеклопакет 4М1-16-4М1"_s);
    ASSERT_TRUE(shows(window, u"ai-workspace-add-to-order"_s));
    ASSERT_TRUE(waitFor([&] { // a press while Core checks once more is refused in words
        const bool isOpen = findShown(window, u"Добавить в существующий заказ"_s);
        if (!isOpen && findShown(window, u"ai-workspace-add-to-order"_s)->isEnabled())
            click(window, u"ai-workspace-add-to-order"_s);
        return isOpen;
    }));
    type(window, u"ai-workspace-order-search"_s, u"14280"_s);
    press(window, Qt::Key_Return);
    click(window, u"ФП-14280"_s);
    EXPECT_TRUE(shows(window, u"1300 × 1400 мм"_s));
    click(window, u"Добавить позицию"_s);
    EXPECT_TRUE(shows(window, u"Действие выполнено через Core."_s));
    click(window, u"Открыть заказ"_s);
    EXPECT_TRUE(member.navigation.location().contains("/orders/"_L1));
}

TEST_F(AssistantPageTest, aSizeThatIsStillInItsFieldGoesIntoTheOrder)
{
    auto& productions = service.data<DemoCatalogs>().productions;
    productions.removeIf([](const QJsonObject& one) { return textOf(one, u"id") != demoMainProduction; });
    const TestWindow window(new AssistantPage(member), {1440, 900});
    say(window, u"новое окно 1300 на 1400, глухое, белое, профиль VEKA Softline 70, стеклопакет 4М1-16-4М1"_s);
    const auto mayOrder = [&] {
        const QWidget* button = findShown(window, u"ai-product-create-order"_s);
        return button && button->isEnabled();
    };
    ASSERT_TRUE(waitFor(mayOrder));
    auto* canvas = window.findChild<ConstructorCanvas*>();
    const auto typeSizeAndOrder = [&](const QString& size) {
        for (const CanvasHit& stop : keyboardStops(canvas->view()))
            if (stop.kind == CanvasHitKind::dimension) {
                clickAt(window, canvas->mapTo(&window, stop.rect.center().toPoint()));
                break;
            }
        typeKeys(window, size);
        const QWidget* button = findShown(window, u"ai-product-create-order"_s);
        const QPoint place = button->mapTo(&window, button->rect().center());
        QTest::mousePress(window.windowHandle(), Qt::LeftButton, {}, place);
        QTest::qWait(100); // nobody lets go at once
        QTest::mouseRelease(window.windowHandle(), Qt::LeftButton, {}, place);
    };
    typeSizeAndOrder(u"99999"_s);
    EXPECT_FALSE(waitFor([&] { return findShown(window, u"ai-order-customer-name"_s); }, std::chrono::seconds(1)))
        << "it was refused";
    press(window, Qt::Key_Escape);
    typeSizeAndOrder(u"1450"_s);
    ASSERT_TRUE(shows(window, u"ai-order-customer-name"_s));
    type(window, u"ai-order-customer-name"_s, u"Анна"_s);
    type(window, u"ai-order-customer-phone"_s, u"+7 900 000-00-00"_s);
    click(window, u"ai-order-prepare"_s);
    EXPECT_TRUE(shows(window, u"1450 × 1400 мм"_s) || shows(window, u"1300 × 1450 мм"_s));
}

// From a few words to an order that can be opened, at the price that was told.
TEST_F(AssistantPageTest, aWindowIsDescribedAskedAboutMovedByHandAndOrdered)
{
    const TestWindow window(new AssistantPage(member), {1440, 900});
    say(window, u"окно, две створки, глухие, стеклопакет 4М1-16-4М1"_s);
    click(window, u"Основное производство · main"_s);
    ASSERT_TRUE(shows(window, u"ai-product-draft-awaiting-preview"_s));
    say(window, u"1300 на 1400"_s);
    ASSERT_TRUE(shows(window, u"constructor-quick-estimate-layout"_s));

    auto* canvas = window.findChild<ConstructorCanvas*>();
    for (const CanvasHit& stop : keyboardStops(canvas->view()))
        if (stop.kind == CanvasHitKind::division)
            drag(*canvas, stop.rect.center(), {80, 0});

    ASSERT_TRUE(waitFor([&] { return findShown(window, u"ai-product-create-order"_s)->isEnabled(); }));
    click(window, u"ai-product-create-order"_s);
    type(window, u"ai-order-customer-name"_s, u"Анна"_s);
    type(window, u"ai-order-customer-phone"_s, u"+7 900 000-00-00"_s);
    click(window, u"ai-order-prepare"_s);
    ASSERT_TRUE(shows(window, u"ai-order-confirmation-card"_s));
    click(window, u"ai-order-confirm"_s);
    ASSERT_TRUE(shows(window, u"Действие выполнено через Core."_s));

    DemoOrder& order = service.data<DemoOrders>().orders.first();
    ASSERT_EQ(order.items.size(), 1);
    EXPECT_GT(constructionFromPositionRecord(order.items.first()).rootSection.splitRatios.value(0), 0.55);
    click(window, u"Открыть заказ"_s);
    EXPECT_TRUE(member.navigation.location().endsWith(u"/orders/"_s + order.id));
}

TEST_F(AssistantPageTest, inANarrowWindowTheDraftStandsAboveTheChat)
{
    const TestWindow window(new AssistantPage(member), {700, 900});
    EXPECT_TRUE(shows(window, u"ai-chat-welcome"_s));
    EXPECT_FALSE(findShown(window, u"ai-workspace-idle"_s));
    click(window, u"ai-chat-suggested-create_product"_s);
    click(window, u"Основное производство · main"_s);
    EXPECT_TRUE(shows(window, u"ai-product-draft-empty-chat"_s));
    EXPECT_TRUE(findShown(window, u"ai-chat-input"_s)->hasFocus()); // it waits for words
    say(window, u"окно 1300 на 1400, глухое"_s);
    EXPECT_TRUE(shows(window, u"constructor-quick-estimate-layout"_s));
    EXPECT_TRUE(findShown(window, u"ai-chat-messages"_s));
}

TEST_F(AssistantPageTest, aLowWindowHasTheWorkspaceBesideTheChat)
{
    const TestWindow low(new AssistantPage(member), {912, 700});
    EXPECT_TRUE(shows(low, u"ai-workspace-idle"_s));
    const TestWindow high(new AssistantPage(member), {912, 1000});
    EXPECT_TRUE(shows(high, u"ai-chat-welcome"_s));
    EXPECT_FALSE(findShown(high, u"ai-workspace-idle"_s));
}

TEST_F(AssistantPageTest, aLongMessageStaysInPlaceBesideItsScrollBarAndTheFieldShrinksAfterIt)
{
    const TestWindow window(new AssistantPage(member), {912, 700});
    const auto* field = static_cast<const QPlainTextEdit*>(findShown(window, u"ai-chat-input"_s));
    const int height = field->height();
    type(window, u"ai-chat-input"_s,
        u"one line that is broken into two, and three, and then there is a scroll bar beside them, and more words follow it"_s);
    EXPECT_TRUE(field->verticalScrollBar()->isVisible());
    EXPECT_EQ(field->horizontalScrollBar()->value(), 0);
    type(window, u"ai-chat-input"_s, {});
    EXPECT_EQ(field->height(), height);
}

TEST_F(AssistantPageTest, anOfferIsReadBesideTheChatAnOlderOneOpenedAndSaved)
{
    const TestWindow window(new AssistantPage(member), {1024, 700});
    say(window, u"КП заказа 14278"_s);
    ASSERT_TRUE(shows(window, u"ai-commercial-artifact-viewer"_s));
    click(window, u"ai-commercial-version-picker"_s);
    click(window, u"ai-commercial-version-1"_s);
    ASSERT_TRUE(shows(window, u"КП 2"_s));
    ASSERT_TRUE(waitFor([&] {
        const QWidget* save = findShown(window, u"ai-commercial-download"_s);
        return save && save->isEnabled();
    }));
    click(window, u"ai-commercial-download"_s);
    EXPECT_TRUE(shows(window, u"Файл сохранён"_s));
}

TEST_F(AssistantPageTest, withoutTheRightTheFieldIsClosed)
{
    PageServices manager(service);
    const TestWindow window(new AssistantPage(manager), {1440, 900});
    EXPECT_TRUE(shows(window, u"Диалог Supervisor недоступен"_s));
    EXPECT_FALSE(findShown(window, u"ai-chat-input"_s)->isEnabled());
    EXPECT_FALSE(findShown(window, u"ai-start-product-draft"_s)->isEnabled());
}

} // namespace assistant_page_test
