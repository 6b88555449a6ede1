#pragma once

#include "installations/records/installation_catalog_item.h"

// A work or material of an installation as its form holds it, with the numbers as they were typed. Works cost what is
// typed; what materials cost only the server knows.
struct LineFields {
    InstallationLineKind kind = InstallationLineKind::work;
    QString catalogItemId = {}; // empty: a manual line, which only a work can be
    QString name = {}, description = {};
    QString unit = QStringLiteral("шт.");
    QString quantity = QStringLiteral("1");
    QString salePrice = {}; // for one unit, roubles
    QString costPrice = {};
    QString notes = {};

    bool operator==(const LineFields&) const = default;
    static LineFields of(const InstallationLine& line);

    void take(const InstallationCatalogItem& item); // quantity and notes stay
    void setKind(InstallationLineKind kind); // and is linked to nothing any more

    bool lacksMaterial() const { return kind == InstallationLineKind::material && catalogItemId.isEmpty(); }
    QString preview() const; // what it will cost
    // Of fields without a problem. A line that was there before keeps its id and place.
    InstallationLine onto(const InstallationLine& before) const;
};

// What is wrong with a typed text, or nothing.
QString problemOfQuantity(const QString& typed);
QString problemOfUnitPrice(const QString& typed);
