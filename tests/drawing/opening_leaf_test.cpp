/*
 * Tests how leaves that open are drawn: their opening lines, handles, hinges, bolts, captions and
 * sizes. Some tests paint into an image at one pixel per mm and count the pixels of one exact
 * color, some let recorded() collect texts and dashed lines, and others ask the layout or a single
 * helper such as openingLines for numbers. The helpers at the top rest on plainDrawing, whose
 * fixed scale and origin make layout coordinates, image pixels and mm the same numbers.
 * Constructions come from the shared samples or are put together inside the test.
 */
#include "drawing/construction_body.h"
#include "drawing/sashes/door_hardware_captions.h"
#include "drawing/sashes/opening_symbol.h"
#include "drawing/sashes/window_handle.h"
#include "recorded_drawing.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QImage>

#include <cmath>
#include <limits>

namespace opening_leaf_test {

using namespace Qt::StringLiterals;
using enum OpeningType;

namespace {

// At one unit per mm, from the top left corner of the construction.
ConstructionDrawing plainDrawing(const Construction& construction)
{
    // With the origin at zero a rectangle from the layout can be used as a pixel rectangle
    // unchanged. Dimensions are off so that their lines and numbers do not mix into the counted
    // colors.
    return {.construction = construction, .showDimensions = false, .fixedScale = 1, .fixedOrigin = QPointF()};
}

// Lays the construction out and takes a sash of its first leaf. The construction must have a leaf
// with more than index sashes, since neither is checked here.
SashArea sashOf(const Construction& construction, int index = 0)
{
    // A box of 1 by 1 is enough: scale and origin are fixed, so the areas still come out in full
    // mm.
    return ConstructionPainter(plainDrawing(construction)).layout({1, 1}).panes.leaves.first().sashes[index];
}

// An empty heightMm asks for the default height; handleKeepsItsHeight lists what that gives for
// different sashes.
HandlePlace handleOf(const SashArea& sash, std::optional<double> heightMm = {}, bool isCentered = false)
{
    return handlePlace(sash, heightMm, isCentered, 1);
}

// Counts exact matches only, so the blended pixels of smoothed edges mostly drop out. That is why
// the tests compare with thresholds and not with computed areas.
int countPixels(const QImage& image, const QRectF& area, QRgb color)
{
    int count = 0;
    // Bands around a sash may reach beyond the picture. Clipping keeps image.pixel() inside its
    // valid range, and an area wholly outside counts as 0.
    const QRect pixels = area.toRect().intersected(image.rect());
    for (int y = pixels.top(); y <= pixels.bottom(); ++y)
        for (int x = pixels.left(); x <= pixels.right(); ++x)
            count += image.pixel(x, y) == color;
    return count;
}

QImage pictureOf(const ConstructionDrawing& drawing)
{
    // One pixel per mm holds only for a drawing with a fixed scale of 1, as plainDrawing gives it.
    // Fractions of a mm in the overall size are cut off.
    QImage image(int(drawing.construction.width), int(drawing.construction.height), QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    ConstructionPainter(drawing).paint(painter, image.size());
    return image;
}

// Fills in all the remarks used here for all panes, which makes the drawing as crowded as these
// tests need it.
SashHardware everyRemark(const Construction& construction)
{
    SashHardware hardware{.shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::drive};
    for (const QString& pane : paneNumbering(construction.rootSection)) {
        // A pane called 2 gets entries for 2, 2.1 and 2.2, so that the remarks also reach the two
        // halves of a leaf that numbers them separately.
        for (const QString& sash : {pane, pane + u".1"_s, pane + u".2"_s}) {
            hardware.microventSashes.insert(sash);
            hardware.securitySashes.insert(sash);
            hardware.mishandlingDeviceSashes.insert(sash);
            hardware.adjustableTiltHingeSashes.insert(sash);
            hardware.additionalScissorsSashes.insert(sash);
            hardware.upperHingeLimitBySash.insert(sash, u"до 80 кг"_s);
            hardware.lowerHingeLimitBySash.insert(sash, u"до 130 кг"_s);
        }
    }
    return hardware;
}

// Looks the name up by exact comparison. An unknown name gives a default Construction, not a
// failure.
Construction rareConstruction(QStringView name)
{
    for (const SampleConstruction& sample : rareConstructions())
        if (sample.name == name)
            return sample.construction;
    return {};
}

// These have to equal the painter's colors in all bits, including the alpha of FF. After a change
// of color in the painter, the tests that expect many pixels fail, while those that expect none
// would pass without checking anything.
constexpr QRgb handleColor = 0xFF4A4A4A;
constexpr QRgb hingeColor = 0xFF777777;

} // namespace

// Paints each case and looks for the handle and the hinges in four bands around the sash, then
// compares the opening lines with the same side. For tilt the handle is at the top and the hinges
// are at the bottom, whichever handle side is given.
TEST(OpeningLeaf, handleAndHingesStandWhereItOpens)
{
    // The ends of the opening lines meet at the handle; hinges are on the other side.
    const struct {
        OpeningType type;
        QString handleSide;
        QString handle;
        QString hinges;
    } cases[] = {
        {turn, u"left"_s, u"left"_s, u"right"_s},
        {turn, u"right"_s, u"right"_s, u"left"_s},
        {turnTilt, u"left"_s, u"left"_s, u"right"_s},
        {turnTilt, u"right"_s, u"right"_s, u"left"_s},
        {tilt, u"left"_s, u"top"_s, u"bottom"_s},
        {tilt, u"right"_s, u"top"_s, u"bottom"_s},
    };
    for (const auto& [type, side, handle, hinges] : cases) {
        const Construction construction = window(900, 1400, sash(u"A"_s, type, side));
        const SashArea area = sashOf(construction);
        const QImage image = pictureOf(plainDrawing(construction));
        // The bands of the sash, and as much outside of it as hinges take.
        const QRectF& outer = area.outer;
        // The scale is 1, so this is 9 mm on each side.
        const QRectF around = outer.adjusted(-9, -9, 9, 9);
        // Each band runs over the full length of its side, so neighbouring bands share their
        // corners. A hinge near the upper right corner is counted both in the right band and in
        // the top one.
        const QMap<QString, QRectF> bands{
            {u"left"_s, {around.topLeft(), QPointF(area.profile.left(), around.bottom())}},
            {u"right"_s, {QPointF(area.profile.right(), around.top()), around.bottomRight()}},
            {u"top"_s, {around.topLeft(), QPointF(around.right(), area.profile.top())}},
            {u"bottom"_s, {QPointF(around.left(), area.profile.bottom()), around.bottomRight()}},
        };
        const QString name = nameOf(type) + u' ' + side;
        for (const auto& [place, band] : bands.asKeyValueRange()) {
            // True for the bands at right angles to the hinge side. With hinges on the right these
            // are top and bottom, with hinges at the bottom they are left and right; both contain
            // the ends of the hinge side, so hinge pixels there prove nothing.
            const bool isCorner = (place == u"top"_s || place == u"bottom"_s) != (hinges == u"bottom"_s);
            // Compares two truths: a band must hold handle pixels if it is the expected one, and
            // must stay below the threshold if it is not.
            EXPECT_EQ(countPixels(image, band, handleColor) > 100, place == handle) << qPrintable(name + place);
            if (!isCorner)
                EXPECT_EQ(countPixels(image, band, hingeColor) > 100, place == hinges) << qPrintable(name + place);
        }
        // A turn or a tilt has two lines. A turn and tilt sash has both pairs, four lines in all.
        const QList<QLineF> lines = openingLines(area, 1);
        EXPECT_EQ(lines.size(), type == turnTilt ? 4 : 2) << qPrintable(name);
        const QRectF& glass = area.glass;
        // The apex is the middle of the glass edge next to the handle: top centre for tilt,
        // otherwise the middle of the left or right edge.
        const QPointF apex = type == tilt ? QPointF(glass.center().x(), glass.top())
            : side == u"left"_s           ? QPointF(glass.left(), glass.center().y())
                                          : QPointF(glass.right(), glass.center().y());
        // The first two lines of turnTilt are its turn pair, so the apex at the side fits them as
        // well. The order in which openingLines returns its pairs matters here.
        for (const QLineF& line : lines.first(2))
            EXPECT_TRUE(line.p1() == apex || line.p2() == apex) << qPrintable(name);
    }
}

// Without a given height the handle sits at half the sash, but no higher than 600 mm as long as
// the sash is under 2000 mm; from 2000 mm on it sits at 900. So 1000 gives 500, 1500 gives 600 and
// 2000 gives 900. A given height is kept if the handle fits there, else the handle goes to the
// middle: 1495 in a sash of 1500 gives 750.
TEST(OpeningLeaf, handleKeepsItsHeight)
{
    const struct {
        double sashHeight;
        std::optional<double> height;
        double expected; // above the sash's lower edge
    } cases[] = {
        {1000, {}, 500}, {1200, {}, 600}, {1500, {}, 600}, {1999, {}, 600}, {2000, {}, 900}, {1500, 1000, 1000},
        {1500, 1495, 750}, // no place for the rosette
        {1500, 40, 750}, // none for the lever
    };
    for (const auto& [sashHeight, height, expected] : cases) {
        const SashArea area = sashOf(window(900, sashHeight + 74, sash(u"A"_s, turn))); // 37 mm of frame on each side
        // The expected heights count from the sash's edge, so a different frame width has to stop
        // the test here before it shows up as wrong handle heights.
        ASSERT_NEAR(area.outer.height(), sashHeight, 1e-6);
        // y grows downwards, hence bottom minus center. Centering, checked next, wins over a given
        // height.
        EXPECT_NEAR(area.outer.bottom() - handleOf(area, height).center.y(), expected, 1e-6) << sashHeight;
        EXPECT_NEAR(handleOf(area, height, true).center.y(), area.outer.center().y(), 1e-6);
    }
}

// Draws the pair with either half leading. The leading half is turnTilt and carries the handle,
// the passive one only turns and shows bolts instead.
TEST(OpeningLeaf, leadingHalfOfAShtulpLeafHasTheHandle)
{
    for (const QString& leading : {u"left"_s, u"right"_s}) {
        const Construction construction = window(1400, 1400, shtulpPair(u"A"_s, leading));
        ConstructionDrawing drawing = plainDrawing(construction);
        drawing.hardware.shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::drive;
        const QImage image = pictureOf(drawing);
        const SashArea left = sashOf(construction, 0);
        const SashArea right = sashOf(construction, 1);
        const bool isLeftLeading = leading == u"left"_s;
        EXPECT_EQ(left.isPassive, !isLeftLeading);
        EXPECT_EQ(left.openingType, isLeftLeading ? turnTilt : turn);
        EXPECT_EQ(countPixels(image, left.outer, handleColor) > 100, isLeftLeading);
        EXPECT_EQ(countPixels(image, right.outer, handleColor) > 100, !isLeftLeading);
        // Bolts hold the other half at its free edge.
        const QRgb boltColor = 0xFFC62828;
        const QRectF passive = isLeftLeading ? right.glass : left.glass;
        // The free edge is the one towards the other half: the left 50 mm of the glass when the
        // right half is passive, the right 50 mm when the left one is.
        const QRectF freeEdge = isLeftLeading ? QRectF(passive.topLeft(), QSizeF(50, passive.height()))
                                              : QRectF(passive.right() - 50, passive.top(), 50, passive.height());
        EXPECT_GT(countPixels(image, freeEdge, boltColor), 1000);
        EXPECT_EQ(countPixels(image, isLeftLeading ? left.outer : right.outer, boltColor), 0);
    }
}

// Fills the samples with remarks and draws them in three box sizes, since a smaller box leaves
// less room and forces other places for the texts.
TEST(OpeningLeaf, textsKeepOffEachOtherAndOffLines)
{
    qsizetype texts = 0;
    qsizetype lines = 0;
    for (const auto& [name, construction] : sampleConstructions()) {
        for (const QSizeF box : {QSizeF(300, 300), QSizeF(500, 400), QSizeF(1200, 800)}) {
            const RecordedDrawing drawn = recorded({.construction = construction,
                                                       .drawingMetrics = drawingMetricsOf(construction),
                                                       .hardware = everyRemark(construction)},
                box);
            texts += drawn.texts.size();
            lines += drawn.dashedLines.size();
            const std::string where = qPrintable(u"%1 at %2"_s.arg(name).arg(box.width()));
            for (qsizetype i = 0; i < drawn.texts.size(); ++i) {
                const RecordedText& text = drawn.texts[i];
                // Comparing only with the texts before it meets each pair once and never a text
                // with itself.
                for (const RecordedText& other : drawn.texts.first(i))
                    EXPECT_FALSE(text.box.intersects(other.box))
                        << where << ": " << qPrintable(text.text + u" / "_s + other.text);
                for (const QLineF& line : drawn.dashedLines)
                    EXPECT_FALSE(text.isCrossedBy(line)) << where << ": " << qPrintable(text.text);
            }
        }
    }
    // The loops above also pass when nothing is drawn. These lower bounds make sure that there
    // were texts and dashed lines to compare.
    EXPECT_GT(texts, 1000);
    EXPECT_GT(lines, 300);
}

// A text may lie off the glass altogether or wholly on one cell, but may not run over a cell's
// edge, where an impost or a profile would cut through it.
TEST(OpeningLeaf, textsStandOnOnePieceOfGlass)
{
    for (const auto& [name, construction] : sampleConstructions()) {
        const ConstructionDrawing drawing{.construction = construction,
            .drawingMetrics = drawingMetricsOf(construction),
            .hardware = everyRemark(construction)};
        for (const QSizeF box : {QSizeF(400, 400), QSizeF(1200, 800)}) {
            const DrawingLayout layout = ConstructionPainter(drawing).layout(box);
            const RecordedDrawing drawn = recorded(drawing, box);
            for (const LeafArea& leaf : layout.panes.leaves)
                for (const SashArea& sash : leaf.sashes)
                    for (const GlassCell& cell : sash.cells)
                        for (const RecordedText& text : drawn.texts) {
                            // Cells are measured from the layout's origin and recorded texts from
                            // the corner of the box, so the cell has to be moved before the two
                            // are compared.
                            const QRectF glass = cell.rect.translated(layout.origin);
                            // The glass is widened by one unit on each side, which forgives
                            // rounding at the edge.
                            EXPECT_TRUE(!glass.intersects(text.box) || glass.adjusted(-1, -1, 1, 1).contains(text.box))
                                << qPrintable(name + u": "_s + text.text);
                        }
        }
    }
}

// Whoever builds or orders the glass needs the whole formula, also on a small screen.
TEST(OpeningLeaf, formulasBreakOrTurnBeforeTheyAreCut)
{
    for (const QString& name : {u"shtulp-left"_s, u"three-parts"_s, u"door-lever"_s, u"double-door"_s}) {
        const Construction construction = sampleConstruction(name);
        QString written;
        // Texts are joined with nothing between them, so a formula broken into 4М1-10- and
        // 4М1-10-4И reads as one again, while one that was cut short is not found.
        for (const RecordedText& text : recorded({.construction = construction}, {340, 340}).texts)
            written += text.text;
        qsizetype panes = 0;
        // A leaf without sashes is fixed glass and still carries one formula; a leaf with two
        // sashes carries two.
        for (const LeafArea& leaf : layoutPanes(construction).leaves)
            panes += std::max<qsizetype>(leaf.sashes.size(), 1);
        EXPECT_EQ(written.count(u"4М1-10-4М1-10-4И"_s), panes) << qPrintable(name + u": "_s + written);
    }
}

// A stored name may be a whole page: every way to break it would take for ever.
TEST(OpeningLeaf, longNamesAreDrawnAtOnce)
{
    Construction construction = sampleConstruction(u"office-door");
    // The word and its space make 7 characters, so the label has 21000. The hardware components
    // get the same text as their name.
    construction.glassSnapshot = GlassSnapshot{.label = QString(u"стекло "_s).repeated(3000)};
    for (DoorHardwareComponent& component : construction.doorHardwareComponents)
        component.name = construction.glassSnapshot->label;
    QElapsedTimer timer;
    timer.start();
    // Leaving all texts out would be fast too, so at least one has to be drawn. The limit of ten
    // seconds is wide enough for slow machines.
    EXPECT_FALSE(recorded({.construction = construction}, {800, 800}).texts.isEmpty());
    EXPECT_LT(timer.elapsed(), 10'000);
}

// The split at 0.4 makes the right pane the wider one, about 900 mm against 600. Its size may be
// written larger than the left one's, never smaller, at any of the tried picture sizes.
TEST(OpeningLeaf, theWiderOfTwoPanesHasNoSmallerText)
{
    const Construction uneven = window(1500, 1400, columns({0.4}, {fixedPane(u"A"_s), fixedPane(u"B"_s)}));
    for (double size = 250; size <= 900; size += 25) {
        QList<QRectF> sizes; // from left to right
        for (const RecordedText& text : recorded({.construction = uneven, .showDimensions = false}, {size, size}).texts)
            if (text.text.contains(u" × "_s))
                sizes.append(text.box);
        // The order of painting says nothing about the place, so the boxes are sorted by their
        // left edge: 0 is the narrow pane, 1 the wide one.
        std::ranges::sort(sizes, {}, [](const QRectF& box) { return box.left(); });
        // In small pictures a pane may go without its size, and then there is nothing to compare.
        // The height of a recorded box follows the font size.
        if (sizes.size() == 2)
            EXPECT_GE(sizes[1].height(), sizes[0].height()) << size;
    }
}

// Under a steep slope the opening lines could shrink, run along the glass edge or fall onto each
// other. The test asks for more than 100 mm of length, distance from the edges and more than 3
// degrees between two lines.
TEST(OpeningLeaf, theLinesOfASteepSashAreApart)
{
    for (const auto& [name, construction] : rareConstructions()) {
        if (construction.outerShape.kind != OuterShapeKind::trapezoid)
            continue;
        const SashArea sash = sashOf(construction);
        const QList<QLineF> lines = openingLines(sash, 1);
        // A sash under a trapezoid must have a contour, because it is used here without a check.
        const Contour& glass = sash.contour->glass;
        for (qsizetype i = 0; i < lines.size(); ++i) {
            EXPECT_GT(lines[i].length(), 100) << qPrintable(name);
            for (qsizetype edge = 0; edge < glass.size(); ++edge) {
                // The remainder leads from the last corner back to the first, so the closing edge
                // is tested too.
                const QLineF side(glass[edge], glass[(edge + 1) % glass.size()]);
                // The remainder by 180 makes the direction of a line irrelevant: 359 degrees
                // becomes -1 and then 1, the same as an angle of 1.
                const double turn = std::abs(std::remainder(lines[i].angleTo(side), 180));
                // Being parallel to an edge is allowed, and so is a centre close to the edge's
                // centre. Only both together mean that the line lies on the edge.
                EXPECT_FALSE(turn < 2 && QLineF(lines[i].center(), side.center()).length() < 5)
                    << qPrintable(name) << ": line " << i << " lies on an edge";
            }
            for (qsizetype other = 0; other < i; ++other)
                EXPECT_GT(std::abs(std::remainder(lines[i].angleTo(lines[other]), 180)), 3) << qPrintable(name);
        }
    }
}

// Covers the samples with a shaped outline and the shtulp ones. The box of 1200 by 1200 is the
// room that the name speaks of.
TEST(OpeningLeaf, everySashHasItsNumberAndRemarksWhereThereIsRoom)
{
    for (const auto& [name, construction] : sampleConstructions()) {
        if (construction.outerShape.kind == OuterShapeKind::rect && !name.startsWith(u"shtulp"))
            continue;
        const ConstructionDrawing drawing{.construction = construction, .hardware = everyRemark(construction)};
        QStringList texts;
        for (const RecordedText& text : recorded(drawing, {1200, 1200}).texts)
            texts.append(text.text);
        for (const LeafArea& leaf : ConstructionPainter(drawing).layout({1200, 1200}).panes.leaves)
            for (const SashArea& sash : leaf.sashes) {
                // When imposts divide the only sash of a leaf, the numbers stand on its cells, so
                // the last cell's path is looked for in place of the sash's number.
                const bool hasNumberedCells = !sash.imposts.isEmpty() && leaf.sashes.size() == 1;
                // Inside a leaf with a parent the path follows the sash's number: sash 2 with a
                // last path of 3 is written as 2.3.
                const QString prefix = leaf.parentId.isEmpty() ? QString() : sash.number + u'.';
                const QString number = hasNumberedCells ? prefix + sash.cells.last().path : sash.number;
                EXPECT_TRUE(texts.contains(number)) << qPrintable(name + u' ' + number);
                EXPECT_TRUE(texts.contains(u"до 80 кг"_s)) << qPrintable(name);
                EXPECT_TRUE(texts.contains(u"доп. ножницы"_s)) << qPrintable(name);
            }
    }
}

// Three sashes side by side, of which the middle one is crowded, once by an impost and once by its
// width. The outer two must keep their options in both cases.
TEST(OpeningLeaf, anOptionIsMissingOnlyOnTheSashThatHasNoRoomForIt)
{
    SectionNode divided = sash(u"B"_s, turnTilt);
    divided.innerSplitDirection = u"horizontal"_s;
    divided.innerSplitRatios = {0.5};
    for (const SectionNode& crowded : {initSectionNode(divided), sash(u"B"_s, turnTilt)}) {
        const bool isNarrow = crowded.innerSplitRatios.isEmpty();
        // The ratios are the positions of the splits. 0.45 and 0.55 of 2000 mm leave about 200 mm
        // for the middle sash, 0.3 and 0.7 leave about 800.
        const Construction uneven = window(2000, 1400,
            columns(isNarrow ? QList{0.45, 0.55} : QList{0.3, 0.7},
                {sash(u"A"_s, turnTilt), crowded, sash(u"C"_s, turnTilt)}));
        const RecordedDrawing drawn = recorded({.construction = uneven, .hardware = everyRemark(uneven)}, {700, 700});
        // The long word has room on A and C only, so the count is exactly 2. The shorter word
        // below may also fit on B, hence at least 2.
        EXPECT_EQ(std::ranges::count(drawn.texts, u"микровентиляция"_s, &RecordedText::text), 2) << isNarrow;
        EXPECT_GE(std::ranges::count(drawn.texts, u"антивзлом"_s, &RecordedText::text), 2) << isNarrow;
    }
}

// Lays one level bar across the glass, at the arrow's usual place and at two others, and checks
// that the arrow's box stays clear of it each time.
TEST(OpeningLeaf, levelBarsCrossNoSlidingArrow)
{
    Construction slider = sampleConstruction(u"patio-slider");
    const SashArea sliding = sashOf(slider);
    const QSizeF glass = sliding.glass.size();
    for (const double share : {0.64, 0.6, 0.5}) { // the arrow's usual place is 0.64 above the lower edge
        slider.decorativeBars = {{u"panes"_s,
            QJsonObject{{u"section:A"_s, barsOfPane(glass.width(), glass.height(), {}, {share * glass.height()})}}}};
        // The image only gives the canvas a painter to work with. Its size and content are not
        // looked at.
        QImage image(10, 10, QImage::Format_RGB32);
        QPainter painter(&image);
        const Canvas canvas(painter);
        const ConstructionPainter painted(plainDrawing(slider));
        const DrawingLayout layout = painted.layout({1, 1});
        const DrawingContext context = drawingContext(canvas, painted.drawing(), layout);
        // Without this bar there would be no first() to compare with.
        ASSERT_EQ(context.bars.size(), 1);
        EXPECT_FALSE(slideArrowBox(context, sliding.glass).intersects(context.bars.first())) << share;
    }
}

TEST(OpeningLeaf, smallSashesHaveNoTexts)
{
    const Construction construction = window(900, 1400, sash(u"A"_s, turnTilt));
    // Changes only the scale and the compact flag, so a different number of texts can come from
    // nothing else.
    const auto textsAt = [&](double scale, bool isCompact) {
        ConstructionDrawing drawing = plainDrawing(construction);
        drawing.fixedScale = scale;
        drawing.compact = isCompact;
        drawing.hardware = everyRemark(construction);
        return recorded(drawing, {900, 1400}).texts.size();
    };
    EXPECT_GE(textsAt(0.5, false), 8);
    // At 0.04 the whole window is 36 by 56 units. The next case has the scale that allowed 8
    // texts, so there it is the compact flag that removes them.
    EXPECT_EQ(textsAt(0.04, false), 0);
    EXPECT_EQ(textsAt(0.5, true), 0);
}

// There is nothing to compare: the test passes if all 384 paintings come to an end without a
// crash. The sizes include zero, a width below that of the frame, huge numbers and NaN, and most
// shapes come without their parameters.
TEST(OpeningLeaf, degenerateSashesAreSkipped)
{
    const QList<OuterShape> shapes{{}, {.kind = OuterShapeKind::trapezoid}, {.kind = OuterShapeKind::triangle},
        {.kind = OuterShapeKind::arch}, circleOuterShape(300),
        {.schemaVersion = 2, .kind = OuterShapeKind::arch, .arch = {{u"subtype"_s, u"semicircular_with_legs"_s}}}};
    const double nan = std::numeric_limits<double>::quiet_NaN();
    QImage image(100, 100, QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    for (const OuterShape& shape : shapes) {
        for (const OpeningType type : {turn, tilt, turnTilt, shtulp}) {
            for (const QSizeF size : {QSizeF(0, 0), QSizeF(1, 3000), QSizeF(130, 130), QSizeF(190, 190),
                     QSizeF(260, 200), QSizeF(3000, 150), QSizeF(1e9, 1e9), QSizeF(nan, nan)}) {
                // The window is built with an ordinary size first. Shape and size are replaced
                // afterwards, so the odd values meet the painter and not the helper that builds
                // the window.
                Construction construction = window(1000, 1000, sash(u"A"_s, type));
                construction.outerShape = shape;
                construction.width = size.width();
                construction.height = size.height();
                const ConstructionPainter drawing(
                    {.construction = construction, .hardware = everyRemark(construction)});
                for (const QSizeF box : {QSizeF(0, 0), QSizeF(1200, 800)})
                    drawing.paint(painter, box);
            }
        }
    }
}

// Goes from the component's quantity to a count and from there to places. Quantities are rounded,
// so 0.4 gives no hinge and 2.5 gives three, and 9 is limited to six. Several hinges spread evenly
// from 180 to 1750: six of them are (1750 - 180) / 5 = 314 apart.
TEST(DoorHardware, hingesFollowTheirCountAndPlacement)
{
    const SashArea leaf = sashOf(officeDoor(1000, 2074, doorLeaf(u"A"_s))); // 2000 mm high, from 37 on
    // Without a distance of its own the second hinge of the pair is 400 below the first, at 580.
    // The 50 asked for in closePair is raised to 110, which gives 290. With only two hinges the
    // pattern changes nothing.
    const HingePlacement pair{DoorHingePlacementPattern::upperPair, {}};
    const HingePlacement closePair{DoorHingePlacementPattern::upperPair, 50};
    const struct {
        double quantity;
        HingePlacement placement;
        QList<int> positions; // from the leaf's top
    } cases[] = {
        {0.4, {}, {}},
        {-1, {}, {}},
        {1, {}, {1000}},
        {2, pair, {180, 1750}},
        {2.5, {}, {180, 965, 1750}},
        {3, pair, {180, 580, 1750}},
        {3, closePair, {180, 290, 1750}}, // hinges do not overlap
        {9, {}, {180, 494, 808, 1122, 1436, 1750}},
    };
    for (const auto& [quantity, placement, positions] : cases) {
        QList<DoorHardwareComponent> components{doorComponent(u"hinge"_s, u"surface_hinge"_s, u"Петля"_s, quantity)};
        const int count = hingeCount(groupDoorHardwareBySlot(components));
        QList<int> found;
        // No positions are asked for when the count is 0; found stays empty, as the first two
        // cases expect.
        if (count > 0)
            for (const double y : doorHingePositions(leaf, count, placement, 1, false))
                found.append(int(std::round(y - leaf.outer.top())));
        EXPECT_EQ(found, positions) << quantity;
    }
}

// The rectangles are x, y, width and height in mm. The handle belongs in the right 150 mm below
// 1400, the hinges in the left 150 mm, and the rest of the door may hold only stray pixels of
// either color.
TEST(DoorHardware, standsOnItsOwnSideOfASlantedDoor)
{
    const Construction low = rareConstruction(u"slanted-door"); // 700 mm high where the handle is
    const QImage image = pictureOf(plainDrawing(low));
    constexpr QRgb handle = 0xFF8B9095;
    EXPECT_GT(countPixels(image, {850, 1400, 150, 700}, handle), 3000);
    EXPECT_LT(countPixels(image, {0, 0, 850, 2100}, handle), 100); // of smoothed edges
    EXPECT_GT(countPixels(image, {0, 0, 150, 2100}, hingeColor), 5000);
    EXPECT_LT(countPixels(image, {150, 0, 850, 2100}, hingeColor), 100);
}

TEST(DoorHardware, aLeafThatOpensOutwardsShowsNoBeads)
{
    for (const QString& name : {u"slanted-door-outward"_s, u"panelled-door"_s}) {
        const QImage image = pictureOf(plainDrawing(rareConstruction(name)));
        constexpr QRgb bead = 0xFF888888;
        // A few pixels of smoothed edges may happen to have the same gray, so the limit is not 0.
        EXPECT_LT(countPixels(image, image.rect(), bead), 50) << qPrintable(name);
    }
}

// Draws the doors that have hardware in three sizes and expects the lock's full name in each,
// however little room there is.
TEST(DoorHardware, theLockIsAlwaysNamed)
{
    for (const auto& [name, construction] : sampleConstructions() + rareConstructions()) {
        if (!isDoorConstruction(construction) || construction.doorHardwareComponents.isEmpty())
            continue;
        for (const double size : {500, 800, 1200}) {
            QStringList lines;
            for (const RecordedText& text : recorded({.construction = construction}, {size, size}).texts)
                lines.append(text.text);
            // The caption may be broken at its spaces. Joining the lines with a space puts it
            // together again.
            EXPECT_TRUE(lines.join(u' ').contains(u"Замок с защёлкой, 35 мм"_s))
                << qPrintable(name) << " at " << size << ": " << qPrintable(lines.join(u" / "_s));
        }
    }
}

// The name is trimmed, and the article is added only if the name does not contain it already in
// upper or lower case. A blank name leaves the article alone.
TEST(DoorHardware, captionNamesTheArticleOnce)
{
    const auto caption = [](const QString& name, const QString& article) {
        return componentCaption({.name = name, .article = article});
    };
    EXPECT_EQ(caption(u" Замок "_s, u"A-35"_s), u"Замок · A-35"_s);
    EXPECT_EQ(caption(u"Замок a-35"_s, u"A-35"_s), u"Замок a-35"_s);
    EXPECT_EQ(caption(u" "_s, u"A-35"_s), u"A-35"_s);
}

} // namespace opening_leaf_test
