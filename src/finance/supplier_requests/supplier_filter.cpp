#include "finance/supplier_requests/supplier_filter.h"

#include <QSet>

#include <algorithm>

QString supplierOf(const QJsonObject& record)
{
    const QString name = trimmedTextOf(record, u"supplier_name");
    return name.isEmpty() ? trimmedTextOf(record, u"supplierName") : name;
}

QString supplierNameOrPlaceholder(const PriceRow& row)
{
    return row.supplier.isEmpty() ? noSupplier : row.supplier;
}

QString supplierKeyOf(const PriceRow& row, const QString& missingKey)
{
    return row.supplier.isEmpty() ? missingKey : row.supplier.toLower();
}

QList<SupplierOption> collectSuppliers(const QList<PriceRow>& rows, const QString& missingKey)
{
    QList<SupplierOption> options;
    QSet<QString> seen;
    for (const PriceRow& row : rows) {
        const QString key = supplierKeyOf(row, missingKey);
        if (!seen.contains(key))
            options.append({.key = key, .text = supplierNameOrPlaceholder(row)});
        seen.insert(key);
    }
    const auto order = [&missingKey](
                           const SupplierOption& option) { return std::pair(option.key == missingKey, option.text); };
    std::ranges::sort(options, {}, order);
    return options;
}

QString resolveSupplierFilterKey(const QList<SupplierOption>& options, const QString& key, const QString& allKey)
{
    return std::ranges::find(options, key, &SupplierOption::key) == options.end() ? allKey : key;
}
