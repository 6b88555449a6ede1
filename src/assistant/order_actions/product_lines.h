#pragma once

#include "assistant/contracts/workspace_action.h"

QStringList linesOfProduct(const AiPreparedProduct& product); // size, profile and glass, hardware
