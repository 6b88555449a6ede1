#pragma once

#include "construction/construction.h"

// Windows and doors of every kind, for tests, pictures and the demo service. Their panes have fixed ids ("A", "B", ...
// in reading order), so that pictures and area keys stay the same from run to run.
struct SampleConstruction {
    QString name; // "arch-with-legs", fit for a file name
    Construction construction;
};

QList<SampleConstruction> sampleConstructions();
QList<SampleConstruction> rareConstructions(); // hard to draw; the demo's orders have none of them

Construction sampleConstruction(QStringView name); // throws FormatError when there is none
