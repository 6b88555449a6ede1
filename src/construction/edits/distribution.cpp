/*
 * Spaces chosen division lines evenly, either by their axes or by the glass between them. `runsOf`
 * gathers neighbouring lines into runs, and `distribute` takes one run after another, computes its
 * cuts with the function it was given and puts them in through `withCuts`. Lines outside a run
 * keep their place and bound it. Where the spacing cannot be worked out, the cut functions answer
 * the old cuts.
 */
#include "construction/edits/distribution.h"

#include "construction/edits/cut_geometry.h"
#include "construction/edits/divisions.h"

#include <algorithm>
#include <numeric>

namespace {

// Lines of one node that stand side by side, and the cuts between which they are spaced.
struct Run {
    // The lines from `first.index` to `last`, both included; a single line has the same number
    // twice.
    DivisionKey first;
    int last = 0;
};

QList<Run> runsOf(const QList<DivisionKey>& divisions)
{
    QList<DivisionKey> sorted = divisions;
    std::ranges::sort(
        sorted, {}, [](const DivisionKey& key) { return std::tie(key.leafId, key.sash, key.nodeId, key.index); });
    QList<Run> runs;
    DivisionKey next;
    for (const DivisionKey& division : std::as_const(sorted)) {
        if (!runs.isEmpty() && division == next)
            runs.last().last = division.index;
        else
            runs.append({division, division.index});
        next = division;
        ++next.index;
    }
    return runs;
}

// Upright lines divide the width, level ones the height.
double alongOf(SplitDirection direction, const QRectF& rect)
{
    return direction == SplitDirection::vertical ? rect.width() : rect.height();
}

// The glass that a pane shows, from its first sash to its last one. Nothing for a section that is divided again.
std::optional<double> visibleGlass(const PaneLayout& layout, const QString& paneId, SplitDirection direction)
{
    const LeafArea* leaf = layout.leaf(paneId);
    if (!leaf)
        return std::nullopt;
    // A pane without sashes shows the glass of its own outline; under a slope that is measured by
    // the bounds of the contour.
    if (leaf->sashes.isEmpty())
        return alongOf(direction, leaf->contour ? boundsOf(*leaf->contour) : leaf->visibleRect);
    // One rectangle from the first sash to the last, so in a pair whatever stands between the two
    // glasses counts as glass too.
    return alongOf(
        direction, QRectF(leaf->sashes.first().visibleGlass.topLeft(), leaf->sashes.last().visibleGlass.bottomRight()));
}

// Of all parts of the node that a line cuts; empty where one of those beside the run is divided again.
QList<double> glassBetween(const Construction& construction, const Run& run, const DivisionPlace& place)
{
    const PaneLayout layout = layoutPanes(construction);
    QList<double> glassMm;
    if (run.first.kind == DivisionKind::impost) {
        const qsizetype parts = place.cuts.size() + 1;
        for (const QRectF& cell :
            cutRect(place.area, place.direction, place.cuts, parts, layout.frame.impostHalf()).children)
            glassMm.append(alongOf(place.direction, cell));
        return glassMm.mid(run.first.index, run.last - run.first.index + 2);
    }
    const SectionNode* section = findNode(construction.rootSection, run.first.nodeId);
    // Parts and cuts are matched by index below, which makes sense only when there is one child
    // more than there are cuts.
    if (section->children.size() != size_t(place.cuts.size() + 1))
        return {};
    for (int part = run.first.index; part <= run.last + 1; ++part) {
        const auto glass = visibleGlass(layout, section->children[size_t(part)].paneId, place.direction);
        if (!glass)
            return {};
        glassMm.append(*glass);
    }
    return glassMm;
}

// What the profiles take from each part does not depend on where the lines stand, so what is left is shared out in one
// step.
QList<double> equalGlassCuts(const Construction& construction, const Run& run, const DivisionPlace& place)
{
    // The profile share of a part is its length less its glass. Take an extent of 1000 with a cut
    // at 0.4 and glass of 300 and 540: the shares are 100 and 60, the mean glass is 420, and the
    // cut moves to 0.52, which leaves 420 on both sides.
    const QList<double> glassMm = glassBetween(construction, run, place);
    if (glassMm.isEmpty())
        return place.cuts;
    // The cuts of the run with its two bounds, one entry more than there are parts. After the last
    // line of the node the bound is 1, the end of the area.
    QList<double> edges = place.cuts.mid(run.first.index, glassMm.size() - 1);
    edges.prepend(place.cutBefore());
    edges.append(place.cuts.value(run.last + 1, 1));
    QList<double> profilesMm;
    for (qsizetype part = 0; part < glassMm.size(); ++part)
        profilesMm.append((edges[part + 1] - edges[part]) * place.extent() - glassMm[part]);

    const double eachMm = std::accumulate(glassMm.begin(), glassMm.end(), 0.0) / double(glassMm.size());
    const double leastMm = leastDistanceMm(run.first.kind);
    // One part that would fall below the least distance keeps the whole run as it was, as does a
    // mean without any glass.
    if (!(eachMm > 0) || std::ranges::any_of(profilesMm, [&](double mm) { return eachMm + mm < leastMm; }))
        return place.cuts;
    QList<double> cuts = place.cuts;
    double at = edges.first();
    // The bound after the run is not written: the shares add up to the old total, so the last part
    // ends there by itself.
    for (int cut = run.first.index; cut <= run.last; ++cut) {
        at += (eachMm + profilesMm[cut - run.first.index]) / place.extent();
        cuts[cut] = at;
    }
    return cuts;
}

// Ignores the thickness of the profiles; the construction is a parameter only to fit `CutsOfRun`.
// Two lines between 0.2 and 0.8 go to 0.4 and 0.6.
QList<double> equalAxisCuts(const Construction& /*construction*/, const Run& run, const DivisionPlace& place)
{
    const double before = place.cutBefore();
    const double after = place.cuts.value(run.last + 1, 1);
    const int lines = run.last - run.first.index + 1;
    QList<double> cuts = place.cuts;
    for (int line = 1; line <= lines; ++line)
        cuts[run.first.index + line - 1] = before + (after - before) * line / (lines + 1);
    return cuts;
}

using CutsOfRun = QList<double> (*)(const Construction&, const Run&, const DivisionPlace&);

Construction distribute(Construction construction, const QList<DivisionKey>& divisions, CutsOfRun cutsOfRun,
    const NonstandardProductionRules& rules)
{
    for (const Run& run : runsOf(divisions)) {
        // Looked up anew for every run, because the run before may have replaced the construction.
        const std::optional<DivisionPlace> place = placeOf(construction, run.first);
        // Skips keys that no longer lead to a place, areas without length, by which the cuts would
        // be divided, and indexes past the last cut. The meeting line of a pair is not moved here.
        if (place && place->extent() > 0 && run.last < place->cuts.size()
            && run.first.kind != DivisionKind::meetingLine)
            construction = withCuts(construction, run.first, *place, cutsOfRun(construction, run, *place), rules);
    }
    return construction;
}

} // namespace

// Only the lines of the root itself, not those of sections nested in it; an undivided root gives
// an empty list.
QList<DivisionKey> rootDivisions(const Construction& construction)
{
    const SectionNode& root = construction.rootSection;
    QList<DivisionKey> divisions;
    if (root.splitDirection)
        for (int i = 0; i < int(root.splitRatios.size()); ++i)
            divisions.append({.nodeId = root.paneId, .index = i});
    return divisions;
}

Construction distributeEqualAxis(
    Construction construction, const QList<DivisionKey>& divisions, const NonstandardProductionRules& rules)
{
    return distribute(std::move(construction), divisions, equalAxisCuts, rules);
}

Construction distributeEqualGlass(
    Construction construction, const QList<DivisionKey>& divisions, const NonstandardProductionRules& rules)
{
    return distribute(std::move(construction), divisions, equalGlassCuts, rules);
}

// Takes imposts that were chosen together with another line of the same node in the same sash. The
// count includes the line itself, hence more than one: of two lines in sash 0 and one in sash 1,
// the last stays where it is.
Construction distributeEqualGlassInSashes(Construction construction, const QList<DivisionKey>& divisions)
{
    QList<DivisionKey> together;
    for (const DivisionKey& division : divisions) {
        const auto isBeside = [&](const DivisionKey& other) {
            return other.leafId == division.leafId && other.sash == division.sash && other.nodeId == division.nodeId;
        };
        if (division.kind == DivisionKind::impost && std::ranges::count_if(divisions, isBeside) > 1)
            together.append(division);
    }
    return distribute(std::move(construction), together, equalGlassCuts, {});
}
