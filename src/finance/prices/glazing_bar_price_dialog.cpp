/*
 * Shows the glazing bars of one production in a table and lets each price be changed from its own
 * button. GlazingBarPriceState holds the bars, the errors and the saves under way; the widgets
 * hold no data of their own. Whenever the state reports a change, refresh() draws the rows, the
 * error note and the loading view again from it. A pressed price opens a PriceDialog, whose answer
 * goes to the state's savePrice(), and the new value comes back through the same refresh().
 */
#include "finance/prices/glazing_bar_price_dialog.h"

#include "finance/prices/glazing_bar_prices.h"
#include "finance/prices/price_dialog.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/lists/data_table.h"
#include "ui/pages/load_view.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

// bars_ must be created before view_, which wraps it; the order of the members in the class
// decides that, not the order of this list.
GlazingBarPriceDialog::GlazingBarPriceDialog(ApiClient& api, const QString& productionId, const QString& productionName)
    : DialogOf({.title = u"Финансы · Шпросы"_s, .width = 720, .isTall = true, .mostHeight = 640}),
      state_(api, productionId), error_(new NoteBox),
      bars_(new DataTable({.columns = {{.title = u"Шпрос"_s},
                               {.title = u"Закупочная цена"_s, .width = 200, .alignment = Qt::AlignRight}}})),
      view_(new LoadView(bars_, Reload::keepsContent))
{
    if (!productionName.isEmpty())
        body()->addWidget(noteLabel(u"Производство: "_s + productionName));
    body()->addWidget(new NoteBox({.text = u"Геометрия и ограничения редактируются в справочнике «Шпросы»."_s,
        .title = u"Цена указывается за 1 погонный метр"_s}));
    body()->addWidget(error_);
    body()->addWidget(view_, 1);
    view_->setEmpty({.icon = u"grid_on"_s, .text = u"В справочнике нет шпросов"_s});
    addCancelButton(u"Закрыть"_s);
    // Two ways to read again: the note's button serves once bars are on screen, the view's own
    // retry while there are none yet.
    connect(error_, &NoteBox::pressed, &state_, &GlazingBarPriceState::loadDecorativeBarPrices);
    connect(view_, &LoadView::retried, &state_, &GlazingBarPriceState::loadDecorativeBarPrices);
    connect(bars_, &DataTable::buttonPressed, this, &GlazingBarPriceDialog::editGlazingBarPrice);
    connect(&state_, &GlazingBarPriceState::changed, this, &GlazingBarPriceDialog::refresh);
    // The state starts its first reading in its own constructor, before changed was connected, so
    // the starting look has to be drawn by hand.
    refresh();
}

void GlazingBarPriceDialog::refresh()
{
    const QString error = state_.errorText();
    error_->setVisible(state_.hasLoaded() && !error.isEmpty()); // until then it stands in place of the bars
    // A failed save alone gives no retry button, because canRetry() looks only at the error of the
    // reading.
    error_->set({.text = error, .tone = NoteTone::error, .buttonText = state_.canRetry() ? u"Повторить"_s : QString()});
    const QList<QJsonObject> bars = state_.bars();
    bars_->show(tableRowsOf(
        bars, [](const QJsonObject& bar) { return textOf(bar, u"id"); },
        [this](const QJsonObject& bar) { return rowOf(bar); }));
    view_->show(state_.isLoading(), error, bars.isEmpty());
}

TableRow GlazingBarPriceDialog::rowOf(const QJsonObject& bar) const
{
    const QString id = textOf(bar, u"id"), title = glazingBarTitle(bar);
    // Without an id there is no address to write the price to, so the button is disabled. It stays
    // busy until the reading that follows a save has ended, so that an outdated price is not
    // edited.
    const TableButton price{.name = u"price"_s,
        .icon = u"edit"_s,
        .text = glazingBarPriceText(bar),
        .elementKey = u"bar-price-"_s + id,
        .isEnabled = !id.isEmpty(),
        .isBusy = state_.savingPrices().contains(id)};
    return {
        .cells = {{.text = title, .detail = glazingBarFacts(bar), .size = 14, .weight = Weight::medium, .hint = title},
            {.buttons = {price}}}};
}

// The id is taken by value because the coroutine goes on after the signal that started it has
// returned.
Task<> GlazingBarPriceDialog::editGlazingBarPrice(QString barId)
{
    // The bar is looked up at the press; an empty object means that the list no longer has it, and
    // no dialog opens.
    const QJsonObject bar = state_.bar(barId);
    if (bar.isEmpty())
        co_return;
    // Made once for each opening and shared by every press of save in it, so all attempts are
    // compared with the bar as it was when the dialog opened.
    const auto change = state_.changeOf(bar);
    co_await openDialog(*this, new PriceDialog(askForGlazingBarPrice(bar), [this, change](std::optional<double> price) {
        return state_.savePrice(change, price.value_or(0));
    }));
    if (!state_.savingPrices().contains(barId)) // else nobody has read yet what becomes of it
        state_.forgetSaveError();
}

void openGlazingBarPricesDialog(
    QWidget& page, ApiClient& api, const QString& productionId, const QString& productionName)
{
    openDialog(page, new GlazingBarPriceDialog(api, productionId, productionName));
}
