#include "drawing/dimensions/dimension_spans.h"

#include <algorithm>
#include <cmath>

QList<DimensionCutLine> cutsOf(
    const QList<MullionBand>& mullions, SplitDirection direction, const QString& leafId, int sash)
{
    QList<DimensionCutLine> cuts;
    for (const MullionBand& mullion : mullions)
        if (mullion.direction == direction)
            cuts.append({mullion.position, {leafId, sash, mullion.nodeId, mullion.index}});
    std::ranges::sort(cuts, {}, &DimensionCutLine::position);
    const auto repeated = std::ranges::unique(cuts,
        [](const DimensionCutLine& kept, const DimensionCutLine& next) { return next.position - kept.position < 0.5; });
    cuts.erase(repeated.begin(), repeated.end());
    return cuts;
}

QList<DimensionSpan> spansOf(const QList<DimensionCutLine>& cuts, double start, double end, double scale, int totalMm)
{
    QList<DimensionSpan> spans;
    double from = start;
    int fromMm = 0;
    for (const DimensionCutLine& cut : cuts) {
        const int toMm = std::clamp(roundedMm((cut.position - start) / scale), fromMm, std::max(totalMm, fromMm));
        spans.append({.from = from, .to = cut.position, .valueMm = toMm - fromMm, .cut = cut.moved});
        from = cut.position;
        fromMm = toMm;
    }
    spans.append({.from = from, .to = end, .valueMm = std::max(totalMm - fromMm, 0)});
    if (!cuts.isEmpty())
        spans.last().cut = cuts.last().moved;
    return spans;
}

int wholeMm(double mm)
{
    return std::isfinite(mm) ? int(std::clamp(mm, 0.0, 1e6)) : 0;
}

// Half a millimetre counts as a whole one, whatever the drawing's scale made of it.
int roundedMm(double mm)
{
    return wholeMm(mm + 0.5 + 1e-6);
}
