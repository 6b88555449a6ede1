#include "construction/geometry/area_keys.h"
#include "drawing/frame/extenders.h"
#include "drawing/glazing_bars/decorative_bars.h"

#include "painted.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

namespace surroundings_test {

using namespace Qt::StringLiterals;

TEST(Extenders, runOverTheCornersThatTheyWin)
{
    using enum AdditionalProfileSide;
    using Joint = AdditionalProfileCornerJointPolicy;
    Construction extended = window(1000, 1000, fixedPane(u"A"_s));
    extended.additionalProfiles = {
        .items = {extender(top, 0, 30), extender(top, 1, 20), extender(left, 0, 40), extender(right, 0, 60)},
        .cornerJoints = {.topLeft = Joint::horizontalExtends, .topRight = Joint::verticalExtends}};
    QList<QRectF> rects;
    for (const AdditionalProfileRect& profile : additionalProfileRects(extended, 0.5))
        rects.append(profile.rect);
    // The two at the top lie over the left one, the right one reaches up beside them.
    EXPECT_EQ(rects, (QList<QRectF>{{-20, -15, 520, 15}, {-20, -25, 520, 10}, {500, -25, 30, 525}, {-20, 0, 20, 500}}));
}

TEST(DecorativeBars, colourIsReadHoweverItIsWritten)
{
    const std::pair<QString, QColor> cases[] = {
        {u"Golden Oak"_s, 0x9A632D},
        {u"золотой_дуб"_s, 0x9A632D},
        {u"RAL 7016"_s, 0x383E42},
        {u"#12ab34"_s, 0x12AB34},
        {u"8012ab34"_s, QColor(0x12, 0xAB, 0x34, 0x80)},
        {u"12345"_s, 0xC58A00},
        {u"+12345"_s, 0xC58A00},
        {QString(), 0xC58A00},
    };
    for (const auto& [text, color] : cases)
        EXPECT_EQ(parseBarColor(text), color) << qPrintable(text);
}

TEST(DecorativeBars, areFoundWhereTheyArePainted)
{
    Construction barred = sampleConstruction(u"glazing-bars");
    barred.decorativeBars[u"variant"] = QJsonObject{{u"widthMm"_s, u"30,0"_s}, {u"color"_s, u"#102030"_s}};
    const QSize box(700, 700);
    const auto bars = decorativeBarSegmentsOnCanvas(ConstructionPainter({.construction = barred}), box);
    const Painted painted({.construction = barred}, box);
    ASSERT_FALSE(bars.isEmpty());
    for (const DecorativeBarSegment& bar : bars) {
        const QPointF middle = (bar.start * 2 + bar.end * 3) / 5;
        EXPECT_EQ(painted.image().pixelColor(middle.toPoint()), QColor(0x102030));
    }
}

TEST(DecorativeBars, endAtTheGlassOfASlantedOrRoundFrame)
{
    for (const QString& sample : {u"arch"_s, u"arch-shtulp"_s, u"trapezoid-sashes"_s}) {
        const Construction plain = sampleConstruction(sample);
        Construction barred = plain;
        QJsonObject panes;
        for (const GlassArea& area : glassAreas(layoutPanes(plain))) { // a cross in each
            const auto axis = [](const QString& orientation, double offset) {
                return QJsonObject{{u"orientation"_s, orientation}, {u"offsetMm"_s, offset}};
            };
            panes.insert(area.key,
                QJsonObject{{u"widthMm"_s, area.rect.width()}, {u"heightMm"_s, area.rect.height()},
                    {u"axes"_s,
                        QJsonArray{axis(u"vertical"_s, area.rect.width() / 2),
                            axis(u"horizontal"_s, area.rect.height() / 3)}}});
        }
        barred.decorativeBars = {
            {u"variant"_s, QJsonObject{{u"widthMm"_s, 26}, {u"color"_s, u"#102030"_s}}}, {u"panes"_s, panes}};
        const QSize box(600, 600);
        const Painted without({.construction = plain, .compact = true}, box);
        const Painted with({.construction = barred, .compact = true}, box);
        const auto bars =
            decorativeBarSegmentsOnCanvas(ConstructionPainter({.construction = barred, .compact = true}), box);
        ASSERT_EQ(bars.size(), 2 * panes.size()) << qPrintable(sample);
        QRegion glass;
        for (const DecorativeBarSegment& bar : bars) {
            const QPolygonF pane = bar.contour ? QPolygonF(*bar.contour) : QPolygonF(bar.clip);
            glass |= QRegion(pane.toPolygon());
            const QPointF foot = bar.orientation == SplitDirection::vertical ? bar.end * 0.9 + bar.start * 0.1
                                                                             : (bar.end * 2 + bar.start * 3) / 5;
            EXPECT_EQ(with.image().pixelColor(foot.toPoint()), QColor(0x102030)) << qPrintable(sample + bar.paneKey);
        }
        const QRegion edges = glass.translated(-2, -2) | glass.translated(2, 2) | glass.translated(2, -2)
            | glass.translated(-2, 2); // lines and rounding
        int outside = 0;
        for (int y = 0; y < box.height(); ++y)
            for (int x = 0; x < box.width(); ++x)
                outside += with.image().pixel(x, y) != without.image().pixel(x, y) && !edges.contains(QPoint(x, y));
        EXPECT_EQ(outside, 0) << qPrintable(sample);
    }
}

TEST(DecorativeBars, lightOnesHaveADarkEdgeOnBothSides)
{
    Construction barred = sampleConstruction(u"glazing-bars");
    barred.decorativeBars[u"variant"] = QJsonObject{{u"widthMm"_s, 18}, {u"color"_s, u"белый"_s}};
    const QSize box(200, 200);
    for (const double scale : {0.061, 0.067, 0.073, 0.079}) {
        const ConstructionPainter drawn = constructionGeometry(barred, scale, 1);
        QImage image(box, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::white);
        {
            QPainter painter(&image);
            drawn.paint(painter, box);
        }
        for (const DecorativeBarSegment& bar : decorativeBarSegmentsOnCanvas(drawn, box)) {
            const bool isUpright = bar.orientation == SplitDirection::vertical;
            const QPoint middle = ((bar.start * 6 + bar.end) / 7).toPoint();
            const auto edge = [&](int step) {
                QPoint at = middle;
                while (image.pixelColor(at) == QColor(0xF7F7F3))
                    at += isUpright ? QPoint(step, 0) : QPoint(0, step);
                return image.pixelColor(at).lightness();
            };
            EXPECT_LT(std::max(edge(-1), edge(1)), 160) << scale; // the glass has more than 200
        }
    }
}

TEST(DecorativeBars, onlyChosenLevelOnesAreMarked)
{
    const ConstructionPainter drawn = constructionGeometry(sampleConstruction(u"glazing-bars"), 0.4, 1);
    const QSize box(700, 700);
    const auto bars = decorativeBarSegmentsOnCanvas(drawn, box);
    const QString pane = bars.first().paneKey;
    QImage image(box, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::white);
    {
        QPainter painter(&image);
        drawBarSelection(Canvas(painter), drawn, box, {{pane, {0}}});
    }
    for (const DecorativeBarSegment& bar : bars) {
        const QPointF place = (bar.start * 5 + bar.end * 2) / 7;
        const bool isMarked = bar.paneKey == pane && bar.index == 0 && bar.orientation == SplitDirection::horizontal;
        EXPECT_EQ(image.pixelColor(place.toPoint()), isMarked ? QColor(0xE53935) : QColor(Qt::white));
    }
}

TEST(ConstructorPalette, isMixedFromTheThemeUnlessItIsDark)
{
    ThemeColors theme{.accent = Qt::black,
        .page = 0xFFFFFF,
        .surface = 0xFFFFFF,
        .text = 0x202020,
        .outline = 0x808080,
        .error = 0xFF0000};
    const ConstructorPalette light = buildConstructorPalette(theme);
    EXPECT_EQ(light.surfaceRaised.rgb(), QColor(236, 236, 236).rgb()); // 7.5 % of the accent over the page
    EXPECT_EQ(light.textSecondary, theme.text);
    EXPECT_NEAR(light.divider.alphaF(), 0.75, 0.01);
    EXPECT_EQ(light.drawingColors().panelColor, light.canvasBase);
    theme.isDark = true;
    EXPECT_EQ(buildConstructorPalette(theme).panel, QColor(0x24211E));
}

} // namespace surroundings_test
