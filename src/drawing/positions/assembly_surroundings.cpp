/*
 * Arranges everything that stands around the modules of an assembly: heights, the active width,
 * height differences, captions and overall sizes. It writes them into the layout and returns the
 * margins they need beyond the modules. The steps in arrange() build on each other: the active
 * module's own dimensions set the distance of the columns, the heights set the mode that captions
 * read and the outermost lines that markers stand beyond, and the overall sizes go outside of it
 * all. What has been placed is collected in two lists of rectangles, which later steps and the
 * final margins consult.
 */
#include "drawing/positions/assembly_surroundings.h"

#include "drawing/canvas/canvas.h"
#include "drawing/dimensions/dimension_rows.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// Whole millimetres, halves away from zero: 1199.5 gives 1200. QString::number() keeps six
// significant digits, enough for whole values below a million.
QString millimetres(double mm)
{
    return QString::number(std::round(mm)) + u" мм"_s;
}

QRectF rectAround(QPointF center, QSizeF size)
{
    return {center - QPointF(size.width() / 2, size.height() / 2), size};
}

// Lives for a single arrangement: it holds references to the caller's layout and drawing, and a
// pointer into moduleBoxes. That list must not be resized or replaced meanwhile, or active_ would
// dangle.
class Surroundings {
public:
    Surroundings(AssemblyCanvasLayout& layout, const ConstructionDrawing& drawing)
        : layout_(layout), drawing_(drawing), bounds_(layout.bounds),
          active_(layout.activeBoxIndex < 0 ? nullptr : &layout.moduleBoxes[layout.activeBoxIndex])
    {
    }

    QMarginsF arrange();

private:
    void measureActiveModule();
    void addHeights();
    void addHeight(const AssemblyModuleBox& box, DimensionKind kind, bool onLeft, double x);
    void addActiveWidth();
    void addHeightMarkers();
    void addCaption(AssemblyModuleBox& box);
    void addOverallSizes();

    void add(DimensionKind kind, const QString& text, const QLineF& line, QPointF firstEdge, QPointF secondEdge);
    void keepOff(const Dimension& dimension, QPointF origin = {});

    QPointF beside(const QRectF& module, double y, bool onLeft) const;
    bool isCovered(const AssemblyModuleBox& box, bool above) const;
    bool isFree(const QRectF& rect) const;

    AssemblyCanvasLayout& layout_;
    const ConstructionDrawing& drawing_;
    const QRectF bounds_;
    AssemblyModuleBox* const active_; // may be null
    QRectF area_; // that the active module's own dimensions stand around
    // Positive on a side where they stick out of the area, else zero or negative. Without an
    // active module it stays zero.
    QMarginsF reach_; // of them, from the area
    // Both start from bounds_, so they have to be declared after it. addHeights() widens them,
    // addHeightMarkers() and addOverallSizes() read them.
    double leftmostHeight_ = bounds_.left(), rightmostHeight_ = bounds_.right(); // where their lines stand
    QList<QRectF> texts_; // captions, and the values of the active module's own dimensions
    QList<QRectF> taken_; // by dimensions
};

// Another module stands above or below this one.
bool Surroundings::isCovered(const AssemblyModuleBox& box, bool above) const
{
    return std::ranges::any_of(layout_.moduleBoxes, [&](const AssemblyModuleBox& other) {
        const QRectF& rect = other.outerRect;
        const bool isOver = rect.left() < box.outerRect.right() && rect.right() > box.outerRect.left();
        // The unit of tolerance also keeps the box from covering itself. With a top at 100,
        // another at 98 counts as above and one at 99.5 does not. Modules that merely touch at
        // their sides do not overlap here.
        return isOver && (above ? rect.top() < box.outerRect.top() - 1 : rect.bottom() > box.outerRect.bottom() + 1);
    });
}

// Its divisions are dimensioned beside it where it is free, else beyond its neighbours.
void Surroundings::measureActiveModule()
{
    // Starts from the whole assembly and shrinks to the module's own edge above or below where no
    // other module stands. Left and right stay those of the assembly.
    area_ = bounds_;
    if (!isCovered(*active_, true))
        area_.setTop(active_->outerRect.top());
    if (!isCovered(*active_, false))
        area_.setBottom(active_->outerRect.bottom());
    // Stored before the layout is passed to drawingOfModule() below. The shift puts the origin
    // into the corner of the active frame.
    layout_.occupied = area_.translated(-active_->frameRect.topLeft());

    const ConstructionPainter painter(drawingOfModule(drawing_, *active_, layout_));
    const DrawingLayout drawn = painter.layout(layout_.canvasSize);
    for (const Dimension& dimension : drawn.dimensions.dimensions) {
        if (!dimension.text.isEmpty())
            texts_.append(dimension.textBox.translated(drawn.origin));
        keepOff(dimension, drawn.origin);
    }
    const QRectF measured = drawn.dimensions.bounds.translated(drawn.origin);
    // How far the dimensions go past the area: with its left edge at 100 and theirs at 60, the
    // left reach is 40. The columns and the width line keep clear of this.
    reach_ = {area_.left() - measured.left(), area_.top() - measured.top(), measured.right() - area_.right(),
        measured.bottom() - area_.bottom()};
}

void Surroundings::keepOff(const Dimension& dimension, QPointF origin)
{
    const auto take = [&](const QLineF& line) {
        // An upright or level line gives a rectangle without width or height, which
        // QRectF::intersects() never reports as met, hence the 2 units around it. A line at x 50
        // from y 100 to 300 takes 48 to 52 by 98 to 302.
        taken_.append(QRectF(line.p1(), line.p2()).normalized().adjusted(-2, -2, 2, 2).translated(origin));
    };
    take(dimension.line);
    std::ranges::for_each(dimension.extensions, take);
    if (!dimension.text.isEmpty())
        taken_.append(dimension.textBox.translated(origin));
}

// The extension lines run from the edges past the line. A text stands above a level line and outside of an upright one.
void Surroundings::add(
    DimensionKind kind, const QString& text, const QLineF& line, QPointF firstEdge, QPointF secondEdge)
{
    // Compared exactly, so callers pass the very same x twice for an upright line.
    const bool isUpright = line.x1() == line.x2();
    // The side follows from the first edge. An upright line at x 22 for an edge at 95 points left:
    // its extensions end at 18 and its text is centred at x 6. The edge must therefore not lie
    // beyond the line.
    const QPointF outwards =
        isUpright ? QPointF(line.x1() < firstEdge.x() ? -1 : 1, 0) : QPointF(0, line.y1() < firstEdge.y() ? -1 : 1);
    const QSizeF size = Canvas::textSize(text, {});
    Dimension dimension{
        .kind = kind,
        .line = line,
        .extensions = {{firstEdge, line.p1() + 4 * outwards}, {secondEdge, line.p2() + 4 * outwards}},
        .isUpright = isUpright,
        .text = text,
        .textCenter = line.center() + (isUpright ? 16 * outwards : QPointF(0, -15)),
    };
    // The text of an upright line runs along it, so width and height change places.
    dimension.textBox = rectAround(dimension.textCenter, isUpright ? size.transposed() : size);
    keepOff(dimension);
    layout_.dimensions.append(dimension);
}

// Where the extension line of a height starts: beside the module, and beyond the neighbours that it would cross.
QPointF Surroundings::beside(const QRectF& module, double y, bool onLeft) const
{
    double x = onLeft ? module.left() : module.right();
    for (const AssemblyModuleBox& box : layout_.moduleBoxes) {
        const QRectF& rect = box.outerRect;
        // Only boxes that the extension line would meet at this y count, the module's own among
        // them. With the module's left edge at 200 and a neighbour from 100 to 200 at that height,
        // the line starts at 95.
        if (y < rect.top() - 1 || y > rect.bottom() + 1)
            continue;
        x = onLeft ? std::min(x, rect.left()) : std::max(x, rect.right());
    }
    return {onLeft ? x - 5 : x + 5, y};
}

// Of the edge beside which it stands; of an arch the whole height.
void Surroundings::addHeight(const AssemblyModuleBox& box, DimensionKind kind, bool onLeft, double x)
{
    const bool isTrapezoid = box.module.construction.outerShape.kind == OuterShapeKind::trapezoid;
    // How far this side's top lies below the top of the frame. With a height of 1400, a side top
    // of 300 and a scale of 0.2, the line starts 60 units lower and reads 1100.
    const double topMm = isTrapezoid ? sideTopMm(box.module.construction, onLeft) : 0;
    const double top = box.frameRect.top() + topMm * layout_.scale;
    const double bottom = box.frameRect.bottom();
    add(kind, millimetres(box.module.height - topMm), {x, top, x, bottom}, beside(box.outerRect, top, onLeft),
        beside(box.outerRect, bottom, onLeft));
    // Both can be updated for either side: a line on the right never lowers the left limit, and
    // the other way round.
    leftmostHeight_ = std::min(leftmostHeight_, x);
    rightmostHeight_ = std::max(rightmostHeight_, x);
}

// In one column on each side of the assembly. A module between others has no side of its own: the caption tells its
// size, unless it is being edited. Then its height stands in a second column. A trapezoid that is edited has a height
// on each side.
void Surroundings::addHeights()
{
    // Leaves 12 units past the active module's own dimensions, and at least 78: a reach of 50
    // gives 78, a reach of 100 gives 112. Where nothing sticks out, 40 is enough.
    const double leftColumn = reach_.left() > 0 ? std::max(78.0, reach_.left() + 12) : 40;
    const double rightColumn = reach_.right() > 0 ? std::max(74.0, reach_.right() + 12) : 40;
    for (AssemblyModuleBox& box : layout_.moduleBoxes) {
        // Less than 39.5 units from the edge still counts as reaching it, so a small step in the
        // outline does not make a module an inner one.
        const bool reachesLeft = box.outerRect.left() < bounds_.left() + 40 - 0.5;
        const bool reachesRight = box.outerRect.right() > bounds_.right() - 40 + 0.5;
        // Only an active module that reaches exactly one side is moved there. If it reaches both
        // or neither, and for all others, the side from the layout stays.
        if (box.isActive && reachesLeft != reachesRight)
            box.side = reachesLeft ? AssemblyHeightDimensionSide::left : AssemblyHeightDimensionSide::right;
        const bool onLeft = box.side == AssemblyHeightDimensionSide::left;
        const bool isOutside = onLeft ? reachesLeft : reachesRight;
        const auto lineX = [&](bool onLeft) {
            const double distance =
                onLeft ? leftColumn + (reachesLeft ? 0 : 40) : rightColumn + (reachesRight ? 0 : 40);
            return onLeft ? bounds_.left() - distance : bounds_.right() + distance;
        };
        box.heightLineX = lineX(onLeft);
        // Centred where add() puts the text of an upright line, 16 units outside of it; the two
        // offsets must stay equal.
        box.heightSlotRect = rectAround({box.heightLineX + (onLeft ? -16 : 16), box.frameRect.center().y()}, {40, 150});
        box.mode = box.isActive    ? AssemblyModuleDimensionMode::active
            : isOutside && active_ ? AssemblyModuleDimensionMode::external
                                   : AssemblyModuleDimensionMode::compact;
        if (box.mode == AssemblyModuleDimensionMode::compact)
            continue;
        // Both sides get a line, though heightLineX and the slot describe just the one on
        // box.side.
        if (box.isActive && box.module.construction.outerShape.kind == OuterShapeKind::trapezoid) {
            addHeight(box, DimensionKind::leftHeight, true, lineX(true));
            addHeight(box, DimensionKind::rightHeight, false, lineX(false));
        } else {
            addHeight(box, box.isActive ? DimensionKind::height : DimensionKind::moduleHeight, onLeft, box.heightLineX);
        }
    }
}

// Below the module, or above it when only that side is free.
void Surroundings::addActiveWidth()
{
    // If both sides are covered it goes below, where the area then ends at the bottom of the whole
    // assembly.
    const bool isAbove = isCovered(*active_, false) && !isCovered(*active_, true);
    // The text stands above the line.
    layout_.activeWidthLineY = isAbove ? area_.top() - std::max(31.0, reach_.top() + 8)
                                       : area_.bottom() + std::max(31.0, reach_.bottom() + 28);
    layout_.activeWidthSlotRect =
        rectAround({active_->frameRect.center().x(), layout_.activeWidthLineY - 15}, {106, 28});
    const double y = layout_.activeWidthLineY;
    const double edge = isAbove ? active_->outerRect.top() - 5 : active_->outerRect.bottom() + 5;
    const QRectF& frame = active_->frameRect;
    add(DimensionKind::width, millimetres(active_->module.width), {frame.left(), y, frame.right(), y},
        {frame.left(), edge}, {frame.right(), edge});
}

// How much lower a neighbour of the active module ends.
void Surroundings::addHeightMarkers()
{
    const bool onLeft = active_->frameRect.center().x() <= bounds_.center().x();
    const auto boxOf = [this](int moduleIndex) {
        // The result is used directly, so every connector looked up here must name modules that
        // have a box.
        return &*std::ranges::find(
            layout_.moduleBoxes, moduleIndex, [](const AssemblyModuleBox& box) { return box.module.moduleIndex; });
    };
    for (const AssemblyConnectorBox& box : layout_.connectorBoxes) {
        const AssemblyConnectorView& connector = box.connector;
        const int active = active_->module.moduleIndex;
        // Modules joined at the top stand over each other, so comparing their lower edges would
        // tell nothing; connectors between two neighbours do not concern the active module.
        if (connector.side == "top"_L1 || (connector.fromModuleIndex != active && connector.toModuleIndex != active))
            continue;
        const AssemblyModuleBox* upper = boxOf(connector.fromModuleIndex);
        const AssemblyModuleBox* lower = boxOf(connector.toModuleIndex);
        const auto bottomMm = [](const AssemblyModuleBox* box) { return box->module.y + box->module.height; };
        // Sorted by where they end, with y growing downwards: ends at 1400 and 2100 mm give the
        // first as upper and a marker of 700.
        if (bottomMm(upper) > bottomMm(lower))
            std::swap(upper, lower);
        const QRectF& shorter = upper->frameRect;
        const QRectF& longer = lower->frameRect;
        // Two neighbours of one height need one marker.
        const auto isSame = [&](const AssemblyHeightMarker& other) {
            return std::abs(other.top - shorter.bottom()) < 0.5 && std::abs(other.bottom - longer.bottom()) < 0.5;
        };
        if (longer.bottom() - shorter.bottom() < 0.5 || std::ranges::any_of(layout_.heightMarkers, isSame))
            continue;
        // Each further marker gets its own column: 52 units beyond the outermost height, then 92,
        // then 132. This needs the heights to be placed already.
        const double distance = 52 + 40 * double(layout_.heightMarkers.size());
        const AssemblyHeightMarker marker{
            .x = onLeft ? leftmostHeight_ - distance : rightmostHeight_ + distance,
            .top = shorter.bottom(),
            .bottom = longer.bottom(),
            .valueMm = bottomMm(lower) - bottomMm(upper),
            .onLeft = onLeft,
        };
        layout_.heightMarkers.append(marker);
        // The edges come from the frames; beside() steps past the extenders as well, since it
        // looks at the outer rectangles.
        add(DimensionKind::heightDifference, millimetres(marker.valueMm),
            {marker.x, marker.top, marker.x, marker.bottom}, beside(shorter, marker.top, onLeft),
            beside(longer, marker.bottom, onLeft));
    }
}

bool Surroundings::isFree(const QRectF& rect) const
{
    // Rectangles that only touch do not meet.
    const auto meets = [&](const QRectF& other) { return rect.intersects(other); };
    return std::ranges::none_of(texts_, meets) && std::ranges::none_of(taken_, meets)
        && std::ranges::none_of(layout_.moduleBoxes, meets, &AssemblyModuleBox::outerRect)
        && std::ranges::none_of(layout_.connectorBoxes, meets, &AssemblyConnectorBox::rect);
}

// Above the module, higher when something is there already, else below it. Between two others it stands beside them:
// over the module it would cover the glass.
void Surroundings::addCaption(AssemblyModuleBox& box)
{
    const AssemblyModuleView& module = box.module;
    box.caption = u"Позиция "_s + QString::number(module.positionNumber.value_or(module.moduleIndex));
    // The mode comes from addHeights(), which has to run first. A compact module of 700 by 1400
    // has its size added as 700×1400, since no height line tells it.
    if (box.mode == AssemblyModuleDimensionMode::compact)
        box.caption +=
            u" · %1×%2 мм"_s.arg(std::round(module.width), 0, 'f', 0).arg(std::round(module.height), 0, 'f', 0);

    // An estimate from the number of characters, for the label's rectangle: 9 characters give 84.8
    // and are raised to 116, 24 give 192.8. The search for a free place uses the measured size
    // instead.
    const double labelWidth = std::clamp(double(box.caption.size()) * 7.2 + 20, 116.0, 220.0);
    QSizeF size = Canvas::textSize(box.caption, {.size = 12, .weight = 700});
    if (box.isActive)
        size += QSizeF(20, 10); // its outline
    const QPointF center = box.outerRect.center();
    const auto take = [&](QPointF place, double width) {
        // Tested and recorded with 4 units to spare at each side, so neighbouring captions do not
        // run together. A failed try changes nothing.
        const QRectF taken = rectAround(place, size);
        if (!isFree(taken.adjusted(-4, 0, 4, 0)))
            return false;
        box.labelRect = rectAround(place, {width, 28});
        texts_.append(taken.adjusted(-4, 0, 4, 0));
        return true;
    };
    constexpr int levels = 8;
    box.isLabelInside = false;
    // Eight steps of 12 units, from 25 to 109 above the module. A covered side is not tried at
    // all.
    for (int level = 0; level < levels && !isCovered(box, true); ++level)
        if (take({center.x(), box.outerRect.top() - 25 - 12 * level}, labelWidth))
            return;
    for (int level = 0; level < levels && !isCovered(box, false); ++level)
        if (take({center.x(), box.outerRect.bottom() + 25 + 12 * level}, labelWidth))
            return;
    for (int level = 0; level < levels; ++level) {
        const double width = size.width() + 8; // none of it over the module, which can be pressed, too
        // Leaves 8 units between module and label at the first level: a text 100 wide gives a
        // width of 108 and a centre 62 from the edge. Left is tried before right at every level.
        const double away = 8 + 12 * level + width / 2;
        if (take({box.outerRect.left() - away, center.y()}, width)
            || take({box.outerRect.right() + away, center.y()}, width))
            return;
    }
    // Not recorded in texts_: isFree() already refuses any place over a module, so no other
    // caption can land on it.
    box.isLabelInside = true;
    box.labelRect = rectAround(center, {labelWidth, 28});
}

void Surroundings::addOverallSizes()
{
    double highest = bounds_.top() - 56;
    double rightmost = rightmostHeight_;
    // Captions and dimensions that stand higher push the line up. With the assembly's top at 200
    // it lies at 136, but at 102 if something reaches up to 110.
    for (const QList<QRectF>* rects : {&texts_, &taken_})
        for (const QRectF& rect : *rects)
            highest = std::min(highest, rect.top());
    for (const AssemblyHeightMarker& marker : layout_.heightMarkers)
        rightmost = std::max(rightmost, marker.x);

    const double y = highest - 8;
    add(DimensionKind::overallWidth, u"Габарит "_s + millimetres(layout_.contentWidthMm),
        {bounds_.left(), y, bounds_.right(), y}, {bounds_.left(), bounds_.top() - 5},
        {bounds_.right(), bounds_.top() - 5});
    // At least 105 units from the assembly and 64 from the outermost upright line: with the right
    // edge at 800 and a height at 874 it stands at 938.
    const double x = std::max(bounds_.right() + 105, rightmost + 64);
    layout_.overallHeightLineX = x;
    add(DimensionKind::overallHeight, u"Габарит "_s + millimetres(layout_.contentHeightMm),
        {x, bounds_.top(), x, bounds_.bottom()}, {bounds_.right() + 5, bounds_.top()},
        {bounds_.right() + 5, bounds_.bottom()});
}

QMarginsF Surroundings::arrange()
{
    // Emptied first, so arranging the same layout again does not double the lines. The markers
    // matter twice, as their number sets the next column.
    layout_.dimensions.clear();
    layout_.heightMarkers.clear();
    if (active_)
        measureActiveModule();
    addHeights();
    if (active_) {
        addActiveWidth();
        addHeightMarkers();
        // Captions take the first free place, so the active module chooses before the others.
        addCaption(*active_);
    }
    for (AssemblyModuleBox& box : layout_.moduleBoxes)
        if (!box.isActive)
            addCaption(box);
    // Last of the sizes, because it looks at all captions and dimensions placed so far.
    addOverallSizes();
    // Both work on the finished list, so every dimension has to be added before.
    keepTextsApart(layout_.dimensions, texts_, 1);
    openCrossings(layout_.dimensions, 4);

    // Grows from the assembly itself, so no margin can be negative.
    QRectF needed = bounds_;
    for (const QList<QRectF>* taken : {&texts_, &taken_})
        for (const QRectF& rect : *taken)
            needed = QRectF(QPointF(std::min(needed.left(), rect.left()), std::min(needed.top(), rect.top())),
                QPointF(std::max(needed.right(), rect.right()), std::max(needed.bottom(), rect.bottom())));
    constexpr double edge = 12; // clear of the scroll bar that a wide assembly has
    // Order is left, top, right, bottom, with the edge added to each: an assembly starting at 160
    // and a text at 40 give 120 + 12 = 132. With nothing on a side, 12 remain.
    return QMarginsF(bounds_.left() - needed.left(), bounds_.top() - needed.top(), needed.right() - bounds_.right(),
               needed.bottom() - bounds_.bottom())
        + edge;
}

} // namespace

// The layout must already hold its boxes, bounds, scale, active index and content sizes; captions,
// dimensions and markers are filled in place. The margins are in canvas units, measured outwards
// from the bounds, and nothing in here moves the modules to make room for them.
QMarginsF arrangeSurroundings(AssemblyCanvasLayout& layout, const ConstructionDrawing& active)
{
    return Surroundings(layout, active).arrange();
}
