#pragma once

#include "construction/position_draft.h"

// A position as the order stores it, made ready for the constructor.

// What the page edits beside the drawing.
struct OpenedPosition {
    PositionDraft draft;
    QString assemblyGroupId; // empty: a single position
    int number = 0;
    QString notes; // of a single position; the name of an assembled one
    int quantity = 1; // pieces
    QJsonObject status; // saved with it
    bool isLegacyAssembly = false; // its connectors must be chosen again
    // Its configuration cannot be read: what is shown was made from a few older fields, and saving would replace it.
    bool isGuessed = false;
};

OpenedPosition openedItem(const QJsonObject& item);
OpenedPosition openedGroup(const QJsonObject& group, std::optional<int> focusModuleIndex); // throws FormatError
