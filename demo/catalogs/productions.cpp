/*
 * Answers two reads with fixed records: the list of productions and the decorative bars of one of
 * them. Nothing is stored or changed, so every request gets the same answer.
 */
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

namespace {

const QString mainProduction = u"f0000000-0000-0000-0000-000000000001"_s;
const QString doorProduction = u"f0000000-0000-0000-0000-000000000002"_s;

QJsonObject production(const QString& id, const QString& code, const QString& name)
{
    return {{u"id"_s, id}, {u"code"_s, code}, {u"name"_s, name}, {u"is_active"_s, true}};
}

// The article follows from the width, so 18 mm gives "G-18", and the bar with number 1 is the
// default.
QJsonObject bar(int number, const QString& name, const QString& color, double widthMm, bool isActive)
{
    return {{u"id"_s, u"bar-%1"_s.arg(number)}, {u"production_id"_s, mainProduction}, {u"kind"_s, u"between_glass"_s},
        {u"article"_s, u"G-%1"_s.arg(widthMm)}, {u"name"_s, name}, {u"color"_s, color}, {u"width_mm"_s, widthMm},
        {u"is_active"_s, isActive}, {u"is_default"_s, number == 1}};
}

} // namespace

void addProductionOperations(DemoService& service)
{
    service.on("GET", u"/api/productions/"_s, [](const DemoRequest&) -> DemoReply {
        return {.json = QJsonArray{production(doorProduction, u"doors"_s, u"Дверной цех"_s),
                    production(mainProduction, u"main"_s, u"Основное производство"_s)}};
    });
    service.on("GET", u"/api/decorative-bars"_s, [](const DemoRequest& request) -> DemoReply {
        // The bars belong to the main production, so the door workshop, an unknown id or none at
        // all gets an empty list, not an error.
        if (request.query.queryItemValue(u"production_id"_s) != mainProduction)
            return {.json = QJsonArray()};
        return {
            .json = QJsonArray{bar(1, u"Шпрос 18 мм"_s, u"Белый"_s, 18, true),
                bar(2, u"Шпрос 26 мм"_s, u"Золотой дуб"_s, 26, true), bar(3, u"Шпрос 8 мм"_s, u"Золото"_s, 8, false)}};
    });
}
