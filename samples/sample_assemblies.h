#pragma once

#include "construction/assembly.h"

// Assembled positions of two to five modules, for tests, pictures and the demo service.
struct SampleAssembly {
    QString name; // fit for a file name
    AssemblyGroup group;
};

QList<SampleAssembly> sampleAssemblies();
QList<SampleAssembly> rareAssemblies(); // of two profile systems, or of trapezoids; the demo's orders have none of them
