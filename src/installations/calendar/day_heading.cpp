#include "installations/calendar/day_heading.h"

#include "installations/calendar/installations_by_day.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/centred_layout.h"

using namespace Qt::StringLiterals;

DayHeading::DayHeading()
    : day_(new ElidedLabel({}, {.size = 16, .weight = Weight::bold, .lines = 2})),
      count_(new ElidedLabel({}, {.color = &UiColors::secondaryText}))
{
    auto* middle = new CentredLayout(this, LazyRowsOptions().mostWidth); // it begins where the cards do
    middle->setContentsMargins(16, 12, 16, 12);
    auto* line = new QWidget;
    middle->addWidget(line);
    QHBoxLayout* row = rowIn(line, 8);
    row->addWidget(new IconView(u"event"_s, 20, &UiColors::accent));
    row->addWidget(day_, 1);
    row->addWidget(count_);
}

void DayHeading::show(QDate day, const QString& countText)
{
    day_->setText(longDayText(day));
    count_->setText(countText);
}
