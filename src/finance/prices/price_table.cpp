#include "finance/prices/price_table.h"

#include "catalog_data/catalog_write.h"
#include "core/text.h"
#include "price_lists/price_list_requests.h"

#include <QLocale>

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

QList<PriceRow> priceRowsOf(const PriceTable& table, const PriceCoverageMap& coverage)
{
    QList<PriceRow> rows;
    for (const QString& list : table.lists) {
        const bool isOfUnpriced = list != table.lists.first();
        const QList<QJsonObject> records = objectsOf(listOf(coverage, list));
        rows.reserve(records.size());
        for (QJsonObject record : records) {
            if (isOfUnpriced && !table.clearedPrice.isEmpty())
                record.insert(table.clearedPrice, QJsonValue());
            rows.append(table.read(record));
        }
        if (!rows.isEmpty())
            break;
    }
    if (table.isBefore)
        std::ranges::sort(rows, table.isBefore);
    return rows;
}

Task<QJsonObject> writePrice(ApiClient& api, QString productionId, Task<QJsonObject> write)
{
    return writeToCatalog(api, std::move(write),
        [productionId](ApiClient& client) { return invalidateFinanceCache(client, productionId); });
}

std::optional<double> plainPriceOf(const QJsonValue& value)
{
    if (value.isDouble())
        return value.toDouble();
    bool isNumber = false;
    const double price = value.toString().trimmed().toDouble(&isNumber);
    return isNumber && std::isfinite(price) ? std::optional(price) : std::nullopt;
}

QString formatPrice(double price)
{
    return formatNumber(price, price == std::floor(price) ? 0 : 2, 2, false).replace(u',', u'.');
}

QString priceAsTyped(std::optional<double> price)
{
    if (!price)
        return {};
    const QString text = QString::number(*price, 'f', QLocale::FloatingPointShortest);
    return text.contains(u'.') ? text : text + u".0"_s;
}
