#include "construction/profiles/element_choice.h"

#include "construction/filling/filling_rules.h"
#include "construction/profiles/element_lists.h"
#include "construction/profiles/profile_places.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Elements = QList<ProfileCatalogElement>;
using ChosenElement = std::optional<ProfileElementSnapshot>;
using ProfileSetAside = ProfilesSetAside::Profile;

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

// Without a usual one the first that can be had: the catalog also shows some that can't.
const ProfileCatalogElement* usualOne(const Elements& elements)
{
    auto usual = std::ranges::find(elements, true, &ProfileCatalogElement::isDefault);
    if (usual == elements.end())
        usual = std::ranges::find_if(elements, isOffered);
    return usual != elements.end() ? &*usual : elements.isEmpty() ? nullptr : &elements.first();
}

const ProfileCatalogElement* usualDoorSash(const Elements& sashes, bool isInward)
{
    const auto found = std::ranges::find_if(sashes,
        [&](const ProfileCatalogElement& sash) { return isOutwardDoorSashElement(snapshotOf(sash)) != isInward; });
    return found == sashes.end() ? nullptr : &*found;
}

Elements valueOf(const Elements* elements)
{
    return elements ? *elements : Elements();
}

ProfileSetAside ProfilesSetAside::*setAsidePlace(ProfileSystemElementRole role, bool isDoor)
{
    if (role == ProfileSystemElementRole::sash)
        return isDoor ? &ProfilesSetAside::doorSash : &ProfilesSetAside::windowSash;
    return role == ProfileSystemElementRole::stulp ? &ProfilesSetAside::stulp : &ProfilesSetAside::mullion;
}

// Puts the profiles into a snapshot, one after the other.
class ProfileChooser {
public:
    ProfileChooser(const Construction& construction, const ProductionData& production, const ProfileSnapshot* opened)
        : construction_(construction), opened_(opened), isDoor_(containsOfficeDoorLeaf(construction.rootSection)),
          elements_(valueOf(production.elementsOf(construction.profileSnapshot->id)))
    {
    }

    const QList<ProfileSystemElementRole>& suppliedRoles() const { return supplied_; } // by the catalog

    void choose(const ProfilePlace& place, ProfileSnapshot& profiles, const ProfileSnapshot& system)
    {
        if (!isNeeded(place.role, construction_)) {
            setAside(place, profiles);
            return;
        }
        const Elements offered = offeredFor(place.role);
        recall(place, profiles, offered);
        ChosenElement& element = profiles.*place.element;
        // The system's own sash is a window's.
        const bool isOfDoor = isDoor_ && place.role == ProfileSystemElementRole::sash;
        const std::optional<double> usualWidthMm = isOfDoor ? std::nullopt : system.*place.widthMm;
        if (!element && (profiles.*place.article).isEmpty()) {
            profiles.*place.article = system.*place.article;
            profiles.*place.widthMm = usualWidthMm;
        }
        const ProfileCatalogElement* chosen = chosenFor(place, profiles, offered);
        if (chosen) {
            supplied_.append(place.role);
            element = snapshotOf(*chosen);
            profiles.*place.article = element->article;
            profiles.*place.widthMm = element->widthMm ? element->widthMm : usualWidthMm;
        } else if (element) { // a saved one may tell less than was stored beside it
            if (!element->article.isEmpty())
                profiles.*place.article = element->article;
            if (element->widthMm)
                profiles.*place.widthMm = element->widthMm;
            else if (!(profiles.*place.widthMm))
                profiles.*place.widthMm = usualWidthMm;
        }
        if (place.reinforcement && chosen)
            chooseReinforcement(place, profiles, *chosen);
    }

private:
    Elements offeredFor(ProfileSystemElementRole role) const
    {
        return role == ProfileSystemElementRole::sash ? usableSashElements(elements_, isDoor_)
                                                      : elementsWithRole(elements_, role);
    }

    static ChosenElement reinforcementIn(const ProfileSnapshot& profiles, const ProfilePlace& place)
    {
        return place.reinforcement ? profiles.*place.reinforcement : std::nullopt;
    }

    static void setAside(const ProfilePlace& place, ProfileSnapshot& profiles)
    {
        if (const ChosenElement& element = profiles.*place.element)
            profiles.setAside
                .*setAsidePlace(place.role, isDoorSashElement(*element)) = {element, reinforcementIn(profiles, place)};
        (profiles.*place.element).reset();
        (profiles.*place.article).clear();
        (profiles.*place.widthMm).reset();
        if (place.reinforcement)
            (profiles.*place.reinforcement).reset();
    }

    // Keeps what is chosen, unless it is a window's sash in what has become a door. What went with its last sash or
    // mullion comes back with the next one.
    void recall(const ProfilePlace& place, ProfileSnapshot& profiles, const Elements& offered) const
    {
        ChosenElement& element = profiles.*place.element;
        const ProfileElementSnapshot ofOlderPosition{.role = nameOf(place.role), .article = profiles.*place.article};
        if (!staysPossible(element.value_or(ofOlderPosition), offered))
            setAside(place, profiles);
        if (element)
            return;
        const ProfileSetAside before = rememberedOf(place, profiles, offered);
        if (!before.element || !staysPossible(*before.element, offered))
            return;
        element = before.element;
        if (place.reinforcement && !(profiles.*place.reinforcement))
            profiles.*place.reinforcement = before.reinforcement;
    }

    ProfileSetAside rememberedOf(
        const ProfilePlace& place, const ProfileSnapshot& profiles, const Elements& offered) const
    {
        const bool canGo = place.role != ProfileSystemElementRole::frame;
        if (const auto& kept = profiles.setAside.*setAsidePlace(place.role, isDoor_); kept.element && canGo)
            return kept;
        if (!opened_)
            return {};
        if (const ChosenElement& opened = opened_->*place.element) {
            const bool opensOtherwise =
                isDoorSashElement(*opened) && profiles.setAside.isDoorInward == isOutwardDoorSashElement(*opened);
            return opensOtherwise ? ProfileSetAside() : ProfileSetAside{opened, reinforcementIn(*opened_, place)};
        }
        const ProfileCatalogElement* named = onlyWithArticle(offered, opened_->*place.article); // of an older position
        return named ? ProfileSetAside{snapshotOf(*named), reinforcementIn(*opened_, place)} : ProfileSetAside();
    }

    bool staysPossible(const ProfileElementSnapshot& element, const Elements& offered) const
    {
        const auto isSame = [&element](const ProfileCatalogElement& other) {
            const QString article = element.article.trimmed();
            return (!element.id.isEmpty() && other.id == element.id)
                || (!article.isEmpty() && other.article.trimmed() == article);
        };
        if (element.role != "sash"_L1 || std::ranges::any_of(offered, isSame))
            return true;
        if (std::ranges::any_of(elementsWithRole(elements_, ProfileSystemElementRole::sash), isSame))
            return false; // one of the other kind
        return !profileElementUsage(element.role, element.name, element.notes) || isDoorSashElement(element) == isDoor_;
    }

    const ProfileCatalogElement* chosenFor(
        const ProfilePlace& place, const ProfileSnapshot& profiles, const Elements& offered) const
    {
        const ChosenElement& element = profiles.*place.element;
        if (element && !element->id.isEmpty())
            return withId(offered, element->id);
        const QString article = element ? element->article : profiles.*place.article;
        if (const ProfileCatalogElement* named = onlyWithArticle(offered, article))
            return named;
        if (element || (opened_ && !article.isEmpty() && opened_->*place.article == article))
            return nullptr; // a saved one that is offered no longer
        const ProfileCatalogElement* ofDoor = isDoor_ && place.role == ProfileSystemElementRole::sash
            ? usualDoorSash(offered, profiles.setAside.isDoorInward.value_or(false))
            : nullptr;
        if (ofDoor)
            return ofDoor;
        const bool hasNoUsualStulp = place.role == ProfileSystemElementRole::stulp // two of them are none
            && std::ranges::count(offered, true, &ProfileCatalogElement::isDefault) > 1;
        return hasNoUsualStulp ? &offered.first() : usualOne(offered);
    }

    void chooseReinforcement(
        const ProfilePlace& place, ProfileSnapshot& profiles, const ProfileCatalogElement& stiffened) const
    {
        ChosenElement& reinforcement = profiles.*place.reinforcement;
        const bool isAsOpened = opened_ && opened_->*place.element && (opened_->*place.element)->id == stiffened.id;
        if (!reinforcement && isAsOpened)
            reinforcement = opened_->*place.reinforcement;
        const auto found = resolveReinforcementFor(stiffened, elements_, reinforcement ? reinforcement->id : QString(),
            reinforcement ? reinforcement->article : QString());
        const bool isSaved = isAsOpened && reinforcement && opened_->*place.reinforcement
            && (opened_->*place.reinforcement)->id == reinforcement->id;
        if (isSaved && (!found || found->id != reinforcement->id))
            return;
        reinforcement = found ? ChosenElement(snapshotOf(*found)) : std::nullopt;
    }

    const Construction& construction_;
    const ProfileSnapshot* opened_; // of the same system
    bool isDoor_;
    Elements elements_;
    QList<ProfileSystemElementRole> supplied_;
};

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
    const auto* elements = production.elementsOf(profiles.id);
    if (!elements)
        return;
    if (hasFillingOfUnknownThickness(construction))
        return; // what holds it stands here already
    const auto remembered = rememberedBeads(construction, profiles, opened);
    const auto offered = resolveGlazingBeadsByThickness(construction, *elements, remembered);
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

std::optional<ProfileCatalogElement> resolveReinforcementFor(const ProfileCatalogElement& element,
    const QList<ProfileCatalogElement>& elements, const QString& id, const QString& article)
{
    Elements fitting = elementsWithRole(elements, ProfileSystemElementRole::reinforcement);
    fitting.removeIf([&element](const ProfileCatalogElement& steel) {
        return !element.reinforcementElementIds.contains(steel.id) || !isOffered(steel);
    });
    const ProfileCatalogElement* found = withId(fitting, id);
    if (!found)
        found = onlyWithArticle(fitting, article);
    if (!found)
        found = withId(fitting, element.defaultReinforcementElementId);
    if (!found && !fitting.isEmpty())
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

bool hasNeededProfiles(const Construction& construction, const Construction* opened)
{
    if (!construction.profileSnapshot)
        return false;
    const ProfileSnapshot& profiles = *construction.profileSnapshot;
    const ProfileSnapshot* before = opened && opened->profileSnapshot && opened->profileSnapshot->id == profiles.id
        ? &*opened->profileSnapshot
        : nullptr;
    const bool hasAll = std::ranges::all_of(profilePlaces, [&](const ProfilePlace& place) {
        const QString& article = profiles.*place.article; // older positions have nothing else
        const bool isNamed = before && !article.isEmpty() && article == before->*place.article;
        return !isNeeded(place.role, construction) || profiles.*place.element || isNamed;
    });
    return hasAll && std::ranges::all_of(usedFillingThicknesses(construction), [&](int thicknessMm) {
        return profiles.glazingBeadElement || profiles.glazingBeadElementsByThickness.contains(thicknessMm);
    });
}

QList<ProfileSystemElementRole> chooseProfiles(ProfileSnapshot& profiles, const Construction& construction,
    const ProductionData& production, const ProfileSnapshot* opened, const ProfileSnapshot& system)
{
    ProfileChooser chooser(construction, production, opened);
    for (const ProfilePlace& place : profilePlaces)
        chooser.choose(place, profiles, system);
    chooseBeads(construction, production, opened, profiles);
    return chooser.suppliedRoles();
}
