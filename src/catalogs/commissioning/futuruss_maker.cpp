/*
 * Describes what a production decides about Futuruss: two sash schemes, the pad of the hidden
 * hinge, and a strike plate for each slot that the server sends. The fixed choices are
 * FuturussDecision objects, and the plates go through one selection map; both the rows and the
 * saved body read them the same way, so what is shown is what is saved. `futurussMaker` at the end
 * hands these functions to the state, with articleDecided taking in the choices.
 */
#include "catalogs/commissioning/article_texts.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

struct FuturussDecision {
    QString key, label, help;
    QList<DecisionOption> options;
    QString usual; // stands for every code that is none of the options; empty: nothing does

    // The member's choice comes before the server's value, and a code that is not among the
    // options becomes `usual`. Without any stored value the turn-tilt decision thus reads as
    // scheme 7.1, while the hinge pad reads as empty.
    QString codeIn(const Commissioning& commissioning) const
    {
        return allowedValueOr(decisionOf(commissioning, key), options, usual);
    }
    OnboardingRow rowIn(const Commissioning& commissioning) const
    {
        return {.key = key, .label = label, .help = help, .value = codeIn(commissioning), .options = options};
    }
};

// Built on the first call and shared by reference afterwards. `usual` is a variable of its own
// because it serves twice, as the code of the first option and as the fallback; the two must be
// equal, or the fallback would match no option.
const FuturussDecision& turnTiltStandardFamily()
{
    static const QString usual = u"turn_tilt_standard_vertical_tilt_strike_d15"_s;
    static const FuturussDecision decision{u"futuruss_turn_tilt_standard_package_family"_s,
        u"Стандартная поворотно-откидная схема"_s,
        u"Это выбор производства между Futuruss 7.1 и 7.2, не новый тип открывания."_s,
        {{usual, u"Схема 7.1 - шпингалет и вертикальный откидной зацеп"_s},
            {u"turn_tilt_standard_horizontal_tilt_strike_d15"_s,
                u"Схема 7.2 - угловая передача и горизонтальный откидной зацеп"_s}},
        usual};
    return decision;
}

// A production that has never chosen sees scheme 7.9 here and also saves it, since the body reads
// the same codeIn.
const FuturussDecision& shtulpPassiveFamily()
{
    static const QString usual = u"shtulp_passive_drive_kyo"_s;
    static const FuturussDecision decision{u"futuruss_shtulp_passive_package_family"_s,
        u"Пассивная штульповая створка"_s, u"Способ запирания пассивной створки в штульповой паре."_s,
        {{usual, u"Улучшенная 7.9 - привод PS + XPO на пассивной створке"_s},
            {u"shtulp_passive_two_espagnolette_kyo"_s, u"Простая 7.10 - два шпингалета DSP"_s}},
        usual};
    return decision;
}

// The last field is empty on purpose: no pad is assumed, and the hinges section asks for attention
// until one of the two is chosen.
const FuturussDecision& hiddenHingePad()
{
    static const FuturussDecision decision{u"futuruss_hidden_hinge_pad_family"_s, u"Подкладка скрытой петли"_s,
        u"Выберите подкладку, применяемую производством."_s,
        {{u"futuruss_hidden_hinge_pad_k"_s, u"P.SP.K - подкладка A 3,5-4,5 мм"_s},
            {u"futuruss_hidden_hinge_pad_r"_s, u"P.SP.R - подкладка A 4,5-5,5 мм"_s}},
        {}};
    return decision;
}

// Names the list both when the slots are read from the onboarding and when the chosen plates are
// written back.
const QString strikeSlotsKey = u"futuruss_profile_strike_defaults"_s;

QList<ArticleSlot> futurussStrikeSlots(const Commissioning& commissioning)
{
    return articleSlotsOf(commissioning.onboarding, strikeSlotsKey, u"Ответная планка Futuruss"_s);
}

// The plates follow from the profile alone, whatever else a record tells.
OnboardingRow futurussStrikeRow(const ArticleSlot& slot, const QString& article)
{
    // The title and the hint are made from reduced slots that carry only the fields named here, so
    // other details of the record cannot slip into the texts. A slot without a profile system is
    // headed by its own label.
    OnboardingRow row{.key = articleRowKey(slot),
        .elementKey = u"futuruss-profile-strike:"_s + slot.key,
        .heading = slot.profileSystem.isEmpty() ? slot.label : slot.profileSystem,
        .label = hardwareSlotTitle({.label = slot.label, .strikeRole = slot.strikeRole}),
        .help = hardwareSlotHint({.defaultArticle = slot.defaultArticle}),
        .value = article,
        .note = slot.notes};
    // An axis of 13 puts "Ось фурнитурного паза 13 мм · " before the hint; a slot without one
    // keeps the hint alone.
    if (slot.grooveAxisMm)
        row.help.prepend(u"Ось фурнитурного паза %1 мм · "_s.arg(*slot.grooveAxisMm));
    // The options get a code and a text but no details, dependencies or availability, so no plate
    // gets a card below the field. Whatever else a candidate carries is left out of its text as
    // well.
    for (const ArticleCandidate& plate : slot.candidates)
        row.options.append({plate.code,
            candidateText({.code = plate.code,
                .name = plate.name,
                .axisMm = plate.axisMm,
                .variant = plate.variant,
                .isDefault = plate.isDefault})});
    return row;
}

OnboardingSection futurussStrikes(const QList<ArticleSlot>& strikeSlots, const Commissioning& commissioning)
{
    OnboardingSection section{.key = u"strikes"_s,
        .title = u"Ответные планки"_s,
        .description = u"Планки, подходящие к геометрии выбранного профиля."_s,
        .icon = u"account_tree"_s,
        .heading = u"Ответные планки для профиля"_s,
        .note = u"Для каждой профильной системы выберите вариант, который будет использовать это производство."_s};
    // Made once over all slots, before the loop, because a slot's article is looked up in the
    // selection of the whole list.
    const ArticleSelection selection = selectionMapOfSlots(strikeSlots, commissioning);
    for (const ArticleSlot& slot : strikeSlots) {
        section.rows.append(futurussStrikeRow(slot, shownArticleOf(slot, selection)));
        // Looks at the row just added. One slot without an article is enough to mark the section,
        // and later slots that have one do not clear the mark.
        section.needsAttention |= section.rows.constLast().value.isEmpty();
    }
    return section;
}

QList<OnboardingSection> futurussSections(const Commissioning& commissioning)
{
    // The schemes section never asks for attention, because both its decisions fall back to a
    // usual option.
    QList<OnboardingSection> sections{
        {.key = u"schemes"_s,
            .title = u"Схемы створок"_s,
            .description = u"Основные схемы поворотно-откидной и штульповой створки."_s,
            .icon = u"vertical_split"_s,
            .heading = u"Схемы створок"_s,
            .rows = {turnTiltStandardFamily().rowIn(commissioning), shtulpPassiveFamily().rowIn(commissioning)}},
        {.key = u"hinges"_s,
            .title = u"Петли и узлы"_s,
            .description = u"Комплектующие для скрытых петель."_s,
            .icon = u"tune"_s,
            .heading = u"Скрытые петли Futuruss"_s,
            .rows = {hiddenHingePad().rowIn(commissioning)},
            .needsAttention = hiddenHingePad().codeIn(commissioning).isEmpty()},
    };
    // Without slots there is no strikes section at all, and the hinges become the last one, where
    // the dialog offers to save.
    if (const QList<ArticleSlot> strikeSlots = futurussStrikeSlots(commissioning); !strikeSlots.isEmpty())
        sections.append(futurussStrikes(strikeSlots, commissioning));
    return sections;
}

// Also called with the server's onboarding alone, to find out whether anything is unsaved. The
// result must therefore depend on the argument only and be equal for equal decisions.
QJsonObject futurussBody(const Commissioning& commissioning)
{
    const QList<ArticleSlot> strikeSlots = futurussStrikeSlots(commissioning);
    const ArticleSelection selection = selectionMapOfSlots(strikeSlots, commissioning);
    QJsonArray strikes;
    for (const ArticleSlot& slot : strikeSlots)
        appendPreferredArticle(strikes, slot, shownArticleOf(slot, selection));
    // Both schemes have a code in any case, whereas the pad may still be undecided, hence
    // textOrNull. The list of plates is sent even when it is empty.
    return {{turnTiltStandardFamily().key, turnTiltStandardFamily().codeIn(commissioning)},
        {shtulpPassiveFamily().key, shtulpPassiveFamily().codeIn(commissioning)},
        {hiddenHingePad().key, textOrNull(hiddenHingePad().codeIn(commissioning))}, {strikeSlotsKey, strikes}};
}

} // namespace

// As `priceListGap` is filled, the price list section asks for attention even with a price list
// attached. `failedLoadText` is left out, so the error of a failed first load stands without an
// introduction.
const HardwareMaker futurussMaker{
    .systemCode = u"futuruss-v1"_s,
    .name = u"Futuruss"_s,
    .shortName = u"Futuruss"_s,
    .title = u"Ввод Futuruss в работу"_s,
    .saveText = u"Сохранить Futuruss"_s,
    .savedText = u"Ввод Futuruss в работу сохранён"_s,
    .failedText = u"Не удалось сохранить Futuruss: "_s,
    .priceListGap = u"Для Futuruss заводские настройки пока не сверяются сервером с подтверждённым ассортиментом. До "
                    "этой связи прайс нельзя безопасно использовать как ограничение подбора."_s,
    .readinessText = u"Готовность веток Futuruss и что ещё требует настройки."_s,
    .sections = &futurussSections,
    .decided = &articleDecided,
    .body = &futurussBody,
};
