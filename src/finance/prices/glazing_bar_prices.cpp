/*
 * Sends the two requests for glazing bar prices and turns a bar's JSON record into the texts of
 * the table and of the price question. The records stay as the server sent them;
 * GlazingBarPriceState stores them and the dialog calls the text functions each time it draws.
 */
#include "finance/prices/glazing_bar_prices.h"

#include "api/whole_lists.h"
#include "catalog_data/decorative_bars.h"

using namespace Qt::StringLiterals;

Task<QList<QJsonObject>> fetchDecorativeBarPrices(ApiClient& api, QString productionId)
{
    return getWholeList(api, u"/api/finance/decorative-bar-prices"_s,
        {{u"production_id"_s, productionId}, {u"include_inactive"_s, u"true"_s}});
}

Task<QJsonObject> updateDecorativeBarPrice(ApiClient& api, QString barId, QString productionId, double price)
{
    // The id becomes part of the path, so it is encoded: a slash in it would otherwise lead to
    // another address.
    return api.put(u"/api/finance/decorative-bar-prices/"_s + encodeUriComponent(barId),
        QJsonObject{{u"price_per_meter"_s, price}}, {{u"production_id"_s, productionId}});
}

QString glazingBarTitle(const QJsonObject& bar)
{
    return textOf(bar, u"article") + u" · "_s + textOf(bar, u"name");
}

QString glazingBarFacts(const QJsonObject& bar)
{
    // Whatever is not "overlay", a missing kind included, is described as a bar between the panes.
    const QString kind = textOf(bar, u"kind") == "overlay"_L1 ? u"Накладной"_s : u"Межстекольный"_s;
    const QString facts = u"%1 · %2 мм"_s.arg(kind, barLengthText(bar.value("width_mm"_L1)));
    const QString color = trimmedTextOf(bar, u"color");
    // A blank colour leaves out its separator too: an overlay bar 18 wide without a colour reads
    // "Накладной · 18 мм".
    return color.isEmpty() ? facts : facts + u" · "_s + color;
}

QString glazingBarPriceText(const QJsonObject& bar)
{
    // The price is taken as text and not formatted, so no digits are rounded away; only an empty
    // text counts as no price.
    const QString price = textOf(bar, u"price_per_meter");
    return price.isEmpty() ? u"Цена не задана"_s : price + u" ₽/м"_s;
}

PriceQuestion askForGlazingBarPrice(const QJsonObject& bar)
{
    return {.title = textOf(bar, u"article") + u" · цена за пог. м"_s,
        .name = textOf(bar, u"name"),
        .label = u"Закупочная цена, ₽/пог. м"_s,
        .price = textOf(bar, u"price_per_meter"),
        .help = u"Накладной шпрос: расход ×2 стороны"_s,
        .least = -std::numeric_limits<double>::infinity(), // the server decides
        .problem = u"Введите цену числом"_s};
}
