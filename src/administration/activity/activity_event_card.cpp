/*
 * Lays out one journal entry: a round badge with the module's icon, then the title, a muted line
 * with module, time and actor, and the entity's label if it has one. Everything is read from the
 * event once, in the constructor, so a changed event needs a new card.
 */
#include "administration/activity/activity_event_card.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

class Badge : public QWidget {
public:
    explicit Badge(const QString& icon)
    {
        constexpr int size = 36;
        setFixedSize(size, size);
        columnIn(this)->addWidget(new IconView(icon, 20), 0, Qt::AlignCenter);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        // Half the width as corner radius turns the square into a circle.
        drawBox(painter, rect(), width() / 2.0, faded(colorsOf(this).main, choiceShare));
    }
};

} // namespace

ActivityEventCard::ActivityEventCard(const ActivityEvent& event, bool isClickable) : Card({.isClickable = isClickable})
{
    setObjectName(u"activity-event-"_s + event.id);
    // Without a summary the server's action word stands in, so that the title, which is also the
    // accessible name, has something to say.
    const QString title = event.summary.isEmpty() ? event.action : event.summary;
    setAccessibleName(title);
    const ActivityModule module = activityModuleOf(event.module);
    QHBoxLayout* row = rowIn(this, 12);
    row->addWidget(new Badge(module.icon), 0, Qt::AlignTop);
    QVBoxLayout* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(title, {.weight = Weight::medium, .lines = 0}));
    // Only the time is shown here, in local time, since the feed puts the date in a heading above
    // the entries.
    const QString time = event.occurredAt.toLocalTime().toString(u"HH:mm"_s);
    texts->addWidget(new ElidedLabel(QStringList{module.label, time, event.actor.displayName}.join(u" · "_s),
        {.size = 12, .color = &UiColors::secondaryText, .lines = 0}));
    if (!event.entity || event.entity->label.isEmpty())
        return;
    QHBoxLayout* entity = addRow(texts, 4);
    entity->setContentsMargins(0, 4, 0, 0);
    entity->addWidget(new ElidedLabel(event.entity->label, {.size = 12, .color = &UiColors::accent}));
    // The arrow promises that a press leads somewhere, so it follows isClickable and not the mere
    // presence of a label.
    if (isClickable)
        entity->addWidget(new IconView(u"chevron_right"_s, 16, &UiColors::accent));
    entity->addStretch(1);
}
