#include "positions/position_editor_page.h"

#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "demo/orders/orders.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"

#include <gtest/gtest.h>
#include <QTest>

namespace position_editor_page_test {

using namespace Qt::StringLiterals;

namespace {

// The first position of the order whose construction has a mullion in its frame.
QString dividedPosition(ApiClient& api, const QString& orderId)
{
    const QJsonObject order = finished(fetchOrderFull(api, orderId));
    for (const QJsonObject& item : objectsOf(listOf(order, u"items")))
        if (!listOf(objectOf(objectOf(item, u"configuration"), u"rootSection"), u"splitRatios").isEmpty())
            return textOf(item, u"id");
    return {};
}

} // namespace

TEST(PositionEditorPage, aMovedMullionIsSavedWithThePosition)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    ASSERT_FALSE(itemId.isEmpty());
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId});
    TestWindow window(page);
    ASSERT_TRUE(shows(window, u"Сохранить"_s));
    ASSERT_TRUE(waitFor([&] { return page->editor()->canvas()->isVisible() && !page->state().isLoading(); }));

    ConstructorStore& store = page->state().position().store();
    ConstructorCanvas* canvas = page->editor()->canvas();
    ASSERT_TRUE(waitFor([&] { return !canvas->view().layout.panes.mullions.isEmpty(); }));
    const Construction before = store.construction();
    const DrawingLayout& layout = canvas->view().layout;
    const QPoint grabbed = (layout.origin + layout.panes.mullions.first().rect.center()).toPoint();
    QTest::mousePress(canvas, Qt::LeftButton, {}, grabbed);
    QTest::mouseMove(canvas, grabbed + QPoint(20, 20));
    QTest::mouseRelease(canvas, Qt::LeftButton, {}, grabbed + QPoint(20, 20));
    const Construction moved = store.construction();
    EXPECT_NE(moved, before);
    press(window, Qt::Key_Z, Qt::ControlModifier);
    EXPECT_TRUE(waitFor([&] { return store.construction() == before; }));
    press(window, Qt::Key_Y, Qt::ControlModifier);
    EXPECT_TRUE(waitFor([&] { return store.construction().rootSection == moved.rootSection; }));

    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return member.navigation.visited.contains(u"back"_s); }));
    const QJsonObject saved = finished(fetchOrderItemRecord(member.api, orderId, itemId));
    EXPECT_EQ(Construction::fromJson(objectOf(saved, u"configuration")).rootSection, moved.rootSection);
}

} // namespace position_editor_page_test
