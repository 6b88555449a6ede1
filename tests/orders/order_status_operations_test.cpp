#include "orders/statuses/order_status_operations.h"

#include "demo/orders/orders.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "orders/cards/order_card_texts.h"
#include "orders/cards/order_installation_line.h"
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/dialogs/toast.h"

#include <gtest/gtest.h>

namespace order_status_operations_test {

using namespace Qt::StringLiterals;

class OrderStatusOperationsTest : public testing::Test {
protected:
    void SetUp() override
    {
        QObject::connect(&actions, &OrderStatusOperations::orderChanged, [this] { ++changes; });
    }
    QJsonObject sample(SampleOrder which) { return finished(fetchOrder(member.api, sampleOrderId(which))); }
    QJsonObject lastBody(const QByteArray& method) const { return service.requests(method).last().json(); }

    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    TestWindow window{new QWidget};
    OrderStatusOperations actions{window, member.api, member.navigation};
    int changes = 0;
};

TEST_F(OrderStatusOperationsTest, aReadyOrderIsAskedHowItEnds)
{
    const QJsonObject order{
        {u"id"_s, u"7"_s}, {u"order_number"_s, 42}, {u"status"_s, u"production"_s}, {u"revision"_s, 3}};
    service.answer("GET", u"/api/orders/7/available-transitions"_s, 200,
        QJsonObject{{u"transitions"_s, QJsonArray{QJsonObject{{u"status"_s, u"ready"_s}, {u"kind"_s, u"forward"_s}}}}});
    service.answer("PATCH", u"/api/orders/7/status"_s, 200,
        QJsonObject{{u"id"_s, u"7"_s}, {u"status"_s, u"ready"_s}, {u"revision"_s, 4}});
    service.answer("PUT", u"/api/orders/7"_s, 200, QJsonObject{{u"id"_s, u"7"_s}, {u"revision"_s, 5}});

    member.api.revisions().remember(u"7"_s, 3);
    actions.run(OrderRowAction::changeStatus, order);
    click(window, u"order-status-forward-ready"_s);
    EXPECT_TRUE(shows(window, u"Заказ 42"_s)) << "another one may be in front by now";
    click(window, u"ready-order-without-installation"_s);
    EXPECT_TRUE(shows(window, u"Заказ подготовлен к выдаче без монтажа"_s));
    EXPECT_EQ(lastBody("PATCH"), (QJsonObject{{u"new_status"_s, u"ready"_s}}));
    EXPECT_EQ(service.requests("PATCH").last().headers.value("if-match"), "3");
    EXPECT_EQ(lastBody("PUT"), (QJsonObject{{u"installation_required"_s, false}}));
    EXPECT_EQ(service.requests("PUT").last().headers.value("if-match"), "4");
    EXPECT_EQ(changes, 2);
}

// He would be refused.
TEST_F(OrderStatusOperationsTest, onlyWhoMayDecideIsAskedHowAReadyOrderEnds)
{
    const QJsonObject order{{u"id"_s, u"7"_s}, {u"status"_s, u"production"_s}};
    service.answer("GET", u"/api/orders/7/available-transitions"_s, 200,
        QJsonObject{{u"transitions"_s, QJsonArray{QJsonObject{{u"status"_s, u"ready"_s}, {u"kind"_s, u"forward"_s}}}}});
    service.answer("PATCH", u"/api/orders/7/status"_s, 200,
        QJsonObject{{u"id"_s, u"7"_s}, {u"status"_s, u"ready"_s}, {u"access"_s, QJsonObject()}});
    actions.run(OrderRowAction::changeStatus, order);
    click(window, u"order-status-forward-ready"_s);
    EXPECT_TRUE(shows(window, u"Статус изменён"_s));
    EXPECT_FALSE(findShown(window, u"ready-order-without-installation"_s));
}

TEST_F(OrderStatusOperationsTest, aCancelledOrderNeedsAReasonAndComesBackWithOne)
{
    const QJsonObject order = sample(SampleOrder::everyConstruction);
    actions.run(OrderRowAction::changeStatus, order);
    click(window, u"order-status-cancel-cancelled"_s);
    type(window, u"order-status-change-reason"_s, u"   "_s);
    click(window, u"confirm-order-status-change"_s);
    ASSERT_TRUE(shows(window, u"Укажите причину"_s));
    type(window, u"order-status-change-reason"_s, u" передумал "_s);
    click(window, u"confirm-order-status-change"_s);
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
    EXPECT_EQ(textOf(lastBody("PATCH"), u"reason"), u"передумал"_s);

    actions.run(OrderRowAction::reopen, sample(SampleOrder::everyConstruction));
    type(window, u"order-reopen-reason"_s, u"ошибка"_s);
    click(window, u"confirm-order-reopen"_s);
    ASSERT_TRUE(waitFor([&] { return changes == 2; }));
    EXPECT_NE(textOf(sample(SampleOrder::everyConstruction), u"status"), u"cancelled"_s);
}

TEST_F(OrderStatusOperationsTest, anIssueCanBeTakenBack)
{
    actions.run(OrderRowAction::release, sample(SampleOrder::readyForPickup));
    click(window, u"confirm-ready-order-release"_s);
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
    EXPECT_EQ(lastBody("POST"), QJsonObject());

    actions.run(OrderRowAction::revokeRelease, sample(SampleOrder::readyForPickup));
    type(window, u"ready-order-release-revoke-reason"_s, u"не тот заказ"_s);
    click(window, u"Отменить выдачу"_s);
    EXPECT_TRUE(shows(window, u"Выдача отменена, заказ возвращён в готовность"_s));
}

TEST_F(OrderStatusOperationsTest, aPlannedInstallationShowsInTheList)
{
    const QJsonObject before = sample(SampleOrder::readyForInstallation);
    actions.run(OrderRowAction::scheduleInstallation, before);
    ASSERT_TRUE(shows(window, u"Ближайшие даты"_s));
    click(window, u"Запланировать"_s);
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
    const QJsonObject order = sample(SampleOrder::readyForInstallation);
    const QString planned = u"Запланирован монтаж: "_s + orderInstallationDateText(installationStateOf(order));
    actions.run(OrderRowAction::cancel, order); // nobody may forget the fitters
    EXPECT_TRUE(shows(window, planned));
    click(window, u"Отмена"_s);
    actions.run(OrderRowAction::changeStatus, before); // from a list that a colleague's plan has not reached
    click(window, u"order-status-rollback-production"_s);
    EXPECT_TRUE(shows(window, planned));
}

TEST(OrderInstallationLine, saysThatNobodyComesAnyMore)
{
    auto* line = new OrderInstallationLine;
    const TestWindow window(line);
    QJsonObject installation{{u"scheduled_start_date"_s, u"2027-01-04"_s}, {u"status"_s, u"planned"_s}};
    line->set(installation);
    EXPECT_FALSE(findShown(window, u"Отменён"_s));
    installation.insert("status"_L1, u"cancelled"_s);
    line->set(installation);
    EXPECT_TRUE(shows(window, u"04.01.27 · Отменён"_s));
}

// Each write, refused by the server because somebody else saved first: its words are shown, and the list is read again.
TEST_F(OrderStatusOperationsTest, aRefusalIsToldInTheServersWords)
{
    const QString id = sampleOrderId(SampleOrder::readyForPickup);
    const QJsonObject order = sample(SampleOrder::readyForPickup);
    const QJsonObject refusal{{u"detail"_s, QJsonObject{{u"message"_s, u"Заказ изменил другой сотрудник"_s}}}};
    const struct {
        OrderRowAction action;
        QByteArray method;
        QString path;
        QStringList clicks;
    } cases[] = {
        {OrderRowAction::cancel, "DELETE", u"/api/orders/"_s + id, {u"Удалить"_s}},
        {OrderRowAction::chooseReadyScenario, "PUT", u"/api/orders/"_s + id, {u"ready-order-without-installation"_s}},
        {OrderRowAction::chooseReadyScenario, "PUT", u"/api/orders/"_s + id, {u"ready-order-with-installation"_s}},
        {OrderRowAction::changeStatus, "GET", u"/api/orders/"_s + id + u"/available-transitions"_s, {}},
    };
    for (const auto& [action, method, path, clicks] : cases) {
        service.answer(method, path, 409, refusal);
        actions.run(action, order);
        for (const QString& button : clicks)
            click(window, button);
        EXPECT_TRUE(shows(window, u"Заказ изменил другой сотрудник"_s)) << method.constData();
        dismissNotices(window);
    }
    EXPECT_EQ(changes, 3); // each refused write has the list read again: it may be out of date
}

// The server refuses what somebody gave a reason for: the reason is still there, and the next attempt sends it.
TEST_F(OrderStatusOperationsTest, aRefusalKeepsWhatWasTyped)
{
    const struct {
        OrderRowAction action;
        SampleOrder order;
        QByteArray method;
        QString path;
        QString field;
        QString confirm;
        QString member; // of the body
    } cases[] = {
        {OrderRowAction::changeStatus, SampleOrder::everyConstruction, "PATCH", u"/status"_s,
            u"order-status-change-reason"_s, u"confirm-order-status-change"_s, u"reason"_s},
        {OrderRowAction::reopen, SampleOrder::everyConstruction, "POST", u"/reopen"_s, u"order-reopen-reason"_s,
            u"confirm-order-reopen"_s, u"reason"_s},
        {OrderRowAction::release, SampleOrder::readyForPickup, "POST", u"/release"_s, u"ready-order-release-note"_s,
            u"confirm-ready-order-release"_s, u"note"_s},
        {OrderRowAction::revokeRelease, SampleOrder::readyForPickup, "POST", u"/release/revoke"_s,
            u"ready-order-release-revoke-reason"_s, u"Отменить выдачу"_s, u"reason"_s},
    };
    for (const auto& [action, order, method, path, field, confirm, member] : cases) {
        const QString text = u"Причина для "_s + path;
        const QString address = u"/api/orders/"_s + sampleOrderId(order) + path;
        actions.run(action, sample(order));
        if (action == OrderRowAction::changeStatus)
            click(window, u"order-status-cancel-cancelled"_s);
        type(window, field, text);
        service.answer(method, address, DemoReply::failure(409, u"Заказ изменил другой сотрудник"_s));
        click(window, confirm);
        ASSERT_TRUE(shows(window, u"Заказ изменил другой сотрудник"_s)) << qPrintable(path);
        EXPECT_TRUE(shows(window, text));
        click(window, confirm);
        EXPECT_TRUE(hides(window, field));
        EXPECT_EQ(textOf(service.requests(method, address).last().json(), member), text);
        dismissNotices(window); // the refusal may still be there, unread
    }
}

TEST_F(OrderStatusOperationsTest, whoTypesAReasonCancelsNoOrderThatAColleagueHasMovedOnMeanwhile)
{
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    PageServices colleague(service, u"senior@rivton.test"_s);
    for (const bool isMovedOn : {false, true}) {
        actions.run(OrderRowAction::changeStatus, sample(SampleOrder::everyConstruction));
        click(window, u"order-status-cancel-cancelled"_s);
        type(window, u"order-status-change-reason"_s, u"Клиент отказался"_s);
        const std::optional<int> revision = readRevision(finished(fetchOrder(colleague.api, id)));
        finished(isMovedOn ? patchOrderStatus(colleague.api, id, u"in_work"_s, {}, revision)
                           : putOrder(colleague.api, id, {{u"notes"_s, u"Позвонить"_s}}, revision));
        sample(SampleOrder::everyConstruction); // another page has read the order since
        click(window, u"confirm-order-status-change"_s);
        EXPECT_TRUE(shows(window, isMovedOn ? u"уже в статусе «В работе»"_s : u"Статус изменён: Отменён"_s));
        EXPECT_TRUE(hides(window, u"order-status-change-reason"_s));
        if (!isMovedOn)
            finished(postOrderReopen(
                colleague.api, id, u"Передумал"_s, readRevision(finished(fetchOrder(colleague.api, id)))));
    }
    EXPECT_EQ(textOf(sample(SampleOrder::everyConstruction), u"status"), u"in_work"_s);
}

TEST_F(OrderStatusOperationsTest, aStepWhoseAnswerWasLostIsNotToldAsFailed)
{
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    const QJsonObject order = sample(SampleOrder::everyConstruction);
    for (int press = 0; press < 2; ++press) // on a slow server; one question opens all the same
        actions.run(OrderRowAction::changeStatus, order);
    click(window, u"order-status-cancel-cancelled"_s);
    type(window, u"order-status-change-reason"_s, u"Клиент отказался"_s);
    service.breakOff("PATCH", u"/api/orders/"_s + id + u"/status"_s);
    click(window, u"confirm-order-status-change"_s);
    EXPECT_TRUE(shows(window, u"Статус изменён: Отменён"_s));
    EXPECT_TRUE(hides(window, u"Изменить статус"_s));
}

// It was done although nobody could be asked at first: no colleague has moved the order on.
TEST_F(OrderStatusOperationsTest, aStepThatIsFoundAtTheNextPressIsTheMembersOwn)
{
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    actions.run(OrderRowAction::changeStatus, sample(SampleOrder::everyConstruction));
    click(window, u"order-status-cancel-cancelled"_s);
    type(window, u"order-status-change-reason"_s, u"Клиент отказался"_s);
    service.breakOff("PATCH", orderPath(id, u"/status"_s));
    service.answer("GET", orderPath(id, u"/full"_s), 502, {});
    click(window, u"confirm-order-status-change"_s);
    ASSERT_TRUE(shows(window, u"Не удалось изменить статус заказа"_s));
    click(window, u"confirm-order-status-change"_s);
    EXPECT_TRUE(shows(window, u"Статус изменён: Отменён"_s));
}

// The member has chosen, and opens another order from the journal: the list goes.
TEST_F(OrderStatusOperationsTest, aStageThatWasChosenIsWrittenOrItsLossIsTold)
{
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    const QJsonObject order = sample(SampleOrder::everyConstruction);
    QStringList lost;
    QObject::connect(&member.api, &ApiClient::workLost, [&](const QString& message) { lost << message; });
    service.setDelay(std::chrono::milliseconds(50));
    for (const QString& told : {u"Статус заказа %1 не изменён. Выберите его ещё раз."_s, // before it was sent
             u"Заказ %1. КП не принято"_s, QString()}) {
        auto* list = new QWidget;
        TestWindow screen(list);
        auto* operations = new OrderStatusOperations(*list, member.api, member.navigation);
        const auto positions = service.hold("POST", orderPath(id, u"/production-specification/print-dialog-state"_s));
        if (told.contains(u"КП"_s))
            service.answer("PATCH", orderPath(id, u"/status"_s), DemoReply::failure(422, u"КП не принято"_s));
        operations->run(OrderRowAction::changeStatus, order);
        click(screen, u"order-status-forward-in_work"_s);
        ASSERT_TRUE(waitFor([&] { return positions->hasArrived(); }));
        if (!told.startsWith(u"Статус"_s)) {
            positions->letGo();
            click(screen, u"Всё равно изменить"_s);
            ASSERT_TRUE(waitFor([&] { return member.api.isChanging(id); }));
        }
        delete list;
        positions->letGo();
        finished(member.api.finishWrites());
        ASSERT_TRUE(waitFor([&] { return lost.isEmpty() == told.isEmpty(); }));
        EXPECT_EQ(lost, told.isEmpty() ? QStringList() : QStringList(told.arg(orderNumberOf(order))));
        lost.clear();
    }
    EXPECT_EQ(orderStatusOf(sample(SampleOrder::everyConstruction)), u"in_work"_s);
}

// The question would wait there unseen, and the choice would go with the program.
TEST_F(OrderStatusOperationsTest, whoHasLeftTheListIsToldThatHisChoiceWasNotMade)
{
    const QJsonObject order = sample(SampleOrder::everyConstruction);
    QStringList lost;
    QObject::connect(&member.api, &ApiClient::workLost, [&](const QString& message) { lost << message; });
    const auto positions =
        service.hold("POST", orderPath(orderIdOf(order), u"/production-specification/print-dialog-state"_s));
    actions.run(OrderRowAction::changeStatus, order);
    click(window, u"order-status-forward-in_work"_s);
    ASSERT_TRUE(waitFor([&] { return positions->hasArrived(); }));
    window.hide();
    positions->letGo();
    EXPECT_TRUE(waitFor([&] { return !lost.isEmpty(); }));
    window.show();
    EXPECT_FALSE(findShown(window, u"Всё равно изменить"_s));
    EXPECT_EQ(lost, QStringList(u"Статус заказа %1 не изменён. Выберите его ещё раз."_s.arg(orderNumberOf(order))));
}

// Whatever opened the question: Enter alone moves no order on, and the server's warning is read before the choice.
TEST_F(OrderStatusOperationsTest, aHastyEnterChangesNoStatus)
{
    const QString id = sampleOrderId(SampleOrder::everyConstruction);
    service.answer("GET", u"/api/orders/"_s + id + u"/available-transitions"_s, 200,
        QJsonObject{{u"transitions"_s,
            QJsonArray{QJsonObject{
                {u"status"_s, u"in_work"_s}, {u"kind"_s, u"forward"_s}, {u"warning"_s, u"КП ещё не принято"_s}}}}});
    actions.run(OrderRowAction::changeStatus, sample(SampleOrder::everyConstruction));
    ASSERT_TRUE(shows(window, u"КП ещё не принято"_s));
    press(window, Qt::Key_Return);
    EXPECT_TRUE(hides(window, u"Изменить статус"_s));

    actions.run(OrderRowAction::changeStatus, sample(SampleOrder::everyConstruction));
    click(window, u"order-status-forward-in_work"_s);
    ASSERT_TRUE(shows(window, u"Не всё можно изготовить"_s));
    press(window, Qt::Key_Return);
    EXPECT_TRUE(hides(window, u"Не всё можно изготовить"_s));
    EXPECT_TRUE(service.requests("PATCH").isEmpty());
}

TEST_F(OrderStatusOperationsTest, whatIsStillToBeChosenIsNamedBeforeProduction)
{
    const SampleOrder which = SampleOrder::changedSinceOffer; // all the rest of it is ready
    service.data<DemoOrders>()
        .find(sampleOrderId(which))
        ->items.first()
        .insert("position_status"_L1,
            QJsonObject{{u"status"_s, u"input_required"_s}, {u"reasons"_s, QJsonArray{u"Выберите замок двери."_s}}});
    actions.run(OrderRowAction::changeStatus, sample(which));
    click(window, u"order-status-forward-in_work"_s);
    EXPECT_TRUE(shows(window, u"Выберите замок двери."_s));
}

TEST_F(OrderStatusOperationsTest, theSameSubstatusSendsNothing)
{
    QJsonObject order = sample(SampleOrder::everyConstruction);
    const QString stage = textOf(order, u"status");
    actions.setCatalog({.substatuses = {{.id = u"s1"_s, .systemStatus = stage, .label = u"Ждём оплату"_s}}});
    order.insert("substatus_id"_L1, u"s1"_s);
    actions.run(OrderRowAction::chooseSubstatus, order);
    click(window, u"Ждём оплату"_s);
    ASSERT_TRUE(hides(window, u"Подстатус заказа"_s));
    EXPECT_TRUE(service.requests("PUT").isEmpty());

    actions.run(OrderRowAction::chooseSubstatus, order);
    click(window, u"Без подстатуса"_s);
    ASSERT_TRUE(waitFor([&] { return !service.requests("PUT").isEmpty(); }));
    EXPECT_TRUE(lastBody("PUT").value(u"substatus_id").isNull());
}

} // namespace order_status_operations_test
