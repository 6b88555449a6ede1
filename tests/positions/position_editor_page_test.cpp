#include "positions/position_editor_page.h"

#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "demo/orders/orders.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "ui/dialogs/unsaved_work_guard.h"

#include <gtest/gtest.h>
#include <QAbstractButton>
#include <QApplication>
#include <QLineEdit>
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

// What the order's page hands over with a position: it is shown at once and checked meanwhile.
PositionEditorRouteSeed seedOf(ApiClient& api, const QString& orderId, const QString& itemId)
{
    return {.orderId = orderId,
        .itemId = itemId,
        .orderSummary = orderSummaryForEditor(finished(fetchOrder(api, orderId))),
        .item = finished(fetchOrderItemRecord(api, orderId, itemId))};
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
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));

    ConstructorStore& store = page->state().position().store();
    ConstructorCanvas* canvas = page->editor()->canvas();
    ASSERT_TRUE(waitFor([&] { return !canvas->view().layout.panes.mullions.isEmpty(); }));
    QTest::qWait(200); // the parts around the canvas come with the loads
    // Answers about the catalogs come meanwhile: they change profiles, not the tree.
    const SectionNode before = store.construction().rootSection;
    const DrawingLayout& layout = canvas->view().layout;
    const QPoint grabbed = (layout.origin + layout.panes.mullions.first().rect.center()).toPoint();
    QTest::mousePress(canvas, Qt::LeftButton, {}, grabbed);
    QTest::mouseMove(canvas, grabbed + QPoint(20, 20));
    QTest::mouseRelease(canvas, Qt::LeftButton, {}, grabbed + QPoint(20, 20));
    const SectionNode moved = store.construction().rootSection;
    EXPECT_NE(moved, before);
    press(window, Qt::Key_Z, Qt::ControlModifier);
    EXPECT_TRUE(waitFor([&] { return store.construction().rootSection == before; }));
    press(window, Qt::Key_Y, Qt::ControlModifier);
    EXPECT_TRUE(waitFor([&] { return store.construction().rootSection == moved; }));

    click(window, u"Сохранить изменения"_s);
    ASSERT_TRUE(waitFor([&] { return member.navigation.visited.contains(u"back"_s); }));
    const QJsonObject saved = finished(fetchOrderItemRecord(member.api, orderId, itemId));
    EXPECT_EQ(Construction::fromJson(objectOf(saved, u"configuration")).rootSection, moved);
}

static void typeWidth(TestWindow& window, const PositionEditorPage& page, const QString& text)
{
    ConstructorCanvas* canvas = page.editor()->canvas();
    for (const CanvasHit& stop : keyboardStops(canvas->view()))
        if (stop.dimension.kind == DimensionKind::width)
            QTest::mouseClick(canvas, Qt::LeftButton, {}, stop.rect.center().toPoint());
    QCoreApplication::processEvents(); // the size opens
    typeKeys(window, text);
}

// The press takes the size from its field, and the server judges the window anew while the button is down.
TEST(PositionEditorPage, thePressThatEndsATypedSizeSavesIt)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId});
    TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));
    const PreviewAnswer& check = page->state().facts().answers.status;
    ASSERT_TRUE(waitFor([&] { return check.isCurrent && !check.isLoading; }));
    typeWidth(window, *page, u"1510"_s);
    QWidget* save = findShown(window, u"Сохранить изменения"_s);
    QTest::mousePress(save, Qt::LeftButton);
    QTest::qWait(50); // a hand is not faster: meanwhile the server checks the new size
    QTest::mouseRelease(save, Qt::LeftButton);
    ASSERT_TRUE(waitFor([&] { return member.navigation.visited.contains(u"back"_s); }));
    EXPECT_EQ(finished(fetchOrderItemRecord(member.api, orderId, itemId))[u"width_mm"_s], 1510);
}

TEST(PositionEditorPage, whatIsTypedIsAskedAboutBeforeItIsLost)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = dividedPosition(member.api, orderId)});
    TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading(); }));
    EXPECT_FALSE(page->hasUnsavedWork());
    typeWidth(window, *page, u"1510"_s);
    EXPECT_TRUE(page->hasUnsavedWork()) << "a key that leaves doesn't end the typing";
    press(window, Qt::Key_Escape);
    EXPECT_FALSE(page->hasUnsavedWork());
    type(window, u"Примечание (гостиная, 2 этаж...)"_s, u"Кухня, 3 этаж"_s);
    EXPECT_TRUE(page->hasUnsavedWork());
    click(window, u"Отмена"_s);
    click(window, u"Вернуться"_s);
    EXPECT_FALSE(member.navigation.visited.contains(u"back"_s));
    click(window, u"Отмена"_s);
    click(window, u"Закрыть"_s);
    EXPECT_TRUE(waitFor([&] { return member.navigation.visited.contains(u"back"_s); }));
}

// What a colleague has changed as well stays in sight until the member has decided.
TEST(PositionEditorPage, whatBothHaveChangedIsNamedUntilItIsDecided)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId});
    TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    const QJsonObject order = finished(fetchOrder(colleague, orderId));
    finished(putItemComment(colleague, orderId, itemId, u"балкон"_s, readRevision(order)));
    type(window, u"Примечание (гостиная, 2 этаж...)"_s, u"кухня"_s);
    page->state().savePositionFlow();
    ASSERT_TRUE(shows(window, u"Заказ уже изменён"_s));
    click(window, u"Вернуться"_s);
    EXPECT_TRUE(shows(window, u"Примечание: «балкон», у вас «кухня»\nЧтобы оставить своё, сохраните ещё раз."_s));
    page->state().savePositionFlow();
    EXPECT_TRUE(waitFor([&] { return member.navigation.visited.contains(u"back"_s); }));
    EXPECT_EQ(textOf(finished(fetchOrderItemRecord(colleague, orderId, itemId)), u"notes"), u"кухня"_s);
}

TEST(PositionEditorPage, aFailureGoesWhenItIsSavedOnceMore)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId),
                  path = u"/api/orders/%1/items/%2"_s.arg(orderId, itemId);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId});
    TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));
    page->state().setNotes(u"Кухня"_s);
    const QString failure = u"Ошибка 409: Заказ в работе. Позиция не сохранена, изменения остались на странице."_s;
    service.answer("PUT", path, 409, QJsonObject{{u"detail"_s, u"Заказ в работе"_s}});
    finished(page->state().savePositionFlow());
    ASSERT_TRUE(shows(window, failure));
    const auto answer = service.hold("PUT", path);
    page->state().savePositionFlow();
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
    EXPECT_TRUE(waitFor([&] { return !findShown(window, failure); }));
    answer->letGo();
    EXPECT_TRUE(waitFor([&] { return !page->state().isSaving(); }));
}

TEST(PositionEditorPage, nobodyLeavesWhileItIsSavedUnlessTheServerIsSilent)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId});
    std::optional<TestWindow> shown(std::in_place, page);
    TestWindow& window = *shown;
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));
    page->state().setNotes(u"Кухня"_s);
    const auto answer = service.hold("PUT", u"/api/orders/%1/items/%2"_s.arg(orderId, itemId));
    page->state().savePositionFlow();
    ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
    press(window, Qt::Key_Left, Qt::AltModifier);
    EXPECT_TRUE(shows(window, u"Сохраняем позицию. Дождитесь завершения."_s));
    EXPECT_TRUE(member.navigation.visited.isEmpty());

    page->patience = {};
    press(window, Qt::Key_Left, Qt::AltModifier);
    click(window, u"Вернуться"_s);
    EXPECT_TRUE(member.navigation.visited.isEmpty());
    press(window, Qt::Key_Left, Qt::AltModifier);
    click(window, u"Закрыть"_s);
    EXPECT_TRUE(waitFor([&] { return member.navigation.visited == QStringList{u"back"_s}; }));
    answer->letGo();
    shown.reset();
    EXPECT_TRUE(waitFor([&] {
        return textOf(finished(fetchOrderItemRecord(member.api, orderId, itemId)), u"notes") == u"Кухня"_s;
    })) << "the write goes on without the page";
}

// The pictures of an assembled position take longest.
TEST(PositionEditorPage, whoHasPressedSaveMayCloseTheWindowAtOnce)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::assemblies);
    const QJsonObject& group = service.data<DemoOrders>().find(orderId)->groups.first();
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .assemblyGroupId = textOf(group, u"id")});
    TestWindow window(page);
    const UnsavedWorkGuard guard(window, member.api);
    const PreviewAnswer& check = page->state().facts().answers.status; // saving waits for it
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && check.isCurrent && !check.isLoading; }));
    page->state().setNotes(u"Кухня"_s);
    page->state().savePositionFlow();
    window.close();
    EXPECT_TRUE(waitFor([&] { return !window.isVisible(); })) << "without a question";
    EXPECT_EQ(textOf(group, u"name"), u"Кухня"_s);
}

TEST(PositionEditorPage, theQuestionWhetherToWaitEndsWithTheSave)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId});
    const TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().isProfileReady(); }));
    page->state().setNotes(u"Кухня"_s);
    page->patience = {};
    service.on(
        "PUT", u"/api/orders/:id/items/:id"_s, [](const DemoRequest&) { return DemoReply::failure(422, u"Занято"_s); });
    const auto refusal = service.hold("PUT", u"/api/orders/%1/items/%2"_s.arg(orderId, itemId));
    page->state().savePositionFlow();
    press(window, Qt::Key_Left, Qt::AltModifier);
    ASSERT_TRUE(shows(window, u"Закрыть, не дождавшись сервера?"_s));
    refusal->letGo();
    EXPECT_TRUE(hides(window, u"Закрыть, не дождавшись сервера?"_s));
    EXPECT_FALSE(page->state().isSaving());
    EXPECT_TRUE(member.navigation.visited.isEmpty()) << "there stands what has become of it";
}

TEST(PositionEditorPage, aStepButtonPressedTooOftenStopsAtTheFirstAndTheLastStep)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = dividedPosition(member.api, orderId)});
    TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading(); }));
    const struct {
        QString button;
        SpecStep end;
    } cases[] = {{u"Назад"_s, SpecStep::frame}, {u"Далее"_s, SpecStep::hardware}};
    for (const auto& [text, end] : cases) {
        ASSERT_TRUE(shows(window, text));
        auto* button = qobject_cast<QAbstractButton*>(findShown(window, text));
        ASSERT_TRUE(button);
        for (int times = 0; times < 4; ++times) // faster than the bar is shown anew
            button->click();
        EXPECT_EQ(page->state().facts().progress.step, end) << qPrintable(text);
        QTest::qWait(50);
    }
}

TEST(PositionEditorPage, tellsWhatIsMissing)
{
    const struct {
        QString path;
        int status;
        QString shown;
    } cases[] = {
        {u"/api/orders/%1"_s, 404, u"Заказ недоступен"_s},
        {u"/api/orders/%1/items/%2"_s, 403, u"Позиция недоступна"_s},
        {u"/api/constructor/glass-types"_s, 500, u"Не удалось загрузить справочники"_s},
    };
    for (const auto& [path, status, shown] : cases) {
        DemoService service;
        PageServices member(service);
        const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
        const QString itemId = dividedPosition(member.api, orderId);
        service.answer("GET",
            path.contains(u"%2"_s)    ? path.arg(orderId, itemId)
                : path.contains(u'%') ? path.arg(orderId)
                                      : path,
            status, {});
        TestWindow window(new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId}));
        EXPECT_TRUE(shows(window, shown)) << qPrintable(path);
    }
}

TEST(PositionEditorPage, opensAfterOnePressOnceTheServerAnswersAgain)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    for (const QString& path : {u"/api/orders/%1"_s.arg(orderId), u"/api/orders/%1/items/%2"_s.arg(orderId, itemId),
             u"/api/constructor/glass-types"_s, u"/api/constructor/profile-systems"_s}) {
        const PositionRequest requests[] = {{.orderId = orderId, .itemId = itemId},
            {.orderId = orderId, .itemId = itemId, .seed = seedOf(member.api, orderId, itemId)}, {.orderId = orderId}};
        for (const PositionRequest& request : requests) {
            if (request.isNew() && path.contains(u"/items/"_s))
                continue;
            service.answer("GET", path, 500, {});
            if (request.seed) // then everything is asked for at once
                service.answer("GET", u"/api/constructor/profile-systems/system-70/elements"_s, 500, {});
            auto* page = new PositionEditorPage(member, request);
            TestWindow window(page);
            ASSERT_TRUE(shows(window, u"Не удалось загрузить справочники"_s)) << qPrintable(path);
            const auto& elements = page->state().facts().production.elements;
            ASSERT_TRUE(waitFor([&] { return !request.seed || elements.hasFailed(); }));
            click(window, u"Повторить"_s);
            EXPECT_TRUE(waitFor([&] { return page->editor()->isVisible() && !page->state().isLoading(); }))
                << qPrintable(path);
            EXPECT_TRUE(waitFor([&] { return page->state().facts().production.elementsOf(u"system-70"_s); }))
                << "what failed beside it is asked for again, too";
        }
    }
}

TEST(PositionEditorPage, whatFailsBesideTheOrderIsNoErrorOfTheProgram)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    const PositionEditorRouteSeed seed = seedOf(member.api, orderId, itemId);
    int reports = 0;
    onUnhandledError = [&](const std::exception_ptr&) { ++reports; };
    service.answer("GET", u"/api/orders/"_s + orderId, 404, {});
    const auto late = service.hold("GET", u"/api/constructor/profile-systems"_s);
    service.answer("GET", u"/api/constructor/glass-types"_s, 500, {});
    TestWindow window(new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId, .seed = seed}));
    EXPECT_TRUE(shows(window, u"Заказ недоступен"_s));
    late->letGo();
    QTest::qWait(100);
    EXPECT_EQ(reports, 0);
    onUnhandledError = {};
}

TEST(PositionEditorPage, anAssembledPositionWithoutModulesCannotBeOpened)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::assemblies);
    QJsonObject& group = service.data<DemoOrders>().find(orderId)->groups.first();
    group.insert("modules"_L1, QJsonArray());
    TestWindow window(new PositionEditorPage(member, {.orderId = orderId, .assemblyGroupId = textOf(group, u"id")}));
    EXPECT_TRUE(shows(window, u"Позиция недоступна"_s));
}

TEST(PositionEditorPage, lostRightsCountBeforeThePositionArrives)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    const PositionEditorRouteSeed seed = seedOf(member.api, orderId, itemId);
    QJsonObject order = finished(fetchOrder(member.api, orderId));
    order.insert("access"_L1, QJsonObject{{u"can_edit"_s, false}});
    service.answer("GET", u"/api/orders/"_s + orderId, 200, order);
    const auto position = service.hold("GET", u"/api/orders/%1/items/%2"_s.arg(orderId, itemId));
    TestWindow window(new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId, .seed = seed}));
    EXPECT_TRUE(shows(window, u"Конструкция доступна только для просмотра"_s));
    position->letGo();
}

TEST(PositionEditorPage, aSlowAnswerAsksNothingTwice)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    const PositionEditorRouteSeed seed = seedOf(member.api, orderId, itemId);
    service.forgetRequests();
    const auto position = service.hold("GET", u"/api/orders/%1/items/%2"_s.arg(orderId, itemId));
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId, .seed = seed});
    TestWindow window(page);
    const auto isChecked = [&] {
        const PreviewAnswers& answers = page->state().facts().answers;
        return answers.status.isCurrent && answers.hardware.isCurrent && answers.applicability.isCurrent;
    };
    ASSERT_TRUE(waitFor(isChecked)); // while it is still read
    position->letGo();
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && isChecked(); }));
    QTest::qWait(2 * int(previewPause.count()));
    EXPECT_EQ(service.requests("POST").size(), 3);
}

TEST(PositionEditorPage, aNoteMayBeTypedBeforeASlowServerHasAnswered)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    const PositionEditorRouteSeed known = seedOf(member.api, orderId, itemId);
    const PositionEditorRouteSeed order{.orderId = orderId, .orderSummary = known.orderSummary};
    for (const PositionRequest& request : {PositionRequest{.orderId = orderId, .seed = order},
             PositionRequest{.orderId = orderId, .itemId = itemId, .seed = known}}) {
        const auto answer = service.hold("GET", u"/api/orders/"_s + orderId);
        auto* page = new PositionEditorPage(member, request);
        TestWindow window(page);
        ASSERT_TRUE(waitFor([&] { return answer->hasArrived(); }));
        type(window, u"Примечание (гостиная, 2 этаж...)"_s, u"Кухня"_s);
        answer->letGo();
        ASSERT_TRUE(waitFor([&] { return !page->state().isLoading(); }));
        EXPECT_EQ(page->state().notes(), u"Кухня"_s);
        EXPECT_TRUE(page->hasUnsavedWork());
        auto* line = qobject_cast<QLineEdit*>(QApplication::focusWidget());
        line->clearFocus(); // as a keyboard on the screen may leave it
        line->insert(u" "_s), line->insert(u"2"_s);
        EXPECT_EQ(page->state().notes(), u"Кухня 2"_s);
    }
}

TEST(PositionEditorPage, aNewWindowIsCheckedOnceItHasItsProfile)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QJsonObject order = orderSummaryForEditor(finished(fetchOrder(member.api, orderId)));
    service.forgetRequests();
    const auto systems = service.hold("GET", u"/api/constructor/profile-systems"_s);
    auto* page = new PositionEditorPage(
        member, {.orderId = orderId, .seed = PositionEditorRouteSeed{.orderId = orderId, .orderSummary = order}});
    TestWindow window(page);
    ASSERT_TRUE(waitFor([&] { return systems->hasArrived(); }));
    QTest::qWait(2 * int(previewPause.count()));
    systems->letGo();
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading() && page->state().facts().answers.status.isCurrent; }));
    QTest::qWait(2 * int(previewPause.count()));
    for (const DemoRequest& check : service.requests("POST"))
        EXPECT_FALSE(textOf(check.json(), u"profile_system_id").isEmpty()) << qPrintable(check.path);
}

TEST(PositionEditorPage, theDrawingStaysWhereItIsWhenThePositionHasBeenChecked)
{
    DemoService service;
    PageServices member(service);
    const QString orderId = sampleOrderId(SampleOrder::everyConstruction);
    const QString itemId = dividedPosition(member.api, orderId);
    const PositionEditorRouteSeed seed = seedOf(member.api, orderId, itemId);
    const auto position = service.hold("GET", u"/api/orders/%1/items/%2"_s.arg(orderId, itemId));
    auto* page = new PositionEditorPage(member, {.orderId = orderId, .itemId = itemId, .seed = seed});
    TestWindow window(page);
    ASSERT_TRUE(shows(window, u"constructor-catalog-revalidation-banner"_s));
    QTest::qWait(100); // the layout has come to rest
    const QWidget* canvas = page->editor()->canvas();
    const QPoint before = canvas->mapTo(page, QPoint());
    position->letGo();
    ASSERT_TRUE(waitFor([&] { return !page->state().isLoading(); }));
    QTest::qWait(100);
    EXPECT_EQ(canvas->mapTo(page, QPoint()), before);
}

} // namespace position_editor_page_test
