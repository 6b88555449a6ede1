#pragma once

#include "api/session_state.h"

// How the shell speaks of the signed-in member.
QString memberDisplayName(const SessionState& session);
QString sessionCompanyName(const SessionState& session); // empty: none is known
QString sessionRoleCaption(const SessionState& session);
