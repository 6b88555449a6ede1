#include "construction/position_record.h"
#include "demo/orders/order_operations.h"

#include <cmath>

using namespace Qt::StringLiterals;

// What belongs to a position besides its construction: the extenders around the frame, and a window sill with its ebb
// where a window would have them.

namespace {

QString sideCode(AdditionalProfileSide side)
{
    constexpr const char16_t* codes[] = {u"top", u"right", u"bottom", u"left"};
    return QString::fromUtf16(codes[int(side)]);
}

QJsonObject material(const QString& article, const QString& name, double lengthMm, int quantity, double pricePerMetre)
{
    return {{u"article"_s, article}, {u"name"_s, name}, {u"length_mm"_s, lengthMm}, {u"quantity_total"_s, quantity},
        {u"customer_price_per_meter"_s, pricePerMetre},
        {u"customer_total"_s, std::round(lengthMm / 1000 * pricePerMetre * quantity)}};
}

QJsonObject group(const QString& key, const QString& label, const QString& source, const QJsonArray& items)
{
    double total = 0;
    for (const QJsonValue& item : items)
        total += item["customer_total"_L1].toDouble();
    return {{u"key"_s, key}, {u"label"_s, label}, {u"source"_s, source}, {u"items"_s, items},
        {u"status"_s, items.isEmpty() ? u"empty"_s : u"ready"_s}, {u"customer_total"_s, total}};
}

QJsonArray extendersOf(const Construction& construction, int quantity)
{
    QJsonArray items;
    for (const AdditionalProfileItem& profile : construction.additionalProfiles.items) {
        const bool isHorizontal =
            profile.side == AdditionalProfileSide::top || profile.side == AdditionalProfileSide::bottom;
        QJsonObject item = material(profile.articleSnapshot, profile.nameSnapshot,
            isHorizontal ? construction.width : construction.height, quantity, 380 + profile.widthMmSnapshot * 4);
        item.insert("side"_L1, sideCode(profile.side));
        item.insert("stack_index"_L1, profile.sequence);
        item.insert("width_mm"_L1, profile.widthMmSnapshot);
        items.append(item);
    }
    return items;
}

QJsonObject summaryOfMaterials(const QJsonObject& item)
{
    const int quantity = integerOf(item, u"quantity", 1);
    const double width = numberOf(item, u"width_mm");
    QJsonArray groups{group(u"additional_profiles"_s, u"Расширительные профили"_s, u"constructor"_s,
        extendersOf(constructionFromPositionRecord(item), quantity))};
    if (textOf(item, u"product_type") == u"window" && width < 2500) {
        groups.append(group(u"windowsills"_s, u"Подоконники"_s, u"legacy"_s,
            {material(u"P-300"_s, u"Подоконник 300 мм, белый матовый"_s, width + 100, quantity, 890)}));
        groups.append(group(u"ebbs"_s, u"Отливы"_s, u"legacy"_s,
            {material(u"O-180"_s, u"Отлив 180 мм, оцинкованный"_s, width + 60, quantity, 420)}));
    }
    double total = 0;
    for (const QJsonValue& one : std::as_const(groups))
        total += one["customer_total"_L1].toDouble();
    const bool isPriced = textOf(item, u"pricing_status") != u"price_incomplete";
    return {{u"position"_s, item}, {u"groups"_s, groups}, {u"customer_total"_s, total},
        {u"pricing_status"_s, item.value("pricing_status"_L1)},
        {u"blockers"_s, isPriced ? QJsonArray() : QJsonArray{u"Нет закупочной цены профиля створки"_s}}};
}

} // namespace

void addAdditionalMaterials(DemoService& service)
{
    onOrderRead(service, u"/api/orders/:id/items/:id/additional-materials-summary"_s,
        [](const DemoRequest& request, DemoOrder& order) {
            for (const QJsonObject& item : std::as_const(order.items))
                if (textOf(item, u"id") == request.id(1))
                    return summaryOfMaterials(item);
            return QJsonObject();
        });
}
