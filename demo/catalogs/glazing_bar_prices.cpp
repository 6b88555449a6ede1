/*
 * Serves the purchase prices of glazing bars to members who may use finance. Both handlers check
 * that right first and then work out the production from the request. Prices are kept apart from
 * the bars, under production and bar id, and pricedBar joins the two for a reply.
 */
#include "demo/catalogs/prices.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// Nobody has asked yet what a bar costs that is no longer in use.
static QJsonObject pricedBar(const DemoCatalogs& catalogs, const QString& production, QJsonObject bar)
{
    // A bar 8 mm wide in use gets 38 + 8 * 4.75 = 76 as its usual price.
    const double usual = isTrue(bar, u"is_active") ? 38 + numberOf(bar, u"width_mm") * 4.75 : 0;
    // The bar was passed by value, so the price goes into the reply and not into the catalog.
    bar.insert("price_per_meter"_L1, numberOrNull(purchasePriceOf(catalogs, production, textOf(bar, u"id"), usual)));
    return bar;
}

static DemoReply writeBarPrice(DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QJsonObject* bar = withId(catalogs.glazingBars, request.id());
    if (!bar)
        return DemoReply::failure(404, u"Шпрос не найден"_s);
    const QJsonValue price = request.json().value("price_per_meter"_L1);
    // A missing or null price is no number either and is refused; 0 is accepted.
    if (!price.isDouble() || price.toDouble() < 0)
        return DemoReply::failure(422, u"Цена не может быть отрицательной"_s);
    const QString production = productionOf(catalogs, request);
    setPurchasePrice(catalogs, production, request.id(), price.toDouble());
    return {.json = pricedBar(catalogs, production, *bar)};
}

void addGlazingBarPrices(DemoService& service)
{
    // The handlers copy this lambda because they run after this function has returned.
    const auto refusal = [] {
        return DemoReply::failure(
            403, u"Закупочные цены видят руководитель, старший менеджер и начальник производства"_s);
    };
    service.on("GET", u"/api/finance/decorative-bar-prices"_s, [&service, refusal](const DemoRequest& request) {
        if (!mayUseFinance(request))
            return refusal();
        const auto& catalogs = service.data<DemoCatalogs>();
        const QString production = productionOf(catalogs, request);
        QJsonArray bars;
        for (const QJsonObject& bar : catalogs.glazingBars)
            if (textOf(bar, u"production_id") == production)
                bars.append(pricedBar(catalogs, production, bar));
        return DemoReply{.json = bars};
    });
    service.on("PUT", u"/api/finance/decorative-bar-prices/:id"_s, [&service, refusal](const DemoRequest& request) {
        return mayUseFinance(request) ? writeBarPrice(service.data<DemoCatalogs>(), request) : refusal();
    });
}
