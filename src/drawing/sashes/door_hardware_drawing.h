#pragma once

#include "drawing/frame/pane_captions.h"

// Handle, keyhole, hinges and closer of an office door, in place of a window's handle and hinges.

// One component of every slot is drawn; of `custom` all are named.
struct DoorHardwareBySlot {
    const DoorHardwareComponent* handle = nullptr;
    const DoorHardwareComponent* lock = nullptr;
    const DoorHardwareComponent* cylinder = nullptr;
    const DoorHardwareComponent* hinge = nullptr;
    const DoorHardwareComponent* closer = nullptr;
    QList<const DoorHardwareComponent*> custom;
};

// Points into `components`.
DoorHardwareBySlot groupDoorHardwareBySlot(const QList<DoorHardwareComponent>& components);
int hingeCount(const DoorHardwareBySlot& hardware);
QList<double> doorHingePositions(
    const SashArea& sash, int count, const HingePlacement& placement, double scale, bool isCompact); // y of the centres

void drawDoorHardware(const DrawingContext& context, const SashArea& sash, const DoorHardwareBySlot& hardware);

// The part of the handle that lies over the glass; null without a handle.
QRectF doorLeverBox(const DrawingContext& context, const SashArea& sash, const DoorHardwareBySlot& hardware);
