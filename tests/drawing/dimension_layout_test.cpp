#include "construction/edits/divisions.h"
#include "construction/edits/size_edits.h"
#include "drawing/construction_painter.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <numeric>

namespace dimension_layout_test {

using namespace Qt::StringLiterals;

namespace {

DrawingLayout drawn(const Construction& construction, QSizeF box)
{
    return ConstructionPainter({.construction = construction, .drawingMetrics = drawingMetricsOf(construction)})
        .layout(box);
}

DrawingLayout drawn(const Construction& construction)
{
    return drawn(construction, {1200, 800});
}

QList<Dimension> ofKind(const DrawingLayout& layout, DimensionKind kind)
{
    QList<Dimension> found;
    for (const Dimension& dimension : layout.dimensions.dimensions)
        if (dimension.kind == kind)
            found.append(dimension);
    return found;
}

QStringList textsOf(const DrawingLayout& layout, DimensionKind kind)
{
    QStringList texts;
    for (const Dimension& dimension : ofKind(layout, kind))
        texts.append(dimension.text);
    return texts;
}

int sumOf(const DrawingLayout& layout, DimensionKind kind)
{
    const QList<Dimension> chain = ofKind(layout, kind);
    return std::accumulate(
        chain.begin(), chain.end(), 0, [](int sum, const Dimension& dimension) { return sum + dimension.valueMm; });
}

QRectF around(const QLineF& line)
{
    return QRectF(line.p1(), line.p2()).normalized().adjusted(-0.01, -0.01, 0.01, 0.01);
}

Construction divided(double width, const QList<double>& cuts)
{
    std::vector<SectionNode> parts;
    for (qsizetype i = 0; i <= cuts.size(); ++i)
        parts.push_back(fixedPane(QString::number(i)));
    return window(width, 1400, columns(cuts, parts));
}

} // namespace

TEST(DimensionLayout, textsMeetNothingAtAnySize)
{
    for (const SampleConstruction& sample : sampleConstructions()) {
        for (const QSizeF box : {QSizeF(200, 200), QSizeF(400, 400), QSizeF(1200, 800), QSizeF(4096, 3000)}) {
            SCOPED_TRACE(qPrintable(u"%1 in %2 x %3"_s.arg(sample.name).arg(box.width()).arg(box.height())));
            const DrawingLayout layout = drawn(sample.construction, box);
            const QList<Dimension>& dimensions = layout.dimensions.dimensions;
            for (qsizetype i = 0; i < dimensions.size(); ++i) {
                const QRectF& text = dimensions[i].textBox;
                if (dimensions[i].text.isEmpty())
                    continue;
                EXPECT_FALSE(text.intersects(layout.panes.frame.outer)) << qPrintable(dimensions[i].text);
                for (qsizetype j = 0; j < dimensions.size(); ++j) {
                    EXPECT_FALSE(j < i && !dimensions[j].text.isEmpty() && text.intersects(dimensions[j].textBox))
                        << qPrintable(dimensions[i].text + u" on "_s + dimensions[j].text);
                    EXPECT_FALSE(text.intersects(around(dimensions[j].line))) << qPrintable(dimensions[i].text);
                    for (const QLineF& extension : dimensions[j].extensions)
                        EXPECT_FALSE(text.intersects(around(extension))) << qPrintable(dimensions[i].text);
                }
            }
            if (box.height() >= 400)
                EXPECT_TRUE(QRectF({}, box).contains(layout.dimensions.bounds.translated(layout.origin)));
        }
    }
}

TEST(DimensionLayout, chainsAddUpToTheWhole)
{
    for (const SampleConstruction& sample : sampleConstructions()) {
        SCOPED_TRACE(qPrintable(sample.name));
        const DrawingLayout layout = drawn(sample.construction);
        if (!ofKind(layout, DimensionKind::columns).isEmpty())
            EXPECT_EQ(sumOf(layout, DimensionKind::columns), int(sample.construction.width));
        if (!ofKind(layout, DimensionKind::rows).isEmpty())
            EXPECT_EQ(sumOf(layout, DimensionKind::rows), int(sample.construction.height));
    }
    // Rounded one by one, these parts would be a millimetre more or less than the whole.
    for (const double width : {1300.0, 1301.0, 1999.7})
        EXPECT_EQ(sumOf(drawn(divided(width, {0.333, 0.667})), DimensionKind::columns), int(width));
}

TEST(DimensionLayout, measuresToTheMullions)
{
    EXPECT_EQ(textsOf(drawn(divided(1300, {0.5})), DimensionKind::columns), QStringList({u"650 мм"_s, u"650 мм"_s}));

    // In line with each other, two mullions are one cut.
    const SectionNode half = columns({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)});
    const Construction cross = window(1300, 1400, rows({0.5}, {half, half}));
    EXPECT_EQ(ofKind(drawn(cross), DimensionKind::columns).size(), 2);
}

TEST(DimensionLayout, sizesTellWhatTheyMove)
{
    int sizes = 0;
    for (const SampleConstruction& sample : sampleConstructions()) {
        for (const Dimension& size : drawn(sample.construction).dimensions.dimensions) {
            for (const DivisionKey& division : size.moved.divisions) {
                const auto place = placeOf(sample.construction, division);
                ASSERT_TRUE(place) << sample.name.toStdString();
                EXPECT_NEAR(size.moved.placeFor(size.valueMm), place->positionMm(), 1) << sample.name.toStdString();
                ++sizes;
            }
        }
    }
    EXPECT_GT(sizes, 20);
}

// The mullion of the upper left part stands in one chain with the long one, and moves when that part gets wider.
TEST(DimensionLayout, aSizeIsReachedThoughItsOtherEndMovesAlong)
{
    const auto nested = [](auto along, auto across) {
        const SectionNode upperLeft = along({0.5}, {fixedPane(u"A"_s), fixedPane(u"B"_s)});
        return window(2000, 2000, along({0.6}, {across({0.4}, {upperLeft, fixedPane(u"C"_s)}), fixedPane(u"D"_s)}));
    };
    for (const auto& [construction, kind] :
        {std::pair(nested(columns, rows), DimensionKind::columns), {nested(rows, columns), DimensionKind::rows}}) {
        for (int at = 0; at < 3; ++at) {
            const Dimension size = ofKind(drawn(construction), kind)[at];
            const Construction after = applySegmentSizeValue(construction, size.moved, size.valueMm + 83);
            EXPECT_EQ(ofKind(drawn(after), kind)[at].valueMm, size.valueMm + 83) << at;
        }
    }
}

TEST(DimensionLayout, narrowPartsKeepTheirValues)
{
    const DrawingLayout layout = drawn(divided(2000, {0.3, 0.37, 0.44, 0.51}), {300, 300});
    for (const Dimension& dimension : ofKind(layout, DimensionKind::columns))
        EXPECT_EQ(dimension.text, QString::number(dimension.valueMm));
}

TEST(DimensionLayout, overallSizesStandOverExtendersOnly)
{
    Construction construction = divided(1300, {0.5});
    EXPECT_TRUE(ofKind(drawn(construction), DimensionKind::overallWidth).isEmpty());
    construction.additionalProfiles.items = {extender(AdditionalProfileSide::left, 0, 60)};
    const DrawingLayout layout = drawn(initConstruction(construction));
    EXPECT_EQ(textsOf(layout, DimensionKind::overallWidth), QStringList(u"Габарит 1360 мм"_s));
    EXPECT_TRUE(ofKind(layout, DimensionKind::overallHeight).isEmpty());
}

TEST(DimensionLayout, sashesAreMeasuredFromWhereTheySay)
{
    SectionNode sashed = sash(u"A"_s, OpeningType::turn);
    sashed.innerSplitDirection = u"horizontal"_s;
    sashed.innerSplitRatios = {0.5};
    const auto height = [&](const QString& mode) {
        sashed.innerDimMode = mode;
        return sumOf(drawn(window(900, 1400, initSectionNode(sashed))), DimensionKind::innerRows);
    };
    EXPECT_EQ(height(u"frame"_s), 1400);
    EXPECT_LT(height(u"sash"_s), 1400);
}

TEST(DimensionLayout, smallPicturesAreWithout)
{
    const ConstructionPainter painter({.construction = divided(1300, {0.5}), .showDimensions = false, .compact = true});
    EXPECT_TRUE(painter.layout({56, 56}).dimensions.dimensions.isEmpty());
}

TEST(DimensionLayout, handlesOfOneHeightAreMeasuredOnce)
{
    const Construction pair =
        window(1800, 1400, columns({0.5}, {sash(u"A"_s, OpeningType::turn), sash(u"B"_s, OpeningType::turnTilt)}));
    const auto heights = [&](const QMap<int, double>& handles, HandleDimensionBase base) {
        const ConstructionPainter painter({.construction = pair,
            .showDimensions = false,
            .hardware = {.handleHeightsBySash = handles},
            .showHandleDimension = true,
            .handleDimensionBase = base});
        return textsOf(painter.layout({800, 800}), DimensionKind::handleHeight);
    };
    EXPECT_EQ(heights({{0, 600}, {1, 600}}, HandleDimensionBase::sashBottom), QStringList(u"600 мм"_s));
    EXPECT_EQ(heights({{0, 600}, {1, 500}}, HandleDimensionBase::sashBottom).size(), 2);
    EXPECT_EQ(
        heights({{0, 600}}, HandleDimensionBase::frameBottom), QStringList(u"637 мм"_s)); // 65 - 28 below the sash
}

TEST(DimensionLayout, theHeightOfTheOnlyHandleStandsOnItsSideWhereNoRowsAre)
{
    SectionNode onLeft = sash(u"A"_s, OpeningType::turn), onRight = onLeft;
    onLeft.handleSide = u"left"_s;
    onRight.handleSide = u"right"_s;
    const struct {
        SectionNode root;
        bool isOnLeft;
    } cases[] = {{onLeft, true}, {onRight, false}, {rows({0.7}, {onRight, fixedPane(u"B"_s)}), true}};
    for (const auto& [root, isOnLeft] : cases) {
        const ConstructionPainter painter({.construction = window(900, 1400, root),
            .hardware = {.handleHeightsBySash = {{0, 400}}},
            .showHandleDimension = true});
        const DrawingLayout layout = painter.layout({800, 800});
        const QList<Dimension> handle = ofKind(layout, DimensionKind::handleHeight);
        ASSERT_EQ(handle.size(), 1);
        EXPECT_EQ(handle.first().line.x1() < layout.panes.frame.outer.left(), isOnLeft);
    }
}

// It would look as if the rows were divided there.
TEST(DimensionLayout, theLineToAHandleLeavesTheRowsWhole)
{
    const ConstructionPainter painter({.construction = sampleConstruction(u"transom"),
        .hardware = {.handleHeightsBySash = {{2, 500}}},
        .showHandleDimension = true});
    const DrawingLayout layout = painter.layout({800, 800});
    const QList<Dimension> handle = ofKind(layout, DimensionKind::handleHeight);
    ASSERT_EQ(handle.size(), 1);
    const QLineF row = ofKind(layout, DimensionKind::rows).last().line;
    ASSERT_GT(handle.first().line.x1(), row.x1()) << "further out than the rows";
    for (const QLineF& extension : handle.first().extensions)
        EXPECT_FALSE(extension.y1() < row.y2() - 1 && around(extension).intersects(around(row)));
}

TEST(DimensionLayout, sashesSideBySideAreToldApart)
{
    const auto row = [](int count) {
        std::vector<SectionNode> sashes;
        QList<double> cuts;
        for (int i = 0; i < count; ++i) {
            SectionNode divided = sash(QString(QChar(u'A' + i)), OpeningType::turn);
            divided.innerSplitDirection = u"horizontal"_s;
            divided.innerSplitRatios = {0.5};
            sashes.push_back(initSectionNode(divided));
            if (i > 0)
                cuts.append(double(i) / count);
        }
        return window(900 * count, 1400, columns(cuts, sashes));
    };
    // Each of two equal divisions can be changed, on its own side of the drawing.
    const DrawingLayout pair = drawn(row(2));
    QMap<QString, bool> isOnLeft;
    for (const Dimension& dimension : ofKind(pair, DimensionKind::innerRows))
        isOnLeft[dimension.moved.divisions.first().leafId] = dimension.line.x1() < pair.panes.frame.outer.left();
    EXPECT_EQ(isOnLeft, (QMap<QString, bool>{{u"A"_s, true}, {u"B"_s, false}}));

    const ConstructionPainter three({.construction = row(3),
        .showDimensions = false,
        .hardware = {.handleHeightsBySash = {{0, 500}, {1, 700}, {2, 500}}},
        .showHandleDimension = true});
    EXPECT_EQ(textsOf(three.layout({1200, 800}), DimensionKind::handleHeight),
        QStringList({u"ств. 1, 3: 500 мм"_s, u"ств. 2: 700 мм"_s}));
}

} // namespace dimension_layout_test
