/*
 * Computes the layout all cards share: the column count that gives the largest common scale, and
 * how many millimetres the targets need above and below the green guide.
 */
#include "glazing_bars/sketch/sketch_grid.h"

#include "glazing_bars/sketch/guides.h"

#include <algorithm>
#include <cmath>

SketchGridFit fitSketchGrid(QSizeF box, qsizetype count, double heightMm, double widestMm)
{
    constexpr int most = 5, headerAndEdges = 46, sideEdges = 16;
    constexpr double leastCellHeight = 150;
    const int cards = int(std::max<qsizetype>(1, count));
    const double width = std::max(1.0, box.width() - 2 * sketchGap);
    const double height = std::max(1.0, box.height() - 2 * sketchGap);
    SketchGridFit best;
    for (int columns = 1; columns <= std::min(most, cards); ++columns) {
        const int rows = (cards + columns - 1) / columns;
        // A cell never gets lower than 150 px, so many rows can make the grid taller than `box`.
        SketchGridFit fit{.cellWidth = std::max(1.0, (width - (columns - 1) * sketchGap) / columns),
            .cellHeight = std::max(leastCellHeight, (height - (rows - 1) * sketchGap) / rows),
            .columns = columns};
        const double byWidth = std::max(1.0, fit.cellWidth - sideEdges) / std::max(1.0, widestMm);
        const double byHeight = std::max(1.0, fit.cellHeight - headerAndEdges) / std::max(1.0, heightMm);
        fit.scale = std::clamp(std::min(byWidth, byHeight), 0.001, 2.0);
        // A near tie goes to more columns. For two targets of 1000 × 1500 mm in a box of 1000 ×
        // 600, one column gives a scale of 0.16 and two give 0.36, so two win.
        if (columns == 1 || fit.scale >= best.scale - 0.0001)
            best = fit;
    }
    return best;
}

double sketchScaleFactor(const QString& choice)
{
    // toInt() gives 0 for "auto" and other text, which ends as a factor of 1.
    const int percent = choice.toInt();
    return percent > 0 ? percent / 100.0 : 1;
}

SketchExtent sketchVerticalExtent(const OrderBars& order, const LayoutPlan& plan)
{
    SketchExtent extent{.aboveMm = std::max(1.0, guideHeight(order, plan))};
    for (const GlazingBarLayoutTarget& target : order.targets) {
        const double offset = guideOffsetFor(order, plan, target), height = layoutTargetHeight(target);
        const QRectF covered = order.coveredMm(target);
        // Bars above the target have a negative top: -50 on a height of 1400 with an offset of 100
        // needs 1550 mm.
        extent.aboveMm = std::max(extent.aboveMm, height - covered.top() + offset);
        extent.belowMm = std::max(extent.belowMm, covered.bottom() - height - offset);
    }
    return extent;
}
