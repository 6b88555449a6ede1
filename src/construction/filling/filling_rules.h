#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

#include <QSet>

#include <set>

// What glass and panels a construction holds, and which of them it can hold.

enum class GlassSelectionMode { selectNow, deferSelection, withoutGlass };
GlassSelectionMode glassSelectionModeOf(const Construction& construction);

bool isGlassApplicable(const Construction& construction);
bool hasFillingChoice(const Construction& construction); // for all areas, or for one of them at least
bool isFillingStepComplete(const Construction& construction); // chosen, or none wanted

bool hasFillingOfUnknownThickness(const Construction& construction); // older positions may only name theirs
std::set<int> usedFillingThicknesses(const Construction& construction); // whole mm
bool hasBeadForGlass(std::optional<int> thicknessMm, const QList<ProfileCatalogElement>& elements);

// The filling with which the position was opened. It stays under the same profile system, whatever is offered now.
bool isSavedGlassChoice(const Construction& construction, const Construction* opened);

GlassSnapshot glassSnapshotOf(const ConstructorCatalogItem& filling); // as a construction stores it
ConstructorCatalogItem fillingFromSnapshot(const GlassSnapshot& glass); // one that is offered no longer

// Every name under which the filling of an area is looked up. In a leaf that only a newer client knows those are its
// own.
class FillingKeys {
public:
    explicit FillingKeys(const SectionNode& root) { collect(root); }
    bool contains(const QString& key) const;

private:
    void collect(const SectionNode& node);

    QSet<QString> keys_;
    QStringList unknownLeaves_;
};

// What the production offers. The filling of a saved position stands before it when it is not among that.
QList<ConstructorCatalogItem> availableGlassTypes(
    const ProductionData& production, const Construction& construction, bool isExisting);

// Without the fillings of areas that are gone, and without a common one that no glazing bead holds. That of a single
// area stays then: the panel names its thickness, and the member chooses.
Construction withSettledFillings(
    Construction construction, const ProductionData& production, const Construction* opened);
