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
    bool isOffered = true; // false: it is switched off or deleted. Windows that have it keep it
    QJsonObject json = {}; // the whole record

    static BarProfile fromJson(const QJsonObject& json);
    bool operator==(const BarProfile& other) const { return json == other.json; }
};

QString barChoiceText(const BarProfile& bar); // "SP-18 · 18 мм"

// What is offered, and what the windows of this order have besides. `bars`: the production's catalog.
QList<BarProfile> barCatalogFor(const OrderBars& order, const QList<QJsonObject>& bars);
const BarProfile* barProfileById(const QList<BarProfile>& catalog, const QString& id); // or null
QList<BarProfile> barProfilesOfKind(const QList<BarProfile>& catalog, const QString& kind); // that are offered
BarProfile storedBar(const OrderBars& order, const QString& itemId); // as it was when the position was laid out
QString storedBarId(const OrderBars& order, const QString& itemId); // empty: the position has no bars
// The one profile that the stored layouts of these positions share; empty when there is none, or more than one.
QString commonStoredBarVariantId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog);
// With which the screen opens: the common one, else the usual one.
QString firstBarId(const OrderBars& order, const QStringList& itemIds, const QList<BarProfile>& catalog);
QString usualBarId(const QList<BarProfile>& catalog); // the default of those that are offered, else their first
