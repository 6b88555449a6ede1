/*
 * Checks which constructions can take a patio sliding kit and when a chosen kit still applies. The
 * patio helper builds an upright two-part window whose defaults qualify, and the tests change one
 * trait at a time. detectPatioCandidate yields the sash, its slide direction and a geometry key;
 * activePatioOverlay needs a stored selection that agrees with them.
 */
#include "construction/hardware/patio.h"

#include "construction_samples.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace patio_test {

using namespace Qt::StringLiterals;
using enum OpeningType;

namespace {

Construction patio(double width = 2000, double height = 2100, double ratio = 0.4, OpeningType left = turnTilt,
    OpeningType right = fixed)
{
    return windowOf(split(SplitDirection::vertical, {ratio}, {pane(u"A"_s, left), pane(u"B"_s, right)}), width, height);
}

} // namespace

TEST(Patio, theKeyDescribesTheLayoutForTheServer)
{
    const auto candidate = detectPatioCandidate(patio());
    ASSERT_TRUE(candidate);
    EXPECT_EQ(candidate->targetPaneId, u"A"_s);
    EXPECT_EQ(candidate->slideDirection, PatioSlideDirection::right);
    EXPECT_EQ(candidate->geometryKey,
        u"patio-v1|w=2000000|h=2100000|shape=rect|root=vertical:400000|left=A:turnTilt:left|right=B:fixed:left"_s);

    const auto mirrored = detectPatioCandidate(patio(2000, 2100, 0.6, fixed, turnTilt));
    ASSERT_TRUE(mirrored);
    EXPECT_EQ(mirrored->targetPaneId, u"B"_s);
    EXPECT_EQ(mirrored->slideDirection, PatioSlideDirection::left);
}

// Widths of 1601 to 2800 and a height of 2400 pass, while one more or less at these ends fails, as
// does a width with a fraction. A sash on the left may take half the width but not 0.6 of it.
// Exactly one pane must be turnTilt and the other fixed.
TEST(Patio, onlyOneLayoutTakesAKit)
{
    for (const Construction& construction : {patio(1601, 2400), patio(2800, 1601), patio(2000, 2100, 0.5)})
        EXPECT_TRUE(detectPatioCandidate(construction));

    Construction trapezoid = patio();
    trapezoid.outerShape.kind = OuterShapeKind::trapezoid;
    Construction door = patio();
    door.rootSection.children[0].profileUsage = SectionProfileUsage::officeDoor;
    Construction divided = patio();
    divided.rootSection.children[0] =
        initSectionNode({.openingType = turnTilt, .innerSplitDirection = u"horizontal"_s, .innerSplitRatios = {0.5}});
    Construction stacked = patio();
    stacked.rootSection.splitDirection = SplitDirection::horizontal;
    // Two ratios for two panes are refused, although the first alone would fit.
    Construction mismatched = patio();
    mismatched.rootSection.splitRatios = {0.4, 0.6};
    for (const Construction& construction : {patio(1600), patio(2801), patio(2000, 2401), patio(2000.5),
             patio(2000, 2100, 0.6), patio(2000, 2100, 0), patio(2000, 2100, 0.4, turnTilt, turnTilt),
             patio(2000, 2100, 0.4, turn, fixed), patio(2000, 2100, 0.4, fixed, fixed), trapezoid, door, divided,
             stacked, mismatched, windowOf(pane(u"A"_s), 2000, 2100)})
        EXPECT_FALSE(detectPatioCandidate(construction)) << construction.width << " " << construction.height;
}

TEST(Patio, aKitIsActiveOnlyForTheLayoutItWasChosenFor)
{
    Construction construction = patio();
    EXPECT_FALSE(activePatioOverlay(construction));
    const OverlaySelection kit{.systemCode = u"patio-generic-v1"_s,
        .targetPaneId = u"A"_s,
        .geometryKey = detectPatioCandidate(construction)->geometryKey};
    construction.hardwareSelection = HardwareSelection{.overlaySelections = {kit}};
    EXPECT_TRUE(activePatioOverlay(construction));

    // Ten millimetres alter the key, so the stored kit no longer matches even though the new size
    // is itself within the limits.
    construction.height = 2110;
    EXPECT_FALSE(activePatioOverlay(construction));
    construction.height = 2100;
    // The height is back and the kit's key matches again, so it is the foreign selection placed
    // ahead of it that makes the kit inactive.
    construction.hardwareSelection->overlaySelections.prepend(OverlaySelection{.systemCode = u"other"_s});
    EXPECT_FALSE(activePatioOverlay(construction));
}

} // namespace patio_test
