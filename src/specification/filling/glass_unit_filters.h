#pragma once

#include "specification/filling/offered_fillings.h"

#include <set>

struct FillingFeatureFilter {
    QString title;
    FillingFeature feature;
};
const QList<FillingFeatureFilter>& fillingFeatureFilters();

struct GlassUnitFilters {
    QString supplier; // empty: any
    QString search;
    std::set<int> paneThicknesses; // mm; one of them is enough
    std::set<int> glassUnitThicknesses; // mm; one of them is enough
    FillingFeatures features; // all of them
};

// The thicknesses of glass that a formula names, out of those that are made.
std::set<int> paneThicknessesOfFormula(const ConstructorCatalogItem& filling);
QString supplierLine(const ConstructorCatalogItem& filling); // "Стеклодом · Энергосберегающий, Аргон"

// All glass units among the fillings, in the order of their dialog. A key in the search has to be answered at once, so
// everything that they are compared by is made beforehand.
class GlassUnits {
public:
    GlassUnits(const OfferedFillings& fillings, const QStringList& recentIds);

    const OfferedFillings& all() const { return units_; }
    QList<int> filteredGlassUnits(const GlassUnitFilters& filters) const; // places in `all()`

    QStringList supplierOptions() const;
    std::set<int> paneThicknessOptions() const;
    std::set<int> glassUnitThicknessOptions() const;

private:
    bool fillingMatchesFilters(int unit, const GlassUnitFilters& filters, const QString& search) const;

    OfferedFillings units_;
    QList<std::set<int>> panes_;
};
