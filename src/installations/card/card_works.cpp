/*
 * Edits the lines of works and materials in the draft, and shows them with their totals and the
 * state of their confirmation. LineList reports the line that is to be edited, moved or removed,
 * and the slots look up its place in the present draft before they touch it, since the list may
 * have changed meanwhile. refresh redraws the section at every change of the card. Suggested
 * materials are asked for first, then picked in a dialog, then handed to addSuggestedMaterials.
 */
#include "installations/card/card_works.h"

#include "installations/card/card_actions.h"
#include "installations/card/confirmation_row.h"
#include "installations/card/estimate_totals.h"
#include "installations/card/installation_card_state.h"
#include "installations/card/line_form.h"
#include "installations/card/line_list.h"
#include "installations/card/suggestions_dialog.h"
#include "installations/settings/works_price_list_dialog.h"
#include "ui/controls/icon_button.h"
#include "ui/display/section_heading.h"
#include "ui/pages/state_panel.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

CardWorks::CardWorks(InstallationCardState& card)
    : CardSection(u"handyman"_s, u"Работы и материалы"_s, u"Цена и затраты пересчитываются сервером"_s), card_(card),
      priceList_(new IconButton({.icon = u"menu_book"_s, .hint = u"Справочник"_s})),
      reprice_(new IconButton({.icon = u"currency_exchange"_s, .hint = u"Обновить цены материалов"_s})),
      suggest_(new Button({.text = u"Подобрать"_s, .icon = u"auto_awesome"_s, .kind = ButtonKind::outlined})),
      add_(new Button({.text = u"Строка"_s, .icon = u"add"_s})), lines_(new LineList),
      nothing_(new StatePanel({.icon = u"playlist_add"_s, .text = u"Добавьте работы и материалы"_s, .iconSize = 36})),
      totals_(new EstimateTotals), confirmation_(new ConfirmationRow({.confirmed = u"Материалы подтверждены"_s,
                                       .open = u"Материалы ещё не подтверждены"_s,
                                       .button = u"Подтвердить материалы"_s,
                                       .buttonIcon = u"inventory"_s}))
{
    buildHeading();
    for (QWidget* part : std::initializer_list<QWidget*>{lines_, nothing_, totals_, confirmation_})
        body()->addWidget(part);
    connect(lines_, &LineList::editWanted, this, &CardWorks::openInstallationLineForm);
    connect(lines_, &LineList::moveWanted, this, &CardWorks::moveInstallationLine);
    connect(lines_, &LineList::removeWanted, this, &CardWorks::deleteInstallationLine);
    connect(confirmation_, &ConfirmationRow::pressed, &card_, [&card] { confirmInstallationMaterials(card); });
    connect(&card_, &InstallationCardState::changed, this, &CardWorks::refresh);
    refresh();
}

void CardWorks::buildHeading()
{
    for (QWidget* tool : std::initializer_list<QWidget*>{priceList_, reprice_, suggest_, add_})
        heading()->addTrailing(tool);
    connect(priceList_, &IconButton::clicked, this, &CardWorks::openWorksPriceList);
    // Binds the card itself instead of this, with the card as context object, so the slot uses
    // nothing of the section.
    connect(reprice_, &IconButton::clicked, &card_, [&card = card_] { repriceInstallationMaterials(card); });
    connect(suggest_, &Button::clicked, this, &CardWorks::suggestInstallationMaterials);
    connect(add_, &Button::clicked, this, [this] { openInstallationLineForm({}); });
}

void CardWorks::refresh()
{
    // Lines can be added to a new installation, but repricing, suggesting and confirming also need
    // one that has been saved.
    const bool isLocked = card_.isCardLocked(), mayAskServer = !isLocked && !card_.isNew();
    const bool isEmpty = card_.draft().lines.isEmpty();
    // Asks for an idle card alone, so the price list can be opened for a new installation as well.
    priceList_->setEnabled(card_.isIdle());
    reprice_->setEnabled(mayAskServer);
    suggest_->setEnabled(mayAskServer);
    add_->setEnabled(!isLocked);
    lines_->refresh(card_.draft().lines, isLocked);
    lines_->setVisible(!isEmpty);
    nothing_->setVisible(isEmpty);
    totals_->refresh(card_);
    confirmation_->set(card_.summary().areMaterialsConfirmed, mayAskServer);
}

// The line comes by value: it is needed after the waits below, when a reference might no longer
// hold.
Task<> CardWorks::openInstallationLineForm(std::optional<InstallationLine> line)
{
    if (card_.isCardLocked())
        co_return;
    // The form takes its choices when it is constructed, so the catalogue has to be loaded before.
    // The guard ends with this block, ahead of the dialog.
    if (!card_.isCatalogComplete()) {
        const BusyGuard running = card_.showRunning(u"Загружаем справочник"_s);
        co_await card_.refreshCatalogChoices();
    }
    const auto typed = co_await openDialog(*this, new LineForm(line, card_.catalogChoices()));
    if (!typed)
        co_return;
    card_.change([&](InstallationDraft& draft) {
        // Looked up after the dialog has closed, so that the index fits the draft of that moment.
        // A new line has -1, and an edited one that has gone meanwhile is negative too: both are
        // appended, and what was typed is kept.
        const qsizetype place = line ? placeOf(*line, draft.lines) : -1;
        if (place < 0)
            draft.lines.append(*typed);
        else
            draft.lines[place] = *typed;
    });
}

void CardWorks::moveInstallationLine(const InstallationLine& line, int step)
{
    card_.change([&](InstallationDraft& draft) {
        // With three lines, a step of 1 from place 2 gives 3 and nothing moves. The place is
        // tested as well as the target, because a line not found at -1 with a step of 1 would give
        // 0, a valid target.
        const qsizetype place = placeOf(line, draft.lines), target = place + step;
        if (place >= 0 && target >= 0 && target < draft.lines.size())
            draft.lines.move(place, target);
    });
}

void CardWorks::deleteInstallationLine(const InstallationLine& line)
{
    // A line that is no longer in the draft is passed over.
    card_.change([&](InstallationDraft& draft) {
        if (const qsizetype place = placeOf(line, draft.lines); place >= 0)
            draft.lines.removeAt(place);
    });
}

Task<> CardWorks::suggestInstallationMaterials()
{
    const QList<MaterialSuggestion> suggestions = co_await suggestMaterialsFor(card_);
    if (suggestions.isEmpty())
        co_return;
    // An empty choice leaves the draft as it was.
    const QList<MaterialSuggestion> wanted = co_await showSuggestedMaterials(*this, suggestions);
    if (!wanted.isEmpty())
        addSuggestedMaterials(card_, wanted);
}

Task<> CardWorks::openWorksPriceList()
{
    // The line form chooses from the card's catalogue, so it is fetched again when the dialog
    // reports true. Nothing follows that would have to wait for it.
    if (co_await showWorksPriceList(*this, card_.api()))
        card_.refreshCatalogChoices();
}
