#pragma once

#include <QString>

// What a supplier's price list tells about.
enum class PriceListKind {
    profiles, // the elements of one profile system
    fillings,
    hardware // the articles of one hardware system
};

enum class ImportUse {
    assortment, // what the supplier does not deliver is no longer offered; prices stay
    prices // purchase prices are taken over
};

struct PriceListTarget {
    PriceListKind kind = PriceListKind::profiles;
    QString productionId;
    QString systemId = {}; // of profiles or of hardware
    ImportUse use = ImportUse::assortment;

    bool operator==(const PriceListTarget&) const = default;
};
