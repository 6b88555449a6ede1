#pragma once

#include "construction/constructor_catalogs.h"
#include "construction/hardware/hardware_settings.h"
#include "construction/profiles/finish_options.h"
#include "construction/profiles/nonstandard_rules.h"
#include "construction/profiles/profile_element.h"
#include "core/loaded.h"

#include <QHash>

struct ProductionRules {
    NonstandardProductionRules nonstandard;
    HingeCoverFinishSettings hingeCoverFinishes = hingeCoverFinishTable();
    HandleModeSettings handleModes;
    // Why what the profile system has instead of the company's `nonstandard` rules is unknown, in words. Arches wait
    // for it, no other window does.
    QString overridesError;
};

// What a production offers, as far as it has come.
struct ProductionData {
    QString productionId;
    ConstructorCatalogs catalogs; // profile systems and fillings: the page loads them with the order
    Loaded<QList<ProfileCatalogElement>> elements; // of the chosen profile system, by their codes
    Loaded<QList<ProfileFinishOption>> finishes; // of the chosen profile system
    Loaded<ProductionRules> rules; // with what the chosen profile system overrides
    Loaded<QList<QJsonObject>> hardwareSystems;
    Loaded<QList<QJsonObject>> doorParts;
    QHash<QString, Loaded<QString>> drawings; // of sections, as data URLs, by `profileDrawingKey` of the element

    const ConstructorCatalogItem* profileSystem(const QString& id) const; // or null
    const ConstructorCatalogItem* glassType(const QString& id) const;
    const ProfileCatalogElement* element(const QString& id) const;
    // Null while they aren't there: those of another system may be.
    const QList<ProfileCatalogElement>* elementsOf(const QString& profileSystemId) const;
};

// The key of what is loaded for one profile system.
QString productionKey(const QString& productionId, const QString& profileSystemId);
