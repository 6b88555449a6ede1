#pragma once

#include "core/json.h"

#include <QHash>

// The server's answer to a recalculation, and how the shown order takes it in before it is loaded anew.

using PricingResults = QHash<QString, QJsonObject>; // by position id

QList<QJsonObject> recalcItemsOf(const QJsonObject& answer);
PricingResults indexRecalcByItemId(const QList<QJsonObject>& results);

// What the member has to know before he trusts the total.
struct RecalcCompleteness {
    bool hasNoResults = false;
    bool isStale = false; // calculated by an engine that is no longer in use
    int missing = 0; // positions without a price
    int partial = 0;

    bool isComplete() const { return !hasNoResults && !isStale && missing == 0 && partial == 0; }
    bool operator==(const RecalcCompleteness&) const = default;
};
RecalcCompleteness completenessOf(const QList<QJsonObject>& results);
bool hasStalePricingPath(const QList<QJsonObject>& results);

// Those that still belong to their position after the order was loaded anew: another window has another price, and the
// price is the order's. `before` is what they were calculated for.
PricingResults resultsThatHold(PricingResults results, const QJsonObject& before, const QJsonObject& now);

// A position whose price moved keeps the earlier one as `preview_base_unit_price`, for comparison.
QJsonObject mergeRecalcIntoOrder(QJsonObject order, const QJsonObject& answer);
