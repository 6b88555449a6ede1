#pragma once

#include <QJsonObject>
#include <QStringList>

#include <optional>

// Why a position has no full price, and what the lines of a price are called. `result` is what the last recalculation
// said about the position; `line` one part of its price: a profile, a filling, a piece of hardware, an extra.

// "рама 100-20, фурнитура и ещё 2"; nothing for a position that is priced.
std::optional<QString> describePricingIssuesLine(const std::optional<QJsonObject>& result);
QString pricingReasonText(const QString& reason); // of the server's code, or the reason itself
QStringList orderItemPriceLines(const QJsonObject& result); // the lines without a price, each name once

std::optional<QString> breakdownLineLabel(const QString& group, const QJsonObject& line); // nothing for a priced one
std::optional<QString> glassLineName(const QJsonObject& line);
QString doorComponentLineLabel(const QJsonObject& line);
QString priceRoleLabel(const QString& role); // "sash" is "створка"
bool lineHasNoPrice(const QJsonObject& line);

std::optional<QString> pricingTermsSummaryText(const QJsonObject& order); // "НДС 20%"
