#include "glazing_bars/editor/bar_edits.h"
#include "glazing_bars/layout_writes.h"
#include "glazing_bars/plan_changes.h"

#include "core/json.h"
#include "order_data/order_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace plan_changes_test {

using namespace Qt::StringLiterals;

// The sample façade, as it is when the screen opens.
class PlanChangesTest : public testing::Test {
protected:
    PlanChangesTest()
    {
        const QJsonObject json = finished(fetchOrderFull(api, orderId));
        order = OrderBars::fromOrder(json);
        const QUrlQuery query{{u"production_id"_s, textOf(json, u"production_id")}};
        for (const QJsonObject& bar : objectsOf(finished(api.getList(u"/api/decorative-bars"_s, query))))
            catalog << BarProfile::fromJson(bar);
        plan = firstLayoutPlan(order, catalog);
        answer = ask();
    }

    LayoutResult ask()
    {
        return finished(postLayoutPreview(api, orderId, buildLayoutPreviewRequest(order, plan)->body));
    }
    // Puts these upright bars into the first pane of a position.
    void lay(const GlazingBarLayoutTarget& target, const QList<double>& offsets)
    {
        const EditorOpening opened = openEditor(target);
        BarDocument edited = opened.document;
        QList<GlazingBarAxisRecord>& bars = edited.axes[opened.scene.panes.first().ref];
        bars.clear();
        for (const double offset : offsets)
            bars << GlazingBarAxisRecord{.offsetMm = offset};
        plan = withEditorResult(
            order, plan, answer.items, target, opened, editorResultOf(opened.scene, opened.document, edited));
        answer = ask();
    }
    const GlazingBarLayoutTarget& position(const QString& number) const
    {
        return *std::ranges::find(order.targets, u"Позиция "_s + number, &GlazingBarLayoutTarget::label);
    }
    EditorOpening openEditor(const GlazingBarLayoutTarget& target) const
    {
        QHash<QString, QJsonObject> drawn;
        for (const QString& id : itemIdsOf(target))
            if (answer.item(id))
                drawn.insert(id, storedLayoutOf(order.items[id].construction, *answer.item(id), answer, plan));
        return *editorOpeningFor(order, plan, catalog, drawn, answer.items, {}, target);
    }
    // Where the upright bars stand in their target.
    static QList<double> places(const ItemResult& item)
    {
        QList<double> found;
        for (const PaneResult& pane : item.panes)
            for (const GlazingBarAxisRecord& axis : pane.axes)
                if (axis.orientation == SplitDirection::vertical)
                    found << std::round(axis.offsetMm + pane.boundsMm->left());
        return found;
    }

    const QString orderId = sampleOrderId(SampleOrder::glazingBars);
    DemoService service;
    SignedInClient api{service};
    OrderBars order;
    QList<BarProfile> catalog;
    LayoutPlan plan;
    LayoutResult answer;
};

TEST_F(PlanChangesTest, aBarStandsWhereItWasPutInTheEditor)
{
    const GlazingBarLayoutTarget& target = position(u"5"_s);
    const EditorOpening opened = openEditor(target);
    const PaneRef pane = opened.scene.panes.first().ref;
    const QString bar = opened.document.axes.value(pane).first().id;
    const BarEdit moved = moveBarAxis(opened.scene, opened.document, bar, 300, Scope::singlePane);
    ASSERT_EQ(moved.refusal, QString());
    plan = withEditorResult(
        order, plan, answer.items, target, opened, editorResultOf(opened.scene, opened.document, moved.document));
    const GlazingBarAxisRecord sent = plan.edits[target.key].axes[pane].first();
    const QSizeF glass = opened.scene.panes.first().sizeMm;
    ASSERT_NE(glass.width(), glass.height());
    EXPECT_EQ(sent.lengthMm, sent.orientation == SplitDirection::vertical ? glass.height() : glass.width());
    for (const ItemResult& item : std::as_const(answer.items))
        for (const PaneResult& one : item.panes)
            plan.placed.insert({item.itemId, one.paneKey}, one.axes);
    const LayoutResult refined = ask();
    EXPECT_TRUE(places(*refined.item(target.key)).contains(300));
    for (const ItemResult& other : std::as_const(answer.items)) // those that nobody has touched stay where they were
        EXPECT_TRUE(other.itemId == target.key || places(*refined.item(other.itemId)) == places(other))
            << other.itemId.toStdString();
    EXPECT_EQ(targetLayoutMode(order, plan, target), u"individual"_s);
    plan.targetKeys = {target.key};
    EXPECT_EQ(buildLayoutPreviewRequest(order, plan)->body.value("layout_mode"_L1), u"individual"_s);
}

TEST_F(PlanChangesTest, aWindowWithATransomHasItsCrossesBeforeAndAfterATickElsewhere)
{
    const QString key = position(u"3"_s).key;
    plan = withLayoutTemplate(order, plan, *layoutTemplate(u"cross"_s));
    answer = ask();
    const auto before = places(*answer.item(key));
    EXPECT_EQ(before.size(), 3);
    const std::optional<LayoutRequest> asked = buildLayoutPreviewRequest(order, plan);
    plan = withTick(order, plan, catalog, position(u"5"_s).key, false);
    const LayoutResult draft =
        buildLocalLayoutDraft(order, answer, asked, *buildLayoutPreviewRequest(order, plan), catalog.first());
    EXPECT_EQ(places(*draft.item(key)), before);
}

TEST_F(PlanChangesTest, leavingWindowsOutDoesNotRecolourTheOthers)
{
    const QString bar = plan.barId;
    const QString white = position(u"1"_s).key, brown = position(u"2"_s).key;
    for (const QString& stored : {white, brown})
        plan = withTick(order, plan, catalog, stored, false);
    EXPECT_EQ(plan.barId, bar);
    plan.targetKeys = {};
    EXPECT_NE(withTick(order, plan, catalog, brown, true).barId, bar); // its own bars, and nothing else
}

TEST_F(PlanChangesTest, refiningAStoredWindowDoesNotRecolourNewOnes)
{
    const QString bar = plan.barId;
    const GlazingBarLayoutTarget& brown = position(u"2"_s);
    const auto refine = [&](LayoutPlan refined) {
        const EditorOpening opened = openEditor(brown);
        BarDocument edited = opened.document;
        edited.axes.first().first().offsetMm += 20;
        return withEditorResult(
            order, refined, answer.items, brown, opened, editorResultOf(opened.scene, opened.document, edited));
    };
    plan.targetKeys = {brown.key, position(u"5"_s).key};
    EXPECT_EQ(refine(plan).barId, bar);
    EXPECT_TRUE(hasMixedManualBars(order, refine(plan), catalog)); // each has to be applied by itself
    const LayoutPlan anew = withLayoutTemplate(order, plan, *layoutTemplate(u"cross"_s));
    EXPECT_FALSE(hasMixedManualBars(order, refine(anew), catalog));
    plan.targetKeys = {brown.key};
    EXPECT_NE(refine(plan).barId, bar);
    EXPECT_FALSE(hasMixedManualBars(order, refine(plan), catalog));
}

TEST_F(PlanChangesTest, aPaneThatWasEmptiedCanGetBarsAgain)
{
    const GlazingBarLayoutTarget& target = position(u"5"_s);
    const EditorOpening opened = openEditor(target);
    BarDocument emptied = opened.document;
    for (QList<GlazingBarAxisRecord>& bars : emptied.axes)
        bars.clear();
    plan = withEditorResult(
        order, plan, answer.items, target, opened, editorResultOf(opened.scene, opened.document, emptied));
    answer = ask();
    const EditorOpening again = openEditor(target);
    EXPECT_EQ(again.scene.panes.size(), opened.scene.panes.size());
    EXPECT_TRUE(again.document.axes.first().isEmpty());
}

TEST_F(PlanChangesTest, barsThatDontFitStayWithTheMember)
{
    const GlazingBarLayoutTarget& target = position(u"3"_s); // of several panes
    lay(target, {300, 310});
    const PaneRef tight = openEditor(target).scene.panes.first().ref;
    ASSERT_TRUE(hasObstacle(*answer.item(target.key)->pane(tight.paneKey)));
    const EditorOpening again = openEditor(target);
    ASSERT_EQ(again.document.axes.value(tight).size(), 2);
    BarDocument edited = again.document; // another pane
    edited.axes.last().clear();
    ASSERT_NE(edited.axes.lastKey(), tight);
    plan =
        withEditorResult(order, plan, answer.items, target, again, editorResultOf(again.scene, again.document, edited));
    EXPECT_EQ(plan.edits[target.key].axes.value(tight).size(), 2);
    EXPECT_EQ(plan.edits[target.key].axes.value(tight).first().offsetMm, 300);
}

TEST_F(PlanChangesTest, aPaneTooSmallForTheTemplateCanGetASingleBar)
{
    const GlazingBarLayoutTarget& target = position(u"5"_s);
    PaneResult& pane = std::ranges::find(answer.items, target.key, &ItemResult::itemId)->panes.first();
    pane.status = u"not_applicable"_s;
    pane.axes.clear();
    EXPECT_TRUE(openEditor(target).scene.pane({target.key, pane.paneKey}));
    order.items[target.key].areasWithoutBars = {pane.paneKey}; // a panel
    EXPECT_FALSE(openEditor(target).scene.pane({target.key, pane.paneKey}));
}

TEST_F(PlanChangesTest, aRefinedWindowKeepsABarThatIsOfferedNoMore)
{
    const GlazingBarLayoutTarget& brown = position(u"2"_s);
    const QString stored = storedBarId(order, brown.key);
    QList<QJsonObject> bars;
    for (const BarProfile& bar : std::as_const(catalog))
        if (bar.id != stored) // deleted
            bars << bar.json;
    catalog = barCatalogFor(order, bars);
    EXPECT_FALSE(barProfileById(catalog, stored)->isOffered);
    EXPECT_NE(usualBarId(catalog), stored);
    plan.targetKeys = {brown.key};
    lay(brown, {300});
    EXPECT_EQ(buildLayoutPreviewRequest(order, plan)->body.value("decorative_bar_id"_L1), stored);
    EXPECT_TRUE(keepsBar(order, plan, stored));
    EXPECT_FALSE(keepsBar(order, withLayoutTemplate(order, plan, *layoutTemplate(u"cross"_s)), stored));
}

TEST_F(PlanChangesTest, whatWaitsInOtherWindowsOutlivesANewBeginning)
{
    const QString ticked = position(u"5"_s).key, other = position(u"4"_s).key;
    plan.edits = {{ticked, {.hasAxes = true}}, {other, {.hasAxes = true}}};
    plan.horizontalCounts = {{{ticked, u"a"_s}, 2}, {{other, u"a"_s}, 2}};
    plan.targetKeys = {ticked};
    for (const LayoutPlan& anew : {withLocalGrid(order, plan), withFreshLayout(order, plan)}) {
        EXPECT_FALSE(anew.edits[ticked].hasAxes);
        EXPECT_TRUE(anew.edits[other].hasAxes);
        EXPECT_TRUE(anew.horizontalCounts.contains({other, u"a"_s}));
    }
}

// The editor counts from the lowest module that has a drawing.
TEST_F(PlanChangesTest, barsOfAnAssemblyStandAboveAModuleWithoutADrawing)
{
    const GlazingBarLayoutTarget& window = position(u"5"_s);
    GlazingBarLayoutTarget target = window;
    const double height = target.modules.first().placeMm.height();
    target.key = u"group:1"_s;
    target.group = {{u"id"_s, 1}};
    target.modules.append({.itemId = u"unknown"_s, .placeMm = QRectF(0, height, 1000, 500)});
    const QString itemId = window.key;
    order.targets = {target};
    const EditorOpening opened = openEditor(target);
    BarDocument edited = opened.document;
    const PaneRef pane = opened.scene.panes.first().ref;
    edited.axes[pane] = {
        {.orientation = SplitDirection::horizontal, .referenceEdge = BarEdge::bottom, .offsetMm = 400}};
    plan = withEditorResult(
        order, plan, answer.items, target, opened, editorResultOf(opened.scene, opened.document, edited));
    const double below = height - answer.item(itemId)->pane(pane.paneKey)->boundsMm->bottom();
    EXPECT_NEAR(*plan.edits[target.key].axes[pane].first().constructionOffsetMm, 500 + below + 400, 0.01);
    EXPECT_NEAR(plan.edits[target.key].axes[pane].first().offsetMm, 400, 0.01);
}

TEST_F(PlanChangesTest, aNewTemplateEndsEditsButNotTheirDimensions)
{
    const GlazingBarLayoutTarget& target = position(u"5"_s);
    plan.edits.insert(target.key,
        {.hasAxes = true,
            .pinnedMeasurements = QList{GlazingBarMeasurement{.id = u"m"_s}},
            .layoutMode = u"individual"_s});
    plan = withLayoutTemplate(order, plan, *layoutTemplate(u"two_vertical"_s));
    EXPECT_FALSE(hasManualAxes(plan));
    EXPECT_EQ(plan.edits[target.key].pinnedMeasurements->size(), 1);
    EXPECT_EQ(targetLayoutMode(order, plan, target), u"per_pane"_s);
}

TEST_F(PlanChangesTest, storedLayoutsAreNotReplacedUnseen)
{
    EXPECT_TRUE(
        refusalToApply(order, plan, catalog, &answer).startsWith(u"Снимите чекбоксы"_s)); // two windows have bars
    EXPECT_EQ(profileChangeFor(order, plan), ProfileChange::impossible);
    for (const QString& number : {u"1"_s, u"2"_s})
        plan = withTick(order, plan, catalog, position(number).key, false);
    EXPECT_EQ(refusalToApply(order, plan, catalog, &answer), QString());
    EXPECT_EQ(profileChangeFor(order, plan), ProfileChange::ofNewLayouts);
    plan.targetKeys = {position(u"1"_s).key};
    EXPECT_EQ(profileChangeFor(order, plan), ProfileChange::ofStoredLayouts);
}

TEST_F(PlanChangesTest, aWriteTellsWhetherTheOrderHasMovedOn)
{
    const GlazingBarLayoutTarget& target = position(u"5"_s);
    plan.targetKeys = {target.key};
    GlazingBarMeasurement pinned{.id = u"m"_s, .pinned = true};
    pinned.firstAnchor.itemId = pinned.secondAnchor.itemId = target.key;
    pinned.firstAnchor.edge = pinned.secondAnchor.edge = SprossMeasurementAnchorEdge::left;
    LayoutWrite write{.orderId = orderId,
        .revision = order.revision,
        .request = buildLayoutPreviewRequest(order, plan)->body,
        .dimensions = {dimensionsWriteOf(target, {pinned})}};
    const QString path = orderPath(orderId, u"/decorative-bars/editor-annotations/order_item/"_s + target.key);
    service.answer("PUT", path, DemoReply::failure(500, u"Диск полон"_s));
    const LayoutWriteOutcome written = finished(writeLayouts(api, write));
    EXPECT_TRUE(written.isWritten);
    EXPECT_TRUE(written.errorText.contains(u"Позиция 5: Диск полон"_s));
    EXPECT_EQ(finished(writeDimensions(api, orderId, written.unwrittenDimensions)).errorText, QString());
    EXPECT_EQ(finished(fetchEditorAnnotations(api, orderId)).first().measurements.size(), 1);

    DimensionsWrite removal = dimensionsWriteOf(target, {}); // that somebody took away stays away
    removal.expectedRevision = finished(fetchEditorAnnotations(api, orderId)).first().revision;
    EXPECT_EQ(finished(writeDimensions(api, orderId, {removal})).errorText, QString());
    EXPECT_TRUE(finished(fetchEditorAnnotations(api, orderId)).first().measurements.isEmpty());

    const LayoutWriteOutcome stale = finished(writeLayouts(api, write));
    EXPECT_TRUE(stale.mustReadOrder && !stale.isWritten);
    write.revision = std::nullopt;
    service.breakOff("PUT", orderPath(orderId, u"/decorative-bars/layouts"_s));
    EXPECT_TRUE(finished(writeLayouts(api, write)).mustReadOrder);
}

} // namespace plan_changes_test
