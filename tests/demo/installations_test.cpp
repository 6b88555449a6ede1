#include "demo/installations/installation_operations.h"

#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace installations_test {

using namespace Qt::StringLiterals;

namespace {

class DemoInstallationsTest : public testing::Test {
protected:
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

    DemoService service;
    SignedInClient manager{service};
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
    }
    EXPECT_GT(planned, sampleInstallationCount);
    EXPECT_GT(waiting, 2);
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

TEST_F(DemoInstallationsTest, installersSeeTheirOwnWorkWithoutMoney)
{
    SignedInClient installer(service, u"installer@rivton.test"_s);
    EXPECT_EQ(statusOf(installer, u"/api/installations"_s), 403);
    const QList<QJsonObject> own = itemsOf(installer, u"/my"_s);
    ASSERT_GT(own.size(), 100);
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

} // namespace installations_test
