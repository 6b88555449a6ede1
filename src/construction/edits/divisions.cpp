#include "construction/edits/divisions.h"

#include "construction/edits/cut_geometry.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/opening_types.h"
#include "construction/edits/section_edits.h"

#include <algorithm>
#include <functional>

using namespace Qt::StringLiterals;

namespace {

bool areSame(const QList<double>& cuts, const QList<double>& others)
{
    return std::ranges::equal(cuts, others, [](double a, double b) { return std::abs(a - b) <= 1e-9; });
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

QList<double> DivisionPlace::cutsWith(double ratio) const
{
    QList<double> changed = cuts;
    changed[index] = ratio;
    return changed;
}

std::optional<DivisionPlace> placeOf(const Construction& construction, const DivisionKey& division)
{
    const PaneLayout layout = layoutPanes(construction);
    if (division.kind == DivisionKind::meetingLine)
        return meetingLinePlace(layout, division);
    const MullionBand* band = bandOf(layout, division);
    const QList<double>* cuts = cutsOf(construction, division);
    if (!band || !cuts || division.index >= cuts->size())
        return std::nullopt;
    return DivisionPlace{band->direction, band->area, *cuts, division.index};
}

double leastDistanceMm(DivisionKind kind)
{
    return kind == DivisionKind::mullion ? 85 : 50;
}

Construction withCuts(Construction construction, const DivisionKey& division, const DivisionPlace& place,
    const QList<double>& cuts, const NonstandardProductionRules& rules)
{
    if (areSame(cuts, place.cuts))
        return construction;
    if (division.kind == DivisionKind::meetingLine) {
        findNode(construction.rootSection, division.leafId)->shtulpRatio = cuts.first();
        return construction;
    }
    if (division.kind == DivisionKind::impost) {
        *cutsOf(construction, division) = cuts;
        normalizeInnerSplit(*findNode(construction.rootSection, division.leafId));
        return construction;
    }
    const SectionNode* section = findNode(construction.rootSection, division.nodeId);
    for (qsizetype i = 0; i < cuts.size(); ++i)
        if (cuts[i] != place.cuts[i]
            && !checkCutGeometry(construction, {section, place.area, place.direction, cuts[i]}, rules))
            return construction;
    *cutsOf(construction, division) = cuts;
    return construction;
}

namespace {

// What the parts of a section need so that nothing inside of them gets narrower than a pane may be: their own cuts move
// with their edges.
class RoomForParts {
public:
    RoomForParts(const Construction& construction, SplitDirection direction)
        : direction_(direction), mullionHalfMm_(drawingMetricsOf(construction).mullionHalfMm)
    {
    }

    // From the cut before a part to the one behind it.
    double ofPart(const SectionNode& section, int part) const
    {
        const int last = int(section.children.size()) - 1;
        const int mullions = (part > 0 ? 1 : 0) + (part < last ? 1 : 0);
        const double inside = insideOf(section.children[size_t(part)]);
        return std::max(leastDistanceMm(DivisionKind::mullion), inside > 0 ? inside + mullions * mullionHalfMm_ : 0);
    }

private:
    double insideOf(const SectionNode& section) const
    {
        const int parts = int(section.children.size());
        const bool isCutAlong = section.splitDirection == direction_ && section.splitRatios.size() + 1 == parts;
        double needed = 0;
        for (int i = 0; i < parts; ++i) {
            const double from = isCutAlong && i > 0 ? section.splitRatios[i - 1] : 0;
            const double to = isCutAlong && i < parts - 1 ? section.splitRatios[i] : 1;
            if (to > from)
                needed = std::max(
                    needed, (isCutAlong ? ofPart(section, i) : insideOf(section.children[size_t(i)])) / (to - from));
        }
        return needed;
    }

    SplitDirection direction_;
    double mullionHalfMm_;
};

} // namespace

Construction moveDivision(
    Construction construction, const DivisionKey& division, double atMm, const NonstandardProductionRules& rules)
{
    const std::optional<DivisionPlace> place = placeOf(construction, division);
    if (!place || place->extent() <= 0)
        return construction;
    const bool isMullion = division.kind == DivisionKind::mullion;
    const double room = leastDistanceMm(division.kind) / place->extent();
    double least = place->cutBefore() + room;
    double most = place->cutAfter() - room;
    if (division.kind == DivisionKind::meetingLine) {
        least = 0.3;
        most = 0.7;
    } else if (const SectionNode* section = isMullion ? findNode(construction.rootSection, division.nodeId) : nullptr;
               section && place->index + 1 < int(section->children.size())) {
        // A part that is too narrow for its own cuts already may stay as it is.
        const double now = place->cuts[place->index];
        const RoomForParts rooms(construction, place->direction);
        const auto shareOf = [&](int part) { return rooms.ofPart(*section, part) / place->extent(); };
        least = std::max(least, std::min(now, place->cutBefore() + shareOf(place->index)));
        most = std::min(most, std::max(now, place->cutAfter() - shareOf(place->index + 1)));
    }
    if (!(least <= most))
        return construction; // the neighbours leave no choice
    double ratio = std::clamp((atMm - place->start()) / place->extent(), least, most);
    if (isMullion)
        ratio = clampCutToGeometry(
            construction, {findNode(construction.rootSection, division.nodeId), place->area, place->direction, ratio});
    return withCuts(std::move(construction), division, *place, place->cutsWith(ratio), rules);
}

Construction centerMullion(
    Construction construction, const DivisionKey& division, const NonstandardProductionRules& rules)
{
    const std::optional<DivisionPlace> place = placeOf(construction, division);
    if (!place)
        return construction;
    double ratio = (place->cutBefore() + place->cutAfter()) / 2;
    if (division.kind == DivisionKind::mullion)
        ratio = clampCutToGeometry(
            construction, {findNode(construction.rootSection, division.nodeId), place->area, place->direction, ratio});
    return withCuts(std::move(construction), division, *place, place->cutsWith(ratio), rules);
}

bool canAlignMullions(const Construction& construction, const DivisionKey& mullion, const DivisionKey& with)
{
    if (mullion.kind != DivisionKind::mullion || with.kind != DivisionKind::mullion || mullion.nodeId == with.nodeId)
        return false;
    const SectionNode* section = findNode(construction.rootSection, mullion.nodeId);
    const SectionNode* other = findNode(construction.rootSection, with.nodeId);
    // Inside of a part that the other one bounds, a mullion moves along with it: the two never meet.
    const bool isNested = section && other && (findNode(*section, with.nodeId) || findNode(*other, mullion.nodeId));
    return section && other && !isNested && section->splitDirection == other->splitDirection;
}

bool hasMullionToAlignWith(const Construction& construction, const DivisionKey& mullion)
{
    return std::ranges::any_of(layoutPanes(construction).mullions, [&](const MullionBand& band) {
        return canAlignMullions(construction, mullion, {.nodeId = band.nodeId, .index = band.index});
    });
}

Construction alignMullionTo(Construction construction, const DivisionKey& mullion, const DivisionKey& with,
    const NonstandardProductionRules& rules)
{
    const std::optional<DivisionPlace> place = placeOf(construction, with);
    if (!place || !canAlignMullions(construction, mullion, with))
        return construction;
    return moveDivision(std::move(construction), mullion, place->positionMm(), rules);
}

Construction deleteDivisions(Construction construction, const QList<DivisionKey>& divisions)
{
    const Construction before = construction;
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
    followLeaves(construction, before);
    return withFillingsOfPlaces(std::move(construction), before);
}

QString deletionLabel(qsizetype divisions)
{
    return divisions == 1 ? u"Удаление деления"_s : u"Удаление %1 делений"_s.arg(divisions);
}

int mullionCutAdjustment(const Construction& construction, const DivisionKey& mullion)
{
    const SectionNode* section = findNode(construction.rootSection, mullion.nodeId);
    return section ? section->mullionCutLengthAdjustmentsMm.value(mullion.index) : 0;
}

Construction withMullionCutAdjustment(Construction construction, const DivisionKey& mullion, int mm)
{
    SectionNode* section = findNode(construction.rootSection, mullion.nodeId);
    if (!section || mullion.index < 0 || mullion.index >= section->splitRatios.size())
        return construction;
    QList<int> adjustments =
        normalizeMullionCutAdjustments(section->mullionCutLengthAdjustmentsMm, section->splitRatios.size());
    adjustments[mullion.index] = mm;
    section->mullionCutLengthAdjustmentsMm = normalizeMullionCutAdjustments(adjustments, adjustments.size());
    return construction;
}
