#include "construction/edits/mirror.h"

#include "construction/geometry/area_keys.h"
#include "construction/geometry/glazing_bar_geometry.h"
#include "construction/hardware/patio.h"
#include "construction_samples.h"
#include "core/json.h"
#include "samples/sample_constructions.h"

#include <gtest/gtest.h>

#include <random>

namespace mirror_test {

using namespace Qt::StringLiterals;
using enum SplitDirection;
using enum OpeningType;

TEST(Mirror, panesChangePlacesAndKeepTheirIds)
{
    SectionNode left = pane(u"L"_s, turnTilt);
    SectionNode root = split(vertical, {0.4}, {left, split(horizontal, {0.3}, {pane(u"T"_s), pane(u"B"_s)})});
    root.mullionCutLengthAdjustmentsMm = {7};
    const SectionNode mirrored = mirrorConstruction(windowOf(root)).rootSection;

    EXPECT_EQ(mirrored.splitRatios, QList<double>{0.6});
    EXPECT_EQ(mirrored.children[1].paneId, u"L"_s);
    EXPECT_EQ(mirrored.children[1].handleSide, u"right"_s);
    EXPECT_EQ(mirrored.children[0].splitRatios, QList<double>{0.3});
    EXPECT_EQ(mirrored.children[0].children[0].paneId, u"T"_s);
}

// Outlines, extenders, divisions and handles of every kind: the mirror image is laid out as the image of the layout.
TEST(Mirror, samplesAreLaidOutTheOtherWayRound)
{
    for (const auto& [name, construction] : sampleConstructions()) {
        const auto describe = [&](const QRectF& rect, bool isHandleLeft, bool isMirrored) {
            const double left = isMirrored ? construction.width - rect.right() : rect.left();
            return u"%1 %2 %3 %4 %5"_s.arg(left, 0, 'f', 3)
                .arg(rect.top(), 0, 'f', 3)
                .arg(rect.width(), 0, 'f', 3)
                .arg(rect.height(), 0, 'f', 3)
                .arg(isHandleLeft != isMirrored);
        };
        const auto glassOf = [&](const Construction& of, bool isMirrored) {
            QStringList places;
            for (const LeafArea& leaf : layoutPanes(of, frameGeometry(of, drawingMetricsOf(of))).leaves) {
                places.append(leaf.node.paneId + describe(leaf.rect, isMirrored, isMirrored));
                for (const SashArea& sash : leaf.sashes)
                    for (const GlassCell& cell : sash.cells)
                        places.append(leaf.node.paneId + describe(cell.rect, sash.isHandleLeft, isMirrored));
            }
            places.sort();
            return places;
        };
        EXPECT_EQ(glassOf(mirrorConstruction(construction), true), glassOf(construction, false)) << qPrintable(name);
    }
}

TEST(Mirror, outlinesTurnAround)
{
    const OuterShape trapezoid = mirrorOuterShape(trapezoidOuterShape(1000), 1000);
    EXPECT_EQ(trapezoidLeftHeight(trapezoid, 1000), 780);
    EXPECT_EQ(trapezoidRightHeight(trapezoid, 1000), 1000);
    EXPECT_EQ(triangleApexRatio(mirrorOuterShape(triangleOuterShape(0.25), 1000)), 0.75);
    const OuterShape arch{.kind = OuterShapeKind::arch, .arch = {{u"riseRatio"_s, 0.3}}};
    EXPECT_EQ(mirrorOuterShape(arch, 1000), arch);

    EXPECT_EQ(trapezoidLeftHeight(trapezoidOuterShape(0), 1000), 1);
    EXPECT_EQ(trapezoidRightHeight(trapezoidOuterShape(0), 1000), 0.78);
    EXPECT_EQ(trapezoidLeftHeight(trapezoidOuterShape(900, -5), 1000), 0);
}

TEST(Mirror, extendersChangeSidesWithTheirCorners)
{
    using enum AdditionalProfileSide;
    Construction construction = windowOf(pane(u"P"_s));
    construction.additionalProfiles.items = {{.side = left, .elementId = u"wide"_s, .widthMmSnapshot = 40}};
    construction.additionalProfiles.cornerJoints.topLeft = AdditionalProfileCornerJointPolicy::verticalExtends;
    AdditionalProfiles mirrored = mirrorConstruction(construction).additionalProfiles;
    EXPECT_EQ(additionalProfilesWidthOnSide(mirrored, right), 40);
    EXPECT_EQ(additionalProfilesWidthOnSide(mirrored, left), 0);
    EXPECT_EQ(mirrored.cornerJoints.topRight, AdditionalProfileCornerJointPolicy::verticalExtends);
    EXPECT_EQ(mirrored.cornerJoints.topLeft, AdditionalProfileCornerJointPolicy::none);

    const QList<AdditionalProfileItem> seven(
        7, {.side = right, .sequence = 3, .elementId = u"thin"_s, .widthMmSnapshot = 10});
    replaceSideAdditionalProfiles(mirrored, top, seven);
    EXPECT_EQ(additionalProfilesWidthOnSide(mirrored, top), 50);
    EXPECT_EQ(additionalProfilesOnSide(mirrored, top).last().sequence, 4);
    EXPECT_EQ(additionalProfilesWidthOnSide(mirrored, right), 40);
    replaceSideAdditionalProfiles(mirrored, right, {});
    EXPECT_EQ(additionalProfilesWidthOnSide(mirrored, right), 0);
}

TEST(Mirror, fillingsFollowTheirGlass)
{
    SectionNode shtulpLeaf = pane(u"S"_s, shtulp);
    shtulpLeaf.shtulpRatio = 0.45;
    shtulpLeaf.shtulpLeadingSide = u"left"_s;
    shtulpLeaf.shtulpLeftInnerRatios = {0.3, 0.6};
    shtulpLeaf.shtulpLeftInnerDirection = u"vertical"_s;
    const SectionNode upright = initSectionNode({.paneId = u"U"_s,
        .openingType = turn,
        .innerHorizontalSplitRatios = {0.5},
        .innerVerticalSplitRatios = {0.3, 0.6}});
    const SectionNode level = initSectionNode(
        {.paneId = u"H"_s, .openingType = turn, .innerSplitDirection = u"horizontal"_s, .innerSplitRatios = {0.5}});
    Construction construction = windowOf(split(vertical, {0.3, 0.6}, {shtulpLeaf, upright, level}));

    const std::pair<QString, QString> keys[] = {
        {u"section:U"_s, u"section:U"_s},
        {u"inner:U:2.1"_s, u"inner:U:2.3"_s},
        {u"inner:U:9"_s, u"inner:U:9"_s},
        {u"inner:H:2"_s, u"inner:H:2"_s},
        {u"shtulp:S:left:1"_s, u"shtulp:S:right:3"_s},
        {u"shtulp:S:right:0"_s, u"shtulp:S:left:0"_s},
        {u"shtulp:path:1:left:0"_s, u"shtulp:path:1:left:0"_s},
        {u"inner:gone:1"_s, u"inner:gone:1"_s},
        {u""_s, u""_s},
    };
    for (const auto& [key, expected] : keys)
        construction.fillingOverrides.insert(key, {.id = expected});
    const Construction mirrored = mirrorConstruction(construction);
    EXPECT_EQ(mirrored.fillingOverrides.size(), std::ssize(keys));
    for (auto filling = mirrored.fillingOverrides.begin(); filling != mirrored.fillingOverrides.end(); ++filling)
        EXPECT_EQ(filling.key(), filling->id);

    const SectionNode* leaf = findNode(mirrored.rootSection, u"S"_s);
    EXPECT_EQ(leaf->shtulpLeadingSide, u"right"_s);
    EXPECT_DOUBLE_EQ(leaf->shtulpRatio, 0.55);
    EXPECT_EQ(leaf->shtulpRightInnerRatios, (QList<double>{0.4, 0.7}));
    EXPECT_EQ(findNode(mirrored.rootSection, u"U"_s)->innerVerticalSplitRatios, (QList<double>{0.4, 0.7}));
}

// Every bar of the copy lies where the mirror shows it, whatever its pane is called.
TEST(Mirror, glazingBarsTurnAroundWithTheirPanes)
{
    InnerLayoutNode lower{.paneId = u"lower"_s, .splitDirection = vertical, .splitRatios = {0.3}};
    lower.children = {InnerLayoutNode{.paneId = u"a"_s}, InnerLayoutNode{.paneId = u"b"_s}};
    const SectionNode sash = initSectionNode({.paneId = u"S"_s,
        .openingType = turn,
        .innerLayout = InnerLayoutNode{.paneId = u"root"_s,
            .splitDirection = horizontal,
            .splitRatios = {0.5},
            .children = {InnerLayoutNode{.paneId = u"upper"_s}, lower}}});
    Construction construction = windowOf(split(vertical, {0.3, 0.6}, {pane(u"P"_s), sash, pane(u"Q"_s, shtulp)}), 2000);
    construction.decorativeBars = decodeJson(R"({"variant": {"widthMm": 18}, "panes": {
        "section:P": {"widthMm": 400, "heightMm": 800, "axes": [{"orientation": "vertical", "offsetMm": 100,
            "constructionOffsetMm": 165}, {"orientation": "horizontal", "offsetMm": 300}],
            "frameBoundsMm": {"x_mm": 65, "y_mm": 65, "width_mm": 400, "height_mm": "800"}},
        "inner:S:2": {"widthMm": 90, "heightMm": 300, "axes": [{"orientation": "vertical", "offset_mm": "30,5"}]},
        "shtulp:path:3:left:0": {"widthMm": 200, "heightMm": 800, "axes": [{"orientation": "vertical", "offsetMm": 50}]}
        }})")
                                      .toObject();

    const auto barsOf = [](const Construction& of, bool isMirrored) {
        QStringList bars;
        const PaneLayout layout = layoutPanes(of, frameGeometry(of, {}));
        for (const DecorativeBarSegment& bar : decorativeBarAxes(of.decorativeBars, layout)) {
            const double from = isMirrored ? 2000 - bar.end.x() : bar.start.x();
            const double to = isMirrored ? 2000 - bar.start.x() : bar.end.x();
            bars.append(u"%1 %2 to %3 %4"_s.arg(from).arg(bar.start.y()).arg(to).arg(bar.end.y()));
        }
        bars.sort();
        return bars;
    };
    const Construction mirrored = mirrorConstruction(construction);
    EXPECT_EQ(barsOf(construction, false).size(), 4);
    EXPECT_EQ(barsOf(mirrored, true), barsOf(construction, false));
    EXPECT_EQ(mirrored.decorativeBars[u"panes"].toObject().keys(),
        (QStringList{u"inner:S:3"_s, u"section:P"_s, u"shtulp:path:1:right:0"_s}));
    EXPECT_EQ(mirrored.decorativeBars[u"panes"][u"section:P"][u"axes"][0][u"constructionOffsetMm"], 1835);
}

namespace {

// Equal but for the last digits of numbers.
bool isAlmostEqual(const QJsonValue& a, const QJsonValue& b)
{
    if (a.isDouble() && b.isDouble())
        return std::abs(a.toDouble() - b.toDouble()) < 1e-6;
    if (a.isArray() && b.isArray())
        return std::ranges::equal(a.toArray(), b.toArray(), isAlmostEqual);
    if (!a.isObject() || !b.isObject())
        return a == b;
    const QJsonObject members = a.toObject(), others = b.toObject();
    return members.keys() == others.keys() && std::ranges::equal(members, others, isAlmostEqual);
}

QHash<QString, QRectF> glassOf(const Construction& construction)
{
    const FrameGeometry frame = frameGeometry(construction, drawingMetricsOf(construction));
    return paneRectsByKey(layoutPanes(construction, frame));
}

// Windows of every outline, divided at random places to several levels, their sashes again.
class RandomWindows {
public:
    Construction next()
    {
        lastId_ = 0;
        Construction window = windowOf(section(2), number(700, 2400), number(700, 2200));
        const OuterShape shapes[] = {{}, triangleOuterShape(number(0, 100) / 100.0),
            trapezoidOuterShape(window.height, window.height, number(200, 600)),
            {.kind = OuterShapeKind::arch, .arch = {{u"riseRatio"_s, number(10, 60) / 100.0}}},
            {.kind = OuterShapeKind::circle}};
        window.outerShape = shapes[number(0, 4)];
        return window;
    }

private:
    int number(int least, int most) { return least + int(random_() % unsigned(most - least + 1)); }
    QString id() { return QString::number(++lastId_); }
    SplitDirection direction() { return number(0, 1) ? vertical : horizontal; }
    QList<double> cuts()
    {
        const double first = number(20, 60) / 100.0;
        return number(0, 1) ? QList{first} : QList{first, first + number(15, 30) / 100.0};
    }
    InnerLayoutNode cells(int levels)
    {
        InnerLayoutNode node{.paneId = id()};
        if (levels == 0 || number(0, 3) == 0)
            return node;
        node.splitDirection = direction();
        node.splitRatios = cuts();
        for (qsizetype i = 0; i <= node.splitRatios.size(); ++i)
            node.children.push_back(cells(levels - 1));
        return node;
    }
    SectionNode section(int levels)
    {
        if (levels == 0 || number(0, 2) == 0) {
            const OpeningType type = std::array{fixed, turn, turnTilt, shtulp}[size_t(number(0, 3))];
            SectionNode leaf{.paneId = id(), .openingType = type};
            if (type == shtulp) {
                leaf.shtulpLeftInnerDirection = nameOf(direction());
                leaf.shtulpLeftInnerRatios = cuts();
            } else if (type != fixed) {
                leaf.innerLayout = cells(2);
            }
            return initSectionNode(leaf);
        }
        const QList<double> ratios = cuts();
        std::vector<SectionNode> parts;
        for (qsizetype i = 0; i <= ratios.size(); ++i)
            parts.push_back(section(levels - 1));
        return split(direction(), ratios, parts, id());
    }

    std::mt19937 random_{7};
    int lastId_ = 0;
};

} // namespace

// The outline may cut cells away, and those that remain are counted anew from the other side.
TEST(Mirror, everyBarKeepsItsGlassAndASecondMirrorGivesTheFirstWindowBack)
{
    QList<Construction> windows;
    for (const SampleConstruction& sample : sampleConstructions())
        windows.append(sample.construction);
    RandomWindows random;
    for (int i = 0; i < 100; ++i)
        windows.append(random.next());
    for (Construction& window : windows) {
        SCOPED_TRACE(&window - windows.data());
        const QHash<QString, QRectF> glass = glassOf(window);
        QJsonObject panes;
        for (auto area = glass.begin(); area != glass.end(); ++area)
            if (area->width() > 0 && area->height() > 0) // else the pane is too small for glass
                panes.insert(area.key(), QJsonObject{{u"widthMm"_s, area->width()}, {u"was"_s, area.key()}});
        window.decorativeBars = {{u"panes"_s, panes}};
        const Construction mirrored = mirrorConstruction(window);
        const QJsonObject moved = objectOf(mirrored.decorativeBars, u"panes");
        const QHash<QString, QRectF> image = glassOf(mirrored);
        EXPECT_EQ(moved.size(), panes.size());
        for (auto pane = moved.begin(); pane != moved.end(); ++pane) {
            const QRectF before = glass.value(pane->toObject()[u"was"].toString()), after = image.value(pane.key());
            const QRectF expected(window.width - before.right(), before.top(), before.width(), before.height());
            EXPECT_TRUE(expected.contains(after.center())) << qPrintable(pane.key());
        }
        EXPECT_TRUE(isAlmostEqual(mirrorConstruction(mirrored).toJson(), window.toJson()));
    }
}

TEST(Mirror, aSlidingKitStaysWhereTheMirroredLayoutTakesIt)
{
    Construction construction = windowOf(split(vertical, {0.4}, {pane(u"A"_s, turnTilt), pane(u"B"_s)}), 2000, 2100);
    OverlaySelection kit{.systemCode = u"patio-generic-v1"_s,
        .targetPaneId = u"A"_s,
        .geometryKey = detectPatioCandidate(construction)->geometryKey};
    construction.hardwareSelection = HardwareSelection{.overlaySelections = {kit}};
    EXPECT_TRUE(activePatioOverlay(mirrorConstruction(construction)));

    construction.height = 2000; // the kit was chosen for another size
    EXPECT_TRUE(mirrorConstruction(construction).hardwareSelection->overlaySelections.isEmpty());
}

} // namespace mirror_test
