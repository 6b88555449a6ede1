#pragma once

#include "construction/geometry/glazing_bars.h"
#include "construction/production_data.h"

#include <QHash>
#include <QSet>

// The positions of an order as the screen for glazing bars sees them. Read once; after a conflict read again as a
// whole.

struct GlazingBarLayoutModule {
    QString itemId;
    QJsonObject item; // of the order
    int index = 0;
    QRectF placeMm; // in its group, y downwards
};

// A position, single or assembled: what people tick, open and hang on the guides.
struct GlazingBarLayoutTarget {
    QString key; // "group:12", or the item's id
    QString label;
    QList<GlazingBarLayoutModule> modules; // at least one
    QJsonObject group = {}; // empty for a single position

    bool isAssembly() const { return !group.isEmpty(); }
    QRectF extentMm() const; // of its modules
    double widthMm() const; // with what the group says
};

struct ItemBars {
    Construction construction; // as it was stored, a door on the threshold that its production makes
    QJsonObject storedLayout; // its `decorativeBars`; empty: none
    ProfileDrawingMetrics metrics;
    QSet<QString> areasWithoutBars = {}; // slanted glass and panels, by area key
    bool hasGlassForBars = true; // false: none of it can have bars, as in a slanted window
};

struct OrderBars {
    QString orderId;
    std::optional<int> revision; // writes name it: nothing of a colleague's is overwritten unseen
    QList<GlazingBarLayoutTarget> targets; // assembled ones first
    QHash<QString, ItemBars> items; // whose constructions can be read

    static OrderBars fromOrder(const QJsonObject& order);
    void settleThresholds(const ProductionData& production); // of its doors; until then they are the usual ones
    const GlazingBarLayoutTarget* target(const QString& key) const; // or null
    const GlazingBarLayoutTarget* targetOfItem(const QString& itemId) const;
    // What the drawing of a target covers, with its extenders; from the target's corner, y downwards.
    QRectF coveredMm(const GlazingBarLayoutTarget& target) const;
    double widestTargetMm() const; // at least 1, with as much room on either side as its extenders need
    // What all stored layouts agree on, or nothing: their `referenceMode` or `layoutMode`, among the allowed words.
    std::optional<QString> commonStoredLayoutValue(
        const QStringList& itemIds, QStringView key, const QStringList& allowed) const;
};

QStringList itemIdsOf(const GlazingBarLayoutTarget& target);
QRectF withExtenders(const QRectF& placeMm, const Construction& construction);
// Whether the glass of a target lies as it did, so that its bars still fit: another colour moves none.
bool hasSameGlass(const OrderBars& one, const OrderBars& other, const GlazingBarLayoutTarget& target);
