#pragma once

#include "construction/constructor_catalogs.h"
#include "construction/hardware/hardware_settings.h"
#include "construction/profiles/finish_options.h"
#include "construction/profiles/nonstandard_rules.h"
#include "construction/profiles/profile_element.h"

#include <QHash>

// What a production offers, as far as it has come. A failed load keeps the value that was there.
template <typename T> struct Loaded {
    T value = {};
    QString key = {}; // what the value was asked for, as a profile system of a production; empty: nothing came yet
    bool isLoading = false;
    QString error = {}; // in words, of the last load

    bool hasValue() const { return !key.isEmpty(); }
    bool isFor(const QString& wanted) const { return hasValue() && key == wanted; }
};

struct ProductionRules {
    NonstandardProductionRules nonstandard;
    HingeCoverFinishSettings hingeCoverFinishes = hingeCoverFinishTable();
    HandleModeSettings handleModes;
};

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
    bool hasElementsOf(const QString& profileSystemId) const; // those of another system may still be there
};

// The key of what is loaded for one profile system.
QString productionKey(const QString& productionId, const QString& profileSystemId);
