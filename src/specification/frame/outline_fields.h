#pragma once

#include "ui/fields/slider_field.h"

// What can be set of an outline by sliding.

class TriangleApexField : public SliderField { // in per cent of the width
    Q_OBJECT

public:
    explicit TriangleApexField(QWidget* parent = nullptr);
};

class CircleDiameterField : public SliderField { // in mm
    Q_OBJECT

public:
    explicit CircleDiameterField(QWidget* parent = nullptr);
};
