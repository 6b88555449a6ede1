#pragma once

#include "administration/activity/activity_event.h"
#include "ui/controls/card.h"

// One entry of the journal. It can be pressed when this member can see its subject somewhere.
class ActivityEventCard : public Card {
public:
    ActivityEventCard(const ActivityEvent& event, bool isClickable);
};
