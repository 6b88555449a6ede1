#pragma once

#include "administration/people/invitation_dialog.h"
#include "administration/people/people_state.h"

// Invites somebody, reads the lists again and shows the one-time link, all over this screen.
Task<> inviteMember(QWidget& screen, ApiClient& api, PeopleState& state, InvitationPlace place);
