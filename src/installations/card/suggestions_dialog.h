#pragma once

#include "core/task.h"
#include "installations/records/installation_line.h"

class QWidget;

// Shows the materials that the server proposes, with what they would cost. True: they are wanted.
Task<bool> showSuggestedMaterials(QWidget& opener, QList<MaterialSuggestion> suggestions);
