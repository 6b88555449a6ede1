#include "drawing/dimensions/dimension_rows.h"

#include "drawing/canvas/canvas.h"

#include <cmath>

namespace {

constexpr int levels = 4; // of texts that evade each other
constexpr double lineHeight = 1.1; // of a text, by its size
constexpr double levelHeight = 1.2; // from one level of texts to the next

// A point beside an edge of the rectangle, `distance` outwards from it.
QPointF beside(const QRectF& rect, DimensionSide side, double along, double distance)
{
    switch (side) {
    case DimensionSide::top:
        return {along, rect.top() - distance};
    case DimensionSide::right:
        return {rect.right() + distance, along};
    case DimensionSide::bottom:
        return {along, rect.bottom() + distance};
    case DimensionSide::left:
        return {rect.left() - distance, along};
    }
    return {};
}

bool isUpright(DimensionSide side)
{
    return side == DimensionSide::left || side == DimensionSide::right;
}

// A text far enough from the line may be wider than its part: it clears the ends of the extension lines.
bool fits(const DimensionChain& chain, const DimensionSpan& span, double width, double factor)
{
    return chain.textDistance - chain.textSize * lineHeight / 2 >= 4 || width + 8 * factor <= span.to - span.from;
}

bool isCrossed(const QRectF& hole, const QLineF& line)
{
    return std::max(line.x1(), line.x2()) > hole.left() && std::min(line.x1(), line.x2()) < hole.right()
        && std::max(line.y1(), line.y2()) > hole.top() && std::min(line.y1(), line.y2()) < hole.bottom();
}

// What is left of a level or upright line on both sides of the hole.
QList<QLineF> broken(const QLineF& line, const QRectF& hole)
{
    const bool isLevel = line.y1() == line.y2();
    const double nearEdge = isLevel ? hole.left() : hole.top();
    const double farEdge = isLevel ? hole.right() : hole.bottom();
    const double from = isLevel ? line.x1() : line.y1();
    const double to = isLevel ? line.x2() : line.y2();
    const auto at = [&](double position) {
        return isLevel ? QPointF(position, line.y1()) : QPointF(line.x1(), position);
    };
    QList<QLineF> rest;
    if (std::min(from, to) < nearEdge)
        rest.append({at(std::min(from, to)), at(nearEdge)});
    if (std::max(from, to) > farEdge)
        rest.append({at(farEdge), at(std::max(from, to))});
    return rest;
}

} // namespace

// A value that is wider than its part takes the unit from the whole chain, and if that is not enough moves outwards.
QList<DimensionRows::Label> DimensionRows::labelsOf(const DimensionChain& chain) const
{
    const TextStyle style{.size = chain.textSize * factor_};
    const auto made = [&](const QString& unit) {
        QList<Label> labels;
        for (const DimensionSpan& span : chain.spans) {
            Label& label = labels.emplaceBack();
            if (span.to - span.from < chain.leastLength)
                continue;
            label.text = chain.prefix + QString::number(span.valueMm) + unit;
            label.width = Canvas::textSize(label.text, style).width();
        }
        return labels;
    };
    QList<Label> labels = made(chain.unit);
    const qsizetype count = chain.spans.size();
    for (qsizetype i = 0; i < count && count > 1; ++i) {
        if (!fits(chain, chain.spans[i], labels[i].width, factor_)) {
            labels = made({});
            break;
        }
    }

    std::array<double, levels> ends;
    ends.fill(-INFINITY);
    for (qsizetype i = 0; i < count; ++i) {
        const DimensionSpan& span = chain.spans[i];
        Label& label = labels[i];
        const double start = (span.from + span.to - label.width) / 2;
        int level = fits(chain, span, label.width, factor_) ? 0 : 1;
        while (level < levels && start < ends[level])
            ++level;
        if (label.text.isEmpty() || level == levels)
            continue;
        label.level = level;
        ends[level] = start + label.width + 4 * factor_;
    }
    return labels;
}

std::pair<double, double> DimensionRows::extentOf(const DimensionChain& chain) const
{
    double from = INFINITY;
    double to = -INFINITY;
    const QList<Label> labels = labelsOf(chain);
    for (qsizetype i = 0; i < chain.spans.size(); ++i) {
        const DimensionSpan& span = chain.spans[i];
        const double middle = (span.from + span.to) / 2;
        from = std::min({from, span.from, middle - labels[i].width / 2});
        to = std::max({to, span.to, middle + labels[i].width / 2});
    }
    return {from, to};
}

bool DimensionRows::isFree(DimensionSide side) const
{
    switch (side) {
    case DimensionSide::top:
        return area_.top() >= drawing_.top() - 1;
    case DimensionSide::right:
        return area_.right() <= drawing_.right() + 1;
    case DimensionSide::bottom:
        return area_.bottom() <= drawing_.bottom() + 1;
    case DimensionSide::left:
        return area_.left() >= drawing_.left() - 1;
    }
    return true;
}

DimensionSide DimensionRows::freeSide(DimensionSide wanted) const
{
    const auto opposite = DimensionSide((int(wanted) + 2) % 4);
    return !isFree(wanted) && isFree(opposite) ? opposite : wanted;
}

void DimensionRows::addPacked(QList<DimensionChain> chains)
{
    for (DimensionChain& chain : chains)
        chain.side = freeSide(chain.side);
    while (!chains.isEmpty()) {
        QList<DimensionChain> row;
        QList<DimensionChain> rest;
        QList<std::pair<double, double>> taken;
        for (const DimensionChain& chain : std::as_const(chains)) {
            const auto extent = extentOf(chain);
            const auto meets = [&](const std::pair<double, double>& other) {
                return extent.first < other.second && other.first < extent.second;
            };
            if (chain.side != chains.first().side || std::ranges::any_of(taken, meets)) {
                rest.append(chain);
                continue;
            }
            row.append(chain);
            taken.append(extent);
        }
        add(row);
        chains = rest;
    }
}

void DimensionRows::add(const QList<DimensionChain>& row)
{
    if (row.isEmpty())
        return;
    double& reach = reach_[std::size_t(row.first().side)];
    const double line = std::max(row.first().lineDistance * factor_, reach > 0 ? reach + 3 * factor_ : 0);
    for (const DimensionChain& chain : row) {
        const QList<Label> labels = labelsOf(chain);
        place(chain, labels, line);
        for (const Label& label : labels)
            reach =
                std::max(reach, line + textDistance(chain, label.level) + chain.textSize * lineHeight / 2 * factor_);
    }
}

// From the line to the middle of the text.
double DimensionRows::textDistance(const DimensionChain& chain, int level) const
{
    return (chain.textDistance + std::max(level, 0) * levelHeight * chain.textSize) * factor_;
}

void DimensionRows::place(const DimensionChain& chain, const QList<Label>& labels, double line)
{
    // Across a neighbour an extension line would look like one of its mullions: it starts beyond.
    const bool hasNeighbour = !isFree(chain.side);
    const auto extension = [&](double along, double depth) {
        return QLineF(hasNeighbour ? beside(area_, chain.side, along, 5 * factor_)
                                   : beside(drawing_, chain.side, along, 5 * factor_ - depth),
            beside(area_, chain.side, along, line + 4 * factor_));
    };
    const double textHeight = chain.textSize * lineHeight * factor_;
    for (qsizetype i = 0; i < chain.spans.size(); ++i) {
        const DimensionSpan& span = chain.spans[i];
        const Label& label = labels[i];
        Dimension& dimension = dimensions_.emplaceBack(Dimension{
            .kind = chain.kind,
            .valueMm = span.valueMm,
            .line = {beside(area_, chain.side, span.from, line), beside(area_, chain.side, span.to, line)},
            .isUpright = isUpright(chain.side),
            .textSize = chain.textSize * factor_,
            .moved = span.moved,
        });
        if (i == 0 || chain.spans[i - 1].to != span.from)
            dimension.extensions.append(extension(span.from, span.fromDepth));
        dimension.extensions.append(extension(span.to, span.toDepth));
        if (label.level < 0)
            continue;
        dimension.text = label.text;
        dimension.textCenter =
            beside(area_, chain.side, (span.from + span.to) / 2, line + textDistance(chain, label.level));
        const QSizeF size = dimension.isUpright ? QSizeF(textHeight, label.width) : QSizeF(label.width, textHeight);
        dimension.textBox = QRectF(dimension.textCenter - QPointF(size.width() / 2, size.height() / 2), size);
    }
}

// Rows of two sides can meet beyond a corner when the drawing is smaller than its texts. An extension line of a row
// further out can run through a text.
void keepTextsApart(QList<Dimension>& dimensions, QList<QRectF> taken, double labelFactor)
{
    for (Dimension& dimension : dimensions) {
        if (dimension.text.isEmpty())
            continue;
        const auto meets = [&](const QRectF& other) { return dimension.textBox.intersects(other); };
        if (std::any_of(taken.begin(), taken.end(), meets))
            dimension.text.clear();
        else
            taken.append(dimension.textBox);
    }
    const double gap = 2 * labelFactor;
    for (const QRectF& text : std::as_const(taken)) {
        const QRectF hole = text.adjusted(-gap, -gap, gap, gap);
        for (Dimension& dimension : dimensions) {
            for (qsizetype i = dimension.extensions.size() - 1; i >= 0; --i) {
                if (!isCrossed(hole, dimension.extensions[i]))
                    continue;
                const QList<QLineF> rest = broken(dimension.extensions[i], hole);
                dimension.extensions.remove(i);
                dimension.extensions += rest;
            }
        }
    }
}

void openCrossings(QList<Dimension>& dimensions, double gap)
{
    QList<QLineF> chains;
    for (const Dimension& dimension : std::as_const(dimensions))
        chains.append(dimension.line);
    for (Dimension& dimension : dimensions) {
        for (const QLineF& chain : std::as_const(chains)) {
            const bool isUpright = chain.x1() == chain.x2();
            for (qsizetype i = dimension.extensions.size() - 1; i >= 0; --i) {
                const QLineF line = dimension.extensions[i];
                const double at = isUpright ? line.y1() : line.x1();
                const auto [from, to] =
                    isUpright ? std::minmax({chain.y1(), chain.y2()}) : std::minmax({chain.x1(), chain.x2()});
                if ((line.x1() == line.x2()) == isUpright || at < from + gap || at > to - gap)
                    continue; // beside it, or where the chain itself is divided
                const QPointF crossing = isUpright ? QPointF(chain.x1(), at) : QPointF(at, chain.y1());
                const QRectF hole(crossing - QPointF(gap, gap), QSizeF(2 * gap, 2 * gap));
                if (!isCrossed(hole, line))
                    continue;
                dimension.extensions.remove(i);
                dimension.extensions += broken(line, hole);
            }
        }
    }
}

DimensionLayout DimensionRows::take()
{
    keepTextsApart(dimensions_, {}, factor_);
    openCrossings(dimensions_, 4 * factor_);
    DimensionLayout layout{.dimensions = std::move(dimensions_), .bounds = drawing_};
    for (const Dimension& dimension : std::as_const(layout.dimensions))
        layout.bounds |= dimension.bounds();
    return layout;
}
