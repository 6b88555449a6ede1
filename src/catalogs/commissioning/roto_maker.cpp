/*
 * Describes to the commissioning screens how Roto is set up, with rotoMaker holding the texts and
 * the functions. Sections and saved body both start from rotoSlots and the decided dornmass, and
 * both leave out the drives of the other dornmass. The selection mode of a slot then decides how
 * its row looks and whether it is saved: only slots with a real choice are sent.
 */
#include "catalogs/commissioning/article_texts.h"
#include "catalogs/commissioning/preference_section.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString rotoDornmassKey = u"roto_turn_tilt_ksr_dornmass_mm"_s;
const QString rotoSlotsKey = u"roto_preferred_articles"_s;

int rotoDornmassOf(const Commissioning& commissioning)
{
    // Only 8 selects D8. Anything else, also a missing decision, counts as 15.
    return parseInteger(decisionOf(commissioning, rotoDornmassKey)) == 8 ? 8 : 15;
}

// What Roto's strike plates and articles are made for does not depend on the profile or the side of the sash.
QList<ArticleSlot> rotoSlots(const Commissioning& commissioning)
{
    QList<ArticleSlot> all = articleSlotsOf(commissioning.onboarding, rotoSlotsKey);
    // The slots are a copy, so the onboarding itself stays as the server sent it. With the
    // geometry cleared, hardwarePreferenceSectionOf goes by the component type alone.
    for (ArticleSlot& slot : all) {
        slot.strikeGeometry.clear();
        slot.strikeRole.clear();
        for (ArticleCandidate& candidate : slot.candidates)
            candidate.handing.clear();
    }
    return all;
}

// The drives of the other dornmass are neither shown nor saved.
bool rotoSlotShown(const ArticleSlot& slot, int dornmass)
{
    // Only drives of this one package are filtered. With 15, the family ending in "_d15" passes
    // and the one ending in "_d8" doesn't; slots of other packages or types always pass.
    return slot.packageFamily != "roto_p_turn_tilt_ksr_fixed_standard"_L1 || slot.componentType != "drive"_L1
        || slot.componentFamily == u"roto_turn_tilt_drive_ksr_fixed_d%1"_s.arg(dornmass);
}

RowKind rotoSelectionModeOf(const ArticleSlot& slot)
{
    // A mode named by the server comes first, so "choice" stays a choice even with a single
    // candidate. Without a known mode the number of candidates decides: none is blocked, one is
    // automatic, two or more are a choice.
    if (slot.selectionMode == "blocked"_L1)
        return RowKind::blocked;
    if (slot.selectionMode == "automatic"_L1)
        return RowKind::automatic;
    if (slot.selectionMode == "choice"_L1 || slot.candidates.size() > 1)
        return RowKind::choice;
    return slot.candidates.isEmpty() ? RowKind::blocked : RowKind::automatic;
}

bool rotoSlotNeedsAttention(const ArticleSlot& slot, const QString& shownArticle)
{
    const RowKind mode = rotoSelectionModeOf(slot);
    // A blocked slot always needs attention, a choice only until it shows an article, an automatic
    // one never.
    return mode == RowKind::blocked || (mode == RowKind::choice && shownArticle.isEmpty());
}

QString rotoSlotTitle(const ArticleSlot& slot)
{
    const QString title = hardwareSlotTitle(slot);
    if (slot.componentType == "drive"_L1 && slot.handleMode == "KYO"_L1)
        return u"Вариационная высота ручки · "_s + title;
    if (slot.componentType == "drive"_L1 && slot.handleMode == "KYS"_L1)
        return u"Фиксированная высота ручки · "_s + title;
    return title;
}

// The only one; of several that of the catalog, when it tells.
const ArticleCandidate* automaticArticle(const ArticleSlot& slot)
{
    // The result points into the slot's own candidates, so it must not outlive the slot. Null
    // means that there are several and neither the default code nor a mark singles one out.
    if (slot.candidates.size() == 1)
        return &slot.candidates.first();
    if (const ArticleCandidate* byCode = candidateOf(slot, slot.defaultArticle))
        return byCode;
    const auto byMark = std::ranges::find(slot.candidates, true, &ArticleCandidate::isDefault);
    return byMark == slot.candidates.end() ? nullptr : &*byMark;
}

void block(OnboardingRow& row, const ArticleSlot& slot)
{
    row.kind = RowKind::blocked;
    QStringList codes;
    for (const ArticleCandidate& candidate : slot.candidates)
        codes.append(candidate.code);
    // Without candidates the statement stays as articleRow left it.
    if (!codes.isEmpty())
        row.statement =
            (slot.isAssortmentApplied ? u"В прайсе доступны приводы: "_s : u"В каталоге доступны приводы: "_s)
            + codes.join(u", "_s);
    // The slot's own reason takes precedence over the general sentence.
    row.note = slot.blocker.isEmpty() ? u"Для этого диапазона нет рабочего варианта."_s : slot.blocker;
}

OnboardingRow rotoRow(const ArticleSlot& slot, const QString& shownArticle)
{
    OnboardingRow row = articleRow(slot, shownArticle);
    row.label = rotoSlotTitle(slot);
    // Options and candidates are matched by position. This relies on articleRow making one option
    // for each candidate, in the same order.
    for (qsizetype i = 0; i < slot.candidates.size(); ++i) {
        row.options[i].details = slot.candidates[i].details;
        row.options[i].dependencies = slot.candidates[i].dependencies;
        row.options[i].availability = slot.candidates[i].availability;
    }
    row.kind = rotoSelectionModeOf(slot);
    // An automatic slot may still have no article that can be named. The row is then blocked like
    // one without candidates, so it doesn't promise an article it can't show.
    const ArticleCandidate* automatic = row.kind == RowKind::automatic ? automaticArticle(slot) : nullptr;
    if (automatic) {
        row.statement = u"Будет установлен автоматически"_s;
        row.note = candidateText(*automatic);
    } else if (row.kind != RowKind::choice) {
        block(row, slot);
    }
    // Names what the row finally became, not what the slot asked for: an automatic slot "s1"
    // without an article ends up as "roto-preference:s1:blocked".
    const QString mode = row.kind == RowKind::choice ? u"choice"_s : automatic ? u"automatic"_s : u"blocked"_s;
    row.elementKey = u"roto-preference:%1:%2"_s.arg(slot.key, mode);
    return row;
}

OnboardingSection rotoDornmass(const Commissioning& commissioning)
{
    return {.key = u"dornmass"_s,
        .title = u"Дорнмасс"_s,
        .description = u"Заводской вариант привода Roto NX для ПВХ."_s,
        .icon = u"straighten"_s,
        .heading = u"Дорнмасс привода KSR"_s,
        .note = u"D15 применяется по умолчанию для ПВХ. D8 можно выбрать как производственную альтернативу; менеджер "
                "заказа этот параметр не выбирает."_s,
        .rows = {{.key = rotoDornmassKey,
            .label = u"Дорнмасс"_s,
            .value = QString::number(rotoDornmassOf(commissioning)),
            .options = {
                {u"15"_s, u"15 мм — стандарт для ПВХ"_s}, {u"8"_s, u"8 мм — производственная альтернатива"_s}}}}};
}

QList<OnboardingSection> rotoSections(const Commissioning& commissioning)
{
    const QList<ArticleSlot> all = rotoSlots(commissioning);
    // The selection covers the hidden drives too; they are left out only when the rows are made. A
    // change of dornmass therefore swaps the drives the next time the sections are asked for.
    const ArticleSelection selection = selectionMapOfSlots(all, commissioning);
    QList<PreferenceRow> rows;
    for (const ArticleSlot& slot : all) {
        const QString article = shownArticleOf(slot, selection);
        if (rotoSlotShown(slot, rotoDornmassOf(commissioning)))
            rows.append({.section = hardwarePreferenceSectionOf(slot),
                .row = rotoRow(slot, article),
                .needsAttention = rotoSlotNeedsAttention(slot, article)});
    }
    // The dornmass comes first and is there even when no slot has a row.
    return QList{rotoDornmass(commissioning)}
    + preferenceSections(rows,
        u"Диапазоны рассчитывает Rivton по каталогу производителя. После прикрепления прайса остаются только артикулы "
        "поставщика: один вариант применяется автоматически, выбор появляется только при двух и более допустимых "
        "вариантах."_s);
}

QJsonObject rotoBody(const Commissioning& commissioning)
{
    const int dornmass = rotoDornmassOf(commissioning);
    const QList<ArticleSlot> all = rotoSlots(commissioning);
    const ArticleSelection selection = selectionMapOfSlots(all, commissioning);
    QJsonArray saved;
    // Automatic and blocked slots are left out, because nobody chose anything there. For the
    // others the article that the row shows is saved.
    for (const ArticleSlot& slot : all)
        if (rotoSlotShown(slot, dornmass) && rotoSelectionModeOf(slot) == RowKind::choice)
            appendPreferredArticle(saved, slot, shownArticleOf(slot, selection));
    // The dornmass is sent as a number, 8 or 15, also when it is only the default.
    return {{rotoDornmassKey, dornmass}, {rotoSlotsKey, saved}};
}

} // namespace

const HardwareMaker rotoMaker{
    .systemCode = u"roto-nx-pvc-v1"_s,
    .name = u"Roto NX"_s,
    .shortName = u"Roto"_s,
    .title = u"Ввод Roto NX в работу"_s,
    .saveText = u"Сохранить Roto"_s,
    .savedText = u"Ввод Roto NX сохранён"_s,
    .failedText = u"Не удалось сохранить Roto NX: "_s,
    .readinessText = u"Какие режимы Roto уже можно использовать в работе."_s,
    .sections = &rotoSections,
    .decided = &articleDecided,
    .body = &rotoBody,
};
