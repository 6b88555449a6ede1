#include "specification/filling/filling_section_model.h"

#include "construction/edits/filling_edits.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/element_lists.h"

#include <algorithm>

using namespace Qt::StringLiterals;

FillingSectionModel fillingSectionModel(const PositionFacts& facts, const OfferedFillings& offered)
{
    const Construction& construction = facts.construction();
    const auto& glass = construction.glassSnapshot;
    return {
        .mode = glassSelectionModeOf(construction),
        .chosenId = glass ? glass->id : QString(),
        .formerLabel = glass ? formerFillingLabel(*glass, offered) : QString(),
        .isMixed = hasDifferingAreaFillings(construction),
        .offered = offered,
        .beadMessage = fillingBeadMessage(facts),
    };
}

QString fillingBeadMessage(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    if (!isGlassApplicable(construction))
        return {};
    if (!hasFillingChoice(construction))
        return u"Выберите заполнение или пункт «Без заполнения»."_s;
    const auto* offered = facts.production.elementsOf(profileSystemIdOf(construction));
    if (!offered)
        return {}; // nobody knows yet
    const QList<ProfileCatalogElement>& elements = *offered;
    const std::set<int> thicknesses = usedFillingThicknesses(construction);
    const auto& saved = construction.profileSnapshot->glazingBeadElementsByThickness;
    const auto isSaved = [&saved](int mm) { return !saved.value(mm).id.isEmpty(); };
    if (!thicknesses.empty() && std::ranges::all_of(thicknesses, isSaved))
        return {}; // where the beads stand it is told which of them aren't offered any more
    if (elementsWithRole(elements, ProfileSystemElementRole::glazingBead).isEmpty())
        return u"В этой системе пока нет ни одного разрешённого штапика."_s;
    if (thicknesses.empty())
        return u"У выбранного заполнения не найдена толщина, поэтому штапик нельзя подобрать автоматически."_s;
    QStringList missing;
    for (const int thicknessMm : thicknesses)
        if (!hasBeadForGlass(thicknessMm, elements) && !isSaved(thicknessMm))
            missing.append(QString::number(thicknessMm));
    if (missing.isEmpty())
        return {};
    return u"Для заполнения %1 мм в этой системе не найден разрешённый штапик."_s.arg(missing.join(u", "_s));
}
