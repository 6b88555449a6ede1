#include "drawing/dimensions/dimension_spans.h"

#include <algorithm>
#include <cmath>

QList<DimensionCutLine> cutsOf(
    const QList<MullionBand>& mullions, SplitDirection direction, const QString& leafId, int sash)
{
    const DivisionKind kind = leafId.isEmpty() ? DivisionKind::mullion : DivisionKind::impost;
    QList<DimensionCutLine> found;
    for (const MullionBand& mullion : mullions)
        if (mullion.direction == direction)
            found.append({mullion.position, {{kind, leafId, sash, mullion.nodeId, mullion.index}}});
    std::ranges::sort(found, {}, &DimensionCutLine::positionMm);
    QList<DimensionCutLine> cuts;
    for (const DimensionCutLine& cut : std::as_const(found)) {
        if (!cuts.isEmpty() && cut.positionMm - cuts.last().positionMm < 0.5)
            cuts.last().divisions += cut.divisions;
        else
            cuts.append(cut);
    }
    return cuts;
}

QList<DimensionSpan> spansOf(
    const QList<DimensionCutLine>& cuts, double startMm, double endMm, int totalMm, double scale)
{
    QList<DimensionSpan> spans;
    double fromMm = startMm;
    int wholeFromMm = 0;
    std::optional<DivisionKey> from;
    for (const DimensionCutLine& cut : cuts) {
        const int wholeToMm =
            std::clamp(roundedMm(cut.positionMm - startMm), wholeFromMm, std::max(totalMm, wholeFromMm));
        spans.append({.from = fromMm * scale,
            .to = cut.positionMm * scale,
            .valueMm = wholeToMm - wholeFromMm,
            .moved = {cut.divisions, fromMm, 1, from}});
        fromMm = cut.positionMm;
        from = cut.divisions.first();
        wholeFromMm = wholeToMm;
    }
    DimensionSpan& last = spans.emplaceBack(
        DimensionSpan{.from = fromMm * scale, .to = endMm * scale, .valueMm = std::max(totalMm - wholeFromMm, 0)});
    if (!cuts.isEmpty())
        last.moved = {cuts.last().divisions, startMm + totalMm, -1};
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
