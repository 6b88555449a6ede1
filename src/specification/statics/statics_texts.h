#pragma once

#include "ui/theme/colors.h"

#include <QJsonObject>

// The server's check of a position against the wind, in words. `analysis` is its `statics_analysis`, `settings` are
// those of the order; either may be empty.

struct StaticsStatusView {
    QString label;
    QString detail; // may be empty
    QColor color; // chosen for white: shown through `legible`

    bool operator==(const StaticsStatusView&) const = default;
};

namespace StaticsColors {
inline const QColor passes{0x2E, 0x7D, 0x32};
inline const QColor nearLimit{0x9A, 0x67, 0x00}; // and outdated
inline const QColor fails{0xC6, 0x28, 0x28};
inline const QColor unknown{0x75, 0x75, 0x75};
} // namespace StaticsColors

StaticsStatusView staticsStatusOf(const QJsonObject& analysis, const QJsonObject& settings);
QString staticsStaleReasonText(const QString& reason);
QString staticsMethodology(const QJsonObject& analysis);
QString staticsDisclaimer();

// Empty for what is no number. "12,5" is none: the server writes a point.
QString formatStaticsNumber(const QJsonValue& value, int decimals); // "4,1"
QString formatStaticsQuantity(const QJsonValue& value, const QString& unit, int decimals); // "4,1 мм"

QString terrainCategoryText(const QString& category); // "A — открытая местность / побережье"
QString staticsTerrainText(const QString& chosen, const QString& effective);
QString windRegionSourceText(const QString& source);
QString spanSourceText(const QString& source);
QString joinPresentTexts(const QString& separator, const QStringList& parts);

// What the details dialog lists.
struct StaticsDetailsRow {
    QString label;
    QString value;

    bool operator==(const StaticsDetailsRow&) const = default;
};
using StaticsDetailsRows = QList<StaticsDetailsRow>; // only those with a value

StaticsDetailsRows staticsMethodologyRows(const QJsonObject& analysis);
StaticsDetailsRows staticsWindRows(const QJsonObject& analysis);
StaticsDetailsRows staticsMemberRows(const QJsonObject& member);
