#pragma once

#include "editing/position_facts.h"

// Sashes for which the production has no hardware, each with the reason:
// "Секция 2: нет подходящей фурнитуры для откидной створки (фальц 600 × 1400 мм). ..."
QStringList openingApplicabilityBlockers(const PositionFacts& facts);
