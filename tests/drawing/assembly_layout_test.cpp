/*
 * Checks how modules joined by connectors are placed, measured and painted. Most tests build
 * module and connector views, lay them out for an active module and a viewport, and compare the
 * boxes and dimension texts that come back; a few paint the layout or a thumbnail and look at
 * single pixels. Layout positions are in canvas units, so lengths in millimetres are compared
 * through the layout's `scale`. The last tests feed in empty and broken assemblies, which must be
 * refused quietly or drawn as far as possible.
 */
#include "drawing/canvas/canvas.h"
#include "drawing/positions/assembly_painter.h"
#include "drawing/positions/assembly_thumbnail.h"
#include "drawing/positions/position_thumbnail.h"
#include "drawing/positions/preview_image.h"
#include "samples/sample_assemblies.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <QImage>
#include <QPainter>

namespace assembly_layout_test {

using namespace Qt::StringLiterals;

namespace {

// The construction and the module get the same size, so a layout sees no conflict between the two.
AssemblyModuleView module(int index, double width, double height)
{
    return {.moduleIndex = index,
        .construction = window(width, height, fixedPane(u"A"_s)),
        .width = width,
        .height = height};
}

// Without `gapMm` the connector is one whose width is not known yet; the modules then stand edge
// to edge.
AssemblyConnectorView connector(int from, const QString& side, int to, std::optional<double> gapMm = {})
{
    return {.fromModuleIndex = from, .toModuleIndex = to, .side = side, .gapMm = gapMm};
}

// For input that must have a layout: `value()` throws when there is none, which fails the test at
// once. Tests that expect a refusal call `layoutAssemblyCanvas` themselves.
AssemblyCanvasLayout laidOut(const QList<AssemblyConnectorView>& connectors, const QList<AssemblyModuleView>& modules,
    std::optional<int> active = 1, QSizeF viewport = {1200, 700})
{
    return layoutAssemblyCanvas(active, connectors, modules, viewport).value();
}

// The layout gives a rectangle for the caption but not the extent of its letters, so the text is
// measured and centred in it. Size and weight have to match those the caption is painted with, or
// overlaps would be sought in the wrong place.
QRectF captionBox(const AssemblyModuleBox& box)
{
    QRectF text({}, Canvas::textSize(box.caption, {.size = 12, .weight = 700}));
    text.moveCenter(box.labelRect.center());
    return text;
}

// Takes the first dimension of the kind. A missing one gives an empty string, which then differs
// from the expected text.
QString textOfKind(const AssemblyCanvasLayout& layout, DimensionKind kind)
{
    for (const Dimension& dimension : layout.dimensions)
        if (dimension.kind == kind)
            return dimension.text;
    return {};
}

} // namespace

TEST(AssemblyLayout, textsMeetNothing)
{
    for (const SampleAssembly& sample : sampleAssemblies() + rareAssemblies()) {
        const auto modules = buildAssemblyModuleViews(sample.group.modules);
        const auto connectors = buildAssemblyConnectorViews(sample.group.connections);
        // Module numbers start at 1; 0 stands for no active module and is turned into nullopt
        // below.
        for (int active = 0; active <= modules.size(); ++active) {
            for (const QSizeF viewport : {QSizeF(700, 500), QSizeF(1200, 800), QSizeF(2600, 1500)}) {
                SCOPED_TRACE(qPrintable(u"%1, module %2, %3"_s.arg(sample.name).arg(active).arg(viewport.width())));
                const AssemblyCanvasLayout layout =
                    laidOut(connectors, modules, active > 0 ? std::optional(active) : std::nullopt, viewport);
                QList<QRectF> texts;
                for (const AssemblyModuleBox& box : layout.moduleBoxes)
                    texts.append(captionBox(box));
                // A dimension without text has no letters to collide with, so its box is left out.
                for (const Dimension& dimension : layout.dimensions)
                    if (!dimension.text.isEmpty())
                        texts.append(dimension.textBox);
                for (qsizetype i = 0; i < texts.size(); ++i) {
                    EXPECT_TRUE(QRectF({}, layout.canvasSize).contains(texts[i])) << i;
                    // Running `j` only up to `i` compares each pair once and no text with itself.
                    for (qsizetype j = 0; j < i; ++j)
                        EXPECT_FALSE(texts[i].intersects(texts[j])) << i << " on " << j;
                    for (const AssemblyModuleBox& box : layout.moduleBoxes)
                        EXPECT_FALSE(texts[i].intersects(box.outerRect)) << i;
                }
            }
        }
    }
}

TEST(AssemblyLayout, modulesStandWhereTheirConnectorsHoldThem)
{
    // Listed with the last link first.
    const AssemblyCanvasLayout layout = laidOut({connector(2, u"top"_s, 3, 60), connector(1, u"right"_s, 2)},
        {module(3, 800, 500), module(1, 1000, 1400), module(2, 800, 1200)});
    // Turns a frame's corner back into millimetres, counted from the corner of the whole assembly.
    // Rounding with `toPoint` below removes what the scaling leaves behind the decimal point.
    const auto frameMm = [&](qsizetype place) {
        const AssemblyModuleBox& box = layout.moduleBoxes[place];
        return QPointF(box.frameRect.topLeft() - layout.bounds.topLeft()) / layout.scale;
    };
    // Module 3 stands on top of module 2: its height of 500 and the gap of 60 push the other two
    // down to 560.
    EXPECT_EQ(frameMm(0).toPoint(), QPoint(0, 560));
    EXPECT_EQ(frameMm(1).toPoint(), QPoint(1000, 560)); // a connector that is not chosen yet is saved without a width
    EXPECT_EQ(frameMm(2).toPoint(), QPoint(1000, 0));
    // The width is 1000 + 800 with no gap between them; the height is 500 + 60 + 1400.
    EXPECT_EQ(textOfKind(layout, DimensionKind::overallWidth), u"Габарит 1800 мм"_s);
    EXPECT_EQ(textOfKind(layout, DimensionKind::overallHeight), u"Габарит 1960 мм"_s);
}

TEST(AssemblyLayout, marksTheHeightDifferenceToTheActiveModule)
{
    const QList<AssemblyConnectorView> connectors{connector(1, u"right"_s, 2), connector(2, u"right"_s, 3)};
    const QList<AssemblyModuleView> modules{module(1, 900, 1400), module(2, 900, 1200), module(3, 900, 1200)};
    EXPECT_EQ(textOfKind(laidOut(connectors, modules, 1), DimensionKind::heightDifference), u"200 мм"_s);
    // Module 3 is joined only to module 2, which is just as high, so nothing is marked, although
    // module 1 is 200 mm higher.
    EXPECT_TRUE(laidOut(connectors, modules, 3).heightMarkers.isEmpty());
    EXPECT_EQ(laidOut(connectors, modules, 3).moduleBoxes[1].caption, u"Позиция 2 · 900×1200 мм"_s);
}

// People cut glass by these numbers: they may not depend on the module that somebody has pressed.
TEST(AssemblyLayout, eachModuleIsDrawnWithItsOwnProfiles)
{
    // Taken by its place in the list, as are the ones from `last()` below: reordering
    // `rareAssemblies()` would change what these tests measure.
    const AssemblyGroup group = rareAssemblies().first().group;
    for (const int active : {1, 2}) {
        // The drawing carries the metrics of the active module only. If they were used for its
        // neighbour too, the glass sizes would change between the two rounds of this loop.
        const ConstructionDrawing drawing{.construction = group.modules[active - 1].construction,
            .drawingMetrics = drawingMetricsOf(group.modules[active - 1].construction)};
        const AssemblyCanvasLayout layout = layoutAssemblyCanvas(active, buildAssemblyConnectorViews(group.connections),
            buildAssemblyModuleViews(group.modules), {1200, 700}, &drawing)
                                                .value();
        QStringList glass;
        for (const AssemblyModuleBox& box : layout.moduleBoxes) {
            const ConstructionPainter module(drawingOfModule(drawing, box, layout));
            // `first()` needs a list that is not empty, so both modules must have a leaf with a
            // sash and a cell.
            const QSizeF unit =
                module.layout(layout.canvasSize).plan.leaves.first().sashes.first().cells.first().unitMm;
            glass.append(u"%1 × %2"_s.arg(unit.width()).arg(unit.height()));
        }
        EXPECT_EQ(glass, (QStringList{u"816 × 1216"_s, u"856 × 1256"_s})) << active;
    }
}

TEST(AssemblyLayout, bothSidesOfATrapezoidAreMeasured)
{
    const AssemblyGroup group = rareAssemblies().last().group;
    const AssemblyCanvasLayout layout =
        laidOut(buildAssemblyConnectorViews(group.connections), buildAssemblyModuleViews(group.modules));
    EXPECT_EQ(textOfKind(layout, DimensionKind::leftHeight), u"1400 мм"_s);
    EXPECT_EQ(textOfKind(layout, DimensionKind::rightHeight), u"1092 мм"_s);
    // The connector is as long as the lower side, 1092 mm; at 1400 mm it would stick out above the
    // slope.
    EXPECT_NEAR(layout.connectorBoxes.first().rect.height(), 1092 * layout.scale, 0.01);
}

TEST(AssemblyLayout, aConnectorEndsWhereAnArchBeginsToBend)
{
    QList<AssemblyModuleView> modules{module(1, 1300, 1400), module(2, 750, 2150)};
    // A half circle over a width of 1300 has a radius of 650, which leaves 1400 − 650 = 750 mm of
    // straight leg for the connector. The neighbour, 2150 mm high, sets no lower limit.
    modules.first().construction.outerShape = {
        .schemaVersion = 2, .kind = OuterShapeKind::arch, .arch = {{u"subtype"_s, u"semicircular_with_legs"_s}}};
    const AssemblyCanvasLayout layout = laidOut({connector(1, u"right"_s, 2)}, modules);
    EXPECT_NEAR(layout.connectorBoxes.first().rect.height(), 750 * layout.scale, 0.01);
    EXPECT_EQ(textOfKind(layout, DimensionKind::height), u"1400 мм"_s);
}

TEST(AssemblyLayout, nothingLiesBesideASlantedNeighbour)
{
    const AssemblyGroup gable = rareAssemblies().last().group;
    const AssemblyCanvasLayout layout =
        laidOut(buildAssemblyConnectorViews(gable.connections), buildAssemblyModuleViews(gable.modules));
    QImage image(layout.canvasSize.toSize(), QImage::Format_RGB32);
    // A new QImage holds undefined pixels. White is also the colour expected where nothing is
    // painted.
    image.fill(Qt::white);
    QPainter painter(&image);
    AssemblyLayoutPainter{.layout = layout}.paint(painter);
    painter.end();
    for (const AssemblyModuleBox& box : layout.moduleBoxes) {
        // The slope leaves one corner of each frame rectangle empty: the top right one of the
        // active module, the top left one of the other. The points go 0, 5 and 15 pixels
        // diagonally into that corner.
        const QPoint cut = (box.isActive ? box.frameRect.topRight() : box.frameRect.topLeft()).toPoint();
        for (const int inwards : {0, 5, 15})
            EXPECT_EQ(image.pixelColor(cut + QPoint(box.isActive ? -inwards : inwards, inwards)), QColor(Qt::white))
                << box.module.moduleIndex << ' ' << inwards;
    }
}

// In a dark colour, or in that of glass, it would be taken for glass.
TEST(AssemblyThumbnail, anOpeningWithoutGlassIsPale)
{
    AssemblyModuleView bare = module(1, 1000, 1000);
    bare.construction.glassApplicability = ConfigApplicability::notApplicable;
    QImage image(112, 56, QImage::Format_RGB32);
    QPainter painter(&image);
    paintAssemblyThumbnail(painter, image.size(), {connector(1, u"right"_s, 2)}, {bare, module(2, 1000, 1000)});
    painter.end();
    // Two equal squares share an image of 112 × 56, so their centres are at x = 28 and x = 84.
    EXPECT_EQ(image.pixelColor(28, 28), DrawingColors().panelColor);
    // Holds even if the palette changes: a dark `panelColor` would pass the comparison above but
    // not this one.
    EXPECT_GT(image.pixelColor(28, 28).lightness(), 230);
    EXPECT_GT(image.pixelColor(84, 28).blue(), image.pixelColor(84, 28).red() + 10); // the neighbour's glass
}

TEST(AssemblyLayout, nothingIsDrawnWithoutModulesOrRoom)
{
    EXPECT_FALSE(layoutAssemblyCanvas(1, {}, {}, {900, 360}));
    // One module is enough to draw, but a viewport without height leaves no room for it.
    EXPECT_FALSE(layoutAssemblyCanvas(1, {}, {module(1, 900, 1400)}, {900, 0}));
    QImage image(56, 56, QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    EXPECT_FALSE(paintAssemblyThumbnail(painter, {56, 56}, {}, {}));
    EXPECT_TRUE(renderAssemblyPng({}, {}).isEmpty());
}

TEST(AssemblyLayout, brokenAssembliesAreDrawnAsFarAsTheyGo)
{
    // A width far beyond any real one and a negative height: numbers that parse well but make no
    // sense as sizes.
    const QJsonObject item{{u"id"_s, u"p"_s}, {u"width_mm"_s, 1e300}, {u"height_mm"_s, -5}};
    const QJsonObject record{
        {u"modules"_s,
            QJsonArray{7, QJsonObject{{u"item"_s, 5}}, QJsonObject{{u"item"_s, item}, {u"x_mm"_s, -1e300}},
                QJsonObject{{u"item"_s, QJsonObject()}, {u"module_index"_s, 1}, {u"width_mm"_s, u"wide"_s}}}},
        {u"connections"_s,
            QJsonArray{QJsonObject(), QJsonObject{{u"from_module_index"_s, 1}, {u"to_module_index"_s, 1}},
                QJsonObject{{u"from_module_index"_s, 1}, {u"to_module_index"_s, 99}, {u"joint_gap_mm"_s, 1e300}}}},
    };
    ThumbnailConstructionCache constructions;
    QList<AssemblyModuleView> modules = parseAssemblyPreviewModules(record, constructions);
    QList<AssemblyConnectorView> connectors = parseAssemblyPreviewConnections(record);
    // Of four module entries and three connections, two of each must survive. Unusable entries are
    // dropped one by one and do not spoil the rest.
    ASSERT_EQ(modules.size(), 2);
    ASSERT_EQ(connectors.size(), 2);
    // Two modules that hang on each other have no place to stand.
    modules.append({module(3, 900, 1400), module(4, NAN, INFINITY)});
    // These are added after parsing, so the layout itself has to cope with NaN, infinite sizes and
    // a negative gap.
    connectors.append({connector(3, u"right"_s, 4, -50), connector(4, u"right"_s, 3, NAN)});
    for (const std::optional<int> active : {std::optional<int>(), std::optional(1), std::optional(4)}) {
        QImage image(800, 600, QImage::Format_ARGB32_Premultiplied);
        QPainter painter(&image);
        // No pixel is checked: what counts is that a layout exists, since `laidOut` throws
        // otherwise, and that painting comes to an end.
        AssemblyLayoutPainter{.layout = laidOut(connectors, modules, active)}.paint(painter);
        paintAssemblyThumbnail(painter, {56, 56}, connectors, modules);
    }
    EXPECT_FALSE(renderAssemblyPng(connectors, modules).isEmpty());
}

} // namespace assembly_layout_test
