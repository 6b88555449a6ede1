#include "construction/edits/filling_edits.h"

#include <algorithm>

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

} // namespace

Construction applyFillingChoice(Construction construction, const std::optional<ConstructorCatalogItem>& filling)
{
    construction.glassApplicability = ConfigApplicability::applicable;
    construction.glassSnapshot = filling ? std::optional(glassSnapshotOf(*filling)) : std::nullopt;
    construction.fillingOverrides.clear();
    return construction;
}

Construction applyFillingMode(Construction construction, GlassSelectionMode mode)
{
    const bool isWithout = mode == GlassSelectionMode::withoutGlass;
    construction.glassApplicability = isWithout ? ConfigApplicability::notApplicable : ConfigApplicability::applicable;
    if (mode != GlassSelectionMode::selectNow)
        construction.glassSnapshot.reset();
    construction.fillingOverrides.clear();
    return construction;
}

Construction applyAreaFilling(
    Construction construction, const QString& areaKey, const std::optional<ConstructorCatalogItem>& filling)
{
    if (!filling) {
        construction.fillingOverrides.remove(areaKey);
        return construction;
    }
    construction.glassApplicability = ConfigApplicability::applicable;
    construction.fillingOverrides.insert(areaKey, glassSnapshotOf(*filling));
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
