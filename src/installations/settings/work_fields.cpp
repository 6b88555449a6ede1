/*
 * Carries a work between the catalog item, the texts of its form and the JSON to be sent. The two
 * checks of typed numbers belong before record, which does not report a text it cannot parse but
 * sends a replacement, such as 0 for the order.
 */
#include "installations/settings/work_fields.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

WorkFields WorkFields::of(const InstallationCatalogItem& work)
{
    return {.name = work.name,
        .description = work.description,
        .unit = work.unit,
        .salePrice = textOf(numberOrNull(work.defaultSalePrice)),
        .costPrice = textOf(numberOrNull(work.defaultCostPrice)),
        .sortOrder = QString::number(work.sortOrder),
        .isActive = work.isActive};
}

QJsonObject WorkFields::record() const
{
    const auto price = [](QStringView typed) { return numberOrNull(parseNumericText(typed)); };
    return {{u"item_type"_s, u"work"_s}, {u"name"_s, name.trimmed()},
        {u"description"_s, textOrNull(description.trimmed())}, {u"unit"_s, unit.trimmed()},
        {u"default_sale_price"_s, price(salePrice)}, {u"default_cost_price"_s, price(costPrice)},
        // Works are never proposed by a rule, as materials are; the list keeps both in one form.
        {u"suggestion_rule"_s, u"manual"_s}, {u"coefficient"_s, 1}, {u"waste_percent"_s, 0},
        {u"rounding_step"_s, QJsonValue()}, {u"sort_order"_s, parseInteger(sortOrder.trimmed()).value_or(0)},
        {u"is_active"_s, isActive}};
}

QString problemOfPrice(const QString& typed, const QString& opened)
{
    // An empty price passes if it was empty on opening; clearing "500" is a problem. The -1 stands
    // for text that is no number, so one comparison rejects both that and negative prices.
    const bool stayedEmpty = typed.trimmed().isEmpty() && opened.isEmpty();
    return stayedEmpty || parseNumericText(QStringView(typed)).value_or(-1) >= 0 ? QString()
                                                                                 : u"Укажите число от нуля"_s;
}

QString problemOfOrder(const QString& typed)
{
    // "0" passes, while "-1" and an empty text do not.
    return parseInteger(typed.trimmed()).value_or(-1) >= 0 ? QString() : u"Укажите целое число от нуля"_s;
}
