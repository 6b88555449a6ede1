#pragma once

#include "construction/production_data.h"

// What the sample production offers for one profile system, read from its catalogs as from the server's answers: for
// panels and rules that are looked at without one.
ProductionData demoProductionData(const QString& profileSystemId = QStringLiteral("system-70"), int fillings = 300);
