/*
 * Works out where everything in the bar editor stands on the canvas, and translates points and
 * typed sizes back into millimetres. The layout first fixes the scale and origin, because every
 * later step converts through them; then it places panes and bars, and from these the sizes inside
 * the panes, the dimension chains outside and the reference marks. Millimetres run up from the
 * bottom of the target, canvas points run down from the top, so directions flip between the two.
 * The small functions at the end read a finished layout: they find what lies under a point, or
 * turn an edited length into the new place of a bar axis.
 */
#include "glazing_bars/editor/canvas_layout.h"

#include "glazing_bars/editor/bar_edits.h"

#include <QPolygonF>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>

using namespace Qt::StringLiterals;

namespace {

constexpr double sameLineMm = 0.25; // in a chain, closer bars count as one

bool isUpright(const GlazingBarAxisBox& bar)
{
    return bar.orientation == SplitDirection::vertical;
}

QString orientationWord(const GlazingBarAxisBox& bar)
{
    return isUpright(bar) ? u"vertical"_s : u"horizontal"_s;
}

// A bar with its place in the target, from the left or up from the bottom.
struct StandingBar {
    GlazingBarAxisBox box;
    double place = 0;
};

// Room in canvas units, independent of the scale. The left side must hold the chain and the
// reference marks side by side, hence 190 with both; these widths belong together with the
// distances used in glazingBarDimensionChain and addReference.
struct CanvasMargins {
    double left, top;
    static constexpr double other = 34;

    CanvasMargins(bool hasChains, bool hasReference)
        : left(hasChains ? (hasReference ? 190 : 138) : (hasReference ? 94 : 34)), top(hasChains ? 92 : 28)
    {
    }
};

struct GuideHeight {
    SprossReferenceGuideAttachment guide;
    double heightMm;
};

// Heights count from the bottom of the target, so a guide may lie below or above it: with an
// offset of 100 and a guide height of 1500 they are -100 and 1400. An attachment that is neither
// top nor bottom gives both guides; without a reference there are none.
QList<GuideHeight> guidesOf(const BarScene& scene, const GlazingBarGuideFrame* reference)
{
    using Guide = SprossReferenceGuideAttachment;
    QList<GuideHeight> guides;
    if (reference && reference->attachment != Guide::top)
        guides.append({Guide::bottom, -scene.guideOffsetMm});
    if (reference && reference->attachment != Guide::bottom)
        guides.append({Guide::top, scene.guideHeightMm - scene.guideOffsetMm});
    return guides;
}

// The target and the guides together stand in the middle of the free room.
void placeTarget(GlazingBarCanvasLayout& layout, const BarScene& scene, const CanvasMargins& margins,
    const QList<GuideHeight>& guides, QSizeF box)
{
    // The covered area is measured down from the top of the target and may reach beyond it on any
    // side. The next lines turn its edges into heights from the bottom, so that they can be
    // compared with the guides.
    const QRectF covered = QRectF({}, layout.targetSizeMm) | scene.coveredMm;
    const double width = covered.width(), height = layout.targetSizeMm.height();
    double low = height - covered.bottom(), high = height - covered.top();
    for (const GuideHeight& guide : guides) {
        low = std::min(low, guide.heightMm);
        high = std::max(high, guide.heightMm);
    }
    const double extent = std::max(high - low, 1.0);
    const double roomWidth = std::max(box.width() - margins.left - CanvasMargins::other, 1.0);
    const double roomHeight = std::max(box.height() - margins.top - CanvasMargins::other, 1.0);
    // The tighter direction decides. The lower limit keeps the scale above zero in a tiny box,
    // since canvasToMm divides by it.
    layout.scale = std::max(std::min(roomWidth / width, roomHeight / extent), 0.01);
    // The origin is the top left corner of the target, not of the covered area. So what sticks out
    // to the left is added before it, and what stands above the target pushes it down: a guide 100
    // mm over the top moves it by 100 times the scale.
    layout.origin = {
        margins.left + std::max(0.0, (roomWidth - width * layout.scale) / 2) - covered.left() * layout.scale,
        margins.top + std::max(0.0, (roomHeight - extent * layout.scale) / 2) + (high - height) * layout.scale};
    layout.covered = {layout.origin + covered.topLeft() * layout.scale, covered.size() * layout.scale};
}

QList<StandingBar> placeBarBoxes(GlazingBarCanvasLayout& layout, const BarScene& scene, const BarDocument& document)
{
    QList<StandingBar> bars;
    for (const GlazingBarPane& pane : scene.panes) {
        // A pane without bars gets its box too. glazingBarCellDimensions relies on the boxes
        // having the same order and count as the panes of the scene.
        layout.paneBoxes.append({pane.ref, layout.mmToCanvas(pane.light)});
        QList<GlazingBarAxisRecord> axes = document.axes.value(pane.ref);
        std::ranges::sort(axes, compareGlazingBarAxes);
        for (const GlazingBarAxisRecord& axis : std::as_const(axes)) {
            // The stored offset counts from the reference edge of the bar. From here on places
            // count in the target, so bars of different panes can be compared in one chain.
            const double place = paneToConstructionOffset(pane, axis.orientation, axis.referenceEdge, axis.offsetMm);
            const QLineF line = axis.orientation == SplitDirection::vertical
                ? QLineF(place, pane.light.bottom, place, pane.light.top)
                : QLineF(pane.light.left, place, pane.light.right, place);
            bars.append({{axis.id, pane.ref, axis.orientation, layout.mmToCanvas(line)}, place});
            layout.axisBoxes.append(bars.last().box);
        }
    }
    return bars;
}

// A chip that would cover another gets as narrow as its text, else it moves a row out, as long as there is room; at
// last it gives up its unit. Long segments choose first.
void spreadChips(QList<GlazingBarChainSegment>& segments, qsizetype first, QPointF rowOut, int rows)
{
    // The pointers lead into the list itself, so nothing may be added to it while they are in use.
    // Starting at `first` leaves out the chips of a chain laid out earlier.
    QList<GlazingBarChainSegment*> longestFirst;
    for (qsizetype i = first; i < segments.size(); ++i)
        longestFirst.append(&segments[i]);
    std::ranges::sort(longestFirst, std::greater(), &GlazingBarChainSegment::lengthMm);
    // Shortens or lengthens a chip along its chain and keeps its centre. Rows that move straight
    // up belong to the top chain, where the length is the width; otherwise it is the height. A
    // chip of 52 brought to 36 loses 8 at both ends.
    const auto ofLength = [&](const QRectF& chip, double length) {
        const double less = (std::max(chip.width(), chip.height()) - length) / 2;
        return rowOut.x() == 0 ? chip.adjusted(less, 0, -less, 0) : chip.adjusted(0, less, 0, -less);
    };
    // `placed` holds the room taken so far, `wanted` the full chip in the row that was found, for
    // the second pass.
    QHash<const GlazingBarChainSegment*, QRectF> placed, wanted;
    const auto isFree = [&](const GlazingBarChainSegment* segment, const QRectF& chip) {
        return std::none_of(placed.keyValueBegin(), placed.keyValueEnd(),
            [&](const auto& other) { return other.first != segment && other.second.intersects(chip); });
    };
    for (GlazingBarChainSegment* segment : std::as_const(longestFirst)) {
        // An estimate of the text length at 6.5 per character: "1200" takes 26, so its chip needs
        // 48 with the unit and 30 without.
        const double number = 6.5 * double(formatWholeMm(segment->lengthMm).size());
        const QRectF chip = segment->chipRect;
        const auto place = [&](double length) {
            for (int row = 0; row < rows; ++row)
                if (const QRectF there = ofLength(chip, length).translated(row * rowOut); isFree(segment, there)) {
                    placed.insert(segment, there);
                    wanted.insert(segment, chip.translated(row * rowOut));
                    return true;
                }
            return false;
        };
        if (place(number + 22))
            continue;
        // Without the unit the rows are tried again from the innermost. If even that fails, the
        // short chip stays in the first row and may cover another.
        segment->hasUnit = false;
        if (!place(number + 4))
            placed.insert(segment, ofLength(chip, number + 4));
    }
    // Chips grow back only after all have found a place, else an early wide one could push later
    // ones out of their row. Each widened chip counts at once for those after it.
    for (GlazingBarChainSegment* segment : std::as_const(longestFirst)) {
        const QRectF wide = wanted.value(segment);
        if (segment->hasUnit && isFree(segment, wide))
            placed.insert(segment, wide);
        segment->chipRect = placed.value(segment);
    }
}

void glazingBarDimensionChain(
    GlazingBarCanvasLayout& layout, QList<StandingBar> bars, SplitDirection orientation, int rowsBeside)
{
    const bool isTop = orientation == SplitDirection::vertical;
    // The list is a copy, so filtering and sorting leave the caller's bars alone for the other
    // chain.
    bars.removeIf([&](const StandingBar& bar) { return bar.box.orientation != orientation; });
    std::ranges::sort(bars, {}, &StandingBar::place);
    QList<StandingBar> lines;
    for (const StandingBar& bar : std::as_const(bars))
        if (lines.isEmpty() || bar.place - lines.last().place > sameLineMm)
            lines.append(bar);
    // Without lines there is no bar to move, and the index of the last one below would be invalid.
    if (lines.isEmpty())
        return;

    const QRectF target(layout.origin, layout.targetSizeMm * layout.scale);
    const double length = isTop ? layout.targetSizeMm.width() : layout.targetSizeMm.height();
    const qsizetype first = layout.chainSegments.size();
    double start = 0;
    // There is one segment more than lines. With axes at 400 and 900 in a target of 1200 they run
    // 0 to 400, 400 to 900 and 900 to 1200; the last has no bar at its end and so refers to the
    // bar at its start.
    for (qsizetype k = 0; k <= lines.size(); ++k) {
        const bool barAtEnd = k < lines.size();
        const double end = barAtEnd ? lines[k].place : length;
        GlazingBarChainSegment segment{
            .key = (isTop ? u"construction-top-"_s : u"construction-left-"_s) + QString::number(k),
            .bar = lines[std::min(k, lines.size() - 1)].box,
            .startMm = start,
            .lengthMm = end - start,
            .chainLengthMm = length,
            .barAtEnd = barAtEnd};
        // A short segment still gets a chip of 52, which may reach over its neighbours;
        // spreadChips sorts that out afterwards.
        const double chipLength = std::clamp(std::abs(end - start) * layout.scale - 4, 52.0, 84.0);
        if (isTop) {
            const double from = target.left() + start * layout.scale, to = target.left() + end * layout.scale;
            // Positions along the chain follow the target, but its distance follows the covered
            // area, so the chain stays clear of whatever sticks out.
            const double edge = layout.covered.top(), y = edge - 30;
            segment.lines = {{from, y, to, y}, {from, edge - 4, from, y - 5}, {to, edge - 4, to, y - 5}};
            segment.chipRect = {(from + to - chipLength) / 2, y - 13 - 12, chipLength, 24};
        } else {
            // The chain starts at the bottom, so canvas y falls as millimetres grow.
            const double from = target.bottom() - start * layout.scale, to = target.bottom() - end * layout.scale;
            const double edge = layout.covered.left(), x = edge - 34;
            segment.lines = {{x, from, x, to}, {edge - 4, from, x + 5, from}, {edge - 4, to, x + 5, to}};
            segment.chipRect = {x - 14 - 13, (from + to - chipLength) / 2, 26, chipLength};
        }
        layout.chainSegments.append(segment);
        start = end;
    }
    // Counts the rows of 24 between the upper end of the canvas and the lower edge of the first
    // chips, which is 31 above the covered area. With that area at 92 there are 61 left, so two
    // rows.
    const int rowsAbove = std::max(1, int((layout.covered.top() - 30 - 13 + 12) / 24));
    if (isTop)
        spreadChips(layout.chainSegments, first, {0, -24}, rowsAbove);
    else
        spreadChips(layout.chainSegments, first, {-26, 0}, rowsBeside);
}

// The clear cells of one pane between the bars of one orientation.
struct CellRow {
    // Pane and box are references: a row must not outlive the scene and layout it was made from.
    const GlazingBarPane& pane;
    const GlazingBarPaneBox& box;
    BarEdge edge; // from which they follow each other
    double barWidth;
    double floorMm; // on which the sizes between upright bars stand
    bool hasUprightBars = false;

    bool isAcross() const { return edge == BarEdge::left; }
    // Sign of the direction in which the cells are counted, in millimetres. Multiplying by it lets
    // the same sums serve cells that run downwards from the top.
    double way() const { return edge == BarEdge::top ? -1 : 1; }
    double start() const
    {
        return isAcross() ? pane.light.left : edge == BarEdge::top ? pane.light.top : pane.light.bottom;
    }
    double end() const
    {
        return isAcross() ? pane.light.right : edge == BarEdge::top ? pane.light.bottom : pane.light.top;
    }
};

// A slanted or round glass ends before its bounds: a size that would stand beside it goes towards the middle.
void moveOntoGlass(GlazingBarCellDimension& cell, const QPolygonF& glass, QPointF step)
{
    const auto isOnGlass = [&](const QRectF& box) {
        return std::ranges::all_of(std::array{box.topLeft(), box.topRight(), box.bottomLeft(), box.bottomRight()},
            [&](QPointF corner) { return glass.containsPoint(corner, Qt::OddEvenFill); });
    };
    const QPointF middle = glass.boundingRect().center();
    QPointF way;
    // The second condition ends the search once the chip's centre reaches the middle of the glass,
    // even if the chip fits nowhere. A chip already past the middle does not move.
    while (!isOnGlass(cell.chipRect.translated(way))
        && QPointF::dotProduct(middle - cell.chipRect.center() - way, step) > 0)
        way += step;
    cell.chipRect.translate(way);
    cell.line.translate(way);
}

void paneCellDimensions(GlazingBarCanvasLayout& layout, const CellRow& row, QList<StandingBar> bars)
{
    // Half a bar lies between axis and cell. `touching` is the least distance of two axes: a full
    // bar width and 1 mm of glass.
    const double way = row.way(), half = row.barWidth / 2, touching = row.barWidth + 1;
    // A pane without bars of this orientation shows no size, and the index of the last bar below
    // needs at least one. The negated test also turns away a span that is not a number.
    if (bars.isEmpty() || !((row.end() - row.start()) * way > 0))
        return;
    std::ranges::sort(bars, {}, [&](const StandingBar& bar) { return way * bar.place; });
    QPolygonF glass;
    for (const QPointF& point : row.pane.outline)
        glass.append(layout.mmToCanvas(point));
    double from = row.start();
    // Cells run from face to face, not from axis to axis. For glass from 0 to 1000 and bars 20
    // wide at 300 and 700 they are 0 to 290, 310 to 690 and 710 to 1000.
    for (qsizetype j = 0; j <= bars.size(); ++j) {
        const bool barAfterCell = j < bars.size();
        const double to = barAfterCell ? bars[j].place - way * half : row.end();
        // Overlapping bars would give a negative size; it is shown as zero.
        const double size = std::max(0.0, way * (to - from));
        // The bar that moves when this size is edited: the one after the cell, or for the last
        // cell the one before it.
        const qsizetype r = std::min(j, bars.size() - 1);
        // The limits for its axis come from the neighbouring bars or the edges of the glass. In
        // the example above the bar at 300 may stand from 11 to 679. Counted from the top the two
        // come in reverse, hence the min and max in the cell.
        const double before = r > 0 ? bars[r - 1].place + way * touching : row.start() + way * (half + 1);
        const double after = r + 1 < bars.size() ? bars[r + 1].place - way * touching : row.end() - way * (half + 1);
        GlazingBarCellDimension cell{.key = row.pane.ref.itemId + u'-' + row.pane.ref.paneKey + u'-'
                + orientationWord(bars[r].box) + u'-' + QString::number(j),
            .bar = bars[r].box,
            .sizeMm = size,
            .edge = row.edge,
            .barAfterCell = barAfterCell,
            .fixedEdgeMm = barAfterCell ? from : to,
            .halfBarWidthMm = half,
            .minOffsetMm = std::min(before, after),
            .maxOffsetMm = std::max(before, after)};

        constexpr double inset = 13, across = 20, gap = 2;
        // The text decides the length, but the chip stays within its cell as long as that leaves
        // at least 8. A size of 290 at scale 0.1 wants 32 and gets 27.
        const double chip = std::min(
            std::max(6.0 * double(formatWholeMm(size).size()) + 10, 32.0), std::max(size * layout.scale - 2, 8.0));
        const QRectF& light = row.box.lightRect;
        if (row.isAcross()) {
            const double y = layout.mmToCanvas(QPointF(0, row.floorMm)).y() - inset;
            const double left = layout.mmToCanvas(QPointF(from, 0)).x();
            cell.line = {left + gap, y, left + size * layout.scale - gap, y};
            cell.chipRect = {cell.line.center().x() - chip / 2, y - across / 2, chip, across};
        } else {
            const double x = light.right() - inset;
            const double y = layout.mmToCanvas(QPointF(0, from)).y();
            // Minus, because a cell that grows upwards in millimetres goes to smaller y on the
            // canvas.
            cell.line = {x, y - way * gap, x, y - way * (size * layout.scale - gap)};
            cell.chipRect = {x - across / 2, cell.line.center().y() - chip / 2, across, chip};
            const double floor = layout.mmToCanvas(QPointF(0, row.floorMm)).y();
            const double top = std::min(cell.line.y1(), cell.line.y2()),
                         bottom = std::max(cell.line.y1(), cell.line.y2());
            // The level cell that stands on the floor shares its lower end with the row of upright
            // sizes. Its chip is cut and lifted to end 24 above the floor: 13 to the middle of the
            // row, 10 for half its height and 1 between them.
            if (row.hasUprightBars && top < floor && std::abs(bottom + gap - floor) < 1) { // above that row
                const double lowest = floor - inset - across / 2 - 1;
                cell.chipRect.setHeight(std::min(chip, lowest - top));
                cell.chipRect.moveBottom(std::min(cell.chipRect.bottom(), lowest));
            }
        }
        // This comes last, since it tests the final chip. Sizes in a row move up, those at the
        // right edge move left; a pane without an outline keeps them where they are.
        if (!glass.isEmpty())
            moveOntoGlass(cell, glass, row.isAcross() ? QPointF(0, -1) : QPointF(-1, 0));
        layout.cellDimensions.append(cell);
        if (barAfterCell)
            from = bars[j].place + way * half;
    }
}

// The sizes between upright bars stand in a row above the lower edge of the glass, or above the first level bar with
// room over it for that row and a size beside it. In the target, from below.
double floorOfRow(const GlazingBarPane& pane, QList<StandingBar> level, double halfBar, double scale)
{
    // In canvas units, so the choice changes with the zoom: at scale 0.5 a cell needs 84 mm. The
    // row takes 24 of the 42, and the rest is for the size beside it.
    constexpr double leastRoom = 42;
    std::ranges::sort(level, {}, &StandingBar::place);
    double floor = pane.light.bottom;
    for (const StandingBar& bar : std::as_const(level)) {
        if ((bar.place - halfBar - floor) * scale >= leastRoom)
            return floor;
        // The cell was too low, so the next one begins at the upper face of this bar.
        floor = bar.place + halfBar;
    }
    // The cell under the upper edge of the glass is the last candidate. If that is too low as
    // well, the row goes to the lower edge after all.
    return (pane.light.top - floor) * scale >= leastRoom ? floor : pane.light.bottom;
}

void glazingBarCellDimensions(GlazingBarCanvasLayout& layout, const BarScene& scene, const QList<StandingBar>& bars)
{
    for (qsizetype i = 0; i < scene.panes.size(); ++i) {
        const GlazingBarPane& pane = scene.panes[i];
        QList<StandingBar> upright, level;
        for (const StandingBar& bar : bars)
            if (bar.box.pane == pane.ref)
                (isUpright(bar.box) ? upright : level).append(bar);
        // Level cells follow the usual edge only if it is the top; any other edge counts from the
        // bottom, because CellRow would take a left edge for cells that run across.
        const BarEdge levelEdge = scene.usualEdge == BarEdge::top ? BarEdge::top : BarEdge::bottom;
        const double floor = floorOfRow(pane, level, scene.bar.widthMm / 2, layout.scale);
        paneCellDimensions(layout, {pane, layout.paneBoxes[i], BarEdge::left, scene.bar.widthMm, floor}, upright);
        paneCellDimensions(
            layout, {pane, layout.paneBoxes[i], levelEdge, scene.bar.widthMm, floor, !upright.isEmpty()}, level);
    }
}

void addReference(GlazingBarCanvasLayout& layout, const BarScene& scene, const GlazingBarGuideFrame& reference,
    const QList<GuideHeight>& guides, bool hasChains)
{
    // With chains the marks move out past two rows of chips: the second row ends 87 from the
    // covered area and the guide markers begin at 92.
    const double x = layout.covered.left() - (hasChains ? 100 : 28);
    const auto yOf = [&](double heightMm) { return layout.mmToCanvas(QPointF(0, heightMm)).y(); };
    for (qsizetype i = 0; i < reference.barHeightsMm.size(); ++i) {
        const double height = reference.barHeightsMm[i] - scene.guideOffsetMm;
        // A mark outside the target is left out, but its key keeps the index in the full list.
        // With an offset of 100 a height of 50 falls away and one of 600 stands at 500.
        if (height >= 0 && height <= layout.targetSizeMm.height())
            layout.referenceMarks.append(
                {reference.targetKey + u'|' + QString::number(i), height, {x - 36, yOf(height), x, yOf(height)}});
    }
    for (const GuideHeight& guide : guides)
        layout.guideMarkers.append({guide.guide, {x - 44, yOf(guide.heightMm), x + 8, yOf(guide.heightMm)},
            guide.guide == SprossReferenceGuideAttachment::top ? u"Верх"_s : u"Низ"_s});
}

template <typename Marked> const Marked* nearestLine(const QList<Marked>& marked, QPointF point)
{
    constexpr double reach = 10;
    const Marked* nearest = nullptr;
    // Starting above the reach lets a line at exactly 10 count. Among equally near lines the first
    // wins; the pointer leads into the given list and is valid as long as that is unchanged.
    double least = reach + 1;
    for (const Marked& one : marked) {
        const double distance = QLineF(point, nearestPointOn(one.line, point)).length();
        if (distance <= reach && distance < least) {
            least = distance;
            nearest = &one;
        }
    }
    return nearest;
}

} // namespace

QPointF GlazingBarCanvasLayout::mmToCanvas(QPointF mm) const
{
    // With a height of 1000, scale 0.5 and origin (34, 28), the lower left corner (0, 0) comes to
    // (34, 528). canvasToMm is the exact reverse, so the two must change together.
    return {origin.x() + mm.x() * scale, origin.y() + (targetSizeMm.height() - mm.y()) * scale};
}

QPointF GlazingBarCanvasLayout::canvasToMm(QPointF point) const
{
    return {(point.x() - origin.x()) / scale, targetSizeMm.height() - (point.y() - origin.y()) / scale};
}

QRectF GlazingBarCanvasLayout::mmToCanvas(const MmBox& mm) const
{
    return {mmToCanvas(QPointF(mm.left, mm.top)), mmToCanvas(QPointF(mm.right, mm.bottom))};
}

GlazingBarCanvasLayout layoutGlazingBarCanvas(const BarScene& scene, const BarDocument& document, const BarView& view,
    const GlazingBarGuideFrame* reference, QSizeF box)
{
    // At least 1 mm either way, because placeTarget divides by the width.
    GlazingBarCanvasLayout layout{
        .targetSizeMm = {std::max(scene.sizeMm.width(), 1.0), std::max(scene.sizeMm.height(), 1.0)}};
    const QList<GuideHeight> guides = guidesOf(scene, reference);
    placeTarget(layout, scene, {view.showDimensionChains, reference != nullptr}, guides, box);
    const QList<StandingBar> bars = placeBarBoxes(layout, scene, document);
    if (view.showCellDimensions)
        glazingBarCellDimensions(layout, scene, bars);
    if (view.showDimensionChains) {
        glazingBarDimensionChain(layout, bars, SplitDirection::vertical, 0);
        // The left chain has room for three rows of chips; with a reference the third would run
        // into its marks. The top chain works out its own rows and ignores the number.
        glazingBarDimensionChain(layout, bars, SplitDirection::horizontal, reference ? 2 : 3);
    }
    if (reference)
        addReference(layout, scene, *reference, guides, view.showDimensionChains);
    return layout;
}

QString formatWholeMm(double mm)
{
    return QString::number(std::llround(mm));
}

double chainSegmentAxisOffset(const GlazingBarChainSegment& segment, double lengthMm)
{
    // One end stays and the bar goes to the other. A segment from 400 to 900 set to 450 puts its
    // bar at 850; the last one, from 900 to 1200, set to 250 puts the bar at 950.
    return segment.barAtEnd ? segment.startMm + lengthMm : segment.chainLengthMm - lengthMm;
}

double cellSizeToAxisOffset(const GlazingBarCellDimension& cell, double sizeMm)
{
    // The bar lies above the fixed edge if cells count upwards and the bar follows, or if they
    // count downwards and it does not. With glass from 0 to 1000 and bars 20 wide, a first cell of
    // 240 from below gives 250, a last one of 200 gives 790. The limits of the cell are not
    // applied here.
    const bool isUp = (cell.edge != BarEdge::top) == cell.barAfterCell;
    return cell.fixedEdgeMm + (isUp ? 1 : -1) * (sizeMm + cell.halfBarWidthMm);
}

const GlazingBarPaneBox* paneAtPoint(const GlazingBarCanvasLayout& layout, QPointF point)
{
    const GlazingBarPaneBox* found = nullptr;
    for (const GlazingBarPaneBox& pane : layout.paneBoxes) {
        const QRectF& light = pane.lightRect;
        // The right and lower edges do not belong to the pane, so a point on an edge shared by two
        // is found in one of them. Where boxes overlap, the later pane wins; outside all of them
        // the result is null.
        if (point.x() >= light.left() && point.x() < light.right() && point.y() >= light.top()
            && point.y() < light.bottom())
            found = &pane;
    }
    return found;
}

const GlazingBarAxisBox* nearestAxisBox(const GlazingBarCanvasLayout& layout, QPointF point)
{
    return nearestLine(layout.axisBoxes, point);
}

const GlazingBarReferenceMark* nearestReferenceMark(const GlazingBarCanvasLayout& layout, QPointF point)
{
    return nearestLine(layout.referenceMarks, point);
}

QPointF nearestPointOn(const QLineF& line, QPointF point)
{
    const QPointF along = line.p2() - line.p1();
    const double square = QPointF::dotProduct(along, along);
    // A line of almost no length has no direction to project on, and dividing by its square would
    // give no usable number.
    if (!(square > 1e-6))
        return line.p1();
    // The clamp keeps the result between the ends: for a line from (0, 0) to (100, 0) the point
    // (130, 5) gives 1.3, cut to 1, and so (100, 0). Thus nearestLine does not catch points far
    // beyond the end of a bar.
    return line.pointAt(std::clamp(QPointF::dotProduct(point - line.p1(), along) / square, 0.0, 1.0));
}
