#pragma once

#include "finance/prices/price_table.h"

#include <QDate>

// Asking a supplier for his prices: a letter that the member sends himself.

struct SupplierRequest {
    QList<PriceRow> articles; // of one supplier
    QString hardwareSystem; // its name
};
QString buildSupplierRequestText(const SupplierRequest& request, QDate date);

QString requestArticleKey(const PriceRow& article); // equal ones are asked for together

QString positionCountNominative(qint64 count); // "1 позиция"
QString positionCountAccusative(qint64 count); // "1 позицию"
