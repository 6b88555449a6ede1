#pragma once

#include "drawing/drawing_context.h"

// Handle and hinges of a window's sash.

// Where the handle sits on the sash's profile. Its lever hangs down when `angle` is 0.
struct HandlePlace {
    QPointF center; // of the rosette
    double angle = 0; // degrees, clockwise
    double rosetteLength = 0;
    double leverLength = 0;

    QRectF box() const; // around rosette and lever
};

HandlePlace handlePlace(const SashArea& sash, std::optional<double> heightMm, bool isCentered, double scale);

void drawHandleMark(const DrawingContext& context, const HandlePlace& place);
void drawHingeMarks(const DrawingContext& context, const SashArea& sash);
