#pragma once

#include "construction/hardware/door_hardware.h"

#include <QStringList>

// The kinds of handles and locks from which a door's components are picked.
enum class DoorHardwareKind { handleLever, handleOffice, handleTube, lockLatch, lockRoller, lockOther };

struct DoorHardwareKindOption {
    DoorHardwareKind kind = DoorHardwareKind::handleLever;
    QString title;
    QString description;
    QStringList componentKinds; // of the catalog's components that belong to it
};

// Only handles and locks come in kinds; nothing for the other slots.
QList<DoorHardwareKindOption> doorHardwareKindsFor(DoorHardwarePresentationSlot slot);
