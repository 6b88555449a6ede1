#include "construction/profiles/chosen_profiles.h"

#include "construction/filling/filling_rules.h"
#include "construction/profiles/element_lists.h"
#include "core/numbers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Elements = QList<ProfileCatalogElement>;
using Snapshot = std::optional<ProfileElementSnapshot>;

// Where a snapshot keeps one profile with what belongs to it.
struct ProfilePlace {
    ProfileSystemElementRole role;
    Snapshot ProfileSnapshot::*element;
    QString ProfileSnapshot::*article;
    std::optional<double> ProfileSnapshot::*widthMm;
    Snapshot ProfileSnapshot::*reinforcement; // none for a stulp
};

constexpr ProfilePlace places[] = {
    {ProfileSystemElementRole::frame, &ProfileSnapshot::frameElement, &ProfileSnapshot::frameArticle,
        &ProfileSnapshot::frameWidthMm, &ProfileSnapshot::frameReinforcementElement},
    {ProfileSystemElementRole::sash, &ProfileSnapshot::sashElement, &ProfileSnapshot::sashArticle,
        &ProfileSnapshot::sashWidthMm, &ProfileSnapshot::sashReinforcementElement},
    {ProfileSystemElementRole::stulp, &ProfileSnapshot::stulpElement, &ProfileSnapshot::stulpArticle,
        &ProfileSnapshot::stulpWidthMm, nullptr},
    {ProfileSystemElementRole::mullion, &ProfileSnapshot::mullionElement, &ProfileSnapshot::mullionArticle,
        &ProfileSnapshot::mullionWidthMm, &ProfileSnapshot::mullionReinforcementElement},
};

// A system as it is before any of its elements is chosen.
ProfileSnapshot snapshotOfSystem(const ConstructorCatalogItem& system)
{
    ProfileSnapshot snapshot{
        .id = system.id,
        .label = system.name,
        .systemType = system.systemType,
        .frameArticle = system.frameArticle,
        .mullionArticle = system.mullionArticle,
        .profileStrikeGeometryCode = system.profileStrikeGeometryCode,
        .profileStrikeGeometry = system.profileStrikeGeometry,
        .hardwareGrooveAxisMm = system.hardwareGrooveAxisMm,
        .profileHardwareCouplingKey = system.profileHardwareCouplingKey,
        .frameWidthMm = system.frameWidthMm,
        .sashWidthMm = system.sashWidthMm,
        .mullionWidthMm = system.mullionWidthMm,
        .drawing = system.drawingMetrics,
    };
    if (system.glazingGapMm)
        snapshot.drawing.glazingGapMm = *system.glazingGapMm;
    return snapshot;
}

bool isNeeded(ProfileSystemElementRole role, const Construction& construction)
{
    const SectionNode& root = construction.rootSection;
    switch (role) {
    case ProfileSystemElementRole::sash:
        return hasOpeningLeaf(root);
    case ProfileSystemElementRole::stulp:
        return containsShtulpLeaf(root);
    case ProfileSystemElementRole::mullion:
        return leafHasInnerDivision(root);
    default:
        return true;
    }
}

const ProfileCatalogElement* withId(const Elements& elements, const QString& id)
{
    const auto found = std::ranges::find(elements, id, &ProfileCatalogElement::id);
    return id.isEmpty() || found == elements.end() ? nullptr : &*found;
}

const ProfileCatalogElement* onlyWithArticle(const Elements& elements, const QString& article)
{
    const ProfileCatalogElement* found = nullptr;
    const QString wanted = article.trimmed();
    for (const ProfileCatalogElement& element : elements)
        if (!wanted.isEmpty() && element.article.trimmed() == wanted) {
            if (found)
                return nullptr;
            found = &element;
        }
    return found;
}

const ProfileCatalogElement* usualOne(const Elements& elements)
{
    const auto usual = std::ranges::find(elements, true, &ProfileCatalogElement::isDefault);
    return usual != elements.end() ? &*usual : elements.isEmpty() ? nullptr : &elements.first();
}

const ProfileCatalogElement* usualOutwardDoorSash(const Elements& sashes)
{
    const auto outward = std::ranges::find_if(
        sashes, [](const ProfileCatalogElement& sash) { return isOutwardDoorSashElement(snapshotOf(sash)); });
    return outward == sashes.end() ? nullptr : &*outward;
}

// Puts the profiles into a snapshot, one after the other.
class ProfileChooser {
public:
    ProfileChooser(const Construction& construction, const ProductionData& production, const ProfileSnapshot* opened)
        : construction_(construction), opened_(opened), isDoor_(containsOfficeDoorLeaf(construction.rootSection)),
          areElementsKnown_(production.hasElementsOf(profileSystemIdOf(construction)))
    {
        if (areElementsKnown_)
            elements_ = production.elements.value;
    }

    bool hasChosen() const { return hasChosen_; } // something from the catalog

    void choose(const ProfilePlace& place, ProfileSnapshot& profiles, const ProfileSnapshot& system)
    {
        Snapshot& element = profiles.*place.element;
        if (!isNeeded(place.role, construction_)) {
            if (element)
                profiles.setAside.byRole.insert(nameOf(place.role), *element);
            element.reset();
            (profiles.*place.article).clear();
            (profiles.*place.widthMm).reset();
            if (place.reinforcement)
                (profiles.*place.reinforcement).reset();
            return;
        }
        const Elements offered = offeredFor(place.role);
        if (element && !staysPossible(*element, offered)) { // a window's sash in what has become a door
            element.reset();
            (profiles.*place.article).clear();
        }
        if (const Snapshot before = element ? std::nullopt : rememberedOf(place, profiles);
            before && staysPossible(*before, offered))
            element = before;
        if (!element && (profiles.*place.article).isEmpty()) {
            profiles.*place.article = system.*place.article;
            profiles.*place.widthMm = system.*place.widthMm;
        }
        const ProfileCatalogElement* chosen = chosenFor(place, profiles, offered);
        if (chosen) {
            element = snapshotOf(*chosen);
            hasChosen_ = true;
        }
        if (element) {
            profiles.*place.article = element->article;
            profiles.*place.widthMm = element->widthMm ? element->widthMm : system.*place.widthMm;
        }
        if (place.reinforcement)
            chooseReinforcement(place, profiles, chosen);
    }

private:
    Elements offeredFor(ProfileSystemElementRole role) const
    {
        return role == ProfileSystemElementRole::sash ? usableSashElements(elements_, isDoor_)
                                                      : elementsWithRole(elements_, role);
    }

    Snapshot rememberedOf(const ProfilePlace& place, const ProfileSnapshot& profiles) const
    {
        const auto setAside = profiles.setAside.byRole.constFind(nameOf(place.role));
        if (setAside != profiles.setAside.byRole.constEnd())
            return *setAside;
        return opened_ ? opened_->*place.element : std::nullopt;
    }

    bool staysPossible(const ProfileElementSnapshot& element, const Elements& offered) const
    {
        if (element.role != "sash"_L1 || withId(offered, element.id))
            return true;
        if (withId(elements_, element.id)) // one of the other kind
            return false;
        return !profileElementUsage(element.role, element.name, element.notes) || isDoorSashElement(element) == isDoor_;
    }

    const ProfileCatalogElement* chosenFor(
        const ProfilePlace& place, const ProfileSnapshot& profiles, const Elements& offered) const
    {
        const Snapshot& element = profiles.*place.element;
        if (element && !element->id.isEmpty())
            return withId(offered, element->id);
        const QString article = element ? element->article : profiles.*place.article;
        if (const ProfileCatalogElement* named = onlyWithArticle(offered, article))
            return named;
        if (element || (opened_ && !article.isEmpty() && opened_->*place.article == article))
            return nullptr; // a saved one that is offered no longer
        const ProfileCatalogElement* outward =
            isDoor_ && place.role == ProfileSystemElementRole::sash ? usualOutwardDoorSash(offered) : nullptr;
        return outward ? outward : usualOne(offered);
    }

    void chooseReinforcement(
        const ProfilePlace& place, ProfileSnapshot& profiles, const ProfileCatalogElement* stiffened) const
    {
        Snapshot& reinforcement = profiles.*place.reinforcement;
        if (!stiffened)
            return;
        const bool isAsOpened = opened_ && opened_->*place.element && (opened_->*place.element)->id == stiffened->id;
        if (!reinforcement && isAsOpened)
            reinforcement = opened_->*place.reinforcement;
        const auto found = resolveReinforcementFor(*stiffened, elements_, reinforcement ? reinforcement->id : QString(),
            reinforcement ? reinforcement->article : QString());
        const bool isSaved = isAsOpened && reinforcement && opened_->*place.reinforcement
            && (opened_->*place.reinforcement)->id == reinforcement->id;
        if (isSaved && (!found || found->id != reinforcement->id))
            return;
        reinforcement = found ? Snapshot(snapshotOf(*found)) : std::nullopt;
    }

    const Construction& construction_;
    const ProfileSnapshot* opened_; // of the same system
    bool isDoor_;
    bool areElementsKnown_;
    Elements elements_;
    bool hasChosen_ = false;
};

void fitDrawing(ProfileDrawingMetrics& drawing, const ProfileSnapshot& profiles)
{
    constexpr double beadMm = 20;
    drawing.frameGlazingBeadMm = drawing.mullionGlazingBeadMm = beadMm;
    if (profiles.frameElement && profiles.frameElement->glazingBeadMm)
        drawing.frameVisibleMm = *profiles.frameElement->glazingBeadMm + beadMm;
    if (const Snapshot& mullion = profiles.mullionElement) {
        double visibleMm = 0; // the least that the catalog tells of it
        for (const auto& sizeMm : {mullion->widthMm, mullion->profileVisibleMm, mullion->glazingBeadMm})
            if (sizeMm && *sizeMm > 0)
                visibleMm = visibleMm > 0 ? std::min(visibleMm, *sizeMm) : *sizeMm;
        if (visibleMm > 0)
            drawing.mullionHalfMm = visibleMm / 2;
    }
    if (const Snapshot& sash = profiles.sashElement) {
        drawing.sashTotalMm = sash->profileVisibleMm.value_or(drawing.sashTotalMm);
        drawing.sashOverlapMullionMm = sash->overlapMm.value_or(drawing.sashOverlapMullionMm);
    }
}

// The beads that the construction has and had when it was opened.
QMap<int, ProfileElementSnapshot> rememberedBeads(
    const Construction& construction, const ProfileSnapshot& profiles, const ProfileSnapshot* opened)
{
    QMap<int, ProfileElementSnapshot> beads = profiles.glazingBeadElementsByThickness;
    for (const int thicknessMm : usedFillingThicknesses(construction)) {
        if (beads.contains(thicknessMm))
            continue;
        const auto& only = profiles.glazingBeadElement; // older positions have one for all
        if (only && only->glassUnitThicknessesMm.contains(thicknessMm))
            beads.insert(thicknessMm, *only);
        else if (opened && opened->glazingBeadElementsByThickness.contains(thicknessMm))
            beads.insert(thicknessMm, opened->glazingBeadElementsByThickness.value(thicknessMm));
    }
    return beads;
}

void chooseBeads(const Construction& construction, const ProductionData& production, const ProfileSnapshot* opened,
    ProfileSnapshot& profiles)
{
    if (!isGlassApplicable(construction)) {
        profiles.glazingBeadElement.reset();
        profiles.glazingBeadElementsByThickness.clear();
        return;
    }
    if (!production.hasElementsOf(profiles.id))
        return;
    const auto remembered = rememberedBeads(construction, profiles, opened);
    const auto offered = resolveGlazingBeadsByThickness(construction, production.elements.value, remembered);
    QMap<int, ProfileElementSnapshot> beads;
    for (const int thicknessMm : usedFillingThicknesses(construction)) {
        const QString rememberedId = remembered.value(thicknessMm).id;
        const auto found = offered.constFind(thicknessMm);
        if (found != offered.constEnd() && (rememberedId.isEmpty() || found->id == rememberedId))
            beads.insert(thicknessMm, snapshotOf(*found));
        else if (!rememberedId.isEmpty())
            beads.insert(thicknessMm, remembered.value(thicknessMm)); // offered no longer
    }
    profiles.glazingBeadElement.reset();
    profiles.glazingBeadElementsByThickness = beads;
}

} // namespace

QString profileSystemIdOf(const Construction& construction)
{
    return construction.profileSnapshot ? construction.profileSnapshot->id : QString();
}

bool hasProfiles(const Construction& construction)
{
    const auto& snapshot = construction.profileSnapshot;
    return snapshot && *snapshot != ProfileSnapshot{.id = snapshot->id};
}

const ProfileSnapshot* snapshotForSystem(const Construction& construction, const QString& systemId)
{
    const auto& snapshot = construction.profileSnapshot;
    return snapshot && snapshot->id == systemId ? &*snapshot : nullptr;
}

Construction withProfileSystem(Construction construction, const ConstructorCatalogItem& system)
{
    if (!snapshotForSystem(construction, system.id))
        construction.profileSnapshot = snapshotOfSystem(system);
    return construction;
}

Construction withProfileElement(Construction construction, const ProfileCatalogElement& element, int fillingThicknessMm)
{
    if (!construction.profileSnapshot)
        return construction;
    ProfileSnapshot& profiles = *construction.profileSnapshot;
    if (element.role == ProfileSystemElementRole::glazingBead && beadFitsThickness(element, fillingThicknessMm))
        profiles.glazingBeadElementsByThickness.insert(fillingThicknessMm, snapshotOf(element));
    for (const ProfilePlace& place : places)
        if (place.role == element.role)
            profiles.*place.element = snapshotOf(element);
    return construction;
}

std::optional<ConstructorCatalogItem> effectiveProfileSystem(
    const Construction& construction, const ProductionData& production)
{
    if (!construction.profileSnapshot)
        return std::nullopt;
    const ConstructorCatalogItem* offered = production.profileSystem(construction.profileSnapshot->id);
    return offered ? *offered : profileSystemFromSnapshot(*construction.profileSnapshot);
}

ConstructorCatalogItem profileSystemFromSnapshot(const ProfileSnapshot& snapshot)
{
    const auto whole = [](std::optional<double> mm) {
        return mm ? std::optional(wholeNumber(std::round(*mm))) : std::nullopt;
    };
    return {
        .id = snapshot.id,
        .name = snapshot.label,
        .systemType = snapshot.systemType,
        .frameArticle = snapshot.frameArticle,
        .mullionArticle = snapshot.mullionArticle,
        .profileStrikeGeometryCode = snapshot.profileStrikeGeometryCode,
        .profileStrikeGeometry = snapshot.profileStrikeGeometry,
        .hardwareGrooveAxisMm = whole(snapshot.hardwareGrooveAxisMm),
        .profileHardwareCouplingKey = snapshot.profileHardwareCouplingKey,
        .frameWidthMm = whole(snapshot.frameWidthMm),
        .sashWidthMm = whole(snapshot.sashWidthMm),
        .mullionWidthMm = whole(snapshot.mullionWidthMm),
        .glazingGapMm = whole(snapshot.drawing.glazingGapMm),
        .drawingMetrics = snapshot.drawing,
    };
}

std::optional<ProfileCatalogElement> resolveReinforcementFor(const ProfileCatalogElement& element,
    const QList<ProfileCatalogElement>& elements, const QString& id, const QString& article)
{
    Elements fitting = elementsWithRole(elements, ProfileSystemElementRole::reinforcement);
    fitting.removeIf([&element](const ProfileCatalogElement& steel) {
        return !element.reinforcementElementIds.contains(steel.id) || !steel.isActive || !steel.isEnabledForProduction;
    });
    const ProfileCatalogElement* found = withId(fitting, id);
    if (!found)
        found = onlyWithArticle(fitting, article);
    if (!found)
        found = withId(fitting, element.defaultReinforcementElementId);
    if (!found && fitting.size() == 1)
        found = &fitting.first();
    return found ? std::optional(*found) : std::nullopt;
}

QMap<int, ProfileCatalogElement> resolveGlazingBeadsByThickness(const Construction& construction,
    const QList<ProfileCatalogElement>& elements, const QMap<int, ProfileElementSnapshot>& saved)
{
    QMap<int, ProfileCatalogElement> beads;
    const Elements all = elementsWithRole(elements, ProfileSystemElementRole::glazingBead);
    for (const int thicknessMm : usedFillingThicknesses(construction)) {
        Elements fitting = all;
        fitting.removeIf(
            [thicknessMm](const ProfileCatalogElement& bead) { return !beadFitsThickness(bead, thicknessMm); });
        const ProfileCatalogElement* bead = withId(fitting, saved.value(thicknessMm).id);
        if (!bead)
            bead = usualOne(fitting);
        if (bead)
            beads.insert(thicknessMm, *bead);
    }
    return beads;
}

ProfileSnapshot buildProfileSnapshot(
    const Construction& construction, const ProductionData& production, const Construction* opened)
{
    if (!construction.profileSnapshot)
        return {};
    ProfileSnapshot profiles = *construction.profileSnapshot;
    const ConstructorCatalogItem* offered = production.profileSystem(profiles.id);
    const ProfileSnapshot system = offered ? snapshotOfSystem(*offered) : profiles;
    const ProfileSnapshot* before = opened ? snapshotForSystem(*opened, profiles.id) : nullptr;

    profiles.label = system.label;
    profiles.systemType = system.systemType;
    profiles.profileHardwareCouplingKey = system.profileHardwareCouplingKey;
    if (!system.profileStrikeGeometryCode.isEmpty())
        profiles.profileStrikeGeometryCode = system.profileStrikeGeometryCode;
    if (!system.profileStrikeGeometry.isEmpty())
        profiles.profileStrikeGeometry = system.profileStrikeGeometry;
    if (system.hardwareGrooveAxisMm)
        profiles.hardwareGrooveAxisMm = system.hardwareGrooveAxisMm;

    ProfileChooser chooser(construction, production, before);
    for (const ProfilePlace& place : places)
        chooser.choose(place, profiles, system);
    chooseBeads(construction, production, before, profiles);
    if (chooser.hasChosen())
        profiles.drawing = system.drawing;
    profiles.drawing.glazingGapMm = system.drawing.glazingGapMm;
    fitDrawing(profiles.drawing, profiles);
    return profiles;
}

Construction withSettledSystem(Construction construction, const ProductionData& production, const Construction* opened)
{
    if (hasProfiles(construction))
        return construction;
    const QList<ConstructorCatalogItem>& systems = production.catalogs.profileSystems;
    const ConstructorCatalogItem* system = nullptr;
    if (construction.profileSnapshot) {
        system = production.profileSystem(construction.profileSnapshot->id);
    } else if (!systems.isEmpty()) {
        const bool isNew = !opened && !construction.hardwareSelection;
        const auto usual = std::ranges::find(systems, true, &ConstructorCatalogItem::isDefault);
        system = isNew && usual != systems.end() ? &*usual : &systems.first();
    }
    if (system)
        construction.profileSnapshot = snapshotOfSystem(*system);
    return construction;
}

Construction withSettledProfiles(
    Construction construction, const ProductionData& production, const Construction* opened)
{
    if (!construction.profileSnapshot)
        return construction;
    construction.profileSnapshot = buildProfileSnapshot(construction, production, opened);
    const ProfileSnapshot& profiles = *construction.profileSnapshot;
    construction.frameWidth = profiles.frameWidthMm.value_or(construction.frameWidth);
    construction.sashWidth = profiles.sashWidthMm.value_or(construction.sashWidth);
    construction.mullionWidth = profiles.mullionWidthMm.value_or(construction.mullionWidth);
    return construction;
}
