#pragma once

#include <QJsonObject>
#include <QStringList>

// What changed in one position since the offer that the client has, in words. `details` is the position's entry of
// lineChangeDetailsByItemId. Unit prices are left out: people compare the sum of the position.

QString offerChangeTooltipText(const QJsonObject& details); // for a marker: the offer and the first few changes
QString baseOfferTitle(const QJsonObject& details); // "Базовое КП v2"
QString baseOfferDates(const QJsonObject& details); // "Выдано ... · действует до ..."; empty: unknown
QStringList offerChangeLines(const QJsonObject& details); // empty: nothing is known
QStringList offerChangeEventLines(const QJsonObject& details); // newest first
