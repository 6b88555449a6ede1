#include "construction/profiles/finish_choice.h"

#include "construction/profiles/chosen_profiles.h"

#include <algorithm>

namespace {

bool isFilmOf(const ProfileFinishOption& option, const Construction& construction)
{
    return option.legacyLaminationType == construction.laminationType && option.legacyLaminationColor
        && recordCodeOf(*option.legacyLaminationColor) == recordCodeOf(construction.lamination);
}

// Two films may have one colour and side: the code tells which of them was chosen.
bool isOffered(const Construction& construction, const QList<ProfileFinishOption>& options)
{
    const auto& finish = construction.profileFinish;
    return finish && std::ranges::any_of(options, [&](const ProfileFinishOption& option) {
        return option.isActive && option.code == finish->code && option.finishType == finish->finishType
            && (finish->finishType != ProfileFinishType::filmLamination || isFilmOf(option, construction));
    });
}

} // namespace

bool isColored(const Construction& construction)
{
    const auto& finish = construction.profileFinish;
    return construction.lamination != LaminationColor::none
        || (finish && finish->finishType != ProfileFinishType::baseWhite);
}

bool hasFinishAsOpened(const Construction& construction, const Construction* opened)
{
    return opened && snapshotForSystem(*opened, profileSystemIdOf(construction))
        && construction.lamination == opened->lamination && construction.laminationType == opened->laminationType
        && construction.profileFinish == opened->profileFinish;
}

Construction reconcileProfileFinish(
    Construction construction, const ProductionData& production, const Construction* opened)
{
    std::optional<ProfileFinish>& finish = construction.profileFinish;
    if (finish && finish->finishType == ProfileFinishType::baseWhite) // stored as no finish at all
        finish.reset();
    const auto* offered =
        production.finishes.getFor(productionKey(production.productionId, profileSystemIdOf(construction)));
    if (!offered || isOffered(construction, *offered))
        return construction;
    const bool isSaved = hasFinishAsOpened(construction, opened);
    const bool isFilmed =
        construction.lamination != LaminationColor::none && construction.laminationType != LaminationType::none;
    const auto film =
        isFilmed ? findLegacyFilmFinish(*offered, construction.lamination, construction.laminationType) : std::nullopt;
    if (film && (!isSaved || !finish)) {
        finish = profileFinishFromOption(*film);
    } else if (!isSaved) {
        finish.reset();
        if (isFilmed) {
            construction.lamination = LaminationColor::none;
            construction.laminationType = LaminationType::none;
        }
    }
    return construction;
}
