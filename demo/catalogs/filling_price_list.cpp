/*
 * Imports fillings from a price list into one production's catalog. Each line is turned into a
 * filling or discarded, compared with what the catalog already has, and appended if new. The reply
 * counts created and existing fillings, and existing ones are left untouched.
 */
#include "demo/catalogs/price_lists.h"

#include <QUuid>

using namespace Qt::StringLiterals;

namespace {

// Reads the columns as formula, thickness and supplier; just the first has to exist, as value()
// gives an empty string for the others. The cells are taken by value because they are trimmed in
// place.
QJsonObject fillingOfLine(QStringList cells)
{
    for (QString& cell : cells)
        cell = cell.trimmed();
    const QJsonObject features = demoGlassFeatures(cells[0]);
    const int typedMm = cells.value(1).toInt();
    // A typed thickness wins over the one read from the formula. Text that is not a plain whole
    // number, such as "24 мм", converts to 0 and falls back to the formula.
    const int thicknessMm = typedMm > 0 ? typedMm : integerOf(features, u"thickness_mm");
    if (cells[0].isEmpty() || thicknessMm < 1) // a heading, or a line without a filling
        return {};
    QJsonObject filling{{u"formula"_s, cells[0]}, {u"thickness_mm"_s, thicknessMm},
        {u"filling_type_id"_s, u"glass-unit"_s}, {u"filling_color_mode"_s, u"none"_s},
        {u"feature_tags"_s, features["feature_tags"_L1]}, {u"is_active"_s, true}, {u"order_usage_count"_s, 0}};
    insertIfSet(filling, u"supplier_name", cells.value(2));
    return filling;
}

} // namespace

DemoReply importFillings(DemoCatalogs& catalogs, const QByteArray& file, const QString& productionId)
{
    const auto lines = readPriceList(file);
    if (!lines)
        return unreadablePriceList();
    int created = 0, existing = 0;
    for (const QStringList& line : *lines) {
        QJsonObject filling = fillingOfLine(line);
        if (filling.isEmpty())
            continue;
        // The same formula in another thickness is a different filling. Since new ones are
        // appended inside the loop, a line repeated in the file counts as created once and then as
        // existing.
        const bool isKnown = std::ranges::any_of(catalogs.fillings, [&](const QJsonObject& one) {
            return textOf(one, u"production_id") == productionId && one["formula"_L1] == filling["formula"_L1]
                && one["thickness_mm"_L1] == filling["thickness_mm"_L1];
        });
        ++(isKnown ? existing : created);
        if (isKnown)
            continue;
        filling.insert("id"_L1, QUuid::createUuid().toString(QUuid::WithoutBraces));
        filling.insert("production_id"_L1, productionId);
        completeFilling(catalogs, filling);
        catalogs.fillings.append(filling);
    }
    // Importing the same list twice is no failure: the second time nothing is created, but the
    // existing count is above zero.
    if (created + existing == 0)
        return DemoReply::failure(422, u"В файле нет ни одного заполнения"_s);
    return {.json = QJsonObject{{u"created_count"_s, created}, {u"existing_count"_s, existing}}};
}
