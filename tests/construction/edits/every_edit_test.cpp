#include "construction/edits/area_actions.h"
#include "construction/edits/distribution.h"
#include "construction/edits/divisions.h"
#include "construction/edits/extenders.h"
#include "construction/edits/size_edits.h"
#include "construction/geometry/pane_layout.h"
#include "construction/settled_construction.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <cmath>

namespace every_edit_test {

using namespace Qt::StringLiterals;

namespace {

struct Edit {
    QString name;
    std::function<Construction(const Construction&)> run;
};

QList<AreaTarget> areasOf(const PaneLayout& layout)
{
    QList<AreaTarget> areas;
    for (const LeafArea& leaf : layout.leaves) {
        if (leaf.sashes.isEmpty())
            areas.append({.leafId = leaf.node.paneId, .cellPath = u"0"_s});
        for (int sash = 0; sash < leaf.sashes.size(); ++sash)
            for (const GlassCell& cell : leaf.sashes[sash].cells)
                areas.append({.leafId = leaf.node.paneId, .sash = sash, .cellId = cell.nodeId, .cellPath = cell.path});
    }
    return areas.first(std::min<qsizetype>(areas.size(), 2)); // the others are like them
}

QList<DivisionKey> divisionsOf(const PaneLayout& layout)
{
    QList<DivisionKey> divisions;
    for (const MullionBand& band : layout.mullions)
        divisions.append({.nodeId = band.nodeId, .index = band.index});
    for (const LeafArea& leaf : layout.leaves) {
        const QString& id = leaf.node.paneId;
        for (int sash = 0; sash < leaf.sashes.size(); ++sash)
            for (const MullionBand& band : leaf.sashes[sash].imposts)
                divisions.append({DivisionKind::impost, id, sash, band.nodeId, band.index});
        if (leaf.node.openingType == OpeningType::shtulp)
            divisions.append({.kind = DivisionKind::meetingLine, .leafId = id});
    }
    return divisions.first(std::min<qsizetype>(divisions.size(), 3));
}

QList<Edit> editsOf(const Construction& window)
{
    QList<Edit> edits;
    const PaneLayout layout = layoutPanes(window);
    for (const AreaTarget& area : areasOf(layout))
        for (int command = 0; command <= int(AreaCommand::openOfficeDoor); ++command)
            edits.append(
                {u"command %1 in "_s.arg(command) + area.leafId + area.cellPath, [=](const Construction& from) {
                     return applyAreaMenuAction(singlePositionDraft(from), area, AreaCommand(command));
                 }});

    const QList<DivisionKey> divisions = divisionsOf(layout);
    for (const DivisionKey& division : divisions) {
        const QString name = u" of "_s + division.leafId + division.nodeId + QString::number(division.index);
        for (double mm : {0.0, 333.0, 1e9})
            edits.append(
                {u"move"_s + name, [=](const Construction& from) { return moveDivision(from, division, mm); }});
        edits.append({u"centre"_s + name, [=](const Construction& from) { return centerMullion(from, division); }});
        edits.append({u"delete"_s + name, [=](const Construction& from) { return deleteDivisions(from, {division}); }});
    }
    edits.append({u"delete all"_s, [=](const Construction& from) { return deleteDivisions(from, divisions); }});
    edits.append({u"equal axis"_s, [=](const Construction& from) { return distributeEqualAxis(from, divisions); }});
    edits.append({u"equal glass"_s, [=](const Construction& from) { return distributeEqualGlass(from, divisions); }});

    for (const auto kind :
        {OverallSizeKind::width, OverallSizeKind::height, OverallSizeKind::leftHeight, OverallSizeKind::rightHeight})
        for (double mm : {300.0, 3000.0})
            edits.append({u"size %1 %2"_s.arg(int(kind)).arg(mm),
                [=](const Construction& from) { return applyOverallSizeValue(from, kind, mm); }});
    edits.append({u"extender"_s, [](const Construction& from) {
                      return withExtenders(
                          from, AdditionalProfileSide::left, {extender(AdditionalProfileSide::left, 0, 40)});
                  }});
    return edits;
}

bool isFinite(QRectF rect)
{
    return std::isfinite(rect.x()) && std::isfinite(rect.y()) && std::isfinite(rect.width())
        && std::isfinite(rect.height());
}

// All that is drawn inside of the frame.
QList<QRectF> rectsOf(const Construction& construction)
{
    const PaneLayout layout = layoutPanes(construction);
    QList<QRectF> rects;
    for (const MullionBand& band : layout.mullions)
        rects.append(band.rect);
    for (const LeafArea& leaf : layout.leaves) {
        rects.append(leaf.visibleRect);
        for (const SashArea& sash : leaf.sashes) {
            rects.append(sash.outer);
            for (const GlassCell& cell : sash.cells)
                rects.append(cell.rect);
        }
    }
    return rects;
}

} // namespace

// What a member can do to any window leaves one that can be drawn, needs no second settling, and comes back from the
// server as it was sent.
TEST(EveryEdit, leavesAWindowThatCanBeDrawnAndSaved)
{
    const ProductionData production;
    int changes = 0;
    for (const auto& [name, window] : sampleConstructions())
        for (const Edit& edit : editsOf(window)) {
            const std::string what = (name + u": "_s + edit.name).toStdString();
            const Construction edited = settledConstruction(edit.run(window), {.production = production});
            if (edited == window)
                continue;
            ++changes;
            const QList<QRectF> rects = rectsOf(edited);
            EXPECT_TRUE(std::ranges::all_of(rects, isFinite)) << what;
            EXPECT_EQ(settledConstruction(edited, {.production = production}), edited) << what;
            const QJsonObject sent = edited.toJson(false);
            const Construction again = Construction::fromJson(sent);
            EXPECT_TRUE(again.toJson(false) == sent) << what;
            EXPECT_TRUE(again == edited || rectsOf(again) == rects) << what;
            EXPECT_EQ(leafHasInnerDivision(again.rootSection), leafHasInnerDivision(edited.rootSection)) << what;
        }
    EXPECT_GT(changes, 1'000);
}

} // namespace every_edit_test
