#pragma once

#include "administration/activity/activity_feed_state.h"

#include <QWidget>

class ActivityFilterBar;
class Button;
class LazyRows;
class LoadView;

struct ActivityFeedOptions {
    QString contextModule = {}; // what the page beside it is about; empty: nothing special
    bool canViewCompany = false;
    bool canOpenInstallations = false;
    bool isCompact = false; // for a side panel
};

// The journal with its filters. Pressing an event tells what it is about; whoever shows the feed goes there.
class ActivityFeed : public QWidget {
    Q_OBJECT

public:
    ActivityFeed(ApiClient& api, const ActivityFeedOptions& options, QWidget* parent = nullptr);

    ActivityFeedState& state() { return state_; }
    void setMembers(const QList<ActivityActor>& members);

signals:
    void eventChosen(const QString& location);

private:
    void refresh();

    const bool canOpenInstallations_;
    ActivityFeedState state_;
    ActivityFilterBar* filters_ = nullptr; // of the whole journal
    LazyRows* timeline_;
    LoadView* view_;
};
