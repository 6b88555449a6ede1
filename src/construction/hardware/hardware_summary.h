#pragma once

#include "construction/construction.h"
#include "construction/summary_block.h"

#include <functional>

// The hardware of a window or door in words; nothing when the construction takes none. A window's hardware is that of
// the given selection, else its own. `nameOfSystem` turns a system's code into the production's name for it.
using HardwareSystemName = std::function<QString(const QString& code)>;
std::optional<SummaryBlock> windowHardwareSummary(const Construction& construction,
    const std::optional<HardwareSelection>& selection = {}, const HardwareSystemName& nameOfSystem = {});

// Brand and series of the first of these systems with the code, else the name that everybody knows.
QString hardwareSystemDisplayName(const QString& code, const QList<QJsonObject>& systems);

// What a part of a door's hardware is called: by its kind ("latch_lock"), by its group ("lock"). Empty for other codes.
QString doorComponentFamilyLabel(const QString& kind);
QString doorComponentTypeLabel(const QString& group);
