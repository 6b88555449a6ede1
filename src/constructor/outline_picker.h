#pragma once

#include "construction/position_draft.h"
#include "ui/dialogs/notices.h"

// "Трапециевидное окно"; of a rectangle: that it may have another outline.
QString outerShapeLabel(const OuterShape& outline);

// Asks for the kind of outline, and of an arch for its subtype. The answer has the parameters that such an outline
// starts with: those of the present one where it is of the same kind. A module keeps straight sides for its connectors.
Task<std::optional<OuterShape>> pickOuterShape(Dialogs& dialogs, PositionDraft draft);
