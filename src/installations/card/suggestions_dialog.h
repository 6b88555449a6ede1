#pragma once

#include "core/task.h"
#include "installations/records/installation_line.h"

class QWidget;

// Shows the materials that the server proposes, with what they would cost, and answers those that are wanted. Whoever
// has set a quantity higher by hand keeps it unless he says otherwise.
Task<QList<MaterialSuggestion>> showSuggestedMaterials(QWidget& opener, QList<MaterialSuggestion> suggestions);
