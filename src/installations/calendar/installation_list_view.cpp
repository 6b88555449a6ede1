#include "installations/calendar/installation_list_view.h"

InstallationListView::InstallationListView(InstallationsState& state) : state_(state)
{
    connect(&state_, &InstallationsState::changed, this, &InstallationListView::refresh);
    refresh();
}

void InstallationListView::refresh() { }
