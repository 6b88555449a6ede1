#include "catalogs/fillings/fillings_catalog_screen.h"

#include "catalogs/fillings/filling_editing.h"
#include "catalogs/fillings/filling_filter_dialog.h"
#include "catalogs/fillings/filling_record.h"
#include "catalogs/fillings/filling_row.h"
#include "catalogs/fillings/filling_usage_dialog.h"
#include "core/files.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/menu.h"
#include "ui/controls/note_box.h"
#include "ui/display/section_heading.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/pages/catalog_section_bar.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/page_head.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

static const ButtonOptions importButton{.text = u"Заполнить справочник"_s,
    .icon = u"file_upload"_s,
    .kind = ButtonKind::outlined,
    .busyText = u"Загрузка..."_s};

FillingsCatalogScreen::FillingsCatalogScreen(const Services& services)
    : api_(services.api), state_(services.api, notices_),
      add_(new Button({.text = u"Добавить"_s, .icon = u"add"_s, .kind = ButtonKind::filled})),
      import_(new Button(importButton)),
      filter_(new IconButton({.icon = u"filter_list"_s, .hint = {}, .kind = IconButtonKind::outlined})),
      table_(
          new DataTable({.columns = glassCatalogColumns(), .rowHeight = 80, .leastWidth = 820, .mostRowsHeight = 560})),
      incomplete_(new NoteBox), view_(new LoadView(buildTable(), Reload::keepsContentUntilFailure))
{
    auto* bar = new PageBar(u"Заполнение"_s);
    bar->setLeading(buildShellMenuButton());
    bar->addAction(add_);
    auto* page = new ScrollPage({.padding = {24, 8, 24, 24}});
    page->content()->addWidget(buildHeading());
    page->content()->addWidget(buildFilterLine());
    page->content()->addWidget(incomplete_);
    page->content()->addWidget(view_, 1);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    addPageHead(column)->addWidget(new CatalogSectionBar(services.navigation, CatalogSection::glass));
    column->addWidget(page, 1);

    connect(add_, &Button::clicked, this, [this] { editFilling({}); });
    connect(view_, &LoadView::retried, &state_, &FillingsCatalogState::loadFillingsCatalogScreen);
    connect(view_, &LoadView::emptyPressed, &state_, &FillingsCatalogState::resetGlassFilters);
    connect(&state_, &FillingsCatalogState::changed, this, &FillingsCatalogScreen::refresh);
    connectTable();
    state_.loadFillingsCatalogScreen();
    refresh();
}

QWidget* FillingsCatalogScreen::buildHeading()
{
    auto* heading = new SectionHeading({}, u"Каталог заполнений"_s,
        u"Здесь задаются стеклопакеты, сэндвич-панели и другие заполнения. Закупочные цены задаются в разделе "
        "«Финансы»."_s);
    heading->addTrailing(import_);
    heading->addTrailing(filter_);
    connect(import_, &Button::clicked, this, &FillingsCatalogScreen::importFillingPriceList);
    connect(filter_, &IconButton::clicked, this, &FillingsCatalogScreen::openGlassFilterDialog);
    return heading;
}

QWidget* FillingsCatalogScreen::buildFilterLine()
{
    filterLine_ = new QWidget;
    summary_ = new ChoiceChip({.text = {}});
    auto* showAll = new Button({.text = u"Показать все"_s, .icon = u"close"_s, .kind = ButtonKind::text});
    QHBoxLayout* row = rowIn(filterLine_, 8);
    row->addWidget(summary_);
    row->addWidget(showAll);
    row->addStretch(1);
    connect(summary_, &ChoiceChip::clicked, this, &FillingsCatalogScreen::openGlassFilterDialog);
    connect(showAll, &Button::clicked, &state_, &FillingsCatalogState::resetGlassFilters);
    return filterLine_;
}

QWidget* FillingsCatalogScreen::buildTable()
{
    auto* top = new QWidget; // a short table stays under the heading
    QVBoxLayout* column = columnIn(top, 0);
    column->addWidget(setElementKey(table_, u"glass-catalog-row-list"_s));
    column->addStretch(1);
    return top;
}

void FillingsCatalogScreen::connectTable()
{
    connect(table_, &DataTable::marked, this,
        [this](const QString& id, int /*column*/, bool isOn) { state_.setFillingActive(id, isOn); });
    connect(table_, &DataTable::menuWanted, this, &FillingsCatalogScreen::showFillingRowMenu);
    connect(table_, &DataTable::buttonPressed, this, [this](const QString& id, const QString& action) {
        if (action == FillingAction::edit)
            editFilling(state_.fillingWithId(id));
        else if (action == FillingAction::showUsage)
            showFillingUsage(id);
        else if (action == FillingAction::remove)
            deleteFillingFromRow(id);
    });
}

void FillingsCatalogScreen::refresh()
{
    const QList<QJsonObject>& rows = state_.visibleGlassRows();
    import_->setBusy(state_.isImporting());
    import_->setEnabled(!state_.productionId().isEmpty());
    add_->setEnabled(state_.hasLoaded());
    refreshFilter();
    incomplete_->set({.text = u"Показаны первые заполнения: %1. Остальных сервер не передал, их здесь не найти и не "
                              "изменить."_s.arg(state_.fillings().size()),
        .tone = NoteTone::attention});
    incomplete_->setVisible(state_.mayLackFillings());
    if (state_.fillings().isEmpty())
        view_->setEmpty({.icon = u"window"_s,
            .title = u"Заполнения ещё не добавлены"_s,
            .text = u"Добавьте формулы, которые это производство реально использует."_s,
            .iconSize = 64});
    else
        view_->setEmpty({.icon = u"filter_list_off"_s,
            .title = u"Нет заполнений по фильтру"_s,
            .buttonText = u"Показать все"_s,
            .buttonIcon = u"close"_s});
    const auto idOf = [](const QJsonObject& filling) { return textOf(filling, u"id"); };
    table_->show(tableRowsOf(rows, idOf, [this, idOf](const QJsonObject& filling) {
        return buildGlassCatalogRow(filling, state_.isBusy(idOf(filling)));
    }));
    if (!state_.fillings().isEmpty() && state_.isLoading()) // there already, while the rest is on its way
        view_->show(false, {}, rows.isEmpty());
    view_->show(state_.isLoading(), state_.errorText(), rows.isEmpty());
}

void FillingsCatalogScreen::refreshFilter()
{
    const bool isSet = state_.hasActiveGlassFilters();
    filter_->setIcon(isSet ? u"filter_alt"_s : u"filter_list"_s);
    filter_->setHint(isSet ? u"Фильтры применены"_s : u"Фильтры заполнений"_s);
    filter_->setColor(isSet ? &UiColors::accent : nullptr);
    filterLine_->setVisible(isSet);
    summary_->set({.text = u"%1 · %2 из %3"_s.arg(glassCatalogFilterSummary(state_.fillings(), state_.filter()),
                       QString::number(state_.visibleGlassRows().size()), QString::number(state_.fillings().size())),
        .icon = u"filter_alt"_s});
}

Task<> FillingsCatalogScreen::openGlassFilterDialog()
{
    if (const auto filter = co_await openDialog(*this, new FillingFilterDialog(state_.fillings(), state_.filter())))
        state_.setFilter(*filter);
}

Task<> FillingsCatalogScreen::editFilling(QJsonObject filling)
{
    const FillingContext catalog{.productionId = state_.productionId(),
        .fillings = state_.fillings(),
        .types = state_.types(),
        .colors = state_.colors()};
    if (co_await saveFillingFromDialog(*this, api_, catalog, filling))
        state_.reloadFillingsCatalog();
}

Task<> FillingsCatalogScreen::showFillingUsage(QString id)
{
    auto* dialog = new FillingUsageDialog(state_.fillingWithId(id), startGlassUsageLoad(api_, id));
    if (co_await openDialog(*this, dialog))
        state_.setFillingActive(id, false);
}

Task<> FillingsCatalogScreen::deleteFillingFromRow(QString id)
{
    const QJsonObject filling = state_.fillingWithId(id);
    if (glassUsageCount(filling) > 0) {
        showFillingUsage(id);
        co_return;
    }
    const QString name = trimmedOrNull(filling, u"formula").value_or(u"это заполнение"_s);
    const bool isSure = co_await confirmDialog(*this,
        {.title = u"Удалить заполнение?"_s,
            .text = u"Запись «%1» будет удалена из справочника и из цен заполнений. Если она уже используется в "
                    "заказах, система не даст её удалить."_s.arg(name),
            .confirmText = u"Удалить"_s,
            .confirmIcon = u"delete"_s,
            .isDestructive = true});
    if (isSure)
        state_.deleteFilling(id);
}

Task<> FillingsCatalogScreen::showFillingRowMenu(QString id, QPoint at)
{
    enum class GlassRowContextAction { duplicate };
    const auto action = co_await showMenuAt<GlassRowContextAction>(*this, table_->mapTo(this, at),
        {{GlassRowContextAction::duplicate, {.text = u"Дублировать"_s, .icon = u"content_copy"_s}}});
    if (action)
        state_.duplicateFilling(id);
}

Task<> FillingsCatalogScreen::importFillingPriceList()
{
    try {
        const auto file = co_await pickFile(*this,
            {.title = u"Выберите прайс заполнений"_s,
                .kind = u"Прайсы"_s,
                .extensions = {u"csv"_s, u"xlsx"_s, u"xlsm"_s, u"pdf"_s}});
        if (file)
            state_.importFillingPriceList(*file);
    } catch (const FileError& failure) {
        notices_.tell(u"Не удалось загрузить прайс заполнений: "_s + failureText(failure), TopToastType::error);
    }
}
