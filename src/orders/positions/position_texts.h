#pragma once

#include "construction/position_summary.h"

#include <QJsonObject>

#include <optional>

// What the list of an order's positions says about one of them.

// "ОК-3", "Окно ОК-12 кухня", "12б": the number by which people order positions. Nothing for "Кухня".
std::optional<qint64> positionNumberOf(const QJsonValue& text);

// The member's own name of a position ("Кухня"), without its number; `fallback` when it has none.
QString positionLabelOf(const QJsonObject& item, const QString& fallback = {});
QString displayLabelOf(const QString& number, const QString& label); // "3 · Кухня"; either may be missing

// The construction is that of the item.
bool isOfficeDoorItem(const QJsonObject& item, const Construction& construction);
QString productTypeLabel(const QJsonObject& item, const Construction& construction); // "Окно"
QString constructionTypeLabel(const QJsonObject& item, const Construction& construction); // "Две створки"
PositionSummary itemSummaryOf(const QJsonObject& item, const Construction& construction);
QStringList summaryLinesOf(const PositionSummary& summary); // below its title

QString itemSizesText(const QJsonObject& item); // "1300 × 1400 мм"
