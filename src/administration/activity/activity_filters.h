#pragma once

#include "administration/activity/activity_event.h"
#include "core/task.h"

#include <QWidget>

class ActivityFeedState;
class ChoiceChip;
class DropdownField;
class PickerField;
class SegmentedChoice;

// Module, whose actions, which colleague, when: the filters of the whole journal, in as many lines as they need.
class ActivityFilterBar : public QWidget {
    Q_OBJECT

public:
    explicit ActivityFilterBar(ActivityFeedState& state);
    void setMembers(const QList<ActivityActor>& members);

private:
    void refresh();
    Task<> pickActivityPeriod();

    ActivityFeedState& state_;
    DropdownField* module_;
    SegmentedChoice* scope_;
    DropdownField* actor_;
    PickerField* period_;
};

// What fits into the side panel: the module of the page beside it or all, and whose actions.
class ActivityCompactFilters : public QWidget {
    Q_OBJECT

public:
    explicit ActivityCompactFilters(ActivityFeedState& state);

private:
    void refresh();

    ActivityFeedState& state_;
    QString module_; // of the page; empty: there is nothing to choose
    ChoiceChip *one_, *all_;
    SegmentedChoice* scope_;
};
