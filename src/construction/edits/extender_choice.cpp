#include "construction/edits/extender_choice.h"

#include "construction/profiles/element_lists.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

std::optional<double> priceOf(const ProfileCatalogElement& expander, AdditionalProfileFinishMode mode)
{
    return mode == AdditionalProfileFinishMode::matchingFrame ? expander.pricePerMeterColored : expander.pricePerMeter;
}

const ProfileCatalogElement* elementWithId(const ProfileElements& elements, const QString& id)
{
    const auto found = std::ranges::find(elements, id, &ProfileCatalogElement::id);
    return found == elements.end() ? nullptr : &*found;
}

} // namespace

ProfileElements offeredExpanderElements(const ProfileElements& elements)
{
    ProfileElements expanders;
    for (const ProfileCatalogElement& element : elements)
        if (element.role == ProfileSystemElementRole::additional
            && element.appliesToRole == ProfileSystemElementRole::frame
            && element.additionalType.trimmed().toLower() == "expander"_L1)
            expanders.append(element);
    std::ranges::sort(expanders, {}, [](const ProfileCatalogElement& element) {
        return std::tuple(element.widthMm.value_or(9999), element.sortOrder, element.id);
    });
    return expanders;
}

bool isMatchingFrameVariantAllowed(const ProfileCatalogElement& expander, const Construction& construction)
{
    const std::optional<ProfileFinish>& finish = construction.profileFinish;
    QString article = expander.article;
    article.removeIf([](QChar character) { return character.isSpace(); });
    return finish && finish->finishType == ProfileFinishType::acrylicCoating && article == "S-570.20"_L1
        && expander.widthMm == 60 && finish->supplierArticlePattern.contains("GD"_L1);
}

bool isExpanderUsable(
    const ProfileCatalogElement& expander, AdditionalProfileFinishMode mode, const Construction& construction)
{
    const bool isMatching = mode == AdditionalProfileFinishMode::matchingFrame;
    return isOffered(expander) && expander.widthMm.value_or(0) > 0
        && (!isMatching || isMatchingFrameVariantAllowed(expander, construction))
        && priceOf(expander, mode).value_or(0) > 0;
}

bool offersExtenderColorChoice(const Construction& construction)
{
    const std::optional<ProfileFinish>& finish = construction.profileFinish;
    const bool isWhiteFinish = !finish || finish->finishType == ProfileFinishType::baseWhite;
    const bool isWhiteFilm =
        construction.lamination == LaminationColor::none || construction.lamination == LaminationColor::white;
    return !(isWhiteFinish && isWhiteFilm);
}

QString expanderNote(
    const ProfileCatalogElement& expander, AdditionalProfileFinishMode mode, const Construction& construction)
{
    if (isExpanderUsable(expander, mode, construction))
        return formatPricePerMeter(priceOf(expander, mode));
    if (!isOffered(expander))
        return u"Не включён для этого производства"_s;
    if (expander.widthMm.value_or(0) <= 0)
        return u"Ширина не нормализована"_s;
    if (mode == AdditionalProfileFinishMode::matchingFrame)
        return u"Нет точного совместимого DECOR-артикула и цены"_s;
    return expander.widthMm == 120 ? u"Актуальная цена 120 мм не подтверждена"_s : u"Актуальная цена не подтверждена"_s;
}

QString formatPricePerMeter(std::optional<double> price)
{
    if (!(price.value_or(0) > 0))
        return u"Цена не подтверждена"_s;
    const bool isWhole = *price == std::floor(*price);
    return QString::number(*price, 'f', isWhole ? 0 : 2).replace(u'.', u',') + u" ₽/м"_s;
}

bool isStillOffered(const AdditionalProfileItem& item, const ProfileElements& elements)
{
    const ProfileCatalogElement* expander = elementWithId(elements, item.elementId);
    return elements.isEmpty() || (expander && isOffered(*expander));
}

ProfileElements reinforcementOptionsFor(const ProfileCatalogElement& expander, const ProfileElements& elements)
{
    ProfileElements options;
    for (const ProfileCatalogElement& element : elements)
        if (element.role == ProfileSystemElementRole::reinforcement && isOffered(element)
            && expander.reinforcementElementIds.contains(element.id))
            options.append(element);
    std::ranges::sort(options, {}, [&](const ProfileCatalogElement& element) {
        return std::tuple(element.id != expander.defaultReinforcementElementId, element.sortOrder, element.id);
    });
    return options;
}

QString pickReinforcement(const ProfileCatalogElement& expander, const ProfileElements& options)
{
    if (options.size() == 1)
        return options.first().id;
    return elementWithId(options, expander.defaultReinforcementElementId) ? expander.defaultReinforcementElementId
                                                                          : QString();
}

ExtenderChoice choiceOf(const AdditionalProfileItem& item, const Construction& construction)
{
    // Beside a frame that has become white nothing else can be had, nor chosen.
    const auto mode = offersExtenderColorChoice(construction) ? item.finishMode : AdditionalProfileFinishMode::white;
    return {item.elementId, mode, item.useReinforcement, item.reinforcementElementId};
}

std::optional<AdditionalProfileItem> extenderFrom(
    const ExtenderChoice& choice, const ProfileElements& elements, const Construction& construction)
{
    const ProfileCatalogElement* expander = elementWithId(elements, choice.elementId);
    if (!expander || !isExpanderUsable(*expander, choice.mode, construction))
        return std::nullopt;
    AdditionalProfileItem item{.elementId = expander->id,
        .profileSystemIdSnapshot = expander->systemId,
        .articleSnapshot = expander->article,
        .nameSnapshot = expander->name,
        .widthMmSnapshot = double(*expander->widthMm),
        .finishMode = choice.mode,
        .useReinforcement = choice.isReinforced};
    if (choice.isReinforced) {
        const ProfileElements options = reinforcementOptionsFor(*expander, elements);
        const ProfileCatalogElement* reinforcement = elementWithId(options, choice.reinforcementId);
        if (!reinforcement)
            return std::nullopt;
        item.reinforcementElementId = reinforcement->id;
        item.reinforcementArticleSnapshot = reinforcement->article;
        item.reinforcementNameSnapshot = reinforcement->name;
    }
    return item;
}
