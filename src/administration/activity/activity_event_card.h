#pragma once

#include "administration/activity/activity_event.h"
#include "ui/controls/card.h"

// One entry of the journal. It can be pressed when its subject can be seen somewhere.
class ActivityEventCard : public Card {
public:
    explicit ActivityEventCard(const ActivityEvent& event);
};
