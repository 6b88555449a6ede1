/*
 * Answers what filling a construction has and which fillings its areas and glazing beads allow,
 * and converts between catalog items and the snapshots a construction stores. The keys of all
 * areas are gathered by walking the section tree, with cells numbered from 1 along their path.
 * withSettledFillings brings these together after a change: it fills in incomplete snapshots,
 * drops those of vanished areas and finally tests the common glass against the beads.
 */
#include "construction/filling/filling_rules.h"

#include "construction/geometry/area_keys.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/element_lists.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Only the undivided cells get a key, made of the one-based positions on the way down. Two parts
// of which the second is halved give the paths 1, 2.1 and 2.2; a layout without any cut gives one
// key with an empty path.
void addInnerCells(const QString& leafId, const InnerLayoutNode& node, const QString& path, QSet<QString>& keys)
{
    if (node.children.empty()) {
        keys.insert(innerAreaKey(leafId, path));
        return;
    }
    for (size_t at = 0; at < node.children.size(); ++at) {
        const QString number = QString::number(at + 1);
        addInnerCells(leafId, node.children[at], path.isEmpty() ? number : path + u'.' + number, keys);
    }
}

// Either a missing direction or a missing cut makes the half one area, numbered 0. Otherwise there
// is one cell more than cuts: two cuts give 1, 2 and 3.
void addHalfCells(const QString& leafId, bool isLeft, const QString& direction, qsizetype cuts, QSet<QString>& keys)
{
    if (direction.isEmpty() || cuts == 0) {
        keys.insert(shtulpAreaKey(leafId, isLeft, u"0"_s));
        return;
    }
    for (qsizetype cell = 1; cell <= cuts + 1; ++cell)
        keys.insert(shtulpAreaKey(leafId, isLeft, QString::number(cell)));
}

// Older positions only name their filling, or leave out how thick it is.
bool isIncomplete(const GlassSnapshot& glass)
{
    // Without an id there is nothing to look up in the catalog, so such a filling does not count
    // as incomplete even if its thickness is missing.
    return !glass.id.isEmpty() && !glass.thicknessMm;
}

bool hasBeads(const QList<ProfileCatalogElement>& elements)
{
    return std::ranges::find(elements, ProfileSystemElementRole::glazingBead, &ProfileCatalogElement::role)
        != elements.end();
}

} // namespace

GlassSelectionMode glassSelectionModeOf(const Construction& construction)
{
    if (!isGlassApplicable(construction))
        return GlassSelectionMode::withoutGlass;
    // Only the common glass decides here. A construction with fillings for single areas alone is
    // still deferSelection, though hasFillingChoice is true for it.
    return construction.glassSnapshot ? GlassSelectionMode::selectNow : GlassSelectionMode::deferSelection;
}

bool isGlassApplicable(const Construction& construction)
{
    return construction.glassApplicability == ConfigApplicability::applicable;
}

bool hasFillingChoice(const Construction& construction)
{
    return isGlassApplicable(construction) && (construction.glassSnapshot || !construction.fillingOverrides.isEmpty());
}

bool isFillingStepComplete(const Construction& construction)
{
    return !isGlassApplicable(construction) || hasFillingChoice(construction);
}

bool hasFillingOfUnknownThickness(const Construction& construction)
{
    // Unlike usedFillingThicknesses, this does not ask whether glass is applicable: snapshots
    // still stored are counted either way.
    const auto isUnknown = [](const GlassSnapshot& glass) { return !glass.thicknessMm; };
    return (construction.glassSnapshot && isUnknown(*construction.glassSnapshot))
        || std::ranges::any_of(construction.fillingOverrides, isUnknown);
}

std::set<int> usedFillingThicknesses(const Construction& construction)
{
    // Fillings without a thickness are left out, and equal ones merge: 32, 24 and 24 give 24 and
    // 32.
    std::set<int> thicknesses;
    if (!isGlassApplicable(construction))
        return thicknesses;
    if (construction.glassSnapshot && construction.glassSnapshot->thicknessMm)
        thicknesses.insert(*construction.glassSnapshot->thicknessMm);
    for (const GlassSnapshot& filling : construction.fillingOverrides)
        if (filling.thicknessMm)
            thicknesses.insert(*filling.thicknessMm);
    return thicknesses;
}

bool hasBeadForGlass(std::optional<int> thicknessMm, const QList<ProfileCatalogElement>& elements)
{
    return std::ranges::any_of(elements, [thicknessMm](const ProfileCatalogElement& element) {
        return element.role == ProfileSystemElementRole::glazingBead && beadFitsThickness(element, thicknessMm);
    });
}

bool isSavedGlassChoice(const Construction& construction, const Construction* opened)
{
    // The opened position must have a snapshot for the profile system that is chosen now, so the
    // privilege ends when the system changes. Empty ids are ruled out, since two unnamed fillings
    // would otherwise pass for the same one.
    return opened && snapshotForSystem(*opened, profileSystemIdOf(construction)) && construction.glassSnapshot
        && opened->glassSnapshot && !construction.glassSnapshot->id.isEmpty()
        && construction.glassSnapshot->id == opened->glassSnapshot->id;
}

GlassSnapshot glassSnapshotOf(const ConstructorCatalogItem& filling)
{
    return {
        .id = filling.id,
        .label = filling.name,
        .formula = filling.formula.isEmpty() ? filling.name : filling.formula,
        .thicknessMm = filling.thicknessMm,
        .thicknessExactMm = filling.thicknessExactMm,
        .featureTags = filling.featureTags,
        .fillingTypeId = filling.fillingTypeId,
        .fillingTypeName = filling.fillingTypeName,
        .fillingTypeSystemCode = filling.fillingTypeSystemCode,
        .fillingColorMode = filling.fillingColorMode,
        .fillingColorId = filling.fillingColorId,
        .fillingColorName = filling.fillingColorName,
        .supplierId = filling.supplierId,
        .supplierName = filling.supplierName,
    };
}

ConstructorCatalogItem fillingFromSnapshot(const GlassSnapshot& glass)
{
    const QString formula = glass.formula.trimmed();
    const QString thickness = thicknessLabel(glass.thicknessExactMm, glass.thicknessMm);
    // The name is rebuilt from the formula, with the thickness in brackets when it is known; the
    // label serves only where the formula is blank, and then stands alone. The item is marked as
    // disabled by default, which availableGlassTypes may take back.
    return {
        .id = glass.id,
        .name = formula.isEmpty() ? glass.label
            : thickness.isEmpty() ? formula
                                  : u"%1 (%2)"_s.arg(formula, thickness),
        .formula = formula.isEmpty() ? glass.label : formula,
        .thicknessMm = glass.thicknessMm,
        .thicknessExactMm = glass.thicknessExactMm,
        .featureTags = glass.featureTags,
        .fillingTypeId = glass.fillingTypeId,
        .fillingTypeName = glass.fillingTypeName,
        .fillingTypeSystemCode = glass.fillingTypeSystemCode,
        .fillingColorMode = glass.fillingColorMode,
        .fillingColorId = glass.fillingColorId,
        .fillingColorName = glass.fillingColorName,
        .supplierId = glass.supplierId,
        .supplierName = glass.supplierName,
        .disabledInProduction = true,
    };
}

// Goes through the whole tree, but only leaves add keys. Each leaf has the key of its section;
// cells come on top of it, for both halves of a shtulp leaf or for the inner layout of an opening
// one.
void FillingKeys::collect(const SectionNode& node)
{
    for (const SectionNode& child : node.children)
        collect(child);
    if (!isLeaf(node))
        return;
    keys_.insert(sectionAreaKey(node.paneId));
    if (node.openingType == OpeningType::unknown) {
        // The areas of such a leaf cannot be listed, so its id is kept and contains() accepts
        // whatever key names it. Otherwise its fillings would be dropped as those of vanished
        // areas.
        unknownLeaves_.append(node.paneId);
    } else if (node.openingType == OpeningType::shtulp) {
        addHalfCells(node.paneId, true, node.shtulpLeftInnerDirection, node.shtulpLeftInnerRatios.size(), keys_);
        addHalfCells(node.paneId, false, node.shtulpRightInnerDirection, node.shtulpRightInnerRatios.size(), keys_);
    } else if (const InnerLayoutNode* division = effectiveInnerLayout(node); division && isOpeningLeaf(node)) {
        addInnerCells(node.paneId, *division, QString(), keys_);
    }
}

bool FillingKeys::contains(const QString& key) const
{
    // Cuts off the kind in front and closes with a colon, so "inner:ID:2" becomes "ID:2:" and is
    // found by "ID:". The closing colon also lets a key that ends with the id match, while the
    // colon after the id keeps a leaf 1 from claiming the keys of leaf 12.
    const QString place = key.section(u':', 1) + u':'; // "inner:ID:2"
    return keys_.contains(key)
        || std::ranges::any_of(unknownLeaves_, [&](const QString& id) { return place.startsWith(id + u':'); });
}

QList<ConstructorCatalogItem> availableGlassTypes(
    const ProductionData& production, const Construction& construction, bool isExisting)
{
    const auto& glass = construction.glassSnapshot;
    // The catalog is enough for a new position, for one without a named glass, and for one whose
    // glass is still offered. In the last case adding it would show it twice.
    if (!isExisting || !glass || glass->id.isEmpty() || production.glassType(glass->id))
        return production.catalogs.glassTypes;
    ConstructorCatalogItem saved = fillingFromSnapshot(*glass);
    saved.disabledInProduction = !production.catalogs.glassTypes.isEmpty(); // else the catalog has yet to come
    return QList{saved} + production.catalogs.glassTypes;
}

Construction withSettledFillings(
    Construction construction, const ProductionData& production, const Construction* opened)
{
    if (!isGlassApplicable(construction)) {
        construction.glassSnapshot.reset();
        construction.fillingOverrides.clear();
        return construction;
    }
    // Replaces the whole snapshot by the catalog's, not just the thickness. A filling the catalog
    // does not know stays as it is.
    const auto complete = [&production](GlassSnapshot& glass) {
        if (const auto* offered = isIncomplete(glass) ? production.glassType(glass.id) : nullptr)
            glass = glassSnapshotOf(*offered);
    };
    std::optional<GlassSnapshot>& glass = construction.glassSnapshot;
    // Has to come before the bead check below, which needs the thickness that may be filled in
    // here.
    if (glass)
        complete(*glass);
    auto& ofAreas = construction.fillingOverrides;
    std::ranges::for_each(ofAreas, complete);
    if (!ofAreas.isEmpty()) {
        // The keys are built from the tree as it is now, and only if there are fillings to
        // compare, as this walks all sections.
        const FillingKeys keys(construction.rootSection);
        ofAreas.removeIf([&keys](const auto& filling) { return !keys.contains(filling.key()); });
    }

    const auto* elements = production.elementsOf(profileSystemIdOf(construction));
    // The glass goes only when the beads are known and none of them fits. Without a list of
    // elements, or with a list that has no beads, nothing can be judged and it stays, as does the
    // glass the position was opened with.
    if (glass && elements && hasBeads(*elements) && !hasBeadForGlass(glass->thicknessMm, *elements)
        && !isSavedGlassChoice(construction, opened))
        glass.reset();
    return construction;
}
