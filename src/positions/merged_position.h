#pragma once

#include "core/merged_changes.h"
#include "positions/opened_position.h"

// What a member changes of a position.
struct PositionContent {
    PositionDraft draft; // `orderItemId` tells which stored module each one is
    QString notes; // the name of an assembled position
    int quantity = 1; // pieces
};

struct PositionVersions {
    PositionContent opened; // what the member was shown
    PositionDraft settled; // its draft with what every first edit brings along: nobody's change
    PositionContent mine;
    PositionContent now; // what the order holds
    QList<ReplacedValue> told = {}; // what the member replaces knowingly
};

struct MergedPosition {
    PositionContent content; // on top of `now`
    QList<ReplacedValue> replaced; // what both changed, each in a way of his own
    QStringList replacedTexts; // the same as people read it: "Ширина: 1350 мм, у вас 1400 мм"
};

// Where both changed the same, `preferred` holds.
enum class PreferredVersion { mine, now };
MergedPosition mergedPosition(const PositionVersions& versions, PreferredVersion preferred = PreferredVersion::mine);
