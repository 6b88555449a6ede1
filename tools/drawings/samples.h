/*
 * Declares a named construction and the function that lists the samples.
 */
#pragma once

#include "construction/construction.h"

struct Sample {
    QString name;
    Construction construction;
};

QList<Sample> sampleConstructions();
