/*
 * Shows the company's price list of works and lets the member add, edit and disable them. state_
 * holds the list and does the loading and writing; its changed signal runs refresh, which sets the
 * controls and rows from it. Rows pass on what is wanted and the form saves through a function
 * taken from state_, so the widgets here keep no list of their own. Closing through cancel answers
 * whether state_ has changed anything.
 */
#include "installations/settings/works_price_list_dialog.h"

#include "installations/settings/work_form.h"
#include "installations/settings/works_price_row.h"
#include "ui/controls/floating_button.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/switch_row.h"
#include "ui/dialogs/sheet.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/overlays/hint.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

// state_ receives notices_ and dialogs_, so both must stay declared before it in the class.
WorksPriceListDialog::WorksPriceListDialog(ApiClient& api)
    : DialogOf({.title = u"Виды монтажных работ"_s, .width = 900, .isTall = true, .mostHeight = 720}),
      state_(api, notices_, dialogs_), inactive_(new SwitchRow({.text = u"Неактивные"_s})),
      reload_(new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s})),
      add_(new IconButton({.icon = u"add"_s, .hint = u"Добавить позицию"_s})),
      rows_(new LazyRows({.padding = {24, 8, 24, FloatingButton::room}, .usualHeight = 64})),
      view_(new LoadView(rows_, Reload::keepsContentUntilFailure)),
      addBelow_(new FloatingButton(view_, u"add"_s, u"Позиция"_s))
{
    buildHeader();
    setContent(view_);
    view_->setEmpty({.icon = u"menu_book"_s, .text = u"Справочник пока пуст"_s});
    connect(inactive_, &SwitchRow::clicked, &state_, &WorksPriceListState::showInactive);
    connect(reload_, &IconButton::clicked, &state_, &WorksPriceListState::loadWorksPriceList);
    connect(view_, &LoadView::retried, &state_, &WorksPriceListState::loadWorksPriceList);
    connect(add_, &IconButton::clicked, this, [this] { saveWorksPriceListItem({}); });
    connect(addBelow_, &FloatingButton::clicked, this, [this] { saveWorksPriceListItem({}); });
    connect(&state_, &WorksPriceListState::changed, this, &WorksPriceListDialog::refresh);
    state_.loadWorksPriceList();
    // Draws the first view directly, whether or not the load has signalled a change by now.
    refresh();
}

void WorksPriceListDialog::buildHeader()
{
    setHint(inactive_, u"Показывать неактивные позиции"_s);
    inactive_->setContentsMargins(0, 2, 0, 2); // level with the buttons
    for (QWidget* control : std::initializer_list<QWidget*>{inactive_, reload_, add_})
        header()->addWidget(control, 0, Qt::AlignTop); // as the cross stands
}

void WorksPriceListDialog::refresh()
{
    const QList<InstallationCatalogItem>& works = state_.works();
    // Reloading and the switch wait for both a load and a write, since each would start another
    // load; adding waits for a write alone.
    const bool isWriting = state_.isWriting(), mayReload = !isWriting && !state_.isLoading();
    inactive_->setChecked(state_.showsInactive());
    inactive_->setEnabled(mayReload);
    reload_->setEnabled(mayReload);
    add_->setEnabled(!isWriting);
    addBelow_->setEnabled(!isWriting);
    setHeld(isWriting);
    // The error is passed on only while there are no works. With a list already loaded, the rows
    // stay instead of giving way to the error.
    view_->show(state_.isLoading(), works.isEmpty() ? state_.errorText() : QString(), works.isEmpty());
    rows_->show(rowsOf(
        works, &InstallationCatalogItem::id, [this](const InstallationCatalogItem& work) { return buildRow(work.id); },
        [isWriting](WorksPriceRow* row, const InstallationCatalogItem& work) { row->refresh(work, isWriting); }));
}

WorksPriceRow* WorksPriceListDialog::buildRow(const QString& id)
{
    auto* row = new WorksPriceRow(id);
    // The id is copied into both handlers, because a reload may replace the list it came from
    // before the click.
    connect(row, &WorksPriceRow::editWanted, this, [this, id] { saveWorksPriceListItem(id); });
    connect(row, &WorksPriceRow::disableWanted, this, [this, id] { state_.disableWorksPriceListItem(id); });
    return row;
}

void WorksPriceListDialog::saveWorksPriceListItem(const QString& id)
{
    // With an empty id the form is meant for a new work. Its answer is not used here: the list
    // follows state_ through changed.
    openDialog(*this, new WorkForm(state_.workWithId(id), state_.savingOf(id)));
}

Task<bool> showWorksPriceList(QWidget& opener, ApiClient& api)
{
    // A dialog closed without an answer counts as nothing changed.
    co_return (co_await showAdaptive(opener, new WorksPriceListDialog(api), DialogShape::wholeWindow)).value_or(false);
}
