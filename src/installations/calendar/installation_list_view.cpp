#include "installations/calendar/installation_list_view.h"

#include "installations/calendar/installation_event_card.h"
#include "installations/calendar/installation_filter_bar.h"
#include "installations/calendar/installations_by_day.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

InstallationListView::InstallationListView(InstallationsState& state)
    : state_(state), filters_(new ListFilterBar(state)),
      cards_(new LazyRows({.padding = {16, 16, 16, 16}, .gap = 10, .usualHeight = 126})),
      view_(new LoadView(cards_, Reload::keepsContentUntilFailure))
{
    auto* column = columnIn(this, 0);
    column->addWidget(filters_);
    column->addWidget(new Hairline);
    column->addWidget(view_, 1);
    view_->setEmpty({.icon = u"event_busy"_s, .text = u"Монтажи по выбранным условиям не найдены"_s, .iconSize = 34});
    view_->setErrorLook(
        {.icon = u"event_busy"_s, .buttonText = u"Повторить"_s, .buttonIcon = u"refresh"_s, .iconSize = 42});
    connect(filters_, &ListFilterBar::periodWanted, this, &InstallationListView::periodWanted);
    connect(view_, &LoadView::retried, &state_, &InstallationsState::loadInstallationList);
    connect(&state_, &InstallationsState::changed, this, &InstallationListView::refresh);
}

void InstallationListView::showEvent(QShowEvent* event)
{
    state_.setListInSight(true);
    refresh();
    QWidget::showEvent(event);
}

void InstallationListView::hideEvent(QHideEvent* event)
{
    state_.setListInSight(false);
    QWidget::hideEvent(event);
}

void InstallationListView::refresh()
{
    if (!isVisible()) // the other tab has it all to itself
        return;
    const QList<InstallationSummary> installations = state_.listInstallations();
    const bool isCounted = !installations.isEmpty() || (!state_.isListLoading() && state_.listError().isEmpty());
    filters_->refresh(isCounted ? installationCountText(installations.size()) : QString());
    // With installations in sight, the state tells a failure.
    view_->show(
        state_.isListLoading(), installations.isEmpty() ? state_.listError() : QString(), installations.isEmpty());
    const auto make = [this](const InstallationSummary&) {
        auto* card = new InstallationEventCard({.showsDate = true, .showsMoney = !state_.isInstaller()});
        connect(card, &InstallationEventCard::openWanted, this, &InstallationListView::openWanted);
        connect(card, &InstallationEventCard::rescheduleWanted, this, &InstallationListView::rescheduleWanted);
        return card;
    };
    cards_->show(rowsOf(installations, &InstallationSummary::id, make,
        [this](InstallationEventCard* card, const InstallationSummary& installation) {
            card->refresh(installation, state_.mayManage());
        }));
}
