/*
 * Offers two menus for a saved installation: one for its PDF assignment, one for the actions that
 * its status allows. An entry of the second carries a pointer to the function itself, so what was
 * chosen is called with the card directly. refresh asks installationActions too, which keeps the
 * button disabled when the menu would be empty.
 */
#include "installations/card/card_menus.h"

#include "installations/card/card_actions.h"
#include "installations/card/installation_card_state.h"
#include "ui/controls/menu.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

using InstallationAction = Task<> (*)(InstallationCardState& card);

// A planned installation can be started or cancelled, one in progress can be completed, and
// another status gives an empty list.
static QList<MenuEntry<InstallationAction>> installationActions(const QString& status)
{
    if (status == "planned"_L1)
        return {{startInstallation, {.text = u"Начать монтаж"_s, .icon = u"play_arrow"_s}},
            {cancelInstallation, {.text = u"Отменить монтаж"_s, .icon = u"cancel"_s, .isDestructive = true}}};
    if (status == "in_progress"_L1)
        return {{completeInstallation, {.text = u"Завершить монтаж"_s, .icon = u"task_alt"_s}}};
    return {};
}

CardMenus::CardMenus(InstallationCardState& card, QWidget* parent)
    : QWidget(parent), card_(card), pdf_(new IconButton({.icon = u"picture_as_pdf"_s, .hint = u"PDF-задание"_s})),
      actions_(new MenuButton(u"Действия с монтажом"_s))
{
    auto* row = rowIn(this, 4);
    row->addWidget(pdf_);
    row->addWidget(actions_);
    connect(pdf_, &IconButton::clicked, this, &CardMenus::openAssignmentPdfMenu);
    connect(actions_, &IconButton::clicked, this, &CardMenus::openInstallationActions);
    connect(&card_, &InstallationCardState::changed, this, &CardMenus::refresh);
    refresh();
}

void CardMenus::refresh()
{
    setVisible(!card_.isNew());
    // The PDF needs an idle card, whatever the status; the actions need an unlocked card and at
    // least one entry.
    pdf_->setEnabled(card_.isIdle());
    actions_->setEnabled(!card_.isCardLocked() && !installationActions(card_.summary().status).isEmpty());
}

Task<> CardMenus::openInstallationActions()
{
    // The status is read at the press, and nothing is called when the menu gives no choice.
    if (const auto action = co_await showMenuUnder(*this, *actions_, installationActions(card_.summary().status)))
        (*action)(card_);
}

Task<> CardMenus::openAssignmentPdfMenu()
{
    // The type is named because it can't be deduced from a bare braced list.
    const auto action = co_await showMenuUnder<DocumentAction>(*this, *pdf_,
        {{DocumentAction::preview, {.text = u"Открыть PDF"_s, .icon = u"open_in_new"_s}},
            {DocumentAction::save, {.text = u"Сохранить PDF"_s, .icon = u"download"_s}}});
    if (action)
        openInstallationAssignmentPdf(card_, outlet_, *action);
}
