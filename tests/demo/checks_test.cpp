#include "construction/geometry/pane_layout.h"
#include "demo/checks/checks.h"
#include "demo/orders/order_products.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <cmath>

namespace checks_test {

using namespace Qt::StringLiterals;

namespace {

Construction sashWindow(double width, double height, OpeningType type = OpeningType::turnTilt)
{
    Construction construction = window(width, height, sash(u"A"_s, type));
    construction.hardwareSelection = HardwareSelection();
    return construction;
}

QString statusOf(const Construction& construction)
{
    static const DemoCatalogs catalogs;
    return textOf(positionStatus(catalogs, construction), u"status");
}

} // namespace

TEST(DemoChecks, whatMostOrdersConsistOfCanBeMade)
{
    for (const DemoProduct& product : usualDemoProducts()) {
        const QJsonObject status = objectOf(product.item, u"position_status");
        EXPECT_EQ(textOf(status, u"status"), "ready")
            << qPrintable(product.sample) << encodeJson(status.value("reasons"_L1)).constData();
    }
}

TEST(DemoChecks, theStatusFollowsSizesAndChoices)
{
    EXPECT_EQ(statusOf(sashWindow(900, 1400)), "ready");
    EXPECT_EQ(statusOf(sashWindow(1500, 2300)), "review") << "heavy";
    EXPECT_EQ(statusOf(sashWindow(1900, 1400)), "blocked");
    EXPECT_EQ(textOf(positionStatus(DemoCatalogs(), sashWindow(900, 1400), demoNewProduction), u"status"), "blocked")
        << "that production does not work with the profile system";
    Construction without = sashWindow(900, 1400);
    without.glassSnapshot.reset();
    EXPECT_EQ(statusOf(without), "input_required");
    without.fillingOverrides.insert(u"section:A"_s, doubleGlazing());
    EXPECT_EQ(statusOf(without), "ready");
    without.rootSection = columns({0.5}, {sash(u"A"_s, OpeningType::turnTilt), fixedPane(u"B"_s)});
    EXPECT_EQ(statusOf(without), "input_required") << "one of two";
    Construction renovation = sashWindow(900, 1400);
    renovation.profileSnapshot->frameElement->id = u"element-F-70R"_s;
    EXPECT_EQ(statusOf(renovation), "blocked");
    Construction door = sampleConstruction(u"office-door");
    EXPECT_EQ(statusOf(door), "ready");
    door.doorHardwareComponents.removeLast();
    EXPECT_EQ(statusOf(door), "input_required");
}

TEST(DemoChecks, kitsFollowSizesAndChoices)
{
    const auto partsOf = [](const Construction& construction) {
        return listOf(listOf(hardwarePreview(construction), u"sashes").first().toObject(), u"bindings").size();
    };
    const qsizetype usual = partsOf(sashWindow(900, 1400));
    EXPECT_GE(usual, 8);
    Construction secure = sashWindow(900, 1400);
    secure.hardwareSelection->antiBurglary = true;
    EXPECT_GT(partsOf(secure), usual);
    EXPECT_GT(partsOf(sashWindow(1500, 2000)), usual);
    EXPECT_LE(partsOf(sashWindow(1500, 2000)), 20);
    for (const SampleConstruction& sample : sampleConstructions()) {
        const QJsonObject preview = hardwarePreview(sample.construction);
        if (textOf(preview, u"status") != "ready"_L1)
            continue;
        for (const QJsonValue& kit : listOf(preview, u"sashes"))
            for (const QJsonValue& part : kit["bindings"_L1].toArray())
                EXPECT_FALSE(part["resolved_default_article_code"_L1].toString().isEmpty())
                    << qPrintable(sample.name) << encodeJson(part).constData();
    }
}

// Where the drawing has it, from the lower edge of the sash.
TEST(DemoChecks, theHandleStandsInTheMiddleOrAtAFixedHeight)
{
    const auto handleAt = [](Construction construction, HardwareHandleMode mode) {
        construction.hardwareSelection->handleMode = mode;
        const QJsonObject kit = listOf(hardwarePreview(construction), u"sashes").first().toObject();
        return integerOf(kit, u"handle_bottom_offset_mm");
    };
    for (const double height : {1400.0, 1404.5, 1405.0, 2000.0}) {
        const Construction construction = sashWindow(900, height);
        const auto layout = layoutPanes(construction, frameGeometry(construction, drawingMetricsOf(construction), 1));
        EXPECT_EQ(handleAt(construction, HardwareHandleMode::kyo),
            std::lround(layout.leaves.first().sashes.first().outer.height() / 2));
        EXPECT_EQ(handleAt(construction, HardwareHandleMode::kys), 600 + rebateMm);
    }
}

TEST(DemoChecks, aLongMullionBends)
{
    const QJsonObject settings{{u"enabled"_s, true}, {u"wind_region"_s, u"II"_s}, {u"w0_kpa"_s, 0.3},
        {u"installation_height_m"_s, 9}, {u"terrain_category"_s, u"B"_s}};
    const auto statusAt = [&](double height) {
        const Construction pair = window(1500, height, columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)}));
        return textOf(staticsAnalysis(pair, settings), u"status");
    };
    EXPECT_EQ(statusAt(1400), "advisory_pass");
    EXPECT_EQ(statusAt(2600), "advisory_fail");
    EXPECT_EQ(textOf(staticsAnalysis({}, {}), u"status"), "disabled");
}

} // namespace checks_test
