#pragma once

#include "construction/hardware/door_hardware_kinds.h"
#include "drawing/canvas/palette.h"

#include <QSizeF>

class QPainter;

// A small door leaf with a handle or lock of one kind, for the cards from which a kind is chosen. A value: repaint when
// a new one is not equal to the old one.
struct DoorHardwareKindPictogram {
    DoorHardwareKind kind = DoorHardwareKind::handleLever;
    bool selected = false;
    ConstructorPalette palette;

    void paint(QPainter& painter, QSizeF size) const;
    bool operator==(const DoorHardwareKindPictogram&) const = default;
};
