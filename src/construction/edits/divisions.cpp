#include "construction/edits/divisions.h"

#include "construction/edits/section_edits.h"

#include <algorithm>
#include <functional>

namespace {

constexpr double leastSectionMm = 85; // between two mullions, or a mullion and its frame
constexpr double leastCellMm = 50; // inside of a sash

PaneLayout layoutInMm(const Construction& construction)
{
    return layoutPanes(construction, frameGeometry(construction, drawingMetricsOf(construction), 1));
}

// The stored cuts that a key names, or null; they can be changed when the construction can.
template <typename Window>
auto cutsOf(Window& construction, const DivisionKey& division) -> decltype(&construction.rootSection.splitRatios)
{
    if (division.kind == DivisionKind::mullion) {
        auto* section = findNode(construction.rootSection, division.nodeId);
        return section ? &section->splitRatios : nullptr;
    }
    auto* leaf = findNode(construction.rootSection, division.leafId);
    if (!leaf || division.kind == DivisionKind::meetingLine)
        return nullptr;
    if (leaf->openingType == OpeningType::shtulp)
        return division.sash == 0 ? &leaf->shtulpLeftInnerRatios : &leaf->shtulpRightInnerRatios;
    auto* node = leaf->innerLayout ? findNode(*leaf->innerLayout, division.nodeId) : nullptr;
    return node ? &node->splitRatios : nullptr;
}

const MullionBand* bandOf(const PaneLayout& layout, const DivisionKey& division)
{
    const QList<MullionBand>* bands = &layout.mullions;
    if (division.kind == DivisionKind::impost) {
        const LeafArea* leaf = layout.leaf(division.leafId);
        if (!leaf || division.sash >= leaf->sashes.size())
            return nullptr;
        bands = &leaf->sashes[division.sash].imposts;
    }
    const auto found = std::ranges::find_if(*bands,
        [&](const MullionBand& band) { return band.nodeId == division.nodeId && band.index == division.index; });
    return found == bands->end() ? nullptr : &*found;
}

std::optional<DivisionPlace> meetingLinePlace(const PaneLayout& layout, const DivisionKey& division)
{
    const LeafArea* leaf = layout.leaf(division.leafId);
    if (!leaf || leaf->node.openingType != OpeningType::shtulp)
        return std::nullopt;
    return DivisionPlace{.area = leaf->rect, .cuts = {leaf->node.shtulpRatio}};
}

} // namespace

std::optional<DivisionPlace> placeOf(const Construction& construction, const DivisionKey& division)
{
    const PaneLayout layout = layoutInMm(construction);
    if (division.kind == DivisionKind::meetingLine)
        return meetingLinePlace(layout, division);
    const MullionBand* band = bandOf(layout, division);
    const QList<double>* cuts = cutsOf(construction, division);
    if (!band || !cuts || division.index >= cuts->size())
        return std::nullopt;
    return DivisionPlace{band->direction, band->area, *cuts, division.index};
}

Construction moveDivision(Construction construction, const DivisionKey& division, double atMm)
{
    const std::optional<DivisionPlace> place = placeOf(construction, division);
    if (!place || place->extent() <= 0)
        return construction;
    const double wanted = (atMm - place->start()) / place->extent();
    if (division.kind == DivisionKind::meetingLine) {
        findNode(construction.rootSection, division.leafId)->shtulpRatio = std::clamp(wanted, 0.3, 0.7);
        return construction;
    }
    const double room = (division.kind == DivisionKind::mullion ? leastSectionMm : leastCellMm) / place->extent();
    const int index = place->index;
    const double least = (index == 0 ? 0 : place->cuts[index - 1]) + room;
    const double most = (index + 1 == place->cuts.size() ? 1 : place->cuts[index + 1]) - room;
    if (least > most)
        return construction; // the neighbours leave no choice
    (*cutsOf(construction, division))[index] = std::clamp(wanted, least, most);
    if (division.kind == DivisionKind::impost)
        normalizeInnerSplit(*findNode(construction.rootSection, division.leafId));
    return construction;
}

Construction deleteDivisions(Construction construction, const QList<DivisionKey>& divisions)
{
    QList<DivisionKey> fromTheEnd = divisions; // the indices that are still to come stay right
    std::ranges::sort(fromTheEnd, std::greater(), &DivisionKey::index);
    for (const DivisionKey& division : fromTheEnd) {
        if (division.kind == DivisionKind::mullion) {
            if (SectionNode* section = findNode(construction.rootSection, division.nodeId))
                removeSectionDivision(*section, division.index);
            continue;
        }
        SectionNode* leaf = findNode(construction.rootSection, division.leafId);
        if (!leaf || division.kind == DivisionKind::meetingLine)
            continue;
        if (leaf->openingType == OpeningType::shtulp)
            removeShtulpHalfDivision(*leaf, division.sash == 0, division.index);
        else
            removeInnerDivision(*leaf, division.nodeId, division.index);
    }
    return construction;
}
