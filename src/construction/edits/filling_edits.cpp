#include "construction/edits/filling_edits.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

int cellsOf(const InnerLayoutNode& node)
{
    if (node.children.empty() || !node.splitDirection || node.splitRatios.isEmpty())
        return 1;
    int count = 0;
    for (const InnerLayoutNode& child : node.children)
        count += cellsOf(child);
    return count;
}

int cellsOfHalf(const QString& direction, const QList<double>& cuts)
{
    return direction.isEmpty() ? 1 : int(cuts.size()) + 1;
}

int panesOf(const SectionNode& node)
{
    if (!isLeaf(node)) {
        int count = 0;
        for (const SectionNode& child : node.children)
            count += panesOf(child);
        return count;
    }
    if (node.openingType == OpeningType::shtulp)
        return cellsOfHalf(node.shtulpLeftInnerDirection, node.shtulpLeftInnerRatios)
            + cellsOfHalf(node.shtulpRightInnerDirection, node.shtulpRightInnerRatios);
    const InnerLayoutNode* division = isOpeningLeaf(node) ? effectiveInnerLayout(node) : nullptr;
    return division ? cellsOf(*division) : 1;
}

// Of the cells in one sash, without the filling of the whole leaf.
QMap<QString, GlassSnapshot> takeFillingsOfCells(Construction& construction, const LeafArea& leaf, int sash)
{
    QMap<QString, GlassSnapshot> fillings;
    for (const GlassCell& cell : leaf.sashes[sash].cells) {
        const QString key = areaKeyOf(construction, {.leafId = leaf.node.paneId, .sash = sash, .cellPath = cell.path});
        const auto stored = construction.fillingOverrides.constFind(key);
        if (key == sectionAreaKey(leaf.node.paneId) || stored == construction.fillingOverrides.constEnd())
            continue;
        fillings.insert(cell.path, *stored);
        construction.fillingOverrides.remove(key);
    }
    return fillings;
}

// The section whose first part has this id, or null.
const SectionNode* sectionBegunBy(const SectionNode& section, const QString& paneId)
{
    if (isLeaf(section))
        return nullptr;
    if (section.children.front().paneId == paneId)
        return &section;
    for (const SectionNode& child : section.children)
        if (const SectionNode* found = sectionBegunBy(child, paneId))
            return found;
    return nullptr;
}

// The pane that stood where a mullion has made a new one, or left one behind: the first one there, by its place in the
// division. On the drawing a sash begins elsewhere than a fixed pane.
QString formerPaneOf(const SectionNode& root, const SectionNode& before, const QString& paneId)
{
    const SectionNode* former = findNode(before, paneId); // now undivided
    if (const SectionNode* divided = former ? nullptr : sectionBegunBy(root, paneId))
        former = findNode(before, divided->paneId);
    while (former && !isLeaf(*former))
        former = &former->children.front();
    return former ? former->paneId : QString();
}

void takeFillingFrom(
    Construction& construction, const Construction& before, const PaneLayout& was, const LeafArea& leaf)
{
    const LeafArea* old = was.leaf(formerPaneOf(construction.rootSection, before.rootSection, leaf.node.paneId));
    if (!old)
        return;
    const bool hasCells = !old->sashes.isEmpty() && !old->sashes.first().cells.isEmpty();
    const QString cell = hasCells ? old->sashes.first().cells.first().path : u"0"_s;
    if (const GlassSnapshot* filling = ownFillingOf(before, {.leafId = old->node.paneId, .cellPath = cell}))
        construction.fillingOverrides.insert(
            areaKeyOf(construction, {.leafId = leaf.node.paneId, .cellPath = u"0"_s}), *filling);
}

// So that a single cell can have the common filling again while the others keep what their sash or pair was given.
void giveWholeFillingToCells(Construction& construction, const QString& leafId)
{
    const auto whole = construction.fillingOverrides.constFind(sectionAreaKey(leafId));
    if (whole == construction.fillingOverrides.constEnd())
        return;
    const GlassSnapshot filling = *whole;
    construction.fillingOverrides.remove(sectionAreaKey(leafId));
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(leafId);
    for (int sash = 0; leaf && sash < leaf->sashes.size(); ++sash)
        for (const GlassCell& cell : leaf->sashes[sash].cells) {
            const QString key = areaKeyOf(construction, {.leafId = leafId, .sash = sash, .cellPath = cell.path});
            if (!construction.fillingOverrides.contains(key))
                construction.fillingOverrides.insert(key, filling);
        }
}

} // namespace

Construction applyFillingChoice(Construction construction, const std::optional<ConstructorCatalogItem>& filling)
{
    construction.glassApplicability = ConfigApplicability::applicable;
    construction.glassSnapshot = filling ? std::optional(glassSnapshotOf(*filling)) : std::nullopt;
    construction.fillingOverrides.clear();
    construction.setAside.fillings.clear();
    return construction;
}

Construction applyFillingMode(Construction construction, GlassSelectionMode mode)
{
    const bool isWithout = mode == GlassSelectionMode::withoutGlass;
    construction.glassApplicability = isWithout ? ConfigApplicability::notApplicable : ConfigApplicability::applicable;
    if (mode != GlassSelectionMode::selectNow)
        construction.glassSnapshot.reset();
    construction.fillingOverrides.clear();
    construction.setAside.fillings.clear();
    return construction;
}

Construction applyAreaFilling(
    Construction construction, const QString& areaKey, const std::optional<ConstructorCatalogItem>& filling)
{
    if (!filling) {
        giveWholeFillingToCells(construction, areaKey.section(u':', 1, 1));
        construction.fillingOverrides.remove(areaKey);
        return construction;
    }
    construction.glassApplicability = ConfigApplicability::applicable;
    construction.fillingOverrides.insert(areaKey, glassSnapshotOf(*filling));
    return construction;
}

Construction withFillingsOfPlaces(Construction construction, const Construction& before)
{
    if (construction.fillingOverrides.isEmpty())
        return construction;
    const PaneLayout layoutBefore = layoutPanes(before);
    for (const LeafArea& leaf : layoutPanes(construction).leaves) {
        const LeafArea* was = layoutBefore.leaf(leaf.node.paneId);
        if (!was)
            takeFillingFrom(construction, before, layoutBefore, leaf);
        if (!was || was->node == leaf.node || was->sashes.size() != leaf.sashes.size())
            continue;
        for (int sash = 0; sash < leaf.sashes.size(); ++sash) {
            const auto fillings = takeFillingsOfCells(construction, *was, sash);
            for (const GlassCell& cell : leaf.sashes[sash].cells) {
                const QPointF corner = cell.rect.topLeft() + QPointF(1, 1);
                const auto there = std::ranges::find_if(
                    was->sashes[sash].cells, [&](const GlassCell& other) { return other.rect.contains(corner); });
                if (there != was->sashes[sash].cells.end() && fillings.contains(there->path))
                    construction.fillingOverrides.insert(
                        areaKeyOf(construction, {.leafId = leaf.node.paneId, .sash = sash, .cellPath = cell.path}),
                        fillings.value(there->path));
            }
        }
    }
    return construction;
}

Construction withCommonFilling(Construction construction)
{
    if (!hasDifferingAreaFillings(construction))
        return construction;
    const QList<GlassArea> areas = glassAreas(layoutPanes(construction));
    if (areas.size() != constructionPaneCount(construction)) // one has no room for glass at the moment
        return construction;
    const GlassSnapshot* first = ownFillingOf(construction, areas.first().place);
    const auto hasSame = [&](const GlassArea& area) {
        const GlassSnapshot* own = ownFillingOf(construction, area.place);
        return own && own->id == first->id;
    };
    if (!first || !std::ranges::all_of(areas, hasSame))
        return construction;
    const GlassSnapshot common = *first;
    construction.glassSnapshot = common;
    construction.fillingOverrides.removeIf([&](const auto& filling) { // of a sash whose cells all have another one
        return filling.key().startsWith(sectionAreaKey({})) && filling->id != common.id;
    });
    return construction;
}

int constructionPaneCount(const Construction& construction)
{
    return panesOf(construction.rootSection);
}

bool hasDifferingAreaFillings(const Construction& construction)
{
    const auto& ofAreas = construction.fillingOverrides;
    if (!isGlassApplicable(construction) || ofAreas.isEmpty())
        return false;
    const QString common = construction.glassSnapshot ? construction.glassSnapshot->id : QString();
    return common.isEmpty()
        || std::ranges::any_of(ofAreas, [&common](const GlassSnapshot& filling) { return filling.id != common; });
}
