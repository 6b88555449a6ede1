#pragma once

#include "construction/profiles/profile_element.h"

#include <QJsonObject>

// What a production does with one element of a profile system.
struct ProductionElement {
    QString id;
    std::optional<ProfileSystemElementRole> role; // nothing: the master catalog has one that is not known here
    QString name; // for people, never empty
    QString article;
    QList<int> glassUnitThicknessesMm; // that a glazing bead holds, ascending
    bool isEnabled = false;
    bool isDefault = false; // of its role; glazing beads have one for each thickness
    bool isLeftOut = false; // switched on, but the constructor lacks it, as what the supplier doesn't deliver
    QJsonObject kept = {}; // prices and notes: they go back with each write as they came

    bool operator==(const ProductionElement&) const = default;
    bool isOffered() const { return isEnabled && !isLeftOut; } // in the constructor
    bool canBeDefault() const; // its role has one
    bool lacksThickness() const; // a glazing bead that nobody could find a place for: it can only be switched off
};

QList<ProductionElement> readProductionElements(const QList<QJsonObject>& entries); // those without an id are left out

// Of an element as the master catalog has it.
QString elementDisplayName(const QJsonObject& element);
std::optional<ProfileSystemElementRole> roleKey(QStringView role);
