#include "demo/demo_service.h"
#include "orders/materials/additional_materials.h"
#include "orders/materials/additional_materials_view.h"
#include "tests/support/wait_for.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace additional_materials_test {

using namespace Qt::StringLiterals;

namespace {

QJsonObject extender(const QString& side, int place, const QString& article, const QJsonObject& more = {})
{
    QJsonObject json{{u"side"_s, side}, {u"stack_index"_s, place}, {u"article"_s, article},
        {u"customer_price_per_meter"_s, u"450,5"_s}, {u"customer_total"_s, 900}};
    for (auto member = more.begin(); member != more.end(); ++member)
        json.insert(member.key(), *member);
    return json;
}

QJsonObject group(const QString& key, const QJsonArray& items, const QString& status = u"ready"_s)
{
    return {{u"key"_s, key}, {u"items"_s, items}, {u"status"_s, status}};
}

} // namespace

TEST(AdditionalMaterials, groupsOfOneCategoryBecomeOne)
{
    const QJsonArray groups{group(u"expansion_profiles"_s, {extender(u"top"_s, 1, u"A"_s)}, u"blocked"_s),
        group(u"ebb"_s, {}), u"no group"_s, group(u"additional_profiles"_s, {extender(u"top"_s, 0, u"B"_s)})};
    const auto summary = parseAdditionalMaterialsSummary({{u"groups"_s, groups}}, {});
    ASSERT_EQ(summary.groups.size(), 2);
    EXPECT_EQ(summary.groups[0].key, u"additional_profiles"_s);
    EXPECT_EQ(summary.groups[0].status, u"blocked"_s);
    EXPECT_EQ(summary.groups[0].items.size(), 2);
    EXPECT_EQ(summary.groups[0].items[0].pricePerMeter, 450.5);
    EXPECT_TRUE(summary.group(u"ebbs"_s));
}

TEST(AdditionalMaterials, readsExtendersBesideTheGroups)
{
    const QJsonObject answer{
        {u"groups"_s, QJsonArray()}, {u"additional_profiles"_s, QJsonArray{extender(u"left"_s, 0, u"A"_s)}}};
    const auto summary = parseAdditionalMaterialsSummary(answer, {});
    ASSERT_TRUE(summary.group(u"additional_profiles"_s));
    EXPECT_EQ(summary.group(u"additional_profiles"_s)->items.first().sourceBadge, u"Из конструктора"_s);
}

TEST(AdditionalMaterials, thePositionsRecordFillsTheGaps)
{
    const QJsonObject item{
        {u"width_mm"_s, 1300}, {u"positionNumber"_s, 3}, {u"profile_system_name"_s, u"Профиль 70"_s}};
    const QJsonObject answer{{u"position"_s, QJsonObject{{u"width_mm"_s, 1200}, {u"profileSystemLabel"_s, u" "_s}}}};
    const AdditionalMaterialsPosition position = parseAdditionalMaterialsSummary(answer, item).position;
    EXPECT_EQ(position.frameWidthMm, 1200);
    EXPECT_EQ(position.label, u"3"_s);
    EXPECT_EQ(position.profileSystemLabel, u"Профиль 70"_s);
    EXPECT_EQ(position.frameHeightMm, std::nullopt);
}

TEST(AdditionalMaterials, connectorsBelongToAssembledPositions)
{
    const auto count = [](const QJsonObject& answer) {
        return visibleCategories(parseAdditionalMaterialsSummary(answer, {})).size();
    };
    const auto all = additionalMaterialsCategories().size();
    EXPECT_EQ(count({}), all - 1);
    EXPECT_EQ(count({{u"position"_s, QJsonObject{{u"product_type"_s, u"assembly"_s}}}}), all);
    EXPECT_EQ(count({{u"groups"_s, QJsonArray{group(u"connector_profiles"_s, {})}}}), all);
}

TEST(AdditionalMaterials, extendersStandBySideFromTheFrameOutwards)
{
    const QJsonArray items{extender(u"left"_s, 1, u"L1"_s), extender({}, 0, u"?"_s), extender(u"top"_s, 0, u"T"_s),
        extender(u"left"_s, 0, u"L0"_s), extender(u"left"_s, 1, u"L1b"_s)};
    const auto summary =
        parseAdditionalMaterialsSummary({{u"groups"_s, QJsonArray{group(u"additional_profiles"_s, items)}}}, {});
    QStringList shown;
    for (const SideOfMaterials& side : materialsBySide(summary.groups.first().items)) {
        shown << side.title;
        for (const AdditionalMaterialItem& item : side.items)
            shown << item.article;
    }
    EXPECT_EQ(shown,
        QStringList({u"Сверху"_s, u"T"_s, u"Слева"_s, u"L0"_s, u"L1"_s, u"L1b"_s, u"Без указанной стороны"_s, u"?"_s}));
}

TEST(AdditionalMaterials, saysWhetherThePriceCanBeReliedOn)
{
    const auto headline = [](const QJsonObject& item, const QString& status, const QJsonArray& blockers = {}) {
        const auto summary = parseAdditionalMaterialsSummary(
            {{u"pricing_status"_s, status}, {u"blockers"_s, blockers}, {u"customer_total"_s, 900},
                {u"groups"_s, QJsonArray{group(u"additional_profiles"_s, {item})}}},
            {});
        const MaterialsPriceState state = priceStateOf(summary, summary.groups.first());
        return state.headline + u" / "_s + state.detail;
    };
    const QJsonObject priced = extender(u"top"_s, 0, u"A"_s);
    const QJsonObject unpriced = extender(u"top"_s, 0, u"A"_s, {{u"customer_total"_s, QJsonValue()}});
    EXPECT_EQ(
        headline(priced, u"price_ready"_s), u"Дополнительные профили включены в цену позиции / Цена рассчитана"_s);
    EXPECT_EQ(headline(unpriced, u"price_ready"_s), u"Стоимость требует уточнения / Цена рассчитана"_s);
    EXPECT_EQ(headline(priced, u"price_partial"_s), u"Стоимость требует уточнения / Цена рассчитана частично"_s);
    EXPECT_EQ(headline(priced, u"price_ready"_s, {QJsonObject{{u"code"_s, u"joint"_s}}}),
        u"Стоимость рассчитана, есть технические ограничения / joint"_s);
}

// Whoever stores an address elsewhere would learn who opens the order, and when.
TEST(AdditionalMaterials, picturesComeFromTheOwnServerOnly)
{
    const DemoService own, other;
    AdditionalMaterialsView view{QUrl(own.url())};
    const auto showPictureOf = [&](const DemoService& service) {
        AdditionalMaterialsSummary summary;
        summary.position.previewUrl = service.url() + u"/previews/1.png"_s;
        view.show(summary);
    };
    showPictureOf(other);
    showPictureOf(own);
    EXPECT_TRUE(waitFor([&] { return !own.requests().isEmpty(); }));
    EXPECT_TRUE(other.requests().isEmpty());
}

} // namespace additional_materials_test
