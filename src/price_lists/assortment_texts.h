#pragma once

#include "price_lists/price_list_target.h"

#include <QJsonObject>

// What the price list of a profile system says differently from that of a hardware system.
struct AssortmentTexts {
    QString elementKeys; // what the keys of its controls begin with
    QString title, subtitle, note;
    QString nothing, pickFile; // while there is no price list
    QString confirmedTitle, confirmedCount, missing; // of the confirmed one; "%1 … %2": count and time
    QString checkedTitle, checkedReplacement; // of the one that was checked
    QString catalogCounts; // all, delivered, left out
    QString confirmation, withdrawal; // the questions before them
    QString attachedNotice;
    QString attachedCountKey, catalogCountKey, matchedCountKey, excludedCountKey; // in the answers
};
const AssortmentTexts& assortmentTexts(PriceListKind kind);

struct AssortmentCounts {
    qint64 catalog = 0, matched = 0, excluded = 0;
};
// `selected` is the number of ticked rows, for a preview that does not count what they match.
AssortmentCounts assortmentCountsOf(const QJsonObject& preview, PriceListKind kind, qsizetype selected);

QString formatConfirmedAt(const QString& time); // "2025-03-04T09:15:00Z" reads "2025-03-04 09:15"
