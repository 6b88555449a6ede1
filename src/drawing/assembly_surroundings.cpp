#include "drawing/assembly_surroundings.h"

#include "drawing/canvas.h"
#include "drawing/dimension_rows.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QString millimetres(double mm)
{
    return QString::number(std::round(mm)) + u" мм"_s;
}

QRectF rectAround(QPointF center, QSizeF size)
{
    return {center - QPointF(size.width() / 2, size.height() / 2), size};
}

class Surroundings {
public:
    explicit Surroundings(AssemblyCanvasLayout& layout)
        : layout_(layout), bounds_(layout.bounds),
          active_(layout.activeBoxIndex < 0 ? nullptr : &layout.moduleBoxes[layout.activeBoxIndex])
    {
    }

    QMarginsF arrange();

private:
    void measureActiveModule();
    void addHeights();
    void addActiveWidth();
    void addHeightMarkers();
    void addCaption(AssemblyModuleBox& box);
    void addOverallSizes();

    void addLevel(DimensionKind kind, const QString& text, double edgeY, double lineY, const QRectF& measured);
    void addUpright(
        DimensionKind kind, const QString& text, double edgeX, double lineX, double top, double bottom, bool onLeft);
    void add(Dimension dimension, const QString& text, QPointF textCenter);

    bool isCovered(const AssemblyModuleBox& box, bool above) const;
    bool isFree(const QRectF& rect) const;

    AssemblyCanvasLayout& layout_;
    const QRectF bounds_;
    AssemblyModuleBox* const active_; // may be null
    QRectF area_; // that the active module's own dimensions stand around
    QMarginsF reach_; // of them, from the area
    QList<QRectF> texts_;
    QList<QRectF> lines_;
};

// Another module stands above or below this one.
bool Surroundings::isCovered(const AssemblyModuleBox& box, bool above) const
{
    return std::ranges::any_of(layout_.moduleBoxes, [&](const AssemblyModuleBox& other) {
        const QRectF& rect = other.outerRect;
        const bool isOver = rect.left() < box.outerRect.right() && rect.right() > box.outerRect.left();
        return isOver && (above ? rect.top() < box.outerRect.top() - 1 : rect.bottom() > box.outerRect.bottom() + 1);
    });
}

// Its divisions are dimensioned beside it where it is free, else beyond its neighbours.
void Surroundings::measureActiveModule()
{
    area_ = bounds_;
    if (!isCovered(*active_, true))
        area_.setTop(active_->outerRect.top());
    if (!isCovered(*active_, false))
        area_.setBottom(active_->outerRect.bottom());
    layout_.occupied = area_.translated(-active_->frameRect.topLeft());

    const ConstructionPainter painter({
        .construction = active_->module.construction,
        .showOverallSize = false,
        .drawingMetrics = drawingMetricsOf(active_->module.construction),
        .fixedScale = layout_.scale,
        .fixedOrigin = active_->frameRect.topLeft(),
        .labelFactor = 1,
        .occupied = layout_.occupied,
    });
    const DrawingLayout drawn = painter.layout(layout_.canvasSize);
    for (const Dimension& dimension : layoutDimensions(painter.drawing(), drawn.panes, drawn.outline).dimensions) {
        if (!dimension.text.isEmpty())
            texts_.append(dimension.textBox.translated(drawn.origin));
        const QRectF taken = dimension.bounds().translated(drawn.origin);
        lines_.append(taken);
        reach_ = {std::max(reach_.left(), area_.left() - taken.left()),
            std::max(reach_.top(), area_.top() - taken.top()), std::max(reach_.right(), taken.right() - area_.right()),
            std::max(reach_.bottom(), taken.bottom() - area_.bottom())};
    }
}

void Surroundings::add(Dimension dimension, const QString& text, QPointF textCenter)
{
    dimension.text = text;
    dimension.textSize = 12;
    dimension.textCenter = textCenter;
    const QSizeF size = Canvas::textSize(text, {.size = dimension.textSize});
    dimension.textBox = rectAround(textCenter, dimension.isUpright ? size.transposed() : size);
    texts_.append(dimension.textBox);
    lines_.append(dimension.bounds());
    layout_.dimensions.append(dimension);
}

void Surroundings::addLevel(DimensionKind kind, const QString& text, double edgeY, double lineY, const QRectF& measured)
{
    const double end = lineY + (lineY > edgeY ? 4 : -4);
    Dimension dimension{.kind = kind, .line = {measured.left(), lineY, measured.right(), lineY}};
    for (const double x : {measured.left(), measured.right()})
        dimension.extensions.append(QLineF(x, edgeY, x, end));
    add(dimension, text, {measured.center().x(), lineY - 15});
}

void Surroundings::addUpright(
    DimensionKind kind, const QString& text, double edgeX, double lineX, double top, double bottom, bool onLeft)
{
    const double end = lineX + (onLeft ? -4 : 4);
    Dimension dimension{.kind = kind, .line = {lineX, top, lineX, bottom}, .isUpright = true};
    for (const double y : {top, bottom})
        dimension.extensions.append(QLineF(edgeX, y, end, y));
    add(dimension, text, {lineX + (onLeft ? -16 : 16), (top + bottom) / 2});
}

// In one column on each side of the assembly. A module between others has no side of its own: the caption tells its
// size, unless it is being edited. Then its height stands in a second column.
void Surroundings::addHeights()
{
    const double leftColumn = reach_.left() > 0 ? std::max(78.0, reach_.left() + 12) : 40;
    const double rightColumn = reach_.right() > 0 ? std::max(74.0, reach_.right() + 12) : 40;
    for (AssemblyModuleBox& box : layout_.moduleBoxes) {
        const bool reachesLeft = box.outerRect.left() < bounds_.left() + 40 - 0.5;
        const bool reachesRight = box.outerRect.right() > bounds_.right() - 40 + 0.5;
        if (box.isActive && reachesLeft != reachesRight)
            box.side = reachesLeft ? AssemblyHeightDimensionSide::left : AssemblyHeightDimensionSide::right;
        const bool onLeft = box.side == AssemblyHeightDimensionSide::left;
        const bool isOutside = onLeft ? reachesLeft : reachesRight;
        const double distance = (onLeft ? leftColumn : rightColumn) + (isOutside ? 0 : 40);
        box.heightLineX = onLeft ? bounds_.left() - distance : bounds_.right() + distance;
        box.heightSlotRect = rectAround({box.heightLineX + (onLeft ? -16 : 16), box.frameRect.center().y()}, {40, 150});
        box.mode = box.isActive    ? AssemblyModuleDimensionMode::active
            : isOutside && active_ ? AssemblyModuleDimensionMode::external
                                   : AssemblyModuleDimensionMode::compact;
        if (box.mode != AssemblyModuleDimensionMode::compact)
            addUpright(box.isActive ? DimensionKind::height : DimensionKind::moduleHeight,
                millimetres(box.module.height), onLeft ? box.outerRect.left() - 5 : box.outerRect.right() + 5,
                box.heightLineX, box.frameRect.top(), box.frameRect.bottom(), onLeft);
    }
}

void Surroundings::addActiveWidth()
{
    const double bottom = area_.bottom();
    layout_.activeWidthLineY = bottom + (reach_.bottom() > 0 ? std::max(31.0, reach_.bottom() + 24) : 31);
    layout_.activeWidthSlotRect =
        rectAround({active_->frameRect.center().x(), layout_.activeWidthLineY - 15}, {106, 28});
    addLevel(DimensionKind::width, millimetres(active_->module.width), active_->outerRect.bottom() + 5,
        layout_.activeWidthLineY, active_->frameRect);
}

// How much lower a neighbour of the active module ends.
void Surroundings::addHeightMarkers()
{
    double leftX = bounds_.left();
    double rightX = bounds_.right();
    for (const AssemblyModuleBox& box : layout_.moduleBoxes) {
        if (box.mode == AssemblyModuleDimensionMode::compact)
            continue;
        leftX = std::min(leftX, box.heightLineX);
        rightX = std::max(rightX, box.heightLineX);
    }
    const bool onLeft = active_->frameRect.center().x() <= bounds_.center().x();
    const auto bottomOf = [this](int moduleIndex) {
        for (const AssemblyModuleBox& box : layout_.moduleBoxes)
            if (box.module.moduleIndex == moduleIndex)
                return box.frameRect.bottom();
        return 0.0;
    };
    for (const AssemblyConnectorBox& box : layout_.connectorBoxes) {
        const AssemblyConnectorView& connector = box.connector;
        const int active = active_->module.moduleIndex;
        if (connector.side == "top"_L1 || (connector.fromModuleIndex != active && connector.toModuleIndex != active))
            continue;
        const double from = bottomOf(connector.fromModuleIndex);
        const double to = bottomOf(connector.toModuleIndex);
        if (std::abs(from - to) < 0.5)
            continue;
        const double distance = 52 + 40 * double(layout_.heightMarkers.size());
        const AssemblyHeightMarker marker{
            .x = onLeft ? leftX - distance : rightX + distance,
            .top = std::min(from, to),
            .bottom = std::max(from, to),
            .valueMm = std::abs(from - to) / layout_.scale,
            .onLeft = onLeft,
        };
        layout_.heightMarkers.append(marker);
        addUpright(DimensionKind::heightDifference, millimetres(marker.valueMm), marker.x + (onLeft ? 8 : -8), marker.x,
            marker.top, marker.bottom, onLeft);
    }
}

bool Surroundings::isFree(const QRectF& rect) const
{
    const auto meets = [&](const QRectF& other) { return rect.intersects(other); };
    return std::ranges::none_of(texts_, meets) && std::ranges::none_of(lines_, meets)
        && std::ranges::none_of(layout_.moduleBoxes, meets, &AssemblyModuleBox::outerRect)
        && std::ranges::none_of(layout_.connectorBoxes, meets, &AssemblyConnectorBox::rect);
}

// Above the module, higher when something is there already, else below it.
void Surroundings::addCaption(AssemblyModuleBox& box)
{
    const AssemblyModuleView& module = box.module;
    box.caption = u"Позиция "_s + QString::number(module.positionNumber.value_or(module.moduleIndex));
    if (box.mode == AssemblyModuleDimensionMode::compact)
        box.caption +=
            u" · %1×%2 мм"_s.arg(std::round(module.width), 0, 'f', 0).arg(std::round(module.height), 0, 'f', 0);

    const double labelWidth = std::clamp(double(box.caption.size()) * 7.2 + 20, 116.0, 220.0);
    QSizeF size = Canvas::textSize(box.caption, {.size = 12, .weight = 700});
    if (box.isActive)
        size += QSizeF(20, 10); // its outline
    const QPointF center = box.outerRect.center();
    const auto take = [&](double y) {
        const QRectF taken = rectAround({center.x(), y}, size);
        if (!isFree(taken))
            return false;
        box.labelRect = rectAround({center.x(), y}, {labelWidth, 28});
        texts_.append(taken);
        return true;
    };
    constexpr int levels = 8;
    box.isLabelInside = false;
    for (int level = 0; level < levels && !isCovered(box, true); ++level)
        if (take(box.outerRect.top() - 25 - 12 * level))
            return;
    for (int level = 0; level < levels && !isCovered(box, false); ++level)
        if (take(box.outerRect.bottom() + 25 + 12 * level))
            return;
    box.isLabelInside = true;
    box.labelRect = rectAround(center, {labelWidth, 28});
}

void Surroundings::addOverallSizes()
{
    double highest = bounds_.top() - 56;
    double rightmost = bounds_.right();
    for (const QRectF& text : std::as_const(texts_))
        highest = std::min(highest, text.top());
    for (const AssemblyModuleBox& box : layout_.moduleBoxes)
        if (box.mode != AssemblyModuleDimensionMode::compact)
            rightmost = std::max(rightmost, box.heightLineX);
    for (const AssemblyHeightMarker& marker : layout_.heightMarkers)
        rightmost = std::max(rightmost, marker.x);

    addLevel(DimensionKind::overallWidth, u"Габарит "_s + millimetres(layout_.contentWidthMm), bounds_.top() - 5,
        highest - 8, bounds_);
    layout_.overallHeightLineX = std::max(bounds_.right() + 105, rightmost + 64);
    addUpright(DimensionKind::overallHeight, u"Габарит "_s + millimetres(layout_.contentHeightMm), bounds_.right() + 5,
        layout_.overallHeightLineX, bounds_.top(), bounds_.bottom(), false);
}

QMarginsF Surroundings::arrange()
{
    layout_.dimensions.clear();
    layout_.heightMarkers.clear();
    if (active_)
        measureActiveModule();
    addHeights();
    if (active_) {
        addActiveWidth();
        addHeightMarkers();
        addCaption(*active_);
    }
    for (AssemblyModuleBox& box : layout_.moduleBoxes)
        if (!box.isActive)
            addCaption(box);
    addOverallSizes();

    QRectF needed = bounds_;
    for (const QList<QRectF>* taken : {&texts_, &lines_})
        for (const QRectF& rect : *taken)
            needed = QRectF(QPointF(std::min(needed.left(), rect.left()), std::min(needed.top(), rect.top())),
                QPointF(std::max(needed.right(), rect.right()), std::max(needed.bottom(), rect.bottom())));
    constexpr double edge = 8;
    return QMarginsF(bounds_.left() - needed.left(), bounds_.top() - needed.top(), needed.right() - bounds_.right(),
               needed.bottom() - bounds_.bottom())
        + edge;
}

} // namespace

QMarginsF arrangeSurroundings(AssemblyCanvasLayout& layout)
{
    return Surroundings(layout).arrange();
}
