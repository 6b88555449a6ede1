/*
 * Shows the journal as a list with day headings, under its filters. The filters write to the
 * shared state, the state reloads and reports a change, and refresh() then rebuilds the rows from
 * the state's events. The widgets keep no copy of the events, and a press on a card leaves the
 * feed as a signal that carries the route.
 */
#include "administration/activity/activity_feed.h"

#include "administration/activity/activity_event_card.h"
#include "administration/activity/activity_filters.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/lists/load_more_row.h"
#include "ui/pages/centred_layout.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int mostWidth = 860;

QDate dayOf(const ActivityEvent& event)
{
    return event.occurredAt.toLocalTime().date();
}

// A day, an event, or the end of the list.
struct TimelineRow {
    // Names the row in the list, so it has to be unique. The prefixes keep days, events and the
    // end apart.
    QString key;
    QDate day = {};
    std::optional<ActivityEvent> event = {};
};

// Puts a heading before an event whose local day differs from that of the event before it. Events
// of 5, 5 and 4 March give day, event, event, day, event, end. The events must come sorted by
// time, or a day would get two headings with the same key.
QList<TimelineRow> timelineOf(const QList<ActivityEvent>& events)
{
    QList<TimelineRow> rows;
    // A null date equals no real day, so the first event gets its heading too.
    QDate day;
    for (const ActivityEvent& event : events) {
        if (dayOf(event) != day) {
            day = dayOf(event);
            rows.append({.key = u"day-"_s + day.toString(Qt::ISODate), .day = day});
        }
        rows.append({.key = u"event-"_s + event.id, .event = event});
    }
    rows.append({.key = u"end"_s});
    return rows;
}

} // namespace

ActivityFeed::ActivityFeed(ApiClient& api, const ActivityFeedOptions& options, QWidget* parent)
    : QWidget(parent), canOpenInstallations_(options.canOpenInstallations),
      state_(api, options.contextModule, options.canViewCompany),
      timeline_(setElementKey(new LazyRows({.mostWidth = mostWidth,
                                  .padding = options.isCompact ? QMargins(24, 12, 24, 16) : QMargins(24, 16, 24, 24)}),
          u"activity-timeline"_s)),
      view_(new LoadView(timeline_))
{
    QVBoxLayout* column = columnIn(this, 0);
    auto* filters = new QWidget;
    auto* middle = new CentredLayout(filters, mostWidth); // over the entries
    middle->setContentsMargins(options.isCompact ? QMargins(24, 0, 24, 12) : QMargins(24, 16, 24, 12));
    if (options.isCompact)
        middle->addWidget(new ActivityCompactFilters(state_));
    else
        middle->addWidget(filters_ = new ActivityFilterBar(state_));
    column->addWidget(filters);
    column->addWidget(new Divider);
    column->addWidget(view_, 1);
    if (options.isCompact)
        column->addWidget(new Divider); // a button follows
    view_->setErrorLook({.icon = u"cloud_off"_s, .buttonText = u"Повторить"_s});
    view_->setEmpty(
        {.icon = u"history"_s, .title = u"Пока нет событий"_s, .text = u"Здесь появятся значимые рабочие действия."_s});

    connect(view_, &LoadView::retried, &state_, &ActivityFeedState::reloadActivityFeed);
    connect(&state_, &ActivityFeedState::changed, this, &ActivityFeed::refresh);
    // Comes after the connections, so that refresh() hears of the loading and of its result.
    state_.reloadActivityFeed();
}

void ActivityFeed::setMembers(const QList<ActivityActor>& members)
{
    // The compact feed has no filter bar and no choice of colleagues, so there the list is
    // dropped.
    if (filters_)
        filters_->setMembers(members);
}

void ActivityFeed::refresh()
{
    const bool isEmpty = state_.events().isEmpty();
    // A failure takes over the whole view only while there are no events. Once there are some they
    // stay, and the last row reports it.
    view_->show(
        state_.isLoading(), isEmpty && state_.hasFailed() ? u"Не удалось загрузить журнал"_s : QString(), isEmpty);

    const auto make = [this](const TimelineRow& row) -> QWidget* {
        if (row.event) {
            // The route is worked out once and captured, so the look of the card and the target of
            // its press agree. An empty route makes the card not clickable.
            const QString location = activityEventRoute(row.event->entity, canOpenInstallations_);
            auto* card = new ActivityEventCard(*row.event, !location.isEmpty());
            connect(card, &Card::clicked, this, [this, location] { emit eventChosen(location); });
            return card;
        }
        if (row.day.isValid())
            return new ElidedLabel(activityDayLabel(row.day, QDate::currentDate()), {.weight = Weight::bold});
        // Neither an event nor a valid day is left: this is the end of the list, which asks for
        // the next page.
        auto* end = new LoadMoreRow;
        connect(end, &LoadMoreRow::wanted, &state_, &ActivityFeedState::loadMoreActivity);
        return end;
    };
    // Only the end row changes while its key stays the same. The cast gives null for headings and
    // cards, which are left as they are.
    const auto refresh = [this](QWidget* row, const TimelineRow&) {
        if (auto* end = qobject_cast<LoadMoreRow*>(row))
            end->set(state_.hasMore(), state_.isLoadingMore(), state_.hasFailed());
    };
    timeline_->show(rowsOf(timelineOf(state_.events()), &TimelineRow::key, make, refresh));
}
