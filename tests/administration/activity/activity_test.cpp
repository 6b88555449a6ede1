#include "administration/activity/activity_feed.h"
#include "demo/demo_service.h"
#include "tests/support/finished.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace activity_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject page(const QStringList& ids, const QString& next = {})
{
    QJsonArray items;
    for (const QString& id : ids)
        items.append(QJsonObject{{u"id"_s, id}, {u"summary"_s, u"Событие "_s + id}});
    return {{u"items"_s, items}, {u"next_cursor"_s, next}};
}

QString idsOf(const ActivityFeedState& state)
{
    QStringList ids;
    for (const ActivityEvent& event : state.events())
        ids.append(event.id);
    return ids.join(u' ');
}

struct Feed {
    DemoService service;
    ApiClient api{service.url()};
    static inline const QString path = u"/api/activity/events"_s;
};

} // namespace

TEST(Activity, readsWhatTheServerKeeps)
{
    const auto old = ActivityEvent::fromJson(decodeJson(
        R"({"id":7,"module_key":"orders","action_code":"updated","created_at":"2025-03-05T09:15:00Z","summary":" Готово "})")
                                                 .toObject());
    EXPECT_EQ(old.id + old.module + old.action + old.summary, u"7ordersupdatedГотово"_s);
    EXPECT_EQ(old.occurredAt, QDateTime(QDate(2025, 3, 5), QTime(9, 15), Qt::UTC));
    EXPECT_EQ(old.actor.displayName, u"Система"_s);
    EXPECT_FALSE(old.entity);
    EXPECT_EQ(activityModuleOf(u"Orders"_s).label, u"Другое"_s);
    EXPECT_EQ(activityDayLabel(QDate(2025, 3, 5), QDate(2025, 3, 7)), u"5 марта 2025"_s);
    EXPECT_EQ(activityDayLabel(QDate(2025, 2, 28), QDate(2025, 3, 1)), u"Вчера"_s);
}

TEST(Activity, leadsToWhatItIsAbout)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"type":"order","id":"a/1"})", "/orders/a%2F1"},
        {R"({"type":"order","id":"1","navigable":false})", ""},
        {R"({"type":"order","id":"1","navigable":"false"})", "/orders/1"},
        {R"({"type":"order","id":" "})", ""},
        {R"({"type":"order_item","id":"2","parent_type":"order","parent_id":"1"})", "/orders/1/items/2"},
        {R"({"type":"order_item","id":"2","parent_type":"installation","parent_id":"1"})", ""},
        {R"({"type":"commercial_offer","id":"3","parent_type":"order","parent_id":"1"})", "/orders/1"},
        {R"({"type":"installation","id":"4 5"})", "/installations?installation_id=4%205"},
        {R"({"type":"price_list","id":"6"})", ""},
    };
    for (const auto& [entity, route] : cases) {
        const ActivityEntityRef subject = ActivityEntityRef::fromJson(decodeJson(entity).toObject());
        EXPECT_EQ(activityEventRoute(subject, true), QLatin1StringView(route)) << entity;
        if (subject.type == "installation"_L1)
            EXPECT_EQ(activityEventRoute(subject, false), QString()); // a storeman has no such page
    }
}

TEST(Activity, asksForWholeDays)
{
    Feed feed;
    const ActivityFilter filter{.actorUserId = u"7"_s, .period = DateRange{QDate(2025, 1, 31), QDate(2025, 1, 31)}};
    feed.service.answer("GET", Feed::path, 200, page({}));
    finished(fetchActivityEvents(feed.api, filter, u"a+b"_s));
    const QUrlQuery query = feed.service.requests().last().query;
    const auto asked = [&](const QString& key) { return query.queryItemValue(key, QUrl::FullyDecoded); };
    EXPECT_EQ(QDateTime::fromString(asked(u"date_from"_s), Qt::ISODateWithMs), QDate(2025, 1, 31).startOfDay());
    EXPECT_EQ(QDateTime::fromString(asked(u"date_to"_s), Qt::ISODateWithMs), QDate(2025, 2, 1).startOfDay());
    EXPECT_EQ(asked(u"cursor"_s), u"a+b"_s);
    EXPECT_FALSE(query.hasQueryItem(u"actor_user_id"_s)); // one's own actions have one actor
}

TEST(Activity, growsPageByPage)
{
    Feed feed;
    ActivityFeedState state(feed.api, u"orders"_s, true);
    feed.service.answer("GET", Feed::path, 200, page({u"1"_s, u"2"_s}, u"next"_s));
    finished(state.reloadActivityFeed());
    feed.service.answer("GET", Feed::path, 500, {});
    finished(state.loadMoreActivity());
    EXPECT_TRUE(state.hasFailed());
    EXPECT_EQ(idsOf(state), u"1 2"_s);
    feed.service.answer("GET", Feed::path, 200, page({u"2"_s, u"3"_s, u"3"_s}, u"last"_s)); // moved by a new event
    finished(state.loadMoreActivity());
    EXPECT_EQ(idsOf(state), u"1 2 3"_s);

    // Another filter makes the page that is still to come worthless.
    const auto late = feed.service.hold("GET", Feed::path);
    const Task<> more = state.loadMoreActivity();
    ASSERT_TRUE(waitFor([&] { return late->hasArrived(); }));
    feed.service.answer("GET", Feed::path, 200, page({u"8"_s}));
    state.setActivityModule({});
    EXPECT_TRUE(waitFor([&] { return !state.isLoading(); }));
    late->letGo();
    finished(more);
    EXPECT_EQ(idsOf(state), u"8"_s);
    EXPECT_FALSE(state.hasFailed());
}

TEST(Activity, whatIsNewComesInAboveWhenTheJournalIsSeenAgain)
{
    Feed feed;
    ActivityFeedState state(feed.api, {}, true);
    feed.service.answer("GET", Feed::path, 200, page({u"3"_s, u"2"_s}, u"next"_s));
    finished(state.reloadActivityFeed());
    feed.service.answer("GET", Feed::path, 200, page({u"1"_s}));
    finished(state.loadMoreActivity());
    feed.service.answer("GET", Feed::path, 500, {});
    finished(state.readAgain());
    EXPECT_EQ(idsOf(state), u"3 2 1"_s);
    feed.service.answer("GET", Feed::path, 200, page({u"4"_s, u"3"_s}, u"next"_s));
    finished(state.readAgain());
    EXPECT_EQ(idsOf(state), u"4 3 2 1"_s);
}

TEST(Activity, losingTheRightShowsOnesOwnActions)
{
    Feed feed;
    feed.service.answer("GET", Feed::path, 200, page({u"1"_s}));
    auto* view = new ActivityFeed(feed.api, {.canViewCompany = true});
    TestWindow window(view);
    ASSERT_TRUE(shows(window, u"Событие 1"_s));
    feed.service.answer("GET", Feed::path, 200, page({u"2"_s}));
    click(window, u"Команда"_s);
    ASSERT_TRUE(shows(window, u"Событие 2"_s));
    EXPECT_TRUE(shows(window, u"Вся команда"_s));
    feed.service.answer("GET", Feed::path, 200, page({u"3"_s}));
    view->state().setCanViewCompany(false);
    EXPECT_TRUE(shows(window, u"Событие 3"_s));
    EXPECT_TRUE(hides(window, u"Команда"_s));
    EXPECT_EQ(feed.service.requests().last().query.queryItemValue(u"scope"_s), u"self"_s);
}

} // namespace activity_test
