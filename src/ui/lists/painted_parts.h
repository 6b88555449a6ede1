#pragma once

#include <QRect>
#include <QString>

class QWidget;

// Something that can be pressed but is painted, as a button in a table's cell.
struct PaintedPart {
    QWidget* surface = nullptr; // takes the clicks
    QRect place; // in it
    bool isEnabled = true;
};

// A control that paints such parts. Tests find them by their text, hint or element key, as they find widgets.
class PaintedParts {
public:
    virtual ~PaintedParts() = default;
    virtual PaintedPart findPart(const QString& textOrKey) = 0; // without a surface when there is none
};
