#include "construction/profiles/finish_choice.h"

#include "construction/geometry/glazing_bars.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/lamination_view_label.h"
#include "core/json.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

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

FrameColor frameColorOf(const Construction& construction)
{
    return {construction.lamination, construction.laminationType, construction.profileFinish};
}

// Beside a white frame there are only white ones. Those that were in its colour are so again with the next.
static void followFrame(Construction& construction, bool wasColored)
{
    using enum AdditionalProfileFinishMode;
    if (wasColored && !isColored(construction))
        construction.setAside.extenders = construction.additionalProfiles;
    for (AdditionalProfileItem& extender : construction.additionalProfiles.items) {
        AdditionalProfileItem likeFrame = extender;
        likeFrame.finishMode = matchingFrame;
        if (!isColored(construction))
            extender.finishMode = white;
        else if (!wasColored && construction.setAside.extenders.items.contains(likeFrame))
            extender = likeFrame;
    }
}

void takeFrameColor(Construction& construction, FrameColor color)
{
    construction.setAside.color = {};
    if (frameColorOf(construction) == color)
        return;
    const bool wasColored = isColored(construction);
    construction.lamination = color.lamination;
    construction.laminationType = color.laminationType;
    construction.profileFinish = color.finish;
    construction.decorativeBars = withFinishOfFrame(construction.decorativeBars, construction);
    followFrame(construction, wasColored);
}

static QString colorNameOf(const Construction& construction)
{
    const auto& finish = construction.profileFinish;
    const QString name = finish && finish->finishType != ProfileFinishType::baseWhite
        ? finishColorName(*finish)
        : laminationColorName(construction.lamination);
    return name.isEmpty() ? u"Белый"_s : name;
}

// Older positions name their film without the production's option for it: that is no difference.
bool hasSameFinish(const Construction& one, const Construction& other)
{
    if (one.lamination != other.lamination || one.laminationType != other.laminationType)
        return false;
    if (one.profileFinish && other.profileFinish)
        return one.profileFinish->code == other.profileFinish->code
            && one.profileFinish->side == other.profileFinish->side;
    const auto& known = one.profileFinish ? one.profileFinish : other.profileFinish;
    return !known || known->finishType == ProfileFinishType::baseWhite
        || known->finishType == ProfileFinishType::filmLamination;
}

QString partsLeftInColor(const Construction& before, const Construction& now)
{
    const QString color = colorNameOf(before);
    if (hasSameFinish(before, now) || colorNameOf(now) == color)
        return {};
    const auto isLeft = [&color](const GlassSnapshot& filling) {
        const QString own = filling.fillingColorMode == "white"_L1 ? u"Белый"_s : filling.fillingColorName;
        return own.compare(color, Qt::CaseInsensitive) == 0;
    };
    const bool arePanels =
        (now.glassSnapshot && isLeft(*now.glassSnapshot)) || std::ranges::any_of(now.fillingOverrides, isLeft);
    const bool areExtenders = !isColored(before)
        && std::ranges::count(
            now.additionalProfiles.items, AdditionalProfileFinishMode::white, &AdditionalProfileItem::finishMode);
    const QJsonObject bar = objectOf(now.decorativeBars, u"variant");
    const bool areBars =
        !followsFrame(now.decorativeBars) && textOf(bar, u"color").compare(color, Qt::CaseInsensitive) == 0;
    QStringList left;
    for (const auto& [isLeftBehind, name] :
        {std::pair{arePanels, u"панели"_s}, {areExtenders, u"расширители"_s}, {areBars, u"шпросы"_s}})
        if (isLeftBehind)
            left << name;
    if (left.isEmpty())
        return {};
    const QString first = capitalized(left.takeFirst());
    return u"%1 остались в прежнем цвете («%2»)%3"_s.arg(
        first, color, left.isEmpty() ? QString() : u", "_s + left.join(u" и "_s) + u" тоже"_s);
}

bool hasFinishAsOpened(const Construction& construction, const Construction* opened)
{
    return opened && snapshotForSystem(*opened, profileSystemIdOf(construction))
        && frameColorOf(construction) == frameColorOf(*opened);
}

Construction reconcileProfileFinish(
    Construction construction, const ProductionData& production, const Construction* opened)
{
    std::optional<ProfileFinish>& finish = construction.profileFinish;
    if (finish && finish->finishType == ProfileFinishType::baseWhite) // stored as no finish at all
        finish.reset();
    const auto* offered =
        production.finishes.getFor(productionKey(production.productionId, profileSystemIdOf(construction)));
    if (!offered || offered->isEmpty()) // nobody can tell: the colour stays as it was chosen
        return construction;
    if (!isColored(construction) && construction.setAside.color != FrameColor())
        takeFrameColor(construction, construction.setAside.color);
    if (isOffered(construction, *offered))
        return construction;
    const FrameColor chosen = frameColorOf(construction);
    const bool isSaved = hasFinishAsOpened(construction, opened);
    const bool isFilmed =
        construction.lamination != LaminationColor::none && construction.laminationType != LaminationType::none;
    const auto film =
        isFilmed ? findLegacyFilmFinish(*offered, construction.lamination, construction.laminationType) : std::nullopt;
    if (film && (!isSaved || !finish)) {
        finish = profileFinishFromOption(*film);
    } else if (!isSaved) {
        takeFrameColor(construction, isFilmed ? FrameColor() : FrameColor{chosen.lamination, chosen.laminationType});
        if (!isColored(construction))
            construction.setAside.color = chosen;
    }
    return construction;
}
