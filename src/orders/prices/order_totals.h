#pragma once

#include "order_data/order_recalculation.h"

#include <functional>
#include <optional>

struct OrderTotals {
    qint64 positions = 0; // an assembled one counts once
    qint64 products = 0;
    qint64 unpriced = 0; // positions that the total lacks, or a part of them
    double cost = 0;
    double discount = 0;
    double total = 0; // 0 or less: not known
    bool isSettled = true; // false: the server is still to say what the shown quantities cost

    QString countsText() const; // "3 позиции (5 изделий)"
    QString totalText(const QString& unknown) const; // "22 750 ₽"
};

// `quantityOf` says how many of an item the page shows, `results` what the last calculation said of them.
OrderTotals orderTotalsOf(const QJsonObject& order, const std::function<int(const QJsonObject&)>& quantityOf,
    const PricingResults& results = {});

// The order after some quantities alone have changed, by its summary: 1 KB in place of all positions. Nothing: other
// prices have moved with them.
std::optional<QJsonObject> withNewTotal(
    QJsonObject order, const QJsonObject& summary, const QHash<QString, int>& quantities);
