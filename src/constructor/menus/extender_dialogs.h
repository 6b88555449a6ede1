#pragma once

#include "construction/edits/extender_choice.h"
#include "construction/edits/extenders.h"
#include "core/task.h"

class QWidget;

// Puts one extender together: its profile, colour and reinforcement. `replaced` is the one whose place it takes.
Task<std::optional<AdditionalProfileItem>> showExtenderPicker(QWidget& opener, ProfileElements elements,
    Construction construction, AdditionalProfileSide side, std::optional<AdditionalProfileItem> replaced = {});

// The whole stack of a side: its order, and what is in it. Nothing when it was closed without "Готово".
Task<std::optional<QList<AdditionalProfileItem>>> showExtenderStackDialog(
    QWidget& opener, ProfileElements elements, Construction construction, AdditionalProfileSide side);
