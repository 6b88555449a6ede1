#include "core/json.h"
#include "glazing_bars/layout_result.h"

#include <gtest/gtest.h>

namespace layout_draft_test {

using namespace Qt::StringLiterals;

namespace {

// Two windows beside each other; the server has laid one level bar on each.
struct TwoWindows {
    TwoWindows()
    {
        QJsonArray items;
        for (const int id : {1, 2})
            items.append(QJsonObject{{u"id"_s, id}, {u"width_mm"_s, 1000}, {u"height_mm"_s, 1000 * id},
                {u"configuration"_s, Construction{}.toJson()}});
        order = OrderBars::fromOrder({{u"id"_s, u"o"_s}, {u"items"_s, items}});
        plan = firstLayoutPlan(order, {bar});
        plan.verticalCount = 0;
        plan.layoutMode = u"per_pane"_s;
        for (const int id : {1, 2}) {
            const QSizeF size(900, 1000 * id - 100);
            known.items.append({.itemId = QString::number(id),
                .panes = {{.paneKey = u"section:A"_s,
                    .status = u"applied"_s,
                    .sizeMm = size,
                    .boundsMm = QRectF({50, 50}, size),
                    .axes =
                        {{.orientation = SplitDirection::horizontal, .referenceEdge = BarEdge::bottom, .offsetMm = 77}},
                    .horizontalCount = 1}},
                .appliedCount = 1});
        }
        answered = *buildLayoutPreviewRequest(order, plan);
    }
    LayoutResult draft() const
    {
        return buildLocalLayoutDraft(order, known, answered, *buildLayoutPreviewRequest(order, plan), bar);
    }

    BarProfile bar = BarProfile::fromJson({{u"id"_s, u"b"_s}, {u"width_mm"_s, 18}});
    OrderBars order;
    LayoutPlan plan;
    LayoutResult known;
    std::optional<LayoutRequest> answered;
};

} // namespace

TEST(LayoutDraft, OnlyWhatChangedIsLaidOutAnew)
{
    TwoWindows windows;
    windows.plan.horizontalCounts = {{{u"2"_s, u"section:A"_s}, 2}};
    const LayoutResult draft = windows.draft();
    EXPECT_EQ(draft.items[0], windows.known.items[0]);
    EXPECT_EQ(draft.items[1].panes[0].axes.size(), 2);
    EXPECT_EQ(draft.items[1].panes[0].status, u"draft_unverified"_s);
    EXPECT_FALSE(draft.items[1].appliedCount);
}

TEST(LayoutDraft, FollowsTheMembersOwnBarsAndTicks)
{
    TwoWindows windows;
    const GlazingBarAxisRecord own{.orientation = SplitDirection::vertical, .offsetMm = 123};
    windows.plan.edits.insert(u"1"_s, {.axes = {{{u"1"_s, u"section:A"_s}, {own}}}, .hasAxes = true});
    windows.plan.targetKeys.remove(u"2"_s);
    const LayoutResult draft = windows.draft();
    ASSERT_EQ(draft.items.size(), 1);
    ASSERT_EQ(draft.items[0].panes[0].axes.size(), 1);
    EXPECT_EQ(draft.items[0].panes[0].axes[0].offsetMm, 123);
}

TEST(LayoutDraft, BecomesTheStoredFormOfThePosition)
{
    TwoWindows windows;
    windows.plan.selectedPanes = {{u"1"_s, {}}, {u"2"_s, {u"section:A"_s}}};
    Construction construction;
    construction.lamination = LaminationColor::goldenOak;
    construction.laminationType = LaminationType::inside;
    LayoutResult draft = windows.draft();
    draft.bar = BarProfile::fromJson({{u"kind"_s, u"overlay"_s}});
    const auto panesOf = [&](int index) {
        return storedLayoutOf(construction, draft.items[index], draft, windows.plan)
            .value("panes"_L1)
            .toObject()
            .keys();
    };
    EXPECT_EQ(panesOf(0), QStringList()); // left out by the member
    EXPECT_EQ(panesOf(1), QStringList{u"section:A"_s});
    const QJsonObject variant = objectOf(storedLayoutOf(construction, draft.items[1], draft, windows.plan), u"variant");
    EXPECT_EQ(variant.value("insideColorLabel"_L1), u"Золотой дуб"_s);
    EXPECT_EQ(variant.value("outsideColor"_L1), u"white"_s);
    EXPECT_EQ(variant.value("sideMultiplier"_L1), 2);
}

} // namespace layout_draft_test
