#include "installations/calendar/installation_calendar_view.h"

InstallationCalendarView::InstallationCalendarView(InstallationsState& state) : state_(state)
{
    connect(&state_, &InstallationsState::changed, this, &InstallationCalendarView::refresh);
    refresh();
}

void InstallationCalendarView::refresh() { }
