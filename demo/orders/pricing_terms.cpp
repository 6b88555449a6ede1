/*
 * Serves the read and the write of an order's pricing terms, both answered by termsAnswer with the
 * terms, a price preview, whether an offer exists and the revision. A write goes through
 * saveTerms, which checks the tax mode and the discount before it touches the order, so a refused
 * request changes nothing. Accepted terms are laid over the newest ones and wait in
 * order.nextTerms. The stored order is priced anew at once only while it has no offers.
 */
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

// The commercial terms of an order, shown with what it costs today. Whoever saves them prices the order anew. Once an
// offer is issued the order keeps the prices that its client knows until the next offer.

namespace {

QJsonObject termsAnswer(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    // Pricing runs on a copy, so that looking at a preview leaves the stored order as it was.
    DemoOrder shown = order;
    priceAnew(shown);
    QJsonObject terms = shown.terms;
    terms.insert("production_id"_L1, order.facts.value("production_id"_L1));
    return {{u"pricing_terms"_s, terms}, {u"preview"_s, pricesOf(service, *request.member, shown)},
        {u"has_active_commercial_offer"_s, !order.offers.isEmpty()}, {u"revision"_s, order.revision}};
}

// A mode of former years stays with the orders that have it.
std::optional<QJsonObject> newTaxTerms(const DemoOrder& order, const QJsonObject& wanted)
{
    // An unchanged mode returns the present object without asking taxTermsOf, so a mode no longer
    // on offer passes. For another mode an empty result means it is unknown, and saveTerms answers
    // 422.
    const QJsonObject present = objectOf(newestTermsOf(order), u"tax_terms");
    return wanted.value("mode"_L1) == present.value("mode"_L1) ? present : taxTermsOf(textOf(wanted, u"mode"));
}

QJsonArray changesBetween(const QJsonObject& before, const QJsonObject& after)
{
    const auto taxOf = [](const QJsonObject& terms) { return objectOf(terms, u"tax_terms").value("label"_L1); };
    const auto discountOf = [](const QJsonObject& terms) {
        return QJsonValue(textOf(objectOf(terms, u"fake_discount"), u"percent") + u'%');
    };
    const auto markupOf = [](const QJsonObject& terms) {
        return QJsonValue(textOf(terms, u"default_markup_percent") + u'%');
    };
    const std::tuple<QString, QJsonValue, QJsonValue> facts[] = {{u"НДС"_s, taxOf(before), taxOf(after)},
        {u"Фиктивная скидка"_s, discountOf(before), discountOf(after)},
        {u"Базовая наценка"_s, markupOf(before), markupOf(after)}};
    QJsonArray changes;
    // Equal facts are left out. Category rules, the total adjustment and stock bar pricing are not
    // compared, so a save that changes just those is noted with an empty list.
    for (const auto& [label, was, is] : facts)
        if (was != is)
            changes.append(changeOf(label, was, is));
    return changes;
}

DemoReply saveTerms(DemoService& service, const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject body = request.json();
    const std::optional<QJsonObject> tax = newTaxTerms(order, objectOf(body, u"tax_terms"));
    if (!tax)
        return DemoReply::failure(422, u"Такого режима НДС нет"_s);
    // Both bounds are allowed: 0 and 90 pass, 90.5 is refused.
    const double discount = numberOf(objectOf(body, u"fake_discount"), u"percent");
    if (discount < 0 || discount > 90)
        return DemoReply::failure(422, u"Фиктивная скидка должна быть от 0 до 90%"_s);
    const QJsonObject before = newestTermsOf(order);
    QJsonObject terms = before;
    // The body has to carry all five keys. A missing one reads as undefined, and inserting
    // undefined into a QJsonObject removes the key from the terms.
    for (const QLatin1StringView key : {"default_markup_percent"_L1, "category_rules"_L1, "total_adjustment"_L1,
             "fake_discount"_L1, "stock_bar_pricing"_L1})
        terms.insert(key, body.value(key));
    terms.insert("tax_terms"_L1, *tax);
    const QJsonValue profileId = body.value("pricing_profile_id"_L1);
    // An unchanged id keeps the profile as the terms hold it; a different one, or none where one
    // was set, is looked up again.
    if (objectOf(before, u"pricing_profile").value("id"_L1) != profileId)
        terms.insert("pricing_profile"_L1, markupProfileOf(service, order.companyId, profileId));
    // Going back to the terms in force empties nextTerms, so nothing is left waiting.
    order.nextTerms = terms == order.terms ? QJsonObject() : terms;
    if (order.offers.isEmpty())
        priceAnew(order);
    note(order, request,
        {.action = u"updated"_s,
            .title = u"Изменены условия ценообразования"_s,
            .changes = changesBetween(before, terms)});
    return {.json = termsAnswer(service, request, order)};
}

} // namespace

void addPricingTerms(DemoService& service)
{
    onOrderRead(service, u"/api/orders/:id/pricing-terms"_s,
        [&service](const DemoRequest& request, DemoOrder& order) { return termsAnswer(service, request, order); });
    onOrderWrite(service, "PUT", u"/api/orders/:id/pricing-terms"_s, OrderRight::price,
        [&service](const DemoRequest& request, DemoOrder& order) { return saveTerms(service, request, order); });
}
