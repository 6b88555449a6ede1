#pragma once

#include <QString>

// What is open on the finance page.

enum class FinanceSection { purchasePrices, pricingRules };
enum class FinancePriceTab { profiles, glass, hardware, installationMaterials };
enum class FinanceHardwareScope { window, door };
enum class HardwarePriceCoverageMode { all, missing }; // which articles of hardware are listed

inline const QString allHardwareSuppliers = QStringLiteral("__all_hardware_suppliers__");
inline const QString missingHardwareSupplier = QStringLiteral("__missing_hardware_supplier__");
inline const QString allGlassSuppliers = QStringLiteral("__all_glass_suppliers__");
inline const QString missingGlassSupplier = QStringLiteral("__missing_glass_supplier__");

// How a list is read: for the first time, or again under what is there, which stays without a word when that fails.
enum class Reading { aloud, silent };

struct FinanceChoice {
    FinanceSection section = FinanceSection::purchasePrices;
    FinancePriceTab tab = FinancePriceTab::profiles;
    FinanceHardwareScope hardwareScope = FinanceHardwareScope::window;
    QString productionId, profileSystemId, hardwareSystemId; // empty: there is none
    HardwarePriceCoverageMode hardwareCoverage = HardwarePriceCoverageMode::all;
    QString hardwareSupplier = allHardwareSuppliers;
    QString glassSupplier = allGlassSuppliers; // stays while its supplier is gone
};

// Whose prices a table holds.
struct PricePlace {
    QString productionId;
    QString systemId = {}; // of profiles or of hardware, where prices belong to one

    bool operator==(const PricePlace&) const = default;
};
