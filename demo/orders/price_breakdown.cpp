#include "demo/orders/order_prices.h"

#include <cmath>

using namespace Qt::StringLiterals;

// The lines are made up, but those of a price group add up to its cost.

QJsonObject breakdownOf(const QJsonObject& position)
{
    const double width = numberOf(position, u"width_mm");
    const double height = numberOf(position, u"height_mm");
    const double perimeter = 2 * (width + height);
    const auto profile = [&](const QString& role, const QString& article, double total) {
        return QJsonObject{{u"role"_s, role}, {u"article"_s, article}, {u"length_mm"_s, perimeter}, {u"quantity"_s, 1},
            {u"unit_price"_s, total > 0 ? QJsonValue(std::round(total / perimeter * 1000)) : QJsonValue()},
            {u"total"_s, total}};
    };
    const double profiles = costOfPart(position, u"profiles"_s);
    const double frame = std::round(profiles * 0.55);
    const double glass = costOfPart(position, u"glass_units"_s);
    QJsonArray hardware;
    for (const QString& group : {u"window_hardware"_s, u"door_hardware"_s})
        if (const double cost = costOfPart(position, group); cost > 0)
            hardware.append(
                QJsonObject{{u"group_key"_s, group}, {u"name"_s, u"Комплект фурнитуры"_s}, {u"article"_s, u"K-1"_s},
                    {u"quantity"_s, 1}, {u"unit"_s, u"компл."_s}, {u"unit_price"_s, cost}, {u"total"_s, cost}});
    return {
        {u"profiles"_s,
            QJsonArray{profile(u"frame"_s, u"F-70"_s, frame), profile(u"sash"_s, u"S-77"_s, profiles - frame),
                profile(u"frame_reinforcement"_s, u"R-70"_s, costOfPart(position, u"reinforcements"_s))}},
        {u"glass_units"_s,
            QJsonArray{QJsonObject{{u"formula"_s, u"4М1-10-4М1-10-4И"_s}, {u"width_mm"_s, width - 120},
                {u"height_mm"_s, height - 120}, {u"quantity"_s, 1},
                {u"unit_price_per_sqm"_s, std::round(glass / (width * height) * 1e6)}, {u"total"_s, glass}}}},
        {u"hardware"_s, hardware},
        {u"extras"_s, QJsonArray()},
        {u"markup"_s,
            QJsonObject{{u"total"_s, numberOf(position, u"unit_price") - numberOf(position, u"unit_cost")},
                {u"groups"_s, pricePartsOf(position)}}},
    };
}
