/*
 * Holds the catalog's filter as one comparable value and declares what works with it: the test of
 * a single filling, the visible list, the choices to offer and the wording of the result. A state
 * built with no arguments asks for any status, no features and any thickness, and sorts by
 * formula. The filter dialog takes such a state and answers a new one.
 */
#pragma once

#include <QJsonObject>
#include <QStringList>

#include <optional>

// Which fillings the catalog shows, and in what order.

enum class GlassActivityFilter { all, active, inactive };
enum class GlassCatalogSortMode { formula, supplier, fillingType, thickness };

extern const QString allGlassSuppliersKey;
extern const QString allGlassTypesKey;

struct GlassCatalogFilterState {
    GlassActivityFilter status = GlassActivityFilter::all;
    QStringList features = {}; // a filling must have all of them
    QString supplierKey = allGlassSuppliersKey;
    QString typeKey = allGlassTypesKey;
    // Empty means any thickness, so zero is not needed as a marker; the dialog shows it as a
    // choice with an empty key.
    std::optional<int> thicknessMm = {};
    GlassCatalogSortMode sort = GlassCatalogSortMode::formula;

    bool operator==(const GlassCatalogFilterState&) const = default;
};

bool matchesGlassFilters(const QJsonObject& filling, const GlassCatalogFilterState& filter);
QList<QJsonObject> visibleGlassRows(const QList<QJsonObject>& fillings, const GlassCatalogFilterState& filter);

struct GlassCatalogFilterOption {
    QString key, label;
    bool operator==(const GlassCatalogFilterOption&) const = default;
};

// What there is to choose among these fillings.
QList<GlassCatalogFilterOption> glassSupplierFilterOptions(const QList<QJsonObject>& fillings);
QList<GlassCatalogFilterOption> glassTypeFilterOptions(const QList<QJsonObject>& fillings);
QList<int> glassThicknessFilterOptions(const QList<QJsonObject>& fillings);
QStringList glassFeatureFilterOptions(const QList<QJsonObject>& fillings, const QStringList& chosen);

QString labelOf(GlassCatalogSortMode sort);
// "Фильтр: активные, 32 мм"
QString glassCatalogFilterSummary(const QList<QJsonObject>& fillings, const GlassCatalogFilterState& filter);
