#pragma once

#include "api/session_state.h"

// What a member may do in the orders section beyond what each order says of itself.

bool canCreateOrders(const SessionState& session); // whoever could do something with them then
bool canManageOrders(const SessionState& session); // name the stages, take back what was handed over
bool canIssueReadyOrders(const SessionState& session);
bool canDeleteFromArchive(const SessionState& session); // for good
bool showsOrdersScopeToggle(const SessionState& session); // managers who also see the orders of their colleagues
