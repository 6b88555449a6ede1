#pragma once

#include "price_lists/price_list_target.h"
#include "ui/controls/choice.h"

#include <QJsonObject>
#include <QMap>
#include <QStringList>

// What a column of a price list holds. Columns are named by their headers, exactly as the file has them: the server
// looks for them again.
enum class ColumnRole { article, formula, price, name, thickness };
using PriceColumns = QMap<ColumnRole, QString>;

struct ColumnRoles {
    ColumnRole key; // by which the server finds the item
    ColumnRole price = ColumnRole::price;
    ColumnRole optional;
};
ColumnRoles columnRolesOf(PriceListKind kind);
QString columnKey(ColumnRole role); // in requests

QStringList importHeadersOf(const QJsonObject& uploaded);
QList<Choice> headerChoices(const QJsonObject& uploaded); // to choose a column from; nobody can choose a blank one

// Two ways to guess. For an assortment a column without a fitting header stays open, and a discounted price counts more
// than the usual one. For prices the first header stands in, and the server judges.
PriceColumns pickPriceColumns(const QStringList& headers);
PriceColumns autoMapPriceColumns(const QStringList& headers);
