#pragma once

#include "api/session_state.h"
#include "app/routes/location.h"

#include <optional>

// Where this member is sent instead of the location, or nothing when it may be opened.
std::optional<QString> redirectForSession(const SessionState& session, const Location& location);
