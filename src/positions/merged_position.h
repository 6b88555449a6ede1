#pragma once

#include "construction/production_data.h"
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
    PositionContent mine;
    PositionContent now; // what the order holds
    const ProductionData& production; // what follows from an edit is nobody's change
    QList<ReplacedValue> told = {}; // what the member replaces knowingly
    QList<PositionContent> attempts = {}; // his own saves without an answer: they may stand there by now
};

// Where both changed the same, one of the two contents holds; without such a thing they are equal.
struct MergedPosition {
    PositionContent mine;
    PositionContent theirs;
    QList<ReplacedValue> replaced; // by `mine`, of the colleague's: what has to be asked about
};

// Merges by what one person decides at a time, not by fields: what comes out is what one of the two saw, or what one
// person would have got who did both.
MergedPosition mergedPosition(const PositionVersions& versions);

// Equal for what two people have drawn alike.
QJsonObject comparableJson(const Construction& construction);

// A window is the same one in all versions, whatever its place is by now.
QString windowKeyOf(const AssemblyModule& module);
const AssemblyModule* windowWithKey(const PositionDraft& draft, const QString& key); // or null
