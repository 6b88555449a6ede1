#pragma once

#include "construction/hardware/hardware_selection.h"

#include <QMap>
#include <QSet>
#include <QString>

#include <optional>

// Where the height of a handle is measured from.
enum class HandleDimensionBase { frameBottom, sashBottom };

// How many parts of a sash's hardware are bound to each place.
struct BindingPlacementCounts {
    int top = 0;
    int bottom = 0;
    int side = 0;
    int rear = 0;
    int vertical = 0;
    int upperSide = 0;

    bool operator==(const BindingPlacementCounts&) const = default;
};

// What the server's hardware preview says about the sashes of a construction. Sashes are named by their number on the
// drawing ("1", "1.2"), the halves of a shtulp leaf by its number with ".1" (left) and ".2".
struct SashHardware {
    // In mm, by the sash's place: every fixed pane and every sash counts from 0 on, a shtulp leaf twice.
    QMap<int, double> handleHeightsBySash;
    std::optional<HardwareShtulpPassiveStrategy> shtulpPassiveStrategy;
    QSet<QString> microventSashes;
    QSet<QString> hiddenHingeSashes;
    QSet<QString> securitySashes;
    QSet<QString> mishandlingDeviceSashes;
    QSet<QString> adjustableTiltHingeSashes;
    QSet<QString> additionalScissorsSashes;
    QMap<QString, BindingPlacementCounts> bindingPlacementsBySash;
    QMap<QString, QString> upperHingeLimitBySash; // the largest weight that the hinge carries, as a text
    QMap<QString, QString> lowerHingeLimitBySash;

    bool operator==(const SashHardware&) const = default;
};
