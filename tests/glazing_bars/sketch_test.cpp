#include "glazing_bars/layout_result.h"
#include "glazing_bars/sketch/guides.h"
#include "glazing_bars/sketch/sketch_grid.h"
#include "glazing_bars/sketch/sketch_mismatches.h"
#include "glazing_bars/sketch/sketch_status.h"

#include <gtest/gtest.h>

namespace sketch_test {

using namespace Qt::StringLiterals;
using Attachment = SprossReferenceGuideAttachment;

namespace {

GlazingBarLayoutTarget targetOf(const QString& key, double heightMm)
{
    return {.key = key, .label = key, .modules = {{.itemId = key, .placeMm = {0, 0, 1000, heightMm}}}};
}

// A base and a window beside it.
OrderBars orderWith(double baseMm, double otherMm)
{
    return {.targets = {targetOf(u"base"_s, baseMm), targetOf(u"window"_s, otherMm)}};
}

} // namespace

TEST(SketchGrid, ShowsAllTargetsAsLargeAsFits)
{
    const struct {
        QSizeF box;
        int targets;
        double heightMm, widestMm;
        int columns;
        QSizeF cell;
        double scale;
    } cases[] = {
        {{1200, 700}, 7, 1500, 1400, 4, {290, 338}, 0.1947},
        {{1000, 600}, 1, 1500, 1400, 1, {984, 584}, 0.3587},
        {{300, 40}, 9, 1500, 1400, 2, {138, 150}, 0.0693}, // scrolls
        {{5, 5}, 3, 1e9, 1e9, 3, {1, 150}, 0.001},
    };
    for (const auto& given : cases) {
        const SketchGridFit fit = fitSketchGrid(given.box, given.targets, given.heightMm, given.widestMm);
        EXPECT_EQ(fit.columns, given.columns) << given.targets;
        EXPECT_NEAR(fit.cellWidth, given.cell.width(), 0.5);
        EXPECT_NEAR(fit.cellHeight, given.cell.height(), 0.5);
        EXPECT_NEAR(fit.scale, given.scale, 0.0001);
    }
}

TEST(SketchGrid, LeavesRoomForExtenders)
{
    OrderBars order = orderWith(1400, 1000);
    const auto extender = [](AdditionalProfileSide side, double width) {
        return AdditionalProfileItem{.side = side, .widthMmSnapshot = width};
    };
    order.items[u"base"_s].construction.additionalProfiles.items = {extender(AdditionalProfileSide::left, 60),
        extender(AdditionalProfileSide::top, 40), extender(AdditionalProfileSide::bottom, 30)};
    EXPECT_EQ(order.coveredMm(order.targets[0]), QRectF(-60, -40, 1060, 1470));
    EXPECT_EQ(order.widestTargetMm(), 1120); // the window stands in the middle
    EXPECT_EQ(sketchVerticalExtent(order, {}).totalMm(), 1470);
}

TEST(SketchCard, ItsNameGivesWayPartByPart)
{
    const auto titleIn = [](const QString& label, qsizetype letters) {
        return fittingTitle({.label = label}, [=](const QString& text) { return text.size() <= letters; });
    };
    const QString window = u"Позиция 4 · Детская"_s;
    EXPECT_EQ(titleIn(window, 30), window);
    EXPECT_EQ(titleIn(window, 12), u"4 · Детская"_s);
    EXPECT_EQ(titleIn(window, 10), u"Позиция 4"_s);
    EXPECT_EQ(titleIn(window, 5), u"4"_s);
    EXPECT_EQ(titleIn(u"Сборка 1 · Эркер · поз. 7, 8"_s, 20), u"Сборка 1 · Эркер"_s);
    EXPECT_EQ(titleIn(u"Сборка 1 · Эркер"_s, 3), u"Сборка 1"_s); // what is left ends with "…"
}

TEST(SketchCard, ItSaysHowManyPanesGetBars)
{
    const GlazingBarLayoutTarget target = targetOf(u"1"_s, 1000);
    const LayoutPlan ticked{.targetKeys = {u"1"_s}};
    LayoutResult shown{.items = {{.itemId = u"1"_s, .appliedCount = 1, .totalCount = 2}}};
    EXPECT_EQ(cardBadgeOf(ticked, &shown, false, target).text, u"1/2"_s);
    EXPECT_EQ(cardBadgeOf(ticked, nullptr, false, target).text, QString());
    shown.isDraft = true;
    EXPECT_EQ(cardBadgeOf(ticked, &shown, true, target).text, u"Проверяем"_s);
    EXPECT_EQ(cardBadgeOf(ticked, &shown, false, target).text, u"Черновик"_s);
    const LayoutPlan edited{.edits = {{u"1"_s, {.hasAxes = true}}}};
    EXPECT_EQ(cardBadgeOf(edited, &shown, false, target).text, u"Правка"_s);
}

TEST(Guides, ATargetLiesBetweenBothLines)
{
    const struct {
        double baseMm, heightMm;
        GuidePlace place;
        double offsetMm;
    } cases[] = {
        {1400, 1000, {Attachment::bottom}, 0},
        {1400, 1000, {Attachment::top}, 400},
        {1400, 1000, {Attachment::custom, 250}, 250},
        {1400, 1000, {Attachment::custom, 500}, 400},
        {1000, 1400, {Attachment::top}, -400},
        {1000, 1400, {Attachment::custom, 100}, 0},
    };
    for (const auto& given : cases) {
        const OrderBars order = orderWith(given.baseMm, given.heightMm);
        const LayoutPlan plan{.guides = {{u"window"_s, given.place}}};
        EXPECT_EQ(guideOffsetFor(order, plan, order.targets[1]), given.offsetMm);
        EXPECT_EQ(guideOffsetFor(order, plan, order.targets[0]), 0);
    }
}

TEST(Guides, ATypedDistanceCountsFromItsLine)
{
    const struct {
        double baseMm, heightMm;
        GuideSide side;
        double typedMm;
        Attachment attachment;
        double offsetMm;
    } cases[] = {
        {1400, 1000, GuideSide::bottom, 0, Attachment::bottom, 0},
        {1400, 1000, GuideSide::bottom, 400, Attachment::top, 400},
        {1400, 1000, GuideSide::bottom, 150, Attachment::custom, 150},
        {1400.4, 1000, GuideSide::top, 400, Attachment::custom, 0.4},
        {1000, 1400, GuideSide::bottom, 100, Attachment::custom, -100},
        {1000, 1400, GuideSide::top, 100, Attachment::custom, -300},
    };
    for (const auto& given : cases) {
        const OrderBars order = orderWith(given.baseMm, given.heightMm);
        EXPECT_EQ(mostGuideDistance(order, {}, order.targets[1]), 400);
        const LayoutPlan plan = withGuideDistance(order, {}, order.targets[1], given.side, given.typedMm);
        EXPECT_EQ(plan.guides[u"window"_s].attachment, given.attachment) << given.typedMm;
        EXPECT_NEAR(guideOffsetFor(order, plan, order.targets[1]), given.offsetMm, 1e-6);
        EXPECT_NEAR(guideDistance(order, plan, order.targets[1], given.side), given.typedMm, 1e-6);
    }
}

TEST(Guides, WhoHangsFromTheTopFollowsANewBase)
{
    OrderBars order = orderWith(1400, 1000);
    order.targets << targetOf(u"tall"_s, 2000);
    LayoutPlan plan = withGuideAction(order, {}, u"window"_s, GuideAction::top);
    plan = withGuideAction(order, plan, u"tall"_s, GuideAction::base);
    EXPECT_EQ(guideOffsetFor(order, plan, order.targets[1]), 1000);
    EXPECT_EQ(sketchVerticalExtent(order, plan).totalMm(), 2000);
}

TEST(Guides, AnExtenderBelowAnAssemblyMovesNoMark)
{
    OrderBars order = orderWith(1400, 1000);
    order.targets[0].group = {{u"id"_s, 1}, {u"height_mm"_s, 1460}};
    BarScene scene{.sizeMm = {1000, 1400}};
    addGuides(scene, order, {}, {}, order.targets[0]);
    EXPECT_EQ(scene.guideOffsetMm, 60); // from the green line to the lowest frame
    EXPECT_EQ(scene.guideHeightMm, 1460);
    EXPECT_EQ(scene.referenceFrames.size(), 1);
}

TEST(Guides, MarksThatNobodyCouldTellApartAreOne)
{
    EXPECT_EQ(dedupeHeightMarks({0.4, 0.2, 0}), (QList<double>{0, 0.4}));
    EXPECT_EQ(dedupeHeightMarks({10, 10.3, 10}), (QList<double>{10, 10.3}));
}

TEST(Guides, AShortDistanceMarkStaysLargeEnoughToBePressed)
{
    const GuideDistanceBox box = guideDistanceBox(100, 130, 200);
    EXPECT_EQ(box.height, 40);
    EXPECT_EQ(box.top, 95);
    EXPECT_EQ(box.secondEnd, 35);
    EXPECT_EQ(guideDistanceBox(0, 30, 30).height, 30);
}

class MismatchTest : public testing::Test {
protected:
    // Two panes beside each other, with level bars at these heights.
    double difference(const QList<double>& left, const QList<double>& right, double rightX = 500)
    {
        const auto pane = [](const QString& key, double x, const QList<double>& heights) {
            PaneResult made{
                .paneKey = key, .status = u"applied"_s, .sizeMm = {500, 1000}, .boundsMm = QRectF(x, 0, 500, 1000)};
            for (const double height : heights)
                made.axes << GlazingBarAxisRecord{
                    .orientation = SplitDirection::horizontal, .referenceEdge = BarEdge::bottom, .offsetMm = height};
            return made;
        };
        const OrderBars order{.targets = {targetOf(u"1"_s, 1000)}};
        const ItemResult item{.itemId = u"1"_s, .panes = {pane(u"a"_s, 0, left), pane(u"b"_s, rightX, right)}};
        const LayoutResult answer{.items = {item}};
        const LayoutPlan plan{.targetKeys = {u"1"_s}};
        const auto found =
            findHorizontalMismatches(order, plan, {{u"1"_s, storedLayoutOf({}, item, answer, plan)}}, answer);
        marked = found.isEmpty() ? BarSelection() : found.first().bars.value(u"1"_s);
        return found.isEmpty() ? 0 : found.first().differenceMm;
    }
    BarSelection marked;
};

TEST_F(MismatchTest, BarsThatNearlyMeetAreTold)
{
    EXPECT_EQ(difference({300}, {301}), 0);
    EXPECT_NEAR(difference({300, 600}, {600, 301.01}), 1.01, 1e-6); // stored in any order
    EXPECT_EQ(marked, (BarSelection{{u"a"_s, {0}}, {u"b"_s, {1}}}));
    EXPECT_EQ(difference({300}, {310, 600}), 0); // meant to differ
    EXPECT_EQ(difference({300}, {310}, 100), 0); // over each other
}

} // namespace sketch_test
