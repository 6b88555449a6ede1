#pragma once

#include <QJsonObject>
#include <QStringList>

// What a member reads when a position could not be priced, or only in part. `result` is what the last recalculation
// said about the position.
struct PositionPriceIssues {
    bool isPartial = false; // some of it has a price
    QString label; // of the position
    QString reason;
    QStringList computedParts; // "Заполнения: 4 200 ₽"; of a partial price
    QStringList missingLines; // without a purchase price
    QStringList messages; // of the calculation
    bool mustEnterPrices = false; // that would help
};

PositionPriceIssues positionPriceIssuesOf(const QJsonObject& position, const QJsonObject& result);
QStringList computedPartTotals(const QJsonObject& result);
QStringList pricingIssueMessages(const QJsonObject& result);
// Whether the issue says no more than one of the missing lines does.
bool isIssueCoveredByMissingLine(const QJsonObject& result, const QJsonObject& issue);
