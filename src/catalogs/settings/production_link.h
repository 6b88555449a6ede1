#pragma once

#include "catalog_data/profile_element_link.h"

#include <QJsonObject>

struct LinkedElement {
    QString id;
    QString name; // for people, never empty
    QString article;
    std::optional<ProfileSystemElementRole> role;

    bool operator==(const LinkedElement&) const = default;
};

// What a production puts into a profile, or adds to it: a reinforcement or a component that the catalog links with it.
struct ProductionLink {
    QString id;
    ProfileElementLinkType type = ProfileElementLinkType::reinforcement;
    LinkedElement source, target;
    QJsonObject applicability; // where in a window it applies; empty: everywhere
    int sortOrder = 100;
    QString catalogQuantity, catalogUnit, catalogNotes;
    bool isEnabled = false;
    bool isDefault = false; // among those that compete with it: `linkSlotKey`
    QString quantity, unit, notes; // the production's own, as typed; empty: those of the catalog

    bool operator==(const ProductionLink&) const = default;
    bool isComponent() const { return type == ProfileElementLinkType::component; }
};

// Without those that have no id, or are of another kind.
QList<ProductionLink> readProductionLinks(const QList<QJsonObject>& entries);

// The place that several links may be meant for; empty: none in particular.
QString linkSelectionSlot(const ProductionLink& link);
// One link of each key is the default. It holds the source, the type, and the slot or else the applicability, in
// whatever order that was written.
QString linkSlotKey(const ProductionLink& link);
QString linkApplicabilitySummary(const ProductionLink& link); // "Импост: вертикальный · Монтаж: на силикон", or empty
QString assignmentGroupKey(ProfileElementLinkType type, const QString& sourceId); // of the links of one source

const QStringList& linkUnits(); // that a component can be counted in
std::optional<double> linkQuantity(const QString& typed); // a comma is a point
bool sameQuantity(const QString& one, const QString& other); // also when neither is there
