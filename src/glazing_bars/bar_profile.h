#pragma once

#include "glazing_bars/order_bars.h"

// A glazing bar of the production's catalog.
struct BarProfile {
    QString id;
    QString kind; // "between_glass" or "overlay"
    double widthMm = 8;
    double minEdgeAxisMm = 0; // from the edge of the glass to the bar's axis
    double minAxisSpacingMm = 0;
    bool isDefault = false;
    QJsonObject json = {}; // the whole record

    static BarProfile fromJson(const QJsonObject& json);
    bool operator==(const BarProfile& other) const { return json == other.json; }
};

const BarProfile* barProfileById(const QList<BarProfile>& catalog, const QString& id); // or null
QList<BarProfile> barProfilesOfKind(const QList<BarProfile>& catalog, const QString& kind);
// The one profile that the stored layouts of these positions share; empty when there is none, or more than one.
QString commonStoredBarVariantId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog);
// With which the screen opens: the common one, else the catalog's default, else its first.
QString firstBarId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog);
