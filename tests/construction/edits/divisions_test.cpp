#include "construction/edits/divisions.h"

#include "construction/edits/distribution.h"
#include "construction/geometry/pane_layout.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/construction/construction_samples.h"

#include <gtest/gtest.h>

namespace divisions_test {

using namespace Qt::StringLiterals;
using enum SplitDirection;

namespace {

DivisionKey mullion(int index, const QString& section = u"split"_s)
{
    return {.nodeId = section, .index = index};
}

// Without profiles of its own the frame takes 65 mm from each side: 1000 mm are left to divide.
Construction divided(const QList<double>& cuts, SplitDirection direction = vertical)
{
    std::vector<SectionNode> parts;
    for (qsizetype i = 0; i <= cuts.size(); ++i)
        parts.push_back(pane(QString(QChar(u'A' + int(i)))));
    return windowOf(split(direction, cuts, std::move(parts)), 1130, 1130);
}

QStringList partsOf(const Construction& window)
{
    QStringList parts;
    for (const SectionNode& part : window.rootSection.children)
        parts.append(part.paneId);
    return parts;
}

void expectCuts(const Construction& window, const QList<double>& cuts, const char* what = "")
{
    const QList<double>& found = window.rootSection.splitRatios;
    ASSERT_EQ(found.size(), cuts.size()) << what;
    for (qsizetype i = 0; i < cuts.size(); ++i)
        EXPECT_NEAR(found[i], cuts[i], 1e-6) << what << " " << i;
}

QList<double> glassOf(const Construction& window)
{
    QList<double> glass;
    for (const LeafArea& leaf : layoutPanes(window).leaves)
        glass.append(leaf.sashes.isEmpty() ? leaf.visibleRect.width() : leaf.sashes.first().visibleGlass.width());
    return glass;
}

} // namespace

TEST(Divisions, moveWithinWhatTheirNeighboursLeave)
{
    const struct {
        QList<double> cuts;
        int index;
        double atMm;
        QList<double> moved;
    } cases[] = {
        {{0.5}, 0, 65 + 333, {0.333}}, {{0.5}, 0, 0, {0.085}}, {{0.5}, 0, 5000, {0.915}},
        {{0.3, 0.6}, 0, 65 + 590, {0.515, 0.6}}, {{0.3, 0.6}, 1, 65 + 310, {0.3, 0.385}},
        {{0.05, 0.1, 0.15}, 1, 65 + 120, {0.05, 0.1, 0.15}}, // no room at all
    };
    for (const auto& [cuts, index, atMm, moved] : cases)
        expectCuts(moveDivision(divided(cuts), mullion(index), atMm), moved);
}

TEST(Divisions, leaveRoomForThePanesBehindTheirNeighbour)
{
    for (const auto& [part, cut, target] : {std::tuple(1, 0.25, 5000.0), {0, 0.75, -5000.0}}) {
        Construction window = divided({0.5});
        window.rootSection.children[size_t(part)] =
            initSectionNode({.splitDirection = SplitDirection::vertical, .splitRatios = {cut}, .children = {{}, {}}});
        const Construction moved = moveDivision(window, mullion(0), target);
        const auto place = placeOf(moved, mullion(0));
        ASSERT_TRUE(place);
        const double left = place->positionMm() - place->start();
        EXPECT_NEAR(part == 0 ? left : place->extent() - left, 22.5 + 4 * 85, 0.01)
            << "half of the mullion, and the narrow one is a quarter of its part";
        for (const LeafArea& leaf : layoutPanes(moved).leaves)
            EXPECT_GT(leaf.rect.width(), 0);
    }
}

TEST(Divisions, theOutlineSaysWhichMullionsMove)
{
    for (const auto& [name, isMovable] : {std::pair(u"two-parts"_s, true), {u"trapezoid-divided"_s, true},
             {u"arch-with-legs"_s, true}, {u"arch-sashes"_s, false}}) {
        const Construction window = sampleConstruction(name);
        const DivisionKey division = rootDivisions(window).first();
        const Construction moved = moveDivision(window, division, placeOf(window, division)->positionMm() + 20);
        EXPECT_EQ(moved != window, isMovable) << qPrintable(name);
    }
    Construction triangle = sampleConstruction(u"triangle");
    triangle.rootSection = divided({0.4}).rootSection;
    EXPECT_EQ(centerMullion(triangle, mullion(0)), triangle);

    // The round top keeps its half circle, the sash below it 70 mm.
    const Construction arch = sampleConstruction(u"arch-with-legs");
    const DivisionKey springing = rootDivisions(arch).first();
    const QRectF opening = layoutPanes(arch).frame.opening;
    const double highest = placeOf(moveDivision(arch, springing, 0), springing)->positionMm();
    EXPECT_GE(highest, opening.top() + opening.width() / 2);
    const double lowest = placeOf(moveDivision(arch, springing, 5000), springing)->positionMm();
    EXPECT_LE(lowest, opening.bottom() - 70);
}

TEST(Divisions, aMullionLinesUpWithOneOfAnotherSection)
{
    const auto row = [](const QString& id, double cut) {
        return split(vertical, {cut}, {pane(id + u"1"_s), pane(id + u"2"_s)}, id);
    };
    const Construction window =
        windowOf(split(horizontal, {0.5}, {row(u"top"_s, 0.3), row(u"low"_s, 0.6)}), 1130, 1130);
    const DivisionKey top = mullion(0, u"top"_s), low = mullion(0, u"low"_s);
    EXPECT_TRUE(hasMullionToAlignWith(window, top));
    EXPECT_FALSE(hasMullionToAlignWith(window, mullion(0))) << "nothing else lies across";
    EXPECT_FALSE(canAlignMullions(window, top, top));
    EXPECT_FALSE(canAlignMullions(window, top, mullion(0)));
    const Construction aligned = alignMullionTo(window, top, low);
    EXPECT_NEAR(placeOf(aligned, top)->positionMm(), placeOf(window, low)->positionMm(), 1e-6);
    EXPECT_EQ(alignMullionTo(window, top, mullion(0)), window);

    const Construction nested = windowOf(split(
        vertical, {0.6}, {split(horizontal, {0.5}, {row(u"top"_s, 0.5), pane(u"A"_s)}, u"left"_s), pane(u"B"_s)}));
    EXPECT_FALSE(canAlignMullions(nested, top, mullion(0))) << "it lies between the frame and the other one";
    EXPECT_FALSE(canAlignMullions(nested, mullion(0), top));
}

TEST(Divisions, deletingTakesThePaneBehindTheLine)
{
    Construction window = divided({0.2, 0.4, 0.7});
    window.rootSection.mullionCutLengthAdjustmentsMm = {1, 2, 3};
    const Construction without = deleteDivisions(window, {mullion(1)});
    expectCuts(without, {0.2, 0.7});
    EXPECT_EQ(partsOf(without), (QStringList{u"A"_s, u"B"_s, u"D"_s}));
    EXPECT_EQ(without.rootSection.mullionCutLengthAdjustmentsMm, (QList<int>{1, 3}));
    EXPECT_EQ(partsOf(deleteDivisions(window, {mullion(0), mullion(2)})), (QStringList{u"A"_s, u"C"_s}));

    Construction pair = divided({0.5});
    pair.rootSection.children[1].openingType = OpeningType::turn;
    const SectionNode whole = deleteDivisions(pair, {mullion(0)}).rootSection;
    EXPECT_TRUE(isLeaf(whole));
    EXPECT_EQ(whole.openingType, OpeningType::fixed);
    EXPECT_EQ(deletionLabel(1), u"Удаление деления"_s);
    EXPECT_EQ(deletionLabel(3), u"Удаление 3 делений"_s);

    const Construction shtulp = sampleConstruction(u"shtulp-divided");
    const QString leaf = shtulp.rootSection.paneId;
    const qsizetype cuts = shtulp.rootSection.shtulpLeftInnerRatios.size();
    QList<DivisionKey> left;
    for (int i = 0; i < cuts; ++i)
        left.append({.kind = DivisionKind::impost, .leafId = leaf, .index = i});
    const SectionNode halved = deleteDivisions(shtulp, left).rootSection;
    EXPECT_TRUE(halved.shtulpLeftInnerDirection.isEmpty());
    EXPECT_EQ(halved.shtulpRightInnerRatios, shtulp.rootSection.shtulpRightInnerRatios);
}

TEST(Divisions, aCorrectionOfTheCutStaysWithItsMullion)
{
    Construction window = divided({0.3, 0.6});
    window.rootSection.mullionCutLengthAdjustmentsMm = {7};
    const Construction corrected = withMullionCutAdjustment(window, mullion(1), 80);
    EXPECT_EQ(corrected.rootSection.mullionCutLengthAdjustmentsMm, (QList<int>{0, 50}));
    EXPECT_EQ(mullionCutAdjustment(corrected, mullion(1)), 50);
    EXPECT_EQ(mullionCutAdjustment(window, mullion(1)), 0);
    EXPECT_EQ(withMullionCutAdjustment(window, mullion(2), 5), window);
}

TEST(Distribution, spacesAxesBetweenTheLinesThatStay)
{
    expectCuts(distributeEqualAxis(divided({0.2, 0.3}), {mullion(0), mullion(1)}), {1 / 3.0, 2 / 3.0});
    expectCuts(distributeEqualAxis(divided({0.1, 0.15, 0.9}), {mullion(2), mullion(0)}), {0.075, 0.15, 0.575});
    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.height = 1050;
    EXPECT_EQ(distributeEqualAxis(arch, rootDivisions(arch)), arch) << "its mullion would cut the half circle";
}

TEST(Distribution, givesEveryPaneTheSameGlass)
{
    for (const QString& name : {u"two-parts"_s, u"three-parts"_s, u"trapezoid-sashes"_s}) {
        Construction window = sampleConstruction(name);
        window = moveDivision(window, rootDivisions(window).first(), 400);
        const Construction even = distributeEqualGlass(window, rootDivisions(window));
        const QList<double> glass = glassOf(even);
        EXPECT_NE(even, window) << qPrintable(name);
        for (double mm : glass)
            EXPECT_NEAR(mm, glass.first(), 0.01) << qPrintable(name);
        EXPECT_EQ(distributeEqualGlass(even, rootDivisions(even)), even) << "nothing is left to do";
    }
    const Construction transom = sampleConstruction(u"transom");
    EXPECT_EQ(distributeEqualGlass(transom, rootDivisions(transom)), transom) << "its lower part is divided itself";
    const Construction narrow = windowOf(divided({0.3, 0.6}).rootSection, 380, 1000);
    EXPECT_EQ(distributeEqualGlass(narrow, rootDivisions(narrow)), narrow) << "no 85 mm for each";
}

TEST(Distribution, spacesTheImpostsOfOneSash)
{
    Construction window = windowOf(pane(u"A"_s, OpeningType::turn), 1000, 1600);
    window.rootSection = initSectionNode({.paneId = u"A"_s,
        .openingType = OpeningType::turn,
        .innerSplitDirection = u"horizontal"_s,
        .innerSplitRatios = {0.2, 0.3}});
    const QString node = window.rootSection.innerLayout->paneId;
    const auto impost = [&](int index) { return DivisionKey{DivisionKind::impost, u"A"_s, 0, node, index}; };
    EXPECT_EQ(distributeEqualGlassInSashes(window, {impost(0)}), window) << "one alone is put into the middle instead";
    const Construction even = distributeEqualGlassInSashes(window, {impost(0), impost(1)});
    const QList<GlassCell> cells = layoutPanes(even).leaves.first().sashes.first().cells;
    ASSERT_EQ(cells.size(), 3);
    EXPECT_NEAR(cells[0].rect.height(), cells[1].rect.height(), 0.01);
    EXPECT_NEAR(cells[1].rect.height(), cells[2].rect.height(), 0.01);
    EXPECT_EQ(even.rootSection.innerSplitRatios, even.rootSection.innerLayout->splitRatios);
}

} // namespace divisions_test
