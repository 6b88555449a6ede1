#include "order_data/order_status.h"

#include "core/json.h"

#include <gtest/gtest.h>

namespace order_status_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject json(const QByteArray& text)
{
    return decodeJson(text).toObject();
}

QJsonObject stagesInReverse(int count)
{
    QJsonArray stages;
    for (int place = 0; place < count; ++place)
        stages.append(QJsonObject{{u"status_code"_s, builtInOrderStatuses()[place].statusCode},
            {u"label"_s, place == 0 ? u"  "_s : u"Этап %1"_s.arg(place)}, {u"sort_order"_s, -place}});
    return {{u"system_statuses"_s, stages}};
}

// "in_work rollback!" with "!" for a reason that must be given.
QStringList described(const QByteArray& answer)
{
    QStringList list;
    for (const OrderStatusTransition& one : parseStatusTransitions(json(answer)))
        list << one.status + u' ' + nameOf(one.kind) + (one.requiresReason ? u"!"_s : QString()) + one.warning;
    return list;
}

} // namespace

TEST(OrderStatus, aCompanyNamesAndArrangesItsStages)
{
    const OrderStatusCatalog own = parseOrderStatusCatalog(stagesInReverse(8));
    EXPECT_EQ(own.systemStatuses.first().statusCode, u"cancelled"_s);
    EXPECT_EQ(own.systemStatuses.first().label, u"Этап 7"_s);
    EXPECT_EQ(own.systemStatuses.last(), builtInOrderStatuses().first()) << "a blank label is none";
    const OrderStatusCatalog withoutLast = parseOrderStatusCatalog(stagesInReverse(7));
    EXPECT_EQ(withoutLast.systemStatuses.first().label, u"Этап 6"_s) << "what the company has named keeps its name";
    EXPECT_EQ(withoutLast.systemStatuses.last(), builtInOrderStatuses().last());
    EXPECT_EQ(withoutLast.systemStatuses.size(), 8);
    EXPECT_EQ(orderStatusLabelOf(u"ready"_s, own), u"Этап 4"_s);
    EXPECT_EQ(orderStatusLabelOf(u"unheard"_s, own), u"unheard"_s);
}

TEST(OrderStatus, onlyActiveSubstatusesOfKnownStagesAreKept)
{
    const OrderStatusCatalog catalog = parseOrderStatusCatalog(json(R"({"substatuses": [
        {"id": 1, "system_status": "ready", "label": "Б", "sort_order": 2, "color_value": 4288585374},
        {"id": 2, "system_status": "ready", "label": "А", "sort_order": 1, "is_active": "false"},
        {"id": 3, "system_status": "ready", "is_active": false}, {"id": 4, "system_status": "other"}, "text"]})"));
    QStringList ids;
    for (const OrderSubstatus& substatus : activeSubstatusesOf(catalog, u"ready"_s))
        ids << substatus.id;
    EXPECT_EQ(ids, (QStringList{u"2"_s, u"1"_s}));
    EXPECT_EQ(catalog.substatuses[0].color, 0xFF9E9E9E);
    EXPECT_EQ(catalog.substatuses[1].color, defaultSubstatusColor);
    EXPECT_THROW(parseOrderStatusCatalog(json(R"({"substatuses": [{"sort_order": "first"}]})")), FormatError);
}

TEST(OrderStatus, theColourComesFromTheCompanyTheCodeOrTheWord)
{
    EXPECT_EQ(orderStatusColor(u"ready"_s, 10395294), 10395294U);
    EXPECT_EQ(orderStatusColor(u"ready"_s, {}, u"Отменён"_s), 0xFF26A69A);
    EXPECT_EQ(orderStatusColor({}, {}, u"  ОТМЕНЁН "_s), 0xFFEF5350);
    EXPECT_EQ(orderStatusColor({}, {}, u"Готовность к монтажу"_s), 0xFF26A69A);
    EXPECT_EQ(orderStatusColor({}, {}, u"Почти готово"_s), unknownStatusColor);
}

TEST(OrderStatus, transitionsAreReadInBothFormats)
{
    EXPECT_EQ(described(R"({"current_status": "production", "available": ["in_work", "ready", "cancelled", "away"]})"),
        (QStringList{u"in_work rollback!"_s, u"ready forward"_s, u"cancelled cancel!"_s}));
    EXPECT_EQ(described(R"({"current_status": "lost", "available": ["in_work"]})"), QStringList{u"in_work forward"_s});
    EXPECT_EQ(described(R"({"current_status": "calculation", "available": ["ready"], "transitions": [
                  {"status": "in_work", "kind": "onward", "requires_reason": "true", "warning": " Нет КП "},
                  {"status": "measurement", "kind": "rollback", "requires_reason": true}, "text", {"status": "away"}]})"),
        (QStringList{u"in_work forwardНет КП"_s, u"measurement rollback!"_s}));
    EXPECT_TRUE(described("{}").isEmpty());
}

TEST(OrderStatus, installationsMoveTheirOrdersThemselves)
{
    for (const QByteArray list : {R"("available": ["on_installation", "completed"])",
             R"("transitions": [{"status": "on_installation"}, {"status": "completed"}])"}) {
        EXPECT_EQ(described(R"({"current_status": "ready", )" + list + '}'), QStringList{u"completed forward"_s});
        EXPECT_EQ(described(R"({"current_status": "on_installation", )" + list + '}'),
            QStringList{u"on_installation forward"_s});
    }
}

} // namespace order_status_test
