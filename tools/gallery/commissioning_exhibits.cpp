/*
 * Shows sections of the commissioning dialog as pages of their own. One section is written out
 * here with rows in different states, and the other is taken from a hardware maker's real list.
 * Both go through the same view, which is filled by refresh() and set into a scrolling page of
 * limited width.
 */
#include "catalogs/commissioning/onboarding_section_view.h"
#include "tools/gallery/exhibit.h"
#include "ui/pages/scroll_page.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

// As wide as beside the menu of the dialog.
QWidget* sectionPage(const OnboardingSection& section)
{
    auto* page = new ScrollPage({.mostWidth = 621});
    auto* rows = new OnboardingSectionView;
    rows->refresh(section);
    page->content()->addWidget(rows);
    // Takes up the spare height, so that a short section stays at the top and its rows are not
    // spread over the page.
    page->content()->addStretch(1);
    return page;
}

// Every kind of slot.
OnboardingSection slotSection()
{
    const QList<DecisionOption> drives{
        {u"R-101"_s, u"R-101 · Привод KSR 15 · ось 13 мм, базовый вариант каталога"_s,
            {u"Один противовзломный запор"_s, u"Длина 1400 мм"_s}, {u"удлинитель VSU"_s}},
        {u"R-102"_s, u"R-102 · Привод KSR 15 усиленный"_s, {u"Два запора"_s}, {}, u"Под заказ, 6 недель"_s}};
    // The value has to be the key of one of the options. It is the second drive, while the help
    // names R-101 as the basic one, so the row shows a choice that departs from the basic variant.
    const OnboardingRow choice{.key = u"drive-turn-tilt"_s,
        .label = u"Фиксированная высота ручки · Поворотно-откидная створка — Привод"_s,
        .help = u"Высота фальца створки 1201–1600 мм · Базовый вариант: артикул R-101"_s,
        .value = u"R-102"_s,
        .options = drives};
    // There is nothing to choose in this row or in the blocked one: they carry a statement and a
    // note in place of options and a value.
    const OnboardingRow automatic{.kind = RowKind::automatic,
        .key = u"drive-turn"_s,
        .label = u"Поворотная створка — Привод"_s,
        .help = u"Высота фальца створки 600–1200 мм"_s,
        .statement = u"Будет установлен автоматически"_s,
        .note = u"R-77 · Привод KSR 15"_s};
    const OnboardingRow blocked{.kind = RowKind::blocked,
        .key = u"drive-tilt"_s,
        .label = u"Фрамуга — Привод"_s,
        .help = u"Высота фальца створки до 400 мм"_s,
        .statement = u"В прайсе доступны приводы: R-1, R-2"_s,
        .note = u"Для этого диапазона нет рабочего варианта."_s};
    // Of the default kind, like the first row, but without options: the case of a choice for which
    // no article is on offer.
    const OnboardingRow withoutArticles{.key = u"strike"_s,
        .heading = u"Система 70 мм"_s,
        .label = u"Ответная планка"_s,
        .help = u"Ось фурнитурного паза 13 мм"_s,
        .note = u"Проверьте паз по чертежу."_s};
    return {.key = u"drives"_s,
        .heading = u"Приводы и основные запоры"_s,
        .note = u"Для каждого случая выберите комплектующую, которую производство применяет по умолчанию."_s,
        .rows = {choice, automatic, blocked, withoutArticles}};
}

const Exhibit articleSlots(u"commissioning-slots"_s, [] { return sectionPage(slotSection()); });
// Takes the second section, for an empty argument. A section added before it would change what
// this exhibit shows. The lambda puts off the use of accadoMaker until the page is made, so the
// order in which files initialise their constants does not matter.
const Exhibit strategies(u"commissioning-accado"_s, [] { return sectionPage(accadoMaker.sections({}).at(1)); });

} // namespace
