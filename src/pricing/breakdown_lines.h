#pragma once

#include <QJsonObject>
#include <QString>

// What the price of one group, as profiles or glass units, is made of. Lines of one kind are merged into one row.
struct BreakdownLineRow {
    QString label;
    QString quantity; // "6,5 м · 2 хлыста"
    QString unitPrice; // "510 ₽/м"
    double total = 0;
    bool needsAttention = false; // something in it has no price

    bool operator==(const BreakdownLineRow&) const = default;
};

// Rows that need attention come first. `breakdown` is that of a recalculated position.
QList<BreakdownLineRow> groupCompositionRows(const QString& group, const QJsonObject& breakdown);
QString markupGroupLabel(const QString& group);
QString groupPriceColumnTitle(const QString& group); // "Цена/м"
QString openingTypeLabel(const QString& opening); // "поворотная"; empty when there is nothing to say

QString formatQuantityText(double value); // "2", "2,50": whole, or with two decimals
QString formatMetresText(double metres); // "17,425 м"
QString stockBarCountText(double count); // "3 хлыста"
