/*
 * Answers what a production pays for its profiles, fillings and hardware, and takes new prices. A
 * read goes from the routes of `addPrices` through `demoPriceCoverage` to one of three list
 * builders, which ask `purchasePriceOf` for every row and leave the counting to `priceCoverageOf`.
 * A write goes through `writePrice` to `setPurchasePrice`, which stores the price and raises the
 * revision that the next read sends as a header. Both ways are closed to members whom
 * `mayUseFinance` turns down.
 */
#include "demo/catalogs/prices.h"

#include "demo/checks/checks.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

namespace {

// Elements, fillings and hardware articles share one store, so within a production only the id
// tells them apart: "p1" and "element-S-77" give "p1|element-S-77". Reading and writing both need
// this key, or a written price is not found again.
QString priceKeyOf(const QString& productionId, const QString& id)
{
    return productionId + u'|' + id;
}

int numberFrom(const QString& id) // the same in every run
{
    // The checksum has 16 bits, so the number lies between 0 and 65535 and no remainder taken of
    // it is negative.
    return qChecksum(id.toUtf8());
}

// A row is missing if its price is null, and also if it has no price key at all. Missing rows
// stand in both lists, so the total is that of priced and missing together.
QJsonObject priceCoverageOf(const QString& list, const QString& priceKey, const QList<QJsonObject>& rows)
{
    QJsonArray all, missing;
    for (const QJsonObject& row : rows) {
        all.append(row);
        // Profiles and pieces are mixed in one list, so the row itself says where its price
        // stands. Rows of fillings and hardware have no unit of purchase and are judged by the
        // caller's key.
        const QString key = row.value("price_unit"_L1) == "piece"_L1 ? u"price_per_unit"_s : priceKey;
        if (!row.value(key).isDouble())
            missing.append(row);
    }
    return {{u"total"_s, all.size()}, {u"priced"_s, all.size() - missing.size()}, {u"missing"_s, missing.size()},
        {list, all}, {u"missing_"_s + list, missing}};
}

// Components are bought by the piece; nobody has said yet how the sealant is.
QString purchaseUnitOf(const QJsonObject& element)
{
    if (textOf(element, u"role") != "component"_L1)
        return u"meter"_s;
    return textOf(element, u"name").startsWith(u"Герметик"_s) ? u"unsupported"_s : u"piece"_s;
}

QJsonObject profilePrices(const DemoCatalogs& catalogs, const QString& production, const QString& system)
{
    QList<QJsonObject> rows;
    for (const QJsonObject& element : catalogs.elements) {
        if (textOf(element, u"system_id") != system || !isElementUsed(catalogs, production, element))
            continue;
        const QString id = textOf(element, u"id"), unit = purchaseUnitOf(element);
        QJsonObject row{{u"element_id"_s, id}, {u"name"_s, element["name"_L1]}, {u"article"_s, element["article"_L1]},
            {u"role"_s, element["role"_L1]}, {u"price_unit"_s, unit}};
        // Pieces have no price in the catalog, so one is made from the id, from 12 to 91.5 in
        // steps of a half: a checksum of 1000 leaves 40, which gives 12 + 20 = 32.
        const double usual =
            unit == "piece"_L1 ? 12 + numberFrom(id) % 160 / 2.0 : numberOf(element, u"price_per_meter");
        // Without a known unit there is no key to put a price under, so such a row is listed and
        // counts as missing.
        if (unit != "unsupported"_L1)
            row.insert(unit == "piece"_L1 ? "price_per_unit"_L1 : "price_per_meter"_L1,
                numberOrNull(purchasePriceOf(catalogs, production, id, usual)));
        rows.append(row);
    }
    return priceCoverageOf(u"elements"_s, u"price_per_meter"_s, rows);
}

QJsonObject fillingPrices(const DemoCatalogs& catalogs, const QString& production)
{
    QList<QJsonObject> rows;
    for (const QJsonObject& filling : catalogs.fillings) {
        if (textOf(filling, u"production_id") != production || !isTrue(filling, u"is_active"))
            continue;
        const QString id = textOf(filling, u"id");
        // A filling of 24 mm comes to 700 + 24 * 42.5 = 1720 for a square metre.
        const double usual = 700 + numberOf(filling, u"thickness_mm") * 42.5;
        QJsonObject row{{u"glass_type_id"_s, id},
            {u"price_per_sqm"_s, numberOrNull(purchasePriceOf(catalogs, production, id, usual))}};
        for (const QString& key : {u"filling_type_name"_s, u"formula"_s, u"thickness_mm"_s, u"supplier_name"_s})
            row.insert(key, filling.value(key));
        rows.append(row);
    }
    return priceCoverageOf(u"glass_types"_s, u"price_per_sqm"_s, rows);
}

QJsonObject articleRow(const DemoCatalogs& catalogs, const QString& production, const QString& id, QJsonObject article)
{
    // From 85 to 1084.75 in steps of a quarter: a checksum of 5000 leaves 1000, which gives 85 +
    // 250 = 335.
    const double usual = 85 + numberFrom(id) % 4000 / 4.0;
    article.insert("article_id"_L1, id);
    article.insert("price_per_unit"_L1, numberOrNull(purchasePriceOf(catalogs, production, id, usual)));
    return article;
}

// Articles of windows come from the kits of their system, those of doors are parts of the catalog.
QJsonObject hardwarePrices(const DemoCatalogs& catalogs, const QString& production, const QString& system)
{
    QList<QJsonObject> rows;
    for (const QJsonObject& entry : catalogs.hardwareSystems)
        if (textOf(entry, u"hardware_system_id") == system && textOf(entry, u"production_id") == production)
            for (const QJsonObject& article :
                demoHardwareArticles(textOf(objectOf(entry, u"hardware_system"), u"system_code"))) {
                // The article code is the id of the price here, so one written price holds in
                // every window system of the production whose kit has that code.
                const QString code = textOf(article, u"article"), name = textOf(article, u"name");
                rows.append(articleRow(catalogs, production, code,
                    {{u"article_code"_s, code}, {u"display_name"_s, name}, {u"family_name"_s, name.section(u' ', 0, 0)},
                        {u"unit"_s, name.startsWith(u"Накладки"_s) ? u"комплект"_s : u"шт"_s}}));
            }
    // Parts are chosen by system alone; the production matters only for their prices, which go by
    // the id of the part and not by its article.
    for (const QJsonObject& part : catalogs.doorParts)
        if (textOf(part, u"system_id") == system && isTrue(part, u"is_active"))
            rows.append(articleRow(catalogs, production, textOf(part, u"id"),
                {{u"article_code"_s, part["article"_L1]}, {u"display_name"_s, part["name"_L1]},
                    {u"family_name"_s, textOf(part, u"name").section(u',', 0, 0)},
                    {u"supplier_name"_s, part["supplier_name"_L1]}, {u"unit"_s, part["unit"_L1]}}));
    return priceCoverageOf(u"articles"_s, u"price_per_unit"_s, rows);
}

// A price that the client's dialog refuses is refused here, too.
DemoReply writePrice(DemoCatalogs& catalogs, const DemoRequest& request)
{
    const QJsonObject body = request.json();
    std::optional<double> price;
    // The key is not compared with the route. Should a body hold several numeric prices, the last
    // in this order counts; with none, the price stays empty and is refused like zero.
    for (const QStringView key : {u"price_per_meter", u"price_per_unit", u"price_per_sqm"})
        if (body.value(key).isDouble())
            price = body.value(key).toDouble();
    if (!price || *price <= 0)
        return DemoReply::failure(422, u"Цена должна быть больше 0"_s);
    setPurchasePrice(catalogs, productionOf(catalogs, request), request.id(), price);
    return {.json = QJsonObject{{u"success"_s, true}}};
}

} // namespace

// A written price wins over the usual one, even a written "none": an entry without a value hides
// the usual price instead of falling back to it. That is why the entry is looked up with
// `constFind`, which tells an empty entry from an absent one.
std::optional<double> purchasePriceOf(
    const DemoCatalogs& catalogs, const QString& productionId, const QString& id, double usual)
{
    const auto written = catalogs.purchasePrices.constFind(priceKeyOf(productionId, id));
    if (written != catalogs.purchasePrices.constEnd())
        return *written;
    const QJsonObject* place = withId(catalogs.productions, productionId);
    const bool isSetUp = place && textOf(*place, u"company_id") == demoCompany;
    // An unknown production or one of another company has no usual prices, and neither has an
    // article whose usual price is 0. Of the rest, those with a 4 here go without: checksums 52 to
    // 64 give 4 after the division by 13, 65 gives 5 and keeps its price.
    return isSetUp && usual > 0 && numberFrom(id) / 13 % 10 != 4 ? std::optional(usual) : std::nullopt;
}

std::optional<double> connectorPriceOf(const QJsonObject& profile, const QString& finishMode)
{
    constexpr int unpricedGap = 58; // of the one for bays
    // The match is by width, before the finish is looked at. In the element rows this is the 135°
    // connector, whose own 240 + 58 * 5 = 530 is thus passed over.
    if (integerOf(profile, u"width_mm") == unpricedGap)
        return std::nullopt;
    return parseNumeric(
        profile.value(finishMode == "matching_frame"_L1 ? "price_per_meter_colored"_L1 : "price_per_meter"_L1));
}

void setPurchasePrice(
    DemoCatalogs& catalogs, const QString& productionId, const QString& id, std::optional<double> price)
{
    catalogs.purchasePrices.insert(priceKeyOf(productionId, id), price);
    // Raised on every write, even if the price stays the same. The counter starts at 0 and is sent
    // plus one, so a production reports 1 before its first write and 3 after two.
    ++catalogs.priceRevisions[productionId];
}

QJsonObject demoPriceCoverage(
    const DemoCatalogs& catalogs, PricedGoods goods, const QString& productionId, const QString& systemId)
{
    switch (goods) {
    case PricedGoods::profiles:
        return profilePrices(catalogs, productionId, systemId);
    case PricedGoods::fillings:
        return fillingPrices(catalogs, productionId);
    case PricedGoods::hardware:
        break;
    }
    // Hardware is answered after the switch, so that the function returns on every path without a
    // default case.
    return hardwarePrices(catalogs, productionId, systemId);
}

void addPrices(DemoService& service)
{
    const auto refusal = [] {
        return DemoReply::failure(
            403, u"Закупочные цены видят руководитель, старший менеджер и начальник производства"_s);
    };
    const auto onCoverage = [&service, refusal](const QString& path, PricedGoods goods) {
        // The handler outlives this function, so it copies `refusal` and `goods`; only the service
        // is held by reference and has to live as long as its routes.
        service.on("GET", u"/api/finance/"_s + path, [&service, refusal, goods](const DemoRequest& request) {
            if (!mayUseFinance(request))
                return refusal();
            const auto& catalogs = service.data<DemoCatalogs>();
            const QString production = productionOf(catalogs, request);
            const int revision = 1 + catalogs.priceRevisions.value(production);
            const QString system = request.query.queryItemValue(
                goods == PricedGoods::profiles ? u"profile_system_id"_s : u"hardware_system_id"_s);
            return DemoReply{.json = demoPriceCoverage(catalogs, goods, production, system),
                .headers = {{"x-rivton-purchase-prices-revision", QByteArray::number(revision)}}};
        });
    };
    onCoverage(u"profile-price-coverage"_s, PricedGoods::profiles);
    onCoverage(u"glass-price-coverage"_s, PricedGoods::fillings);
    onCoverage(u"hardware-price-coverage"_s, PricedGoods::hardware);
    for (const QString& kind : {u"profile"_s, u"glass"_s, u"hardware"_s})
        service.on("PUT", u"/api/finance/%1-prices/:id"_s.arg(kind), [&service, refusal](const DemoRequest& request) {
            return mayUseFinance(request) ? writePrice(service.data<DemoCatalogs>(), request) : refusal();
        });
}
