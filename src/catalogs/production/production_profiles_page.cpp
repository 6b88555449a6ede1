/*
 * Lists the enabled profile systems of the production and opens the settings of one of them. Each
 * time the page is shown it has its state read again; the state's changed signal leads to
 * refresh(), which matches the entries to cards by system id. A press on a card opens the dialog,
 * and a saved dialog reloads the list and then emits catalogChanged.
 */
#include "catalogs/production/production_profiles_page.h"

#include "catalog_data/profile_systems.h"
#include "catalogs/production/production_profile_card.h"
#include "catalogs/settings_dialog/profile_system_production_settings_screen.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/navigation.h"
#include "ui/pages/load_view.h"

#include <QShowEvent>

using namespace Qt::StringLiterals;

// Members are set up in the order of their declaration, and view_ takes rows_, so rows_ has to
// stay declared before it.
ProductionProfilesPage::ProductionProfilesPage(const Services& services)
    : Card({.padding = 24}), services_(services), state_(services.api), rows_(new KeyedRows({.gap = 12})),
      view_(new LoadView(rows_, Reload::keepsContentUntilFailure))
{
    QVBoxLayout* column = columnIn(this, 16);
    QVBoxLayout* head = addColumn(column, 4);
    head->addWidget(headingLabel(u"Профили"_s));
    head->addWidget(new ElidedLabel(u"Здесь отображаются только включённые в справочниках профильные системы. "
                                    "Настройки задаются для текущего производства."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    column->addWidget(view_);
    view_->setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить профили"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s});
    connect(view_, &LoadView::retried, &state_, &ProductionProfilesState::loadProductionProfiles);
    // Goes through the services_ member, since the constructor's parameter may be gone by the time
    // of the press.
    connect(view_, &LoadView::emptyPressed, this, [this] { services_.navigation.goTo(u"/catalog"_s); });
    connect(&state_, &ProductionProfilesState::changed, this, &ProductionProfilesPage::refresh);
}

void ProductionProfilesPage::showEvent(QShowEvent* event)
{
    Card::showEvent(event);
    if (!event->spontaneous()) // not just the window coming back
        state_.readAgain();
}

ProductionProfileCard* ProductionProfilesPage::buildRow(const QJsonObject& entry)
{
    auto* row = new ProductionProfileCard;
    // The id is captured by value: a load replaces the list of entries, so a reference to this one
    // would not last. It stays right for the life of the row, which is kept under the same id.
    connect(row, &ProductionProfileCard::configureWanted, this,
        [this, id = profileSystemIdOf(entry)] { openSystemProductionSettings(id); });
    return row;
}

void ProductionProfilesPage::refresh()
{
    // Two reasons for an empty list, two looks. Without a production there is nothing to choose in
    // the catalog, so only the second has a button that leads there.
    if (state_.productionId().isEmpty())
        view_->setEmpty({.icon = u"factory"_s,
            .title = u"Нет активных производств"_s,
            .text = u"Сначала нужно активное производство, затем можно включать профильные системы."_s});
    else
        view_->setEmpty({.icon = u"view_column"_s,
            .title = u"Нет профильных систем"_s,
            .text = u"Активные оконные профильные системы пока не заведены."_s,
            .buttonText = u"Открыть каталог профилей"_s});
    rows_->show(rowsOf(
        state_.entries(), profileSystemIdOf, [this](const QJsonObject& entry) { return buildRow(entry); },
        [](ProductionProfileCard* row, const QJsonObject& entry) { row->refresh(entry); }));
    view_->show(state_.isLoading(), state_.errorText(), state_.entries().isEmpty());
}

// The id comes by value because the coroutine goes on after its caller has returned.
Task<> ProductionProfilesPage::openSystemProductionSettings(QString systemId)
{
    // Looked up anew at each press, by comparing the id of every entry. If the system has left the
    // list meanwhile, nothing opens.
    const auto entry = std::ranges::find(state_.entries(), systemId, profileSystemIdOf);
    if (systemId.isEmpty() || entry == state_.entries().end())
        co_return;
    // The iterator is good only until the coroutine waits here: a load during the dialog may
    // replace the entries, so it must not be used below.
    const std::optional<bool> isSaved =
        co_await openDialog(*this, new ProfileSystemProductionSettingsScreen(services_, state_.productionId(), *entry));
    // No answer from the dialog counts as not saved.
    if (!isSaved.value_or(false))
        co_return;
    // The list is read before others are told. loadProductionProfiles() catches its standard
    // exceptions itself, so the signal goes out even if this reading fails.
    co_await state_.loadProductionProfiles();
    emit catalogChanged();
}
