/*
 * Fetches the journal in pages of 20 and holds the entries loaded so far, the filters and the
 * cursor of the next page. Three coroutines write the same list: one starts over, one adds what is
 * new on top, one appends the next page. They compare load numbers after waiting, so an answer
 * that a newer reload has overtaken is dropped. Changes are announced with touch().
 */
#include "administration/activity/activity_feed_state.h"

#include <algorithm>

using namespace Qt::StringLiterals;

Task<ActivityPage> fetchActivityEvents(ApiClient& api, ActivityFilter filter, QString cursor)
{
    // Days are local and the query is in UTC. A period of 3 to 5 March runs from local midnight on
    // the 3rd to local midnight on the 6th, which takes in the whole of the 5th.
    const auto midnight = [](QDate day) { return day.startOfDay().toUTC().toString(Qt::ISODateWithMs); };
    const bool isCompany = filter.scope == ActivityScope::company;
    QUrlQuery query{{u"scope"_s, isCompany ? u"company"_s : u"self"_s}};
    if (!filter.module.isEmpty())
        query.addQueryItem(u"module"_s, filter.module);
    if (isCompany && !filter.actorUserId.isEmpty())
        query.addQueryItem(u"actor_user_id"_s, encodeUriComponent(filter.actorUserId));
    if (filter.period) {
        query.addQueryItem(u"date_from"_s, midnight(filter.period->from));
        query.addQueryItem(u"date_to"_s, midnight(filter.period->to.addDays(1))); // the server leaves it out
    }
    if (!cursor.isEmpty())
        query.addQueryItem(u"cursor"_s, encodeUriComponent(cursor));
    query.addQueryItem(u"limit"_s, u"20"_s);
    co_return ActivityPage::fromJson(co_await api.get(u"/api/activity/events"_s, query));
}

ActivityFeedState::ActivityFeedState(ApiClient& api, const QString& module, bool canViewCompany)
    : api_(api), filter_{.module = module}, canViewCompany_(canViewCompany)
{
}

Task<> ActivityFeedState::reloadActivityFeed()
{
    const int load = load_.begin();
    isLoadingMore_ = hasFailed_ = false;
    // The old entries go before the request starts, as they may not pass the new filters.
    events_.clear();
    nextCursor_.clear();
    touch();
    ActivityPage page;
    bool hasFailed = false;
    try {
        page = co_await fetchActivityEvents(api_, filter_, {});
    } catch (const std::exception&) {
        hasFailed = true;
    }
    // A later reload has begun, and the list and flags are now its own to fill.
    if (!load_.end(load, {}))
        co_return;
    hasFailed_ = hasFailed;
    events_ = page.items;
    nextCursor_ = page.nextCursor;
    touch();
}

Task<> ActivityFeedState::readAgain()
{
    if (events_.isEmpty() || isLoading())
        co_return co_await reloadActivityFeed();
    // Takes the current number without beginning a load, so the list does not show as loading. A
    // reload in the meantime changes the number and may have emptied events_, on which first()
    // below relies.
    const int load = load_.newest();
    QList<ActivityEvent> newest;
    try {
        newest = (co_await fetchActivityEvents(api_, filter_, {})).items;
    } catch (const std::exception&) {
        co_return;
    }
    if (load != load_.newest())
        co_return;
    const auto known = std::ranges::find(newest, events_.first().id, &ActivityEvent::id);
    if (known == newest.end()) // more than a page has come in
        co_return co_await reloadActivityFeed();
    // Keeps only what stands above the first known entry: with 7 on top and 9, 8, 7, 6 fetched, 9
    // and 8 go in front. nextCursor_ stays, because the lower end of the list has not moved.
    newest.erase(known, newest.end());
    events_ = newest + events_;
    touch();
}

Task<> ActivityFeedState::loadMoreActivity()
{
    if (!hasMore() || isLoadingMore_)
        co_return;
    const int load = load_.newest();
    isLoadingMore_ = true;
    hasFailed_ = false;
    touch();
    std::optional<ActivityPage> page;
    try {
        page = co_await fetchActivityEvents(api_, filter_, nextCursor_);
    } catch (const std::exception&) { // "Повторить" asks for the same page
    }
    // The flags stay untouched here, since the reload has already reset isLoadingMore_ and they
    // now describe the newer load.
    if (load != load_.newest())
        co_return;
    isLoadingMore_ = false;
    hasFailed_ = !page;
    if (page) {
        QSet<QString> known; // something new came in meanwhile and moved the pages
        for (const ActivityEvent& event : events_)
            known.insert(event.id);
        for (const ActivityEvent& event : page->items)
            if (!known.contains(event.id)) {
                known.insert(event.id);
                events_.append(event);
            }
        nextCursor_ = page->nextCursor;
    }
    touch();
}

void ActivityFeedState::setActivityModule(const QString& code)
{
    if (std::exchange(filter_.module, code) != code)
        reloadActivityFeed();
}

void ActivityFeedState::setActivityScope(ActivityScope scope)
{
    if (scope == filter_.scope || (scope == ActivityScope::company && !canViewCompany_))
        return;
    filter_.scope = scope;
    // A colleague chosen for the company's entries means nothing among one's own, and would
    // otherwise come back with the next switch to the company.
    if (scope == ActivityScope::self)
        filter_.actorUserId.clear();
    reloadActivityFeed();
}

void ActivityFeedState::setActivityActor(const QString& userId)
{
    filter_.actorUserId = userId;
    reloadActivityFeed();
}

void ActivityFeedState::setActivityPeriod(const std::optional<DateRange>& period)
{
    if (!period && !filter_.period)
        return;
    filter_.period = period;
    reloadActivityFeed();
}

void ActivityFeedState::setCanViewCompany(bool canViewCompany)
{
    if (std::exchange(canViewCompany_, canViewCompany) == canViewCompany)
        return;
    // Losing the right while the company's entries are shown goes back to one's own and reloads.
    // With one's own already shown that call does nothing, and touch() alone updates the filters.
    if (!canViewCompany)
        setActivityScope(ActivityScope::self);
    touch();
}
