#include "drawing/divider_band.h"

#include "drawing/beads.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double near = 0.5; // drawing units: ends that are closer are the same

enum class Neighbour { glass, sash, band };

// A stretch of the band between the same neighbours.
struct Segment {
    double start = 0;
    double end = 0;
    Neighbour before = Neighbour::glass;
    Neighbour after = Neighbour::glass;
};

// Between two panes another band ends at this one.
Neighbour neighbourAt(const QList<MullionSide>& side, double position)
{
    if (side.isEmpty())
        return Neighbour::glass;
    const auto kind = [](const MullionSide& pane) { return pane.isOpening ? Neighbour::sash : Neighbour::glass; };
    if (position < side.first().start)
        return kind(side.first());
    if (position > side.last().end)
        return kind(side.last());
    for (const MullionSide& pane : side)
        if (position >= pane.start && position <= pane.end)
            return kind(pane);
    return Neighbour::band;
}

QList<Segment> segmentsOf(const MullionBand& band)
{
    QList<double> ends{band.start, band.end};
    for (const auto* side : {&band.before, &band.after})
        for (const MullionSide& pane : *side)
            ends << pane.start << pane.end;
    std::sort(ends.begin(), ends.end());
    ends.removeIf([&](double end) { return end < band.start || end > band.end; });

    QList<Segment> segments;
    double start = band.start;
    for (double end : std::as_const(ends)) {
        const double middle = (start + end) / 2;
        const Segment next{start, end, neighbourAt(band.before, middle), neighbourAt(band.after, middle)};
        if (end - start < near)
            continue;
        if (!segments.isEmpty() && segments.last().before == next.before && segments.last().after == next.after)
            segments.last().end = end;
        else
            segments.append(next);
        start = end;
    }
    return segments;
}

// Draws in the band's own directions, so that upright and level ones share their code.
class BandCanvas {
public:
    BandCanvas(const DrawingContext& context, const MullionBand& band)
        : canvas_(context.canvas), isUpright_(band.direction == SplitDirection::vertical), center_(band.position)
    {
    }

    QPointF point(double along, double across) const
    {
        return isUpright_ ? QPointF(center_ + across, along) : QPointF(along, center_ + across);
    }
    void fill(double start, double end, double before, double after, const QColor& color) const
    {
        canvas_.fill(QRectF(point(start, -before), point(end, after)), color);
    }
    void line(double start, double startAcross, double end, double endAcross, const QColor& color, double width) const
    {
        canvas_.line(point(start, startAcross), point(end, endAcross), color, width);
    }

private:
    const Canvas& canvas_;
    bool isUpright_;
    double center_;
};

// From the centre line to the edge of the glass, of the sash's opening, or of the band that ends there.
double halfWidth(const DrawingContext& context, Neighbour neighbour, bool hasBeads)
{
    const ProfileDrawingMetrics& metrics = context.metrics();
    const bool isBeadVisible = hasBeads && neighbour == Neighbour::glass;
    return (metrics.mullionHalfMm + (isBeadVisible ? metrics.mullionGlazingBeadMm : 0)) * context.scale;
}

} // namespace

void drawDividerFill(const DrawingContext& context, const MullionBand& band, bool hasBeads)
{
    const BandCanvas canvas(context, band);
    for (const Segment& segment : segmentsOf(band))
        canvas.fill(segment.start, segment.end, halfWidth(context, segment.before, hasBeads),
            halfWidth(context, segment.after, hasBeads), context.profileColor);
}

void drawDividerOutline(const DrawingContext& context, const MullionBand& band, bool hasBeads)
{
    const double half = context.metrics().mullionHalfMm * context.scale;
    const double bead = hasBeads ? context.metrics().mullionGlazingBeadMm * context.scale : 0;
    const BandCanvas canvas(context, band);
    const auto drawSide = [&](const Segment& segment, Neighbour neighbour, int side) {
        if (neighbour == Neighbour::band)
            return;
        const bool isFirst = segment.start == band.start;
        const bool isLast = segment.end == band.end;
        const double start = segment.start + (isFirst ? bead : 0);
        const double end = segment.end - (isLast ? bead : 0);
        const double edge = side * halfWidth(context, neighbour, hasBeads);
        if (end > start)
            canvas.line(start, edge, end, edge, Qt::black, edgeStroke);
        if (!hasBeads || neighbour != Neighbour::glass)
            return;
        canvas.line(segment.start, side * half, segment.end, side * half, context.profileJointColor, beadStroke);
        if (isFirst)
            canvas.line(segment.start, side * half, start, edge, beadColor, beadStroke);
        if (isLast)
            canvas.line(segment.end, side * half, end, edge, beadColor, beadStroke);
    };
    const QList<Segment> segments = segmentsOf(band);
    for (const Segment& segment : segments) {
        drawSide(segment, segment.before, -1);
        drawSide(segment, segment.after, 1);
    }
    if (!band.startsAtFrame)
        canvas.line(band.start, -half, band.start, half, jointColor, jointStroke);
    if (!band.endsAtFrame)
        canvas.line(band.end, -half, band.end, half, jointColor, jointStroke);
}
