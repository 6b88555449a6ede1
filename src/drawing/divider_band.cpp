#include "drawing/divider_band.h"

#include "drawing/beads.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double near = 0.5; // drawing units: ends that are closer are the same

// A stretch of the band between the same neighbours.
struct Segment {
    double start = 0;
    double end = 0;
    bool isOpeningBefore = false;
    bool isOpeningAfter = false;
};

bool spanOpenAt(const QList<MullionSide>& side, double position)
{
    for (const MullionSide& span : side)
        if (position >= span.start - near && position <= span.end + near)
            return span.isOpening;
    if (side.isEmpty())
        return false;
    return position < side.first().start ? side.first().isOpening : side.last().isOpening;
}

QList<Segment> segmentsOf(const MullionBand& band)
{
    QList<double> ends{band.start, band.end};
    for (const auto* side : {&band.before, &band.after})
        for (const MullionSide& span : *side)
            ends << span.start << span.end;
    std::sort(ends.begin(), ends.end());
    ends.removeIf([&](double end) { return end < band.start || end > band.end; });

    QList<Segment> segments;
    for (qsizetype i = 1; i < ends.size(); ++i) {
        if (ends[i] - ends[i - 1] < near)
            continue;
        const double middle = (ends[i] + ends[i - 1]) / 2;
        segments.append({ends[i - 1], ends[i], spanOpenAt(band.before, middle), spanOpenAt(band.after, middle)});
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

} // namespace

void drawDividerFill(const DrawingContext& context, const MullionBand& band, bool hasBeads)
{
    const double half = context.metrics().mullionHalfMm * context.scale;
    const double bead = hasBeads ? context.metrics().mullionGlazingBeadMm * context.scale : 0;
    const BandCanvas canvas(context, band);
    for (const Segment& segment : segmentsOf(band))
        canvas.fill(segment.start, segment.end, half + (segment.isOpeningBefore ? 0 : bead),
            half + (segment.isOpeningAfter ? 0 : bead), context.profileColor);
}

void drawDividerOutline(const DrawingContext& context, const MullionBand& band, bool hasBeads)
{
    const double half = context.metrics().mullionHalfMm * context.scale;
    const double bead = hasBeads ? context.metrics().mullionGlazingBeadMm * context.scale : 0;
    const BandCanvas canvas(context, band);
    for (const Segment& segment : segmentsOf(band)) {
        const double before = half + (segment.isOpeningBefore ? 0 : bead);
        const double after = half + (segment.isOpeningAfter ? 0 : bead);
        const bool isFirst = segment.start - band.start < near;
        const bool isLast = band.end - segment.end < near;
        const double start = segment.start + (isFirst ? bead : 0);
        const double end = segment.end - (isLast ? bead : 0);
        if (end > start) {
            canvas.line(start, -before, end, -before, Qt::black, edgeStroke);
            canvas.line(start, after, end, after, Qt::black, edgeStroke);
        }
        if (!hasBeads)
            continue;

        // An end that stops at another band is let into it: its edge goes, a joint comes.
        if (isFirst && !band.startsAtFrame) {
            canvas.fill(segment.start - 2, start, before + 2, after + 2, context.profileColor);
            canvas.line(segment.start, -before, segment.start, after, jointColor, jointStroke);
        }
        if (isLast && !band.endsAtFrame) {
            canvas.fill(end, segment.end + 2, before + 2, after + 2, context.profileColor);
            canvas.line(segment.end, -before, segment.end, after, jointColor, jointStroke);
        }

        for (const int side : {-1, 1}) {
            if (side < 0 ? segment.isOpeningBefore : segment.isOpeningAfter)
                continue;
            canvas.line(segment.start + bead, side * half, segment.end - bead, side * half, context.profileJointColor,
                beadStroke);
            if (isFirst)
                canvas.line(segment.start, side * half, start, side * (half + bead), beadColor, beadStroke);
            if (isLast)
                canvas.line(segment.end, side * half, end, side * (half + bead), beadColor, beadStroke);
        }
    }
}
