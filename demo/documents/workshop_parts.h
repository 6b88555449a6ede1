#pragma once

#include "construction/construction.h"

// What the workshop cuts and orders for one construction, from the same geometry as its drawing.

struct DemoCut {
    QString name; // "Рама"
    QString article;
    int lengthMm = 0;
    int count = 0;
};

struct DemoGlassUnit {
    QString formula;
    int widthMm = 0;
    int heightMm = 0;
    int count = 0;

    double squareMetres() const { return widthMm / 1000.0 * heightMm / 1000.0 * count; }
};

struct DemoWorkshopParts {
    QList<DemoCut> profiles;
    QList<DemoCut> reinforcement;
    QList<DemoCut> beads;
    QList<DemoCut> glazingBars;
    QList<DemoGlassUnit> glass;
    int unfilledAreas = 0; // that wait for a glass unit
};
DemoWorkshopParts workshopPartsOf(const Construction& construction);

double metresOf(const QList<DemoCut>& cuts);
