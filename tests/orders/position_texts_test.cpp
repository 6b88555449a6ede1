#include "orders/positions/position_texts.h"

#include "core/json.h"
#include "core/text.h"
#include "orders/positions/assembly_texts.h"
#include "orders/positions/position_entries.h"
#include "orders/prices/order_totals.h"

#include <gtest/gtest.h>

namespace position_texts_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject item(const QString& id, QJsonObject more = {})
{
    more.insert("id"_L1, id);
    return more;
}

SectionNode leaf(OpeningType type)
{
    return {.openingType = type};
}

} // namespace

TEST(PositionTexts, findsTheNumberThatPeopleGave)
{
    const std::pair<QJsonValue, std::optional<qint64>> cases[] = {{u"ОК-3"_s, 3}, {u"ок 3"_s, 3}, {u"OK—3"_s, 3},
        {u"Окно ОК-12 кухня"_s, 12}, {u" 12б"_s, 12}, {7, 7}, {u"Кухня"_s, std::nullopt}, {u"Кухня 2"_s, std::nullopt},
        {QJsonValue(), std::nullopt}, {u"ОК-99999999999999999999"_s, std::nullopt}};
    for (const auto& [text, number] : cases)
        EXPECT_EQ(positionNumberOf(text), number) << textOf(text).toStdString();
}

TEST(PositionTexts, namesAPositionWithoutItsNumber)
{
    const auto label = [](const QString& own, const QString& shown) {
        return positionLabelOf(
            {{u"position_label"_s, own}, {u"position_display_label"_s, shown}, {u"position_number"_s, 5}}, u"—"_s);
    };
    EXPECT_EQ(label(u" Кухня "_s, u"5 · Спальня"_s), u"Кухня"_s);
    EXPECT_EQ(label({}, u"5 · Спальня"_s), u"Спальня"_s);
    EXPECT_EQ(label({}, u"5 • Спальня · Юг"_s), u"Юг"_s);
    EXPECT_EQ(label({}, u"5 ·"_s), u"5 ·"_s);
    EXPECT_EQ(label({}, u"5"_s), u"—"_s);
    EXPECT_EQ(label({}, {}), u"—"_s);
}

TEST(PositionTexts, countsTheSashes)
{
    using enum OpeningType;
    const auto row = [](std::vector<SectionNode> parts) {
        return SectionNode{.splitDirection = SplitDirection::vertical, .children = std::move(parts)};
    };
    const SectionNode transom{
        .splitDirection = SplitDirection::horizontal, .children = {leaf(fixed), row({leaf(turn), leaf(turn)})}};
    const std::pair<SectionNode, QString> cases[] = {{leaf(fixed), u"Глухое"_s}, {leaf(tilt), u"Одностворчатое"_s},
        {leaf(shtulp), u"Две створки"_s}, {row({leaf(fixed), leaf(turn), leaf(shtulp)}), u"Три створки"_s},
        {row({leaf(turn), leaf(shtulp), leaf(tilt)}), u"4 створок"_s}, {transom, u"С фрамугой"_s}};
    for (const auto& [root, label] : cases)
        EXPECT_EQ(constructionTypeLabel({}, {.rootSection = root}), label);
    EXPECT_EQ(constructionTypeLabel(
                  {{u"configuration"_s, QJsonObject{{u"productMode"_s, u"office_door"_s}}}}, {.rootSection = transom}),
        u"Одностворчатое"_s);
    SectionNode doorLeaf = leaf(turn);
    doorLeaf.profileUsage = SectionProfileUsage::officeDoor;
    EXPECT_EQ(constructionTypeLabel({}, {.rootSection = doorLeaf}), u"Одностворчатое"_s);
    EXPECT_EQ(constructionTypeLabel({}, {.rootSection = row({doorLeaf, doorLeaf})}), u"Две створки"_s);
}

TEST(PositionTexts, positionsStandInTheOrderOfTheirNumbers)
{
    const auto module = [](const QString& id) { return QJsonObject{{u"order_item_id"_s, id}}; };
    const QList<QJsonObject> items{item(u"unnumbered"_s), item(u"second"_s, {{u"position_number"_s, 2}}),
        item(u"first"_s, {{u"position_number"_s, 1}, {u"position_label"_s, u"9а"_s}}),
        item(u"joined"_s, {{u"position_number"_s, 1}}),
        item(u"third"_s, {{u"position_label"_s, u"ОК-3"_s}, {u"position_number"_s, 9}})};
    const QList<QJsonObject> groups{
        item(u"balcony"_s, {{u"name"_s, u"ОК-1 — Балкон"_s}, {u"modules"_s, QJsonArray{module(u"joined"_s)}}}),
        item(u"of module"_s,
            {{u"modules"_s, QJsonArray{QJsonObject{{u"item"_s, item(u"inner"_s, {{u"position_number"_s, 2}})}}}}})};
    QStringList shown;
    for (const PositionListEntry& entry : sortedPositionEntries(items, groups))
        shown << u"%1 %2"_s.arg(entry.displayNumber).arg(entry.id);
    // Their own numbers, gaps and repeats included, as they stand in the client's offer; else the place.
    EXPECT_EQ(shown,
        QStringList({u"1 balcony"_s, u"1 first"_s, u"2 of module"_s, u"2 second"_s, u"9 third"_s, u"6 unnumbered"_s}));
}

TEST(AssemblyTexts, quantityComesFromTheModulesWhenTheAssemblyHasNone)
{
    const auto group = [](std::initializer_list<QJsonValue> quantities) {
        QJsonArray modules;
        for (const QJsonValue& quantity : quantities)
            modules.append(QJsonObject{{u"item"_s, QJsonObject{{u"quantity"_s, quantity}}}});
        return QJsonObject{{u"modules"_s, modules}};
    };
    const auto stored = [](const QJsonObject& item) { return integerOf(item, u"quantity"); };
    const auto clicked = [](const QJsonObject&) { return 5; };
    EXPECT_EQ(assemblyQuantityLabel({{u"quantity"_s, 2}}, stored), u"2 шт"_s);
    EXPECT_EQ(assemblyQuantityLabel(group({3, 3, u"?"_s}), stored), u"3 шт"_s);
    EXPECT_EQ(assemblyQuantityLabel(group({1, 2}), stored), u"разное"_s);
    EXPECT_EQ(assemblyQuantityLabel(group({1, 2}), clicked), u"5 шт"_s);
    EXPECT_EQ(assemblyQuantityLabel(group({}), stored), u"—"_s);
}

TEST(AssemblyTexts, saysWhyThereIsNoPrice)
{
    const QJsonObject priced{{u"pricing_status"_s, u"price_ready"_s}, {u"total_price"_s, 100}};
    const auto noteOf = [&](const QString& key, const QJsonValue& value) {
        QJsonObject group = priced;
        group.insert(key, value);
        return assemblyStatusLine(group).note;
    };
    EXPECT_EQ(assemblyStatusLine(priced).note, QString());
    EXPECT_EQ(noteOf(u"completion_status"_s, u"draft"_s), u"Черновик — не участвует в расчёте"_s);
    EXPECT_EQ(noteOf(u"status"_s, u"blocked"_s), u"Нужна проверка"_s);
    EXPECT_EQ(noteOf(u"pricing_status"_s, u"price_incomplete"_s), u"Цена не подтверждена"_s);
    EXPECT_EQ(noteOf(u"total_price"_s, {}), u"Цена не подтверждена"_s);
}

TEST(OrderTotals, countAnAssembledPositionOnceAndKnowATotalThatTheServerLacks)
{
    const auto part = [](const QString& id, int price = 0) {
        return QJsonObject{{u"id"_s, id}, {u"unit_price"_s, price}};
    };
    const auto module = [](const QString& id) { return QJsonObject{{u"order_item_id"_s, id}}; };
    QJsonObject order{{u"items"_s, QJsonArray{part(u"1"_s, 500), part(u"2"_s), part(u"3"_s, 1000)}},
        {u"assembly_groups"_s, QJsonArray{QJsonObject{{u"modules"_s, QJsonArray{module(u"1"_s), module(u"2"_s)}}}}},
        {u"total_price"_s, u"0"_s}};
    const auto totals = [&](int quantity) {
        return orderTotalsOf(order, [=](const QJsonObject&) { return quantity; });
    };
    EXPECT_EQ(totals(1).countsText(), u"2 позиции (3 изделия)"_s);
    EXPECT_EQ(totals(2).total, 3000);
    order.insert("pricing_terms"_L1, QJsonObject{{u"tax_terms"_s, QJsonObject{{u"rate_percent"_s, 20}}}});
    EXPECT_EQ(totals(2).total, 3600) << "as the rows show their prices";
    order.insert("total_price"_L1, 2700);
    EXPECT_EQ(totals(2).total, 2700);
    constexpr int most = std::numeric_limits<int>::max();
    EXPECT_EQ(totals(most).products, 3 * qint64(most));
}

// Else somebody names it to a client as the price of all.
TEST(OrderTotals, sayWhichPositionsTheyLack)
{
    const auto priced = [](int price, const QString& status) {
        return QJsonObject{{u"unit_price"_s, price}, {u"total_price"_s, price}, {u"pricing_status"_s, status}};
    };
    const QJsonObject whole = priced(100, u"price_ready"_s);
    const QJsonObject part = priced(70, u"price_partial"_s);
    const QJsonObject none = priced(0, u"price_incomplete"_s);
    const auto text = [&](const QJsonObject& first, const QJsonObject& assembled) {
        const QJsonObject order{{u"items"_s, QJsonArray{first, whole}}, {u"assembly_groups"_s, QJsonArray{assembled}},
            {u"total_price"_s, 900}};
        return orderTotalsOf(order, [](const QJsonObject&) { return 1; }).totalText(u"—"_s);
    };
    EXPECT_EQ(text(whole, whole), formatMoney(900));
    EXPECT_EQ(text(none, none), formatMoney(900) + u" · без полной цены: 2"_s);
    EXPECT_EQ(text(whole, part), formatMoney(900) + u" · без полной цены: 1"_s);
    EXPECT_EQ(text(priced(0, {}), whole), formatMoney(900) + u" · без полной цены: 1"_s) << "not calculated yet";
    const QJsonObject outdated = priced(500, u"price_incomplete"_s);
    EXPECT_EQ(text(outdated, outdated), formatMoney(900) + u" · без полной цены: 1"_s)
        << "a window keeps the price that the client was told";
    EXPECT_EQ(text(whole, priced(500, {})), formatMoney(900) + u" · без полной цены: 1"_s) << "as its own row says";
}

} // namespace position_texts_test
