#include "construction/edits/area_actions.h"

#include "construction/edits/cut_geometry.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/opening_types.h"
#include "construction/edits/section_edits.h"
#include "construction/geometry/area_keys.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct LeafPlace {
    SectionNode* parent = nullptr; // none for a construction of one pane
    SectionNode* leaf = nullptr;
    int index = 0;
};

LeafPlace placeOfLeaf(SectionNode& section, const QString& leafId)
{
    if (section.paneId == leafId)
        return {.leaf = &section};
    for (int i = 0; i < int(section.children.size()); ++i) {
        const LeafPlace place = placeOfLeaf(section.children[i], leafId);
        if (place.leaf)
            return place.parent ? place : LeafPlace{&section, place.leaf, i};
    }
    return {};
}

// Beside its neighbours where they are cut the same way, else within itself.
void splitLeaf(const LeafPlace& place, SplitDirection direction, double firstRatio)
{
    if (place.parent && place.parent->splitDirection == direction) {
        splitChildSegment(*place.parent, place.index);
        return;
    }
    splitSection(*place.leaf, direction);
    if (place.leaf->splitRatios.size() == 1)
        place.leaf->splitRatios = {firstRatio};
}

void splitGlass(SectionNode& leaf, const AreaTarget& area, SplitDirection direction)
{
    if (leaf.openingType == OpeningType::shtulp)
        splitShtulpHalf(leaf, area.sash == 0, direction);
    else if (area.cellId.isEmpty())
        splitLeafInnerArea(leaf, direction);
    else
        splitInnerCell(leaf, area.cellId, direction);
}

// An impost leaves glass on both of its sides, enough for it to be moved later.
bool hasRoomInSashes(const Construction& construction, const QString& leafId)
{
    constexpr double leastGlassMm = 50;
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(leafId);
    return leaf && std::ranges::all_of(leaf->sashes, [](const SashArea& sash) {
        return std::ranges::all_of(sash.cells, [](const GlassCell& cell) {
            return cell.rect.width() >= leastGlassMm && cell.rect.height() >= leastGlassMm;
        });
    });
}

SplitDirection directionIn(const QString& key)
{
    return key.endsWith(u'h') ? SplitDirection::horizontal : SplitDirection::vertical;
}

} // namespace

QString areaKeyOf(const Construction& construction, const AreaTarget& area)
{
    const SectionNode* leaf = findNode(construction.rootSection, area.leafId);
    if (leaf && leaf->openingType == OpeningType::shtulp)
        return shtulpAreaKey(area.leafId, area.sash == 0, area.cellPath);
    if (area.cellPath.isEmpty() || area.cellPath == "0"_L1)
        return sectionAreaKey(area.leafId);
    return innerAreaKey(area.leafId, area.cellPath);
}

Construction applyAreaMenuAction(
    const PositionDraft& draft, const AreaTarget& area, const QString& key, const NonstandardProductionRules& rules)
{
    Construction construction = draft.construction();
    const LeafPlace place = placeOfLeaf(construction.rootSection, area.leafId);
    if (!place.leaf)
        return construction;
    SectionNode& leaf = *place.leaf;

    if (key == "split_h"_L1 || key == "split_v"_L1) {
        if (const auto ratio = firstSplitRatio(construction, area, directionIn(key), rules))
            splitLeaf(place, directionIn(key), *ratio);
    } else if (key == "unsplit"_L1) {
        resetSectionToLeaf(leaf);
        followLeaves(construction, draft.construction());
    } else if (key.startsWith("inner_"_L1)) {
        splitGlass(leaf, area, directionIn(key));
        if (!hasRoomInSashes(construction, area.leafId))
            return draft.construction();
        return withFillingsOfCells(construction, draft.construction());
    } else if (key == "hinge_left"_L1 || key == "hinge_right"_L1) {
        leaf.handleSide = key.section(u'_', -1);
    } else if (key.endsWith("lead_left"_L1) || key.endsWith("lead_right"_L1)) {
        leaf.shtulpLeadingSide = key.section(u'_', -1);
    } else if (key == "to_fixed"_L1) {
        return convertShtulpToFixed(construction, area.leafId);
    } else if (key == "type_office_door"_L1) {
        return withOpeningType(construction, area.leafId, OpeningType::turn, SectionProfileUsage::officeDoor,
            defaultHandleSide(draft, area.leafId));
    } else if (const auto type = openingTypeNamed(key.mid(5)); type && key.startsWith("type_"_L1)) {
        return withOpeningType(
            construction, area.leafId, *type, SectionProfileUsage::window, defaultHandleSide(draft, area.leafId));
    }
    return construction;
}

QString historyLabelOf(const QString& areaActionKey)
{
    static const QHash<QString, QString> labels{
        {u"split_h"_s, u"Добавление импоста"_s},
        {u"split_v"_s, u"Добавление импоста"_s},
        {u"unsplit"_s, u"Удаление разделения"_s},
        {u"inner_split_h"_s, u"Импост в створке"_s},
        {u"inner_split_v"_s, u"Импост в створке"_s},
        {u"inner_h"_s, u"Импост в створке штульпа"_s},
        {u"inner_v"_s, u"Импост в створке штульпа"_s},
        {u"hinge_left"_s, u"Изменение стороны петель"_s},
        {u"hinge_right"_s, u"Изменение стороны петель"_s},
        {u"shtulp_lead_left"_s, u"Изменение ведущей створки"_s},
        {u"shtulp_lead_right"_s, u"Изменение ведущей створки"_s},
        {u"lead_left"_s, u"Изменение ведущей створки"_s},
        {u"lead_right"_s, u"Изменение ведущей створки"_s},
        {u"to_fixed"_s, u"Преобразование в глухое"_s},
    };
    return labels.value(areaActionKey, u"Изменение типа открывания"_s);
}

std::optional<double> firstSplitRatio(const Construction& construction, const AreaTarget& area,
    SplitDirection direction, const NonstandardProductionRules& rules)
{
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(area.leafId);
    if (!leaf)
        return std::nullopt;
    if (construction.outerShape.kind == OuterShapeKind::arch) {
        const bool isWhole = leaf->parentId.isEmpty() && leaf->node.openingType == OpeningType::fixed;
        const auto range = isWhole && direction == SplitDirection::horizontal
            ? archSpringCutRange(construction, leaf->rect)
            : std::nullopt;
        return range ? std::optional((range->least + range->most) / 2) : std::nullopt;
    }
    const bool isFree = canSplitAtHalf(construction, {&leaf->node, leaf->rect, direction}, rules);
    return isFree ? std::optional(0.5) : std::nullopt;
}
