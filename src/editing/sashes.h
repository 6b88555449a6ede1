#pragma once

#include "construction/hardware/hardware_rules.h"
#include "editing/position_facts.h"

// The server knows no section tree, only a list: each fixed pane and each sash from 0 on, a shtulp leaf twice.

enum class HardwareSelectionMode {
    deferSelection, // the member chooses, as for every door
    withoutHardware,
    accado, // the server puts the kit together
};
HardwareSelectionMode hardwareSelectionMode(const Construction& construction, bool isDeferred = false);
HardwareSelectionMode hardwareSelectionMode(const PositionFacts& facts);

// The numbers of the sashes on the drawing, by their places in that list: "1.2", the halves of a shtulp leaf "2.1" and
// "2.2".
QStringList sashLabelsByIndex(const SectionNode& root);

// The list with `klg_mm` and `kly_mm`, the width and height inside of the rebate, as far as the server has told them
// for sashes of this size.
QList<QJsonObject> sashDescriptors(const Construction& construction, const PreviewAnswers& answers);
HardwareOffer hardwareOfferOf(const PositionFacts& facts);

// Readers of the answers. An empty object: nothing there.
// Only what is about this construction. While the next answer is on its way that of the same sashes holds: else a panel
// would lose what depends on it, and move under the pointer, whenever an option is switched.
QJsonObject currentOpeningApplicability(const PositionFacts& facts);
// Leaves count from 0 on, a shtulp leaf once.
QJsonObject findApplicabilityCandidate(const QJsonObject& applicability, int leafIndex, const QString& openingType);
QJsonObject previewSashAt(const QJsonObject& hardware, int sashIndex);
