/*
 * Holds the sample installation materials and serves their prices to members who may use finance.
 * The purchase price is kept per production and material, the markup per production, and the
 * client price is worked out from the two whenever it is needed. Reading and both kinds of writing
 * answer with the production's full price table, so a client can replace its own in one go. The
 * wrapper in addInstallationMaterialPrices adds the right check and the revision header.
 */
#include "demo/catalogs/prices.h"
#include "demo/people/people.h"

#include <cmath>

using namespace Qt::StringLiterals;

// What installers use up, with what it costs.

namespace {

struct SampleMaterial {
    QString name, unit, rule;
    double coefficient = 1;
    double price = 0; // 0: nobody has entered it yet
    bool isActive = true;
};

// The position in this list is the identity of a material: sampleId builds the id from it, and
// usualPriceOf finds the price through it. Inserting a row in the middle shifts the ids and prices
// of those behind it.
const QList<SampleMaterial>& sampleMaterials()
{
    static const QList<SampleMaterial> materials{
        {u"Пена монтажная профессиональная, 870 мл"_s, u"баллон"_s, u"per_perimeter_m"_s, 0.12, 465},
        {u"Очиститель монтажной пены, 500 мл"_s, u"баллон"_s, u"per_order"_s, 1, 318.5},
        {u"Пластина анкерная поворотная 150 мм"_s, u"шт."_s, u"per_perimeter_m"_s, 1.5, 18.75},
        {u"Дюбель рамный 10 × 132"_s, u"шт."_s, u"per_perimeter_m"_s, 1.5, 14.2},
        {u"Лента уплотнительная паропроницаемая саморасширяющаяся 15 × 40 мм"_s, u"м"_s, u"per_perimeter_m"_s, 1, 42.9},
        {u"Лента пароизоляционная внутренняя 100 мм"_s, u"м"_s, u"per_perimeter_m"_s, 1, 0},
        {u"Клин опорный"_s, u"шт."_s, u"per_product_unit"_s, 8, 6.333},
        {u"Герметик акриловый белый, 310 мл"_s, u"картридж"_s, u"per_order"_s, 1, 279, false},
        {u"Плёнка укрывная"_s, u"м²"_s, u"per_area_m2"_s, 2.5, 11},
        {u"Мешок для строительного мусора"_s, u"шт."_s, u"manual"_s, 1, 24},
    };
    return materials;
}

// Ids count from 1, so index 0 gives "installation-material-1".
QString sampleId(qsizetype index)
{
    return u"installation-material-%1"_s.arg(index + 1);
}

// An id that is not among the samples gives 0, the same as a price not entered yet.
double usualPriceOf(const QString& id)
{
    for (qsizetype i = 0; i < sampleMaterials().size(); ++i)
        if (sampleId(i) == id)
            return sampleMaterials()[i].price;
    return 0;
}

QJsonObject materialPrices(const DemoCatalogs& catalogs, const QString& production)
{
    // Empty until a markup is set for the production. This differs from a markup of 0, which gives
    // a client price equal to the purchase price.
    const auto markup = catalogs.installationMarkups.value(production);
    QJsonArray rows;
    int priced = 0, missing = 0;
    for (const QJsonObject& material : catalogs.installationMaterials) {
        if (textOf(material, u"production_id") != production)
            continue;
        const auto [purchase, client] = installationMaterialPriceOf(catalogs, material);
        rows.append(QJsonObject{{u"material"_s, material}, {u"purchase_price"_s, numberOrNull(purchase)},
            {u"client_price"_s, numberOrNull(client)}, {u"markup_percent"_s, numberOrNull(markup)},
            {u"pricing_complete"_s, client.has_value()}});
        // The two counters need not add up to the total: a material with a purchase price but no
        // markup in its production is neither priced nor missing. Inactive materials are counted
        // too.
        priced += client.has_value();
        missing += !purchase;
    }
    return {{u"total"_s, rows.size()}, {u"priced"_s, priced}, {u"missing"_s, missing},
        {u"markup_percent"_s, numberOrNull(markup)}, {u"rows"_s, rows}};
}

DemoReply writeMaterialPrice(DemoCatalogs& catalogs, const QString& production, const DemoRequest& request)
{
    const QJsonObject* material = withId(catalogs.installationMaterials, request.id());
    // A material of another production is answered like an unknown one.
    if (!material || textOf(*material, u"production_id") != production)
        return DemoReply::failure(404, u"Материал не найден"_s);
    const QJsonValue price = request.json().value("purchase_price"_L1);
    // Null is allowed and takes the price away. A body without the key gives an undefined value,
    // which is neither null nor a number and is refused.
    if (!price.isNull() && !(price.isDouble() && price.toDouble() >= 0))
        return DemoReply::failure(422, u"Цена не может быть меньше 0"_s);
    setPurchasePrice(
        catalogs, production, request.id(), price.isNull() ? std::nullopt : std::optional(price.toDouble()));
    return {.json = materialPrices(catalogs, production)};
}

DemoReply writeMarkup(DemoCatalogs& catalogs, const QString& production, const DemoRequest& request)
{
    const QJsonValue percent = request.json().value("markup_percent"_L1);
    if (!percent.isDouble() || percent.toDouble() < 0 || percent.toDouble() > 1000)
        return DemoReply::failure(422, u"Наценка должна быть от 0 до 1000%"_s);
    catalogs.installationMarkups.insert(production, percent.toDouble());
    // A new markup changes the client prices, so the revision goes up here.
    ++catalogs.priceRevisions[production];
    return {.json = materialPrices(catalogs, production)};
}

DemoReply readPrices(DemoCatalogs& catalogs, const QString& production, const DemoRequest& /*request*/)
{
    return {.json = materialPrices(catalogs, production)};
}

} // namespace

// Gives both prices, or an empty client price when the purchase price or the markup is absent.
DemoMaterialPrice installationMaterialPriceOf(const DemoCatalogs& catalogs, const QJsonObject& material)
{
    const QString production = textOf(material, u"production_id"), id = textOf(material, u"id");
    const auto purchase = purchasePriceOf(catalogs, production, id, usualPriceOf(id));
    const auto markup = catalogs.installationMarkups.value(production);
    // Multiplying by 100 + markup gives hundredths, which are rounded before dividing: 6.333 with
    // 50% is 949.95, rounded to 950, so 9.50.
    return {purchase, purchase && markup ? std::optional(std::round(*purchase * (100 + *markup)) / 100) : std::nullopt};
}

QList<QJsonObject> demoInstallationMaterials()
{
    QList<QJsonObject> materials;
    for (const SampleMaterial& sample : sampleMaterials())
        materials.append(
            {{u"id"_s, sampleId(materials.size())}, {u"production_id"_s, demoMainProduction}, {u"name"_s, sample.name},
                {u"description"_s, QString()}, {u"unit"_s, sample.unit}, {u"suggestion_rule"_s, sample.rule},
                {u"coefficient"_s, sample.coefficient}, {u"waste_percent"_s, 5}, {u"rounding_step"_s, 1},
                {u"sort_order"_s, 10 * (materials.size() + 1)}, {u"is_active"_s, sample.isActive}});
    return materials;
}

void addInstallationMaterialPrices(DemoService& service)
{
    using Answer = DemoReply (*)(DemoCatalogs&, const QString&, const DemoRequest&);
    // Wraps an answer into a handler, so that the three routes share the right check, the choice
    // of production and the header. The function pointer is copied, as the handler runs after this
    // function has returned.
    const auto on = [&service](const QByteArray& method, const QString& path, Answer answer) {
        service.on(
            method, u"/api/finance/installation-materials/"_s + path, [&service, answer](const DemoRequest& request) {
                if (!mayUseFinance(request))
                    return DemoReply::failure(
                        403, u"Закупочные цены видят руководитель, старший менеджер и начальник производства"_s);
                auto& catalogs = service.data<DemoCatalogs>();
                const QString production = productionOf(catalogs, request);
                DemoReply reply = answer(catalogs, production, request);
                // Read after the answer has run, so a write already reports its new revision.
                // Numbering starts at 1 for a production without changes. Replies with an error
                // from the answer carry the header too; the 403 above does not.
                const int revision = 1 + catalogs.priceRevisions.value(production);
                reply.headers.append({"x-rivton-purchase-prices-revision", QByteArray::number(revision)});
                return reply;
            });
    };
    on("GET", u"coverage"_s, readPrices);
    on("PATCH", u":id/purchase-price"_s, writeMaterialPrice);
    on("PUT", u"markup"_s, writeMarkup);
}
