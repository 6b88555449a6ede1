#include "demo/orders/order_products.h"

#include "construction/position_record.h"
#include "demo/catalogs/prices.h"
#include "demo/checks/checks.h"
#include "demo/documents/workshop_parts.h"
#include "demo/orders/order_prices.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"

#include <QSet>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QJsonObject itemOf(const Construction& construction)
{
    const QJsonObject record{
        {u"lamination"_s, recordCodeOf(construction.lamination)},
        {u"lamination_type"_s, nameOf(construction.laminationType)},
        {u"profile_system_id"_s, construction.profileSnapshot ? construction.profileSnapshot->id : QString()},
    };
    QJsonObject item = positionPayloadWithConstruction(record, construction);
    completePosition(demoCatalogsAtFirst(), item);
    return item;
}

// What somebody would pay for it at the usual markup: by its area, its openings and its looks.
double usualPrice(const Construction& construction)
{
    double price = 2900 + construction.width * construction.height / 1e6 * 6800;
    for (const DemoSash& sash : demoSashes(construction))
        if (sash.opens())
            price += 2200 + sash.weightKg * 45;
    if (isDoorConstruction(construction))
        price *= 1.5;
    if (construction.lamination != LaminationColor::none && construction.lamination != LaminationColor::white)
        price *= 1.3;
    if (construction.glassSnapshot && construction.glassSnapshot->thicknessMm.value_or(0) > 32)
        price *= 1.06;
    return price;
}

constexpr double costOfBarMetre = 160;

// By price group, in steps of 16 roubles: with the usual markup of 56.25 % each part of the price is whole, too.
QJsonObject purchaseCosts(const Construction& construction)
{
    const double cost = usualPrice(construction) / 1.5625;
    const QString hardware = isDoorConstruction(construction) ? u"door_hardware"_s : u"window_hardware"_s;
    const std::pair<QString, double> shares[] = {{u"profiles"_s, 0.38}, {u"reinforcements"_s, 0.07},
        {u"glass_units"_s, 0.35}, {hardware, hasOpeningLeaf(construction) ? 0.2 : 0}};
    QJsonObject costs;
    for (const auto& [group, share] : shares)
        if (share > 0)
            costs.insert(group, std::round(cost * share / 16) * 16);
    const auto move = [&](const QString& from, const QString& to, double share) {
        const double moved = std::round(numberOf(costs, from) * share / 16) * 16;
        costs.insert(from, numberOf(costs, from) - moved);
        costs.insert(to, numberOf(costs, to) + moved);
    };
    const DemoWorkshopParts parts = workshopPartsOf(construction);
    move(u"profiles"_s, materialsGroup, 0.06);
    if (!construction.additionalProfiles.items.isEmpty())
        move(u"profiles"_s, u"additional_profiles"_s, 0.15);
    if (const double metres = metresOf(parts.glazingBars); metres > 0)
        costs.insert(u"decorative_bars"_s, std::ceil(metres * costOfBarMetre / 16) * 16);
    if (parts.glass.isEmpty()) {
        move(u"glass_units"_s, u"profiles"_s, 1);
        costs.remove(u"glass_units"_s);
    }
    return costs;
}

QJsonObject assemblyOf(const AssemblyGroup& group)
{
    QJsonObject json = group.toJson(true, {});
    QJsonArray modules;
    for (const AssemblyModule& module : group.modules) {
        QJsonObject entry = module.toJson();
        entry.insert("item"_L1, itemOf(module.construction));
        modules.append(entry);
    }
    QJsonArray connections;
    for (const AssemblyConnection& connection : group.connections) {
        QJsonObject entry = connection.toJson();
        entry.insert("length_mm"_L1, connection.lengthMm);
        entry.insert("joint_gap_mm"_L1, connection.jointGapMm.value_or(0));
        entry.insert("connector_width_mm"_L1, connection.jointGapMm.value_or(0));
        entry.insert("connector_name"_L1, connection.connectorName);
        entry.insert("connector_article"_L1, u"C-%1"_s.arg(connection.jointGapMm.value_or(0)));
        if (const QJsonObject* profile = withId(demoCatalogsAtFirst().elements, connection.profileSystemElementId))
            entry.insert("cost_per_meter"_L1, numberOrNull(connectorPriceOf(*profile, connection.finishMode)));
        connections.append(entry);
    }
    json.insert("modules"_L1, modules);
    json.insert("connections"_L1, connections);
    return json;
}

} // namespace

const QList<DemoProduct>& demoProducts()
{
    static const QList<DemoProduct> products = [] {
        QList<DemoProduct> made;
        for (const SampleConstruction& sample : sampleConstructions())
            made.append({sample.name, itemOf(sample.construction)});
        return made;
    }();
    return products;
}

const QList<DemoProduct>& usualDemoProducts()
{
    static const QList<DemoProduct> products = [] {
        const QSet<QString> usual{u"two-parts"_s, u"tilt-turn"_s, u"three-parts"_s, u"shtulp-left"_s, u"shtulp-right"_s,
            u"balcony-door"_s, u"transom"_s, u"fixed"_s, u"mosquito-net"_s, u"golden-oak"_s, u"extenders"_s,
            u"glazing-bars"_s, u"office-door"_s, u"patio-slider"_s, u"inner-grid"_s};
        QList<DemoProduct> made;
        for (const DemoProduct& product : demoProducts())
            if (usual.contains(product.sample))
                made.append(product);
        return made;
    }();
    return products;
}

const QList<QJsonObject>& demoAssemblies()
{
    static const QList<QJsonObject> assemblies = [] {
        QList<QJsonObject> made;
        for (const SampleAssembly& sample : sampleAssemblies())
            made.append(assemblyOf(sample.group));
        return made;
    }();
    return assemblies;
}

void completePosition(const DemoCatalogs& catalogs, QJsonObject& item, const QString& productionId)
{
    const Construction construction = constructionFromPositionRecord(item);
    const QString system = construction.profileSnapshot ? construction.profileSnapshot->label : QString();
    item.insert("width_mm"_L1, construction.width);
    item.insert("height_mm"_L1, construction.height);
    item.insert("product_type"_L1, productTypeCode(construction));
    item.insert("profile_system"_L1, QJsonObject{{u"name"_s, system}});
    item.insert("profile_system_name"_L1, system);
    item.insert("mounting_width_mm"_L1, overallWidthMm(construction));
    item.insert("mounting_height_mm"_L1, overallHeightMm(construction));
    item.insert("position_status"_L1, positionStatus(catalogs, construction, productionId));
    item.insert("price_category"_L1,
        isPlainRectShape(construction.outerShape) ? u"standard_windows"_s : u"nonstandard_windows"_s);
    item.insert("purchase_costs"_L1, purchaseCosts(construction));
}

std::optional<DemoReply> refusalToSave(
    const DemoCatalogs& catalogs, const QJsonObject& item, const QString& productionId)
{
    for (const Finding& finding : findingsOf(catalogs, constructionFromPositionRecord(item), productionId)) {
        if (finding.code.startsWith("profile_supplier_assortment_"_L1))
            return DemoReply::failure(422, finding.text, u"profile_supplier_assortment_blocked"_s);
        if (!finding.code.startsWith("nonstandard_"_L1))
            continue;
        const QJsonObject issue{{u"code"_s, finding.code}, {u"message"_s, finding.text}};
        return DemoReply{.status = 422,
            .json = QJsonObject{{u"detail"_s,
                QJsonObject{{u"code"_s, u"nonstandard_geometry_blocked"_s}, {u"issues"_s, QJsonArray{issue}}}}}};
    }
    return std::nullopt;
}

void setPosition(QJsonObject& position, int number, const QString& label)
{
    position.insert("position_number"_L1, number);
    position.insert("position_label"_L1, textOrNull(label));
    position.insert(
        "position_display_label"_L1, label.isEmpty() ? QString::number(number) : u"%1 · %2"_s.arg(number).arg(label));
}
