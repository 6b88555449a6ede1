#include "catalogs/hardware/window_hardware_catalog_screen.h"

#include "catalog_data/hardware_systems.h"
#include "catalogs/hardware/window_hardware_catalog_row.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/toast.h"
#include "ui/display/section_heading.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/pages/catalog_section_bar.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/page_head.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

WindowHardwareCatalogScreen::WindowHardwareCatalogScreen(const Services& services)
    : state_(services.api, services.session),
      noProduction_(new NoteBox(
          {.text = u"Нет активного производства. Справочник виден, но включение в производство недоступно."_s,
              .icon = u"factory"_s})),
      rows_(new KeyedRows({.gap = 10})), view_(new LoadView(buildList(), Reload::keepsContentUntilFailure))
{
    auto* bar = new PageBar(u"Оконная фурнитура"_s);
    bar->setLeading(buildShellMenuButton());
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    addPageHead(column)->addWidget(new CatalogSectionBar(services.navigation, CatalogSection::hardware));
    auto* page = new ScrollPage({.padding = {24, 8, 24, 24}});
    page->content()->addWidget(new SectionHeading({}, u"Оконная фурнитура"_s,
        u"Master-каталог систем, семейств и артикулов оконной фурнитуры. Включение в производство синхронизировано с "
        "правилами производства."_s));
    page->content()->addWidget(view_, 1);
    column->addWidget(page, 1);
    view_->setEmpty({.icon = u"settings_input_component"_s,
        .title = u"Оконные фурнитурные системы не заведены"_s,
        .text = u"Когда системы появятся в master catalog, они отобразятся здесь."_s});
    view_->setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить оконную фурнитуру"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s,
        .isMainButton = true});

    connect(view_, &LoadView::retried, &state_, &WindowHardwareCatalogState::loadWindowHardwareCatalog);
    connect(&state_, &WindowHardwareCatalogState::changed, this, &WindowHardwareCatalogScreen::refresh);
    connect(&services.session, &SessionController::changed, this, &WindowHardwareCatalogScreen::refresh);
    connect(&state_, &WindowHardwareCatalogState::told, this, [this](const QString& message, bool isError) {
        showTopToast(*this, message, {.type = isError ? TopToastType::error : TopToastType::success});
    });
    state_.loadWindowHardwareCatalog();
    refresh();
}

QWidget* WindowHardwareCatalogScreen::buildList()
{
    auto* list = new QWidget;
    QVBoxLayout* column = columnIn(list, 12);
    column->addWidget(noProduction_);
    column->addWidget(rows_);
    column->addStretch(1);
    return list;
}

WindowHardwareCatalogRow* WindowHardwareCatalogScreen::buildRow(const QString& id)
{
    auto* row = new WindowHardwareCatalogRow(id);
    connect(row, &WindowHardwareCatalogRow::enabledWanted, this,
        [this, id](bool isEnabled) { state_.setHardwareSystemEnabled(id, isEnabled); });
    connect(row, &WindowHardwareCatalogRow::defaultWanted, this,
        [this, id](bool isDefault) { state_.setHardwareSystemDefault(id, isDefault); });
    connect(row, &WindowHardwareCatalogRow::microventWanted, this,
        [this, id](bool isOn) { state_.setHardwareSystemDefaultMicrovent(id, isOn); });
    return row;
}

void WindowHardwareCatalogScreen::refresh()
{
    noProduction_->setVisible(!state_.hasProduction());
    rows_->show(rowsOf(
        state_.entries(), &hardwareSystemIdOfEntry,
        [this](const QJsonObject& entry) { return buildRow(hardwareSystemIdOfEntry(entry)); },
        [this](WindowHardwareCatalogRow* row, const QJsonObject& entry) {
            row->refresh(entry, state_.maySwitch(), state_.isBusy(hardwareSystemIdOfEntry(entry)));
        }));
    view_->show(state_.isLoading(), state_.errorText(), state_.entries().isEmpty());
}
