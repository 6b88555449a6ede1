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
    std::ranges::sort(cuts, {}, &DimensionCutLine::positionMm);
    const auto repeated = std::ranges::unique(cuts, [](const DimensionCutLine& kept, const DimensionCutLine& next) {
        return next.positionMm - kept.positionMm < 0.5;
    });
    cuts.erase(repeated.begin(), repeated.end());
    return cuts;
}

QList<DimensionSpan> spansOf(
    const QList<DimensionCutLine>& cuts, double startMm, double endMm, int totalMm, double scale)
{
    QList<DimensionSpan> spans;
    double from = startMm * scale;
    int fromMm = 0;
    for (const DimensionCutLine& cut : cuts) {
        const int toMm = std::clamp(roundedMm(cut.positionMm - startMm), fromMm, std::max(totalMm, fromMm));
        const double to = cut.positionMm * scale;
        spans.append({.from = from, .to = to, .valueMm = toMm - fromMm, .cut = cut.moved});
        from = to;
        fromMm = toMm;
    }
    spans.append({.from = from, .to = endMm * scale, .valueMm = std::max(totalMm - fromMm, 0)});
    if (!cuts.isEmpty())
        spans.last().cut = cuts.last().moved;
    return spans;
}

int wholeMm(double mm)
{
    return std::isfinite(mm) ? int(std::clamp(mm, 0.0, 1e6)) : 0;
}

// Half a millimetre counts as a whole one, though the straight pieces of a round edge miss it by some thousandths.
int roundedMm(double mm)
{
    return wholeMm(mm + 0.5 + 0.005);
}
