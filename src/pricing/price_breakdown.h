#pragma once

#include "pricing/breakdown_lines.h"

#include <optional>

struct PriceFigure {
    QString caption;
    QString value;

    bool operator==(const PriceFigure&) const = default;
};

// The markup on one group of products, and what is in that group.
struct MarkupGroupRow {
    QString label;
    std::optional<double> base, percent, amount;
    QString priceColumn;
    QList<BreakdownLineRow> rows;
};
QList<PriceFigure> groupSummaryTiles(const MarkupGroupRow& group); // base, percent, markup, sum

// Why a position costs what it costs.
struct PriceBreakdown {
    QList<PriceFigure> totals;
    QString profileName; // whose markups they are; may be empty
    QList<MarkupGroupRow> groups;
};

// `result` is what the last recalculation said about the position; an amount that it lacks comes from the position.
PriceBreakdown priceBreakdownOf(
    const QJsonObject& position, const QJsonObject& result, double taxMultiplier, const QString& taxLabel);
QList<MarkupGroupRow> markupGroupRows(const QJsonObject& result);

QString rubleText(std::optional<double> amount); // "—" for nothing
QString formatPercentText(std::optional<double> percent); // "12,50%"
