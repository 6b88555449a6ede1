/*
 * Describes to the commissioning screens how MACO is set up: its texts, its sections and the body
 * that is saved, bundled in macoMaker as function pointers. The server's onboarding holds two
 * lists of slots. They are joined to be shown and to work out the selection, but saved apart, each
 * under the key it was read from.
 */
#include "catalogs/commissioning/preference_section.h"

#include <QJsonArray>

using namespace Qt::StringLiterals;

namespace {

const QString macoPreferredKey = u"maco_preferred_articles"_s;
const QString macoStrikesKey = u"maco_profile_strike_defaults"_s;

QList<ArticleSlot> macoSlots(const Commissioning& commissioning)
{
    return articleSlotsOf(commissioning.onboarding, macoPreferredKey)
        + articleSlotsOf(commissioning.onboarding, macoStrikesKey);
}

QList<OnboardingSection> macoSections(const Commissioning& commissioning)
{
    const QList<ArticleSlot> all = macoSlots(commissioning);
    // The selection is worked out over both lists at once, here and in macoBody, so what is saved
    // rests on the same choice as what is shown.
    const ArticleSelection selection = selectionMapOfSlots(all, commissioning);
    QList<PreferenceRow> rows;
    for (const ArticleSlot& slot : all)
        rows.append({.section = hardwarePreferenceSectionOf(slot),
            .row = articleRow(slot, shownArticleOf(slot, selection)),
            .needsAttention = selection.value(slot.key).isEmpty()});
    return preferenceSections(
        rows, u"Для каждого случая выберите комплектующую, которую производство применяет по умолчанию."_s);
}

QJsonObject macoBody(const Commissioning& commissioning)
{
    const ArticleSelection selection = selectionMapOfSlots(macoSlots(commissioning), commissioning);
    QJsonObject body;
    // Both keys are written on every save; one without slots goes out as an empty array.
    for (const QString& key : {macoPreferredKey, macoStrikesKey}) {
        QJsonArray saved;
        // Also an article that is none of the candidates: the catalog's own default may be missing among them.
        for (const ArticleSlot& slot : articleSlotsOf(commissioning.onboarding, key))
            appendPreferredArticle(saved, slot, selection.value(slot.key));
        body.insert(key, saved);
    }
    return body;
}

} // namespace

const HardwareMaker macoMaker{
    .systemCode = u"maco-multi-matic-v1"_s,
    .name = u"MACO MULTI-MATIC"_s,
    .shortName = u"MACO"_s,
    .title = u"Ввод MACO MULTI-MATIC в работу"_s,
    .saveText = u"Сохранить MACO"_s,
    .savedText = u"Ввод MACO в работу сохранён"_s,
    .failedText = u"Не удалось сохранить MACO: "_s,
    .priceListGap = u"Для MACO MULTI-MATIC заводские настройки пока не сверяются сервером с подтверждённым "
                    "ассортиментом. До этой связи прайс нельзя безопасно использовать как ограничение подбора."_s,
    .readinessText = u"Какие режимы MACO уже можно использовать в работе."_s,
    .sections = &macoSections,
    .decided = &articleDecided,
    .body = &macoBody,
};
