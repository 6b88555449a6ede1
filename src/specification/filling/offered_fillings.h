#pragma once

#include "construction/catalog_item.h"
#include "editing/position_facts.h"

// What a filling is picked by, beside its kind.
enum class FillingFeature { energy = 1, multifunctional = 2, triplex = 4, tempered = 8, reinforced = 16 };
Q_DECLARE_FLAGS(FillingFeatures, FillingFeature)
Q_DECLARE_OPERATORS_FOR_FLAGS(FillingFeatures)

// A filling with everything that thousands of them are sorted and searched by.
struct OfferedFilling {
    ConstructorCatalogItem item;
    QString label;
    QString labelKey, supplierKey; // in lower case
    QString searchKey; // of label and formula
    FillingFeatures features;

    explicit OfferedFilling(ConstructorCatalogItem filling);
    bool isGlassUnit() const { return item.fillingTypeSystemCode == QLatin1StringView("glass_unit"); }
};
using OfferedFillings = QList<OfferedFilling>;

QString fillingOptionLabel(const ConstructorCatalogItem& filling); // says when it is offered no longer
const OfferedFilling* fillingWithId(const OfferedFillings& fillings, const QString& id); // or null

// A position keeps its filling as it was chosen. Says so when the record was changed in the catalog since; else
// nothing.
QString formerFillingLabel(const GlassSnapshot& chosen, const OfferedFillings& fillings);

// The production's fillings that a glazing bead of the chosen system holds. The one of a saved position stays first
// even when none does.
QList<ConstructorCatalogItem> offeredFillingChoices(const PositionFacts& facts);

// Prepares them anew only when the catalog, the beads or the saved filling have changed.
class FillingOffer {
public:
    const OfferedFillings& update(const PositionFacts& facts);

private:
    QList<ConstructorCatalogItem> catalog_;
    QList<ProfileCatalogElement> elements_;
    QString beyondCatalog_;
    bool areBeadsKnown_ = false;
    OfferedFillings fillings_;
};
