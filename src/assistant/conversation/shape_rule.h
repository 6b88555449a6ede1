#pragma once

#include <QString>

// Windows that are no rectangles are not drawn from words: "нарисуй арочное окно". With a draft at hand "сделай его
// арочным" asks for one, too.
bool isNonstandardShapeRequest(const QString& text, bool hasProductContext);
