#include "installations/card/installation_card.h"

#include "installations/card/card_assignment.h"
#include "installations/card/card_header_strip.h"
#include "installations/card/card_history.h"
#include "installations/card/card_main_data.h"
#include "installations/card/card_menus.h"
#include "installations/card/card_works.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/sheet.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

InstallationCard::InstallationCard(ApiClient& api, InstallationSummary opened, QList<InstallationAssignee> installers)
    : DialogOf({.width = 1120, .isTall = true, .mostHeight = 900, .closesOutside = false}),
      state_(api, notices_, dialogs_, std::move(opened), std::move(installers)), colleagues_(new NoteBox),
      view_(new LoadView(buildInstallationCard()))
{
    header()->addWidget(new CardMenus(state_, this));
    setContent(view_);
    buildFooter();
    connect(view_, &LoadView::retried, &state_, &InstallationCardState::loadInstallationCard);
    connect(&state_, &InstallationCardState::changed, this, &InstallationCard::refresh);
    state_.loadInstallationCard();
    refresh();
}

QWidget* InstallationCard::buildInstallationCard()
{
    auto* page = new ScrollPage({.mostWidth = 1040, .padding = {24, 16, 24, 24}, .gap = 28});
    page->content()->addWidget(new CardHeaderStrip(state_));
    page->content()->addWidget(new CardMainData(state_));
    page->content()->addWidget(new CardAssignment(state_));
    page->content()->addWidget(new CardWorks(state_));
    page->content()->addWidget(new CardHistory(state_));
    page->content()->addStretch(1);
    auto* frame = new QWidget;
    QVBoxLayout* column = columnIn(frame, 0);
    column->addWidget(new Hairline);
    auto* note = new QWidget; // takes its margins along when there is nothing to tell
    rowIn(note, 0, {24, 12, 24, 0})->addWidget(colleagues_);
    column->addWidget(note);
    column->addWidget(page, 1);
    column->addWidget(new Hairline);
    return frame;
}

void InstallationCard::buildFooter()
{
    status_ = new ElidedLabel({}, {.color = &UiColors::secondaryText});
    status_->setContentsMargins(12, 0, 0, 0); // under the title
    addBesideButtons(status_);
    close_ = addCancelButton(u"Закрыть"_s);
    save_ = addButton({.text = u"Сохранить"_s, .icon = u"save"_s, .kind = ButtonKind::filled});
    connect(save_, &Button::clicked, &state_, &InstallationCardState::saveInstallationCard);
}

static QString statusText(const InstallationCardState& card)
{
    if (!card.runningAction().isEmpty())
        return card.runningAction();
    if (card.hasUnsavedChanges())
        return u"Есть несохранённые изменения"_s;
    return card.isNew() ? QString() : u"Сохранено"_s;
}

void InstallationCard::refresh()
{
    setTitle(state_.isNew() ? u"Новый монтаж"_s : u"Монтаж · заказ "_s + state_.summary().orderNumber);
    view_->show(state_.isLoading(), state_.loadError());
    colleagues_->set(savedByColleague(state_.colleaguesText()));
    colleagues_->parentWidget()->setVisible(!state_.colleaguesText().isEmpty());
    status_->setText(statusText(state_));
    const bool isLoaded = !state_.isLoading() && state_.loadError().isEmpty();
    for (QWidget* part : {static_cast<QWidget*>(status_), static_cast<QWidget*>(close_), static_cast<QWidget*>(save_)})
        part->setVisible(isLoaded);
    save_->setEnabled(!state_.isCardLocked());
    save_->setBusy(state_.isSaving());
    setHeld(state_.isWriting());
}

Task<> InstallationCard::requestCardClose()
{
    if (mayClose() && (!hasUnsavedWork() || co_await confirmLeaving(*this)))
        closeWith(state_.wasChanged() || state_.isWriting()); // a write goes on without the card
}

Task<bool> showInstallationCard(
    QWidget& opener, ApiClient& api, InstallationSummary opened, QList<InstallationAssignee> installers)
{
    auto* card = new InstallationCard(api, std::move(opened), std::move(installers));
    co_return (co_await showAdaptive(opener, card, DialogShape::wholeWindow)).value_or(false);
}
