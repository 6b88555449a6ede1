#include "demo/installations/installation_operations.h"

#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace installations_test {

using namespace Qt::StringLiterals;

namespace {

class DemoInstallationsTest : public testing::Test {
protected:
    void SetUp() override { service.takeAnyBody(); }
    static QString pathOf(SampleInstallation installation, const QString& rest = {})
    {
        return u"/api/installations/"_s + sampleInstallationId(installation) + rest;
    }
    static QList<QJsonObject> itemsOf(ApiClient& api, const QString& path)
    {
        return objectsOf(listOf(finished(api.get(u"/api/installations"_s + path)), u"items"));
    }
    static int statusOf(ApiClient& api, const QString& path)
    {
        return finished(api.send({.path = path, .headers = api.sessionHeaders()})).status;
    }

    // 200, or the status and the code of the refusal: "409 order_revision_conflict".
    QString outcomeOf(
        ApiClient& api, const QByteArray& method, const QString& path, int revision, const QJsonObject& body = {})
    {
        ApiHeaders headers = api.sessionHeaders();
        headers.emplaceBack("If-Match", QByteArray::number(revision));
        reply = finished(api.send({.method = method, .path = path, .headers = headers, .body = encodeJson(body)}));
        const QString code = textOf(apiErrorDetail(reply).toObject(), u"code");
        return QString::number(reply.status) + (code.isEmpty() ? QString() : u' ' + code);
    }
    QString write(const QByteArray& method, const QString& path, const QJsonObject& body = {})
    {
        return outcomeOf(manager, method, path, revisionOf(path), body);
    }
    int revisionOf(const QString& path)
    {
        const QString id = path.section(u'/', 3, 3);
        return integerOf(finished(manager.get(u"/api/installations/"_s + id)), u"order_revision");
    }
    QJsonObject answer() const { return decodeJson(reply.body).toObject(); }

    DemoService service;
    SignedInClient manager{service};
    ApiReply reply; // to the last write
};

} // namespace

// On whatever day it is made: in a month's last days, on a Sunday, at the turn of the year.
TEST(DemoInstallationPlan, nobodyIsAtTwoPlacesButInTheSample)
{
    for (const QDate today : {QDate(2026, 2, 28), QDate(2026, 3, 29), QDate(2026, 12, 31), QDate(2027, 1, 4)}) {
        DemoInstallations all;
        all.installations = plannedInstallations(today);
        QList<std::optional<SampleInstallation>> conflicting;
        for (const DemoInstallation& one : std::as_const(all.installations))
            if (one.isActive() && !conflictsOf(all, one.schedule, one.id).isEmpty())
                conflicting.append(one.sample);
        EXPECT_EQ(conflicting.size(), 2) << qPrintable(today.toString());
        EXPECT_TRUE(conflicting.contains(SampleInstallation::overlap));
    }
}

TEST_F(DemoInstallationsTest, theOrderTellsWhatItsInstallationTells)
{
    int planned = 0, waiting = 0;
    for (const QJsonValue& order :
        listOf(finished(manager.get(u"/api/orders/page?status=ready&limit=99"_s)), u"items")) {
        const QJsonObject state = order["installation_state"_L1].toObject();
        if (state.isEmpty()) {
            waiting += order["installation_required"_L1].toBool();
            continue;
        }
        ++planned;
        EXPECT_EQ(order["installation_required"_L1], true);
        const QJsonObject one = finished(manager.get(u"/api/installations/"_s + textOf(state, u"id")));
        for (const QString& key : {u"status"_s, u"scheduled_start_date"_s, u"scheduled_end_time"_s, u"assignee"_s})
            EXPECT_EQ(one.value(key), state.value(key)) << qPrintable(key);
        EXPECT_EQ(one["order_id"_L1], order["id"_L1]);
        EXPECT_EQ(listOf(one, u"lines")[0]["quantity"_L1], objectOf(one, u"order")["product_units"_L1]);
    }
    EXPECT_GT(planned, sampleInstallationCount);
    EXPECT_GT(waiting, 2);
}

TEST_F(DemoInstallationsTest, anOrderWasMovedOnWhenItsInstallationSays)
{
    const QJsonObject one = finished(
        manager.get(u"/api/installations/"_s + textOf(itemsOf(manager, u"?status=completed"_s).first(), u"id")));
    const QJsonArray history =
        listOf(finished(manager.get(u"/api/orders/%1/change-history"_s.arg(textOf(one, u"order_id")))), u"items");
    for (int place : {0, 1}) {
        const QJsonArray events = listOf(one, u"events");
        EXPECT_EQ(history[place]["occurred_at"_L1], events[events.size() - 1 - place]["created_at"_L1]);
        EXPECT_EQ(history[place]["changes"_L1][0]["after_display"_L1], place ? u"На монтаже"_s : u"Завершено"_s);
    }
}

TEST_F(DemoInstallationsTest, aPeriodHasWhateverReachesIntoIt)
{
    const QJsonObject long_ = finished(manager.get(pathOf(SampleInstallation::acrossMonths)));
    const QDate start = QDate::fromString(textOf(long_, u"scheduled_start_date"), Qt::ISODate);
    const auto isIn = [&](QDate from, QDate to) {
        const QString path = u"?date_from=%1&date_to=%2"_s.arg(from.toString(Qt::ISODate), to.toString(Qt::ISODate));
        return std::ranges::any_of(
            itemsOf(manager, path), [&](const QJsonObject& one) { return one["id"_L1] == long_["id"_L1]; });
    };
    EXPECT_TRUE(isIn(start.addDays(-27), start));
    EXPECT_TRUE(isIn(start.addDays(1), start.addDays(28)));
    EXPECT_FALSE(isIn(start.addDays(-27), start.addDays(-1)));
    EXPECT_FALSE(isIn(start.addDays(3), start.addDays(28)));
}

TEST_F(DemoInstallationsTest, whoSeesOnlyHisOrdersSeesOnlyTheirInstallations)
{
    const auto all = itemsOf(manager, {});
    service.data<DemoPeople>().companies[demoCompany].insert("manager_order_access_mode"_L1, u"own_only"_s);
    const auto own = itemsOf(manager, {});
    EXPECT_GT(own.size(), 0);
    EXPECT_LT(own.size(), all.size());
    for (const QJsonObject& one : all)
        EXPECT_EQ(statusOf(manager, u"/api/installations/"_s + textOf(one, u"id")), own.contains(one) ? 200 : 404);
}

TEST_F(DemoInstallationsTest, nobodyIsSentWhoIsNotThere)
{
    const QString path = pathOf(SampleInstallation::withoutInstaller);
    const QString switchedOff = textOf(service.data<DemoInstallations>().externalInstallers.last(), u"id");
    for (const QString& id : {switchedOff, u"unknown"_s})
        EXPECT_EQ(
            write("PATCH", path, {{u"assignee"_s, QJsonObject{{u"kind"_s, u"external"_s}, {u"id"_s, id}}}}), u"422"_s);
}

TEST_F(DemoInstallationsTest, installersSeeTheirOwnWorkWithoutMoney)
{
    SignedInClient installer(service, u"installer@rivton.test"_s);
    EXPECT_EQ(statusOf(installer, u"/api/installations"_s), 403);
    const QList<QJsonObject> own = itemsOf(installer, u"/my"_s);
    ASSERT_GT(own.size(), 10);
    for (const QJsonObject& one : own)
        EXPECT_EQ(textOf(objectOf(one, u"assignee"), u"name"), u"Рустам Галиев"_s);
    const QJsonObject first = finished(installer.get(u"/api/installations/my/"_s + textOf(own.first(), u"id")));
    EXPECT_FALSE(listOf(first, u"lines").isEmpty());
    EXPECT_FALSE(encodeJson(first).contains("amount"));
    EXPECT_EQ(
        statusOf(installer, u"/api/installations/my/"_s + sampleInstallationId(SampleInstallation::installerLeft)),
        404);
    SignedInClient stranger(service, u"start@rivton.test"_s); // of another company
    EXPECT_EQ(statusOf(stranger, pathOf(SampleInstallation::overlap)), 404);
    EXPECT_TRUE(itemsOf(stranger, {}).isEmpty());
}

// Whatever is offered is free, and lies in the company's hours.
TEST_F(DemoInstallationsTest, freePeriodsAreFree)
{
    auto& all = service.data<DemoInstallations>();
    for (const QJsonObject& installer : itemsOf(manager, u"/assignees"_s)) {
        const DemoInstaller who{textOf(installer, u"kind"), textOf(installer, u"id"), {}};
        const QJsonObject answer = finished(
            manager.get(u"/api/installations/availability?start_from=%1&assignee_kind=%2&assignee_id=%3&limit=5"_s.arg(
                QDate::currentDate().toString(Qt::ISODate), who.kind, who.id)));
        EXPECT_EQ(listOf(answer, u"slots").size(), 5);
        for (const QJsonObject& slot : objectsOf(listOf(answer, u"slots"))) {
            const QDate day = QDate::fromString(textOf(slot, u"scheduled_start_date"), Qt::ISODate);
            const DemoSchedule schedule{
                day, day, textOf(slot, u"scheduled_start_time"), textOf(slot, u"scheduled_end_time"), who};
            EXPECT_TRUE(conflictsOf(all, schedule, {}).isEmpty());
            EXPECT_NE(day.dayOfWeek(), Qt::Sunday);
            EXPECT_GE(schedule.startTime, u"09:00"_s);
            EXPECT_LE(schedule.endTime, u"18:00"_s);
        }
    }
}

// From a ready order to a finished one; each write goes by the revision that the one before has answered.
TEST_F(DemoInstallationsTest, anOrderGoesItsWholeRoad)
{
    const QString orderPath = u"/api/orders/"_s + sampleOrderId(SampleOrder::readyForInstallation);
    const auto order = [&] { return finished(manager.get(orderPath)); };
    const QJsonObject taken = finished(manager.get(pathOf(SampleInstallation::overlap)));
    QJsonObject body{{u"order_id"_s, sampleOrderId(SampleOrder::readyForInstallation)}, {u"allow_conflict"_s, false},
        {u"assignee"_s, taken["assignee"_L1]}, {u"scheduled_start_date"_s, taken["scheduled_start_date"_L1]},
        {u"scheduled_start_time"_s, textOf(taken, u"scheduled_start_time").left(5)}};
    int revision = integerOf(order(), u"revision");
    const auto next = [&](const QString& path, const QJsonObject& sent = {}) {
        const QString outcome = outcomeOf(manager, "POST", u"/api/installations"_s + path, revision, sent);
        if (reply.status < 300)
            EXPECT_EQ(reply.header("etag"), '"' + QByteArray::number(++revision) + '"');
        return outcome;
    };
    EXPECT_EQ(next({}, body), u"409 installation_schedule_conflict"_s);
    const QString words = textOf(apiErrorDetail(reply).toObject(), u"message");
    EXPECT_TRUE(words.contains(textOf(objectOf(taken, u"assignee"), u"name"))) << qPrintable(words);
    body.insert("allow_conflict"_L1, true);
    EXPECT_EQ(next({}, body), u"201"_s);
    const QString id = textOf(answer(), u"id");
    EXPECT_FALSE(textOf(answer(), u"scheduled_end_time").isEmpty()) << "the server decides the end";
    EXPECT_EQ(textOf(objectOf(order(), u"installation_state"), u"id"), id);
    EXPECT_EQ(next({}, body), u"422"_s) << "one installation an order";

    EXPECT_EQ(next(u'/' + id + u"/complete"_s), u"409"_s) << "not begun yet";
    EXPECT_EQ(next(u'/' + id + u"/confirm-task"_s, {{u"note"_s, QString()}}), u"200"_s);
    EXPECT_EQ(next(u'/' + id + u"/start"_s, {{u"reason"_s, QJsonValue()}}), u"200"_s);
    EXPECT_EQ(order()["status"_L1], u"on_installation"_s);
    EXPECT_EQ(next(u'/' + id + u"/cancel"_s, {{u"reason"_s, u"Дождь"_s}}), u"409"_s) << "too late";
    EXPECT_EQ(next(u'/' + id + u"/complete"_s), u"200"_s);
    EXPECT_EQ(order()["status"_L1], u"completed"_s);
    EXPECT_EQ(listOf(answer(), u"events").size(), 4);
}

TEST_F(DemoInstallationsTest, writesNeedTheRightAndTheRevisionOfTheOrder)
{
    SignedInClient installer(service, u"installer@rivton.test"_s), measurer(service, u"measurer@rivton.test"_s);
    const std::pair<QByteArray, QString> writes[] = {{"PATCH", {}}, {"POST", u"/reschedule"_s}, {"PUT", u"/lines"_s},
        {"POST", u"/refresh-prices"_s}, {"POST", u"/confirm-task"_s}, {"POST", u"/confirm-materials"_s},
        {"POST", u"/start"_s}, {"POST", u"/complete"_s}, {"POST", u"/cancel"_s}};
    for (const auto& [method, rest] : writes) {
        const QString path = pathOf(SampleInstallation::missingPrice, rest);
        const int revision = revisionOf(path);
        EXPECT_EQ(outcomeOf(manager, method, path, revision - 1), u"409 order_revision_conflict"_s) << qPrintable(rest);
        EXPECT_EQ(outcomeOf(installer, method, path, revision), u"403"_s) << qPrintable(rest);
        EXPECT_EQ(outcomeOf(measurer, method, path, revision), u"403"_s) << qPrintable(rest);
        EXPECT_EQ(revisionOf(path), revision);
    }
}

// Materials cost what the finance page says; a line keeps the price of its day until somebody asks for today's.
TEST_F(DemoInstallationsTest, theEstimateFollowsTheCatalogOnlyWhenAsked)
{
    const QString path = pathOf(SampleInstallation::longName);
    const QJsonArray suggestions = listOf(finished(manager.post(path + u"/material-suggestions"_s)), u"suggestions");
    ASSERT_FALSE(suggestions.isEmpty());
    const QJsonObject foam = suggestions.first().toObject();
    const QJsonObject work{{u"item_type"_s, u"work"_s}, {u"name"_s, u"Монтаж"_s}, {u"unit"_s, u"шт."_s},
        {u"quantity"_s, 2.5}, {u"unit_sale_price"_s, 1000}, {u"unit_cost_price"_s, 600}};
    const QJsonObject material{{u"item_type"_s, u"material"_s}, {u"name"_s, u"Пена"_s}, {u"unit"_s, u"баллон"_s},
        {u"quantity"_s, 2}, {u"catalog_item_id"_s, foam["catalog_item_id"_L1]}};
    ASSERT_EQ(write("PUT", path + u"/lines"_s, {{u"lines"_s, QJsonArray{work, material}}}), u"200"_s);
    const double price = foam["unit_sale_price"_L1].toDouble();
    EXPECT_DOUBLE_EQ(numberOf(answer(), u"total_sale_amount"), 2500 + 2 * price);

    auto& catalogs = service.data<DemoCatalogs>();
    catalogs.installationMarkups[demoMainProduction] = 100;
    QJsonArray lines;
    for (QJsonObject line : objectsOf(listOf(answer(), u"lines"))) // as the card sends them back
        lines.append(QJsonObject{{u"id"_s, line["id"_L1]}, {u"item_type"_s, line["item_type_snapshot"_L1]},
            {u"name"_s, line["name_snapshot"_L1]}, {u"unit"_s, line["unit_snapshot"_L1]},
            {u"quantity"_s, line["quantity"_L1]}, {u"catalog_item_id"_s, line["catalog_item_id"_L1]},
            {u"unit_sale_price"_s, 1000}, {u"unit_cost_price"_s, 600}});
    ASSERT_EQ(write("PUT", path + u"/lines"_s, {{u"lines"_s, lines}}), u"200"_s);
    EXPECT_DOUBLE_EQ(numberOf(answer(), u"total_sale_amount"), 2500 + 2 * price);
    ASSERT_EQ(write("POST", path + u"/refresh-prices"_s), u"200"_s);
    EXPECT_DOUBLE_EQ(numberOf(answer(), u"total_sale_amount"), 2500 + 4 * foam["unit_cost_price"_L1].toDouble());
}

TEST_F(DemoInstallationsTest, theAssignmentIsPrintedForWhoeverMaySeeIt)
{
    SignedInClient installer(service, u"installer@rivton.test"_s);
    const QString own = textOf(itemsOf(installer, u"/my"_s).first(), u"id");
    const auto printed = [](ApiClient& api, const QString& path) {
        return finished(api.send({.path = u"/api/installations/"_s + path, .headers = api.sessionHeaders()}));
    };
    EXPECT_TRUE(printed(installer, u"my/"_s + own + u"/assignment.pdf"_s).body.startsWith("%PDF"));
    EXPECT_TRUE(printed(manager, own + u"/assignment.pdf"_s).body.startsWith("%PDF"));
    const QString foreign = sampleInstallationId(SampleInstallation::installerLeft);
    EXPECT_EQ(printed(installer, u"my/"_s + foreign + u"/assignment.pdf"_s).status, 404);
}

} // namespace installations_test
