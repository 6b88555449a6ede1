#pragma once

#include "construction/construction.h"

#include <QSet>

// A glazing-bar layout holds for the panes over which it was laid.

// What it depends on: where there is glass, and which. Colours, prices and names don't count.
QJsonObject barGlassOf(const Construction& construction);
// By area key: glass that a slanted or round outline cuts, and panels. Whoever refuses bars there refuses all of them.
QSet<QString> areasWithoutBars(const Construction& construction);
