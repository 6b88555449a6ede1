#include "demo/orders/order_products.h"

#include "construction/position_record.h"
#include "construction/position_summary.h"
#include "core/json.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_constructions.h"

#include <QSet>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QJsonObject blockJson(const SummaryBlock& block)
{
    return {{u"title"_s, block.title}, {u"lines"_s, QJsonArray::fromStringList(block.lines)}};
}

QJsonObject previewJson(const Construction& construction)
{
    const PositionSummary summary = buildPositionSummary(construction);
    QJsonObject json{{u"title"_s, summary.title}, {u"construction_line"_s, summary.constructionLine}};
    if (summary.glass)
        json.insert("glass"_L1, blockJson(*summary.glass));
    if (summary.hardware)
        json.insert("hardware"_L1, blockJson(*summary.hardware));
    return json;
}

QJsonObject itemOf(const Construction& construction)
{
    const QString system = construction.profileSnapshot ? construction.profileSnapshot->label : QString();
    const QJsonObject record{
        {u"width_mm"_s, construction.width},
        {u"height_mm"_s, construction.height},
        {u"lamination"_s, recordCodeOf(construction.lamination)},
        {u"lamination_type"_s, nameOf(construction.laminationType)},
        {u"profile_system_id"_s, construction.profileSnapshot ? construction.profileSnapshot->id : QString()},
    };
    QJsonObject item = positionPayloadWithConstruction(record, construction);
    item.insert("profile_system"_L1, QJsonObject{{u"name"_s, system}});
    item.insert("profile_system_name"_L1, system);
    item.insert("mounting_width_mm"_L1, overallWidthMm(construction));
    item.insert("mounting_height_mm"_L1, overallHeightMm(construction));
    item.insert("position_status"_L1,
        QJsonObject{{u"status"_s, u"ready"_s}, {u"commercial_preview"_s, previewJson(construction)}});
    return item;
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

double demoPriceOf(const QJsonObject& item)
{
    const double area = item.value("width_mm"_L1).toDouble() * item.value("height_mm"_L1).toDouble() / 1e6;
    double price = 2900 + area * 8400;
    if (item.value("product_type"_L1) == "door"_L1)
        price *= 1.7;
    if (const QString lamination = item.value("lamination"_L1).toString();
        !lamination.isEmpty() && lamination != "none"_L1)
        price *= 1.3;
    return std::round(price / 10) * 10;
}

void setPrice(QJsonObject& item, double unitPrice)
{
    const double area = item.value("width_mm"_L1).toDouble() * item.value("height_mm"_L1).toDouble() / 1e6;
    const bool isKnown = unitPrice > 0;
    const auto known = [&](double value) { return isKnown ? QJsonValue(value) : QJsonValue(); };
    item.insert("unit_price"_L1, known(unitPrice));
    item.insert("unit_cost"_L1, known(std::round(unitPrice * 0.64)));
    item.insert("unit_price_per_sqm"_L1, known(area > 0 ? std::round(unitPrice / area) : 0));
    item.insert("total_price"_L1, known(unitPrice * item.value("quantity"_L1).toInt(1)));
    item.insert("pricing_status"_L1, isKnown ? u"price_ready"_s : u"price_incomplete"_s);
    item.insert("pricing_issues"_L1,
        isKnown ? QJsonArray()
                : QJsonArray{QJsonObject{{u"code"_s, u"price_missing"_s}, {u"related_role"_s, u"sash"_s}}});
}

void priceAssembly(QJsonObject& group, const QList<QJsonObject>& items)
{
    QHash<QString, double> prices;
    for (const QJsonObject& item : items)
        prices.insert(textOf(item, u"id"), numberOf(item, u"unit_price"));
    double price = 0;
    bool isComplete = true;
    for (const QJsonValue& module : listOf(group, u"modules")) {
        const double modulePrice = prices.value(textOf(module["order_item_id"_L1]));
        isComplete = isComplete && modulePrice > 0;
        price += modulePrice;
    }
    for (const QJsonValue& connection : listOf(group, u"connections"))
        price += connection["length_mm"_L1].toDouble() * 0.9;
    setPrice(group, isComplete ? std::round(price) : 0);
}

void setPosition(QJsonObject& position, int number, const QString& label)
{
    position.insert("position_number"_L1, number);
    position.insert("position_label"_L1, textOrNull(label));
    position.insert(
        "position_display_label"_L1, label.isEmpty() ? QString::number(number) : u"%1 · %2"_s.arg(number).arg(label));
}
