#include "catalogs/fillings/filling_filter.h"

#include "catalogs/fillings/filling_record.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

const QString allGlassSuppliersKey = u"__all_glass_catalog_suppliers__"_s;
const QString allGlassTypesKey = u"__all_glass_catalog_types__"_s;

bool matchesGlassFilters(const QJsonObject& filling, const GlassCatalogFilterState& filter)
{
    if (filter.status != GlassActivityFilter::all
        && isGlassActive(filling) != (filter.status == GlassActivityFilter::active))
        return false;
    if (filter.supplierKey != allGlassSuppliersKey && glassSupplierKey(filling) != filter.supplierKey)
        return false;
    if (filter.typeKey != allGlassTypesKey && glassTypeKey(filling) != filter.typeKey)
        return false;
    if (filter.thicknessMm && glassThicknessMm(filling) != *filter.thicknessMm)
        return false;
    if (filter.features.isEmpty())
        return true;
    const QStringList tags = glassFeatureTags(filling);
    return std::ranges::all_of(
        filter.features, [&tags](const QString& feature) { return containsIgnoringCase(tags, feature); });
}

namespace {

// What a filling is compared by, read once: thousands of them are sorted while somebody waits.
struct GlassRowOrder {
    QString text; // first, where the order is not that of the thickness
    int thicknessMm;
    QString formula;
    qsizetype index;
};

GlassRowOrder orderOf(const QJsonObject& filling, GlassCatalogSortMode sort, qsizetype index)
{
    GlassRowOrder order{
        .thicknessMm = glassThicknessMm(filling), .formula = glassFormulaSortKey(filling), .index = index};
    if (sort == GlassCatalogSortMode::formula)
        order.text = order.formula;
    else if (sort == GlassCatalogSortMode::supplier)
        order.text = glassSupplierLabel(filling);
    else if (sort == GlassCatalogSortMode::fillingType)
        order.text = glassFillingTypeLabel(filling);
    return order;
}

bool compareGlassRows(const GlassRowOrder& one, const GlassRowOrder& other)
{
    return std::tie(one.text, one.thicknessMm, one.formula, one.index)
        < std::tie(other.text, other.thicknessMm, other.formula, other.index);
}

} // namespace

QList<QJsonObject> visibleGlassRows(const QList<QJsonObject>& fillings, const GlassCatalogFilterState& filter)
{
    QList<GlassRowOrder> orders;
    for (qsizetype i = 0; i < fillings.size(); ++i)
        if (matchesGlassFilters(fillings[i], filter))
            orders.append(orderOf(fillings[i], filter.sort, i));
    std::ranges::sort(orders, compareGlassRows);
    QList<QJsonObject> rows;
    rows.reserve(orders.size());
    for (const GlassRowOrder& order : std::as_const(orders))
        rows.append(fillings[order.index]);
    return rows;
}

// The first filling with a key gives its name.
static QList<GlassCatalogFilterOption> optionsOf(
    const QList<QJsonObject>& fillings, QString (*keyOf)(const QJsonObject&), QString (*nameOf)(const QJsonObject&))
{
    QList<GlassCatalogFilterOption> options;
    QSet<QString> seen;
    for (const QJsonObject& filling : fillings) {
        const QString key = keyOf(filling);
        if (seen.contains(key))
            continue;
        seen.insert(key);
        options.append({key, nameOf(filling)});
    }
    std::ranges::sort(options, {}, [](const GlassCatalogFilterOption& option) {
        return std::tuple(option.key == missingGlassSupplierKey, option.label, option.key); // without one: last
    });
    return options;
}

QList<GlassCatalogFilterOption> glassSupplierFilterOptions(const QList<QJsonObject>& fillings)
{
    return optionsOf(fillings, glassSupplierKey, glassSupplierLabel);
}

QList<GlassCatalogFilterOption> glassTypeFilterOptions(const QList<QJsonObject>& fillings)
{
    return optionsOf(fillings, glassTypeKey, glassFillingTypeLabel);
}

QList<int> glassThicknessFilterOptions(const QList<QJsonObject>& fillings)
{
    QSet<int> thicknesses;
    for (const QJsonObject& filling : fillings)
        if (const int thicknessMm = glassThicknessMm(filling); thicknessMm > 0)
            thicknesses.insert(thicknessMm);
    QList<int> sorted = thicknesses.values();
    std::ranges::sort(sorted);
    return sorted;
}

QStringList glassFeatureFilterOptions(const QList<QJsonObject>& fillings, const QStringList& chosen)
{
    QSet<QString> pool(chosen.begin(), chosen.end());
    for (const QJsonObject& filling : fillings)
        for (const QString& tag : glassFeatureTags(filling))
            pool.insert(tag);
    QStringList options;
    for (const QString& standard : standardGlassFeatureTags)
        if (containsIgnoringCase(pool.values(), standard))
            options.append(standard);
    QStringList others;
    for (const QString& tag : std::as_const(pool))
        if (!containsIgnoringCase(options, tag))
            others.append(tag);
    std::ranges::sort(others, {}, [](const QString& tag) { return std::pair(tag.toLower(), tag); });
    return options + others;
}

QString labelOf(GlassCatalogSortMode sort)
{
    switch (sort) {
    case GlassCatalogSortMode::formula:
        return u"По формуле"_s;
    case GlassCatalogSortMode::supplier:
        return u"По поставщику"_s;
    case GlassCatalogSortMode::fillingType:
        return u"По типу заполнения"_s;
    case GlassCatalogSortMode::thickness:
        return u"По толщине"_s;
    }
    return {};
}

static QString filterOptionLabel(const QList<GlassCatalogFilterOption>& options, const QString& key)
{
    const auto option = std::ranges::find(options, key, &GlassCatalogFilterOption::key);
    if (option != options.end())
        return option->label;
    return key == missingGlassSupplierKey ? glassSupplierLabel({}) : key; // the last filling of it has gone
}

QString glassCatalogFilterSummary(const QList<QJsonObject>& fillings, const GlassCatalogFilterState& filter)
{
    QStringList parts;
    if (filter.status != GlassActivityFilter::all)
        parts << (filter.status == GlassActivityFilter::active ? u"активные"_s : u"выключенные"_s);
    if (filter.supplierKey != allGlassSuppliersKey)
        parts << filterOptionLabel(glassSupplierFilterOptions(fillings), filter.supplierKey);
    if (filter.typeKey != allGlassTypesKey)
        parts << filterOptionLabel(glassTypeFilterOptions(fillings), filter.typeKey);
    if (filter.thicknessMm)
        parts << QString::number(*filter.thicknessMm) + u" мм"_s;
    parts << filter.features;
    if (filter.sort != GlassCatalogSortMode::formula)
        parts << u"сортировка: "_s + labelOf(filter.sort);
    return parts.isEmpty() ? u"Фильтр"_s : u"Фильтр: "_s + parts.join(u", "_s);
}
