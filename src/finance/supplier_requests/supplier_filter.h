#pragma once

#include "finance/prices/price_table.h"
#include "ui/controls/choice.h"

// The suppliers of a price list as a filter. Each tab has its own keys for "all" and for rows without a supplier.

using SupplierOption = Choice;

inline const QString noSupplier = QStringLiteral("Без поставщика");

QString supplierOf(const QJsonObject& record); // empty: none
QString supplierNameOrPlaceholder(const PriceRow& row);
QString supplierKeyOf(const PriceRow& row, const QString& missingKey); // "Арго" and "арго " are one supplier
// One for each supplier, by name; those without one come last.
QList<SupplierOption> collectSuppliers(const QList<PriceRow>& rows, const QString& missingKey);
QString resolveSupplierFilterKey(
    const QList<SupplierOption>& options, const QString& key, const QString& allKey); // a lost one gives all
