#pragma once

#include "administration/activity/activity_event.h"
#include "api/api_client.h"
#include "core/newest_load.h"
#include "core/state.h"
#include "ui/dialogs/date_dialogs.h"

enum class ActivityScope { self, company };

struct ActivityFilter {
    ActivityScope scope = ActivityScope::self;
    QString module = {}; // empty: all
    QString actorUserId = {}; // empty: the whole team; counts for the company's entries only
    std::optional<DateRange> period = {};
};

Task<ActivityPage> fetchActivityEvents(ApiClient& api, ActivityFilter filter, QString cursor);

// The entries of the journal that pass its filters, page by page. Every change of a filter starts from the beginning.
class ActivityFeedState : public State {
    Q_OBJECT

public:
    ActivityFeedState(ApiClient& api, const QString& module, bool canViewCompany);

    const QList<ActivityEvent>& events() const { return events_; }
    const ActivityFilter& filter() const { return filter_; }
    bool canViewCompany() const { return canViewCompany_; }
    bool isLoading() const { return load_.isRunning(); }
    bool isLoadingMore() const { return isLoadingMore_; }
    bool hasMore() const { return !nextCursor_.isEmpty(); }
    bool hasFailed() const { return hasFailed_; } // with events: only the next page is missing

    Task<> reloadActivityFeed();
    Task<> readAgain(); // puts what is new above the rest, which keeps its place; silent when that fails
    Task<> loadMoreActivity();
    void setActivityModule(const QString& code);
    void setActivityScope(ActivityScope scope);
    void setActivityActor(const QString& userId);
    void setActivityPeriod(const std::optional<DateRange>& period);
    void setCanViewCompany(bool canViewCompany);

private:
    ApiClient& api_;
    ActivityFilter filter_;
    bool canViewCompany_;
    QList<ActivityEvent> events_;
    QString nextCursor_;
    bool isLoadingMore_ = false;
    bool hasFailed_ = false;
    NewestLoad load_;
};
