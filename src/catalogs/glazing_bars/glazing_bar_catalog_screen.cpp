#include "catalogs/glazing_bars/glazing_bar_catalog_screen.h"

#include "catalogs/glazing_bars/glazing_bar_dialog.h"
#include "catalogs/glazing_bars/glazing_bar_row.h"
#include "ui/controls/floating_button.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/toast.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/pages/catalog_section_bar.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/page_head.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

GlazingBarCatalogScreen::GlazingBarCatalogScreen(const Services& services)
    : state_(services.api), rows_(new KeyedRows), view_(new LoadView(buildList(), Reload::keepsContentUntilFailure)),
      add_(new FloatingButton(this, u"add"_s, u"Добавить шпрос"_s))
{
    auto* bar = new PageBar(u"Справочник шпросов"_s);
    bar->setLeading(buildShellMenuButton());
    auto* reload = new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s});
    bar->addAction(reload);

    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    QVBoxLayout* head = addPageHead(column, 0);
    head->addWidget(new CatalogSectionBar(services.navigation, CatalogSection::decorativeBars));
    head->addWidget(
        new NoteBox({.text = u"Закупочная цена за погонный метр указывается в Финансах. Накладной шпрос "
                             "рассчитывается с двух сторон, межстекольный — один раз внутри стеклопакета."_s,
            .title = u"Здесь задаются геометрия и ограничения"_s}));
    column->addWidget(view_, 1);
    view_->setEmpty({.icon = u"grid_on"_s, .text = u"В справочнике пока нет шпросов"_s});

    connect(reload, &IconButton::clicked, &state_, &GlazingBarCatalogState::loadGlazingBarCatalogScreen);
    connect(view_, &LoadView::retried, &state_, &GlazingBarCatalogState::loadGlazingBarCatalogScreen);
    connect(add_, &FloatingButton::clicked, this, [this] { saveGlazingBarFromDialog({}); });
    connect(&state_, &GlazingBarCatalogState::changed, this, &GlazingBarCatalogScreen::refresh);
    connect(&state_, &GlazingBarCatalogState::told, this,
        [this](const QString& message, bool isError) { showSnackBar(*this, message, isError); });
    state_.loadGlazingBarCatalogScreen();
    refresh();
}

QWidget* GlazingBarCatalogScreen::buildList()
{
    auto* list = new ScrollPage({.padding = {24, 12, 24, FloatingButton::room}});
    list->content()->addWidget(rows_);
    list->content()->addStretch(1);
    return list;
}

void GlazingBarCatalogScreen::refresh()
{
    view_->show(state_.isLoading(), state_.errorText(), state_.bars().isEmpty());
    add_->setEnabled(state_.hasProduction());
    const auto idOf = [](const QJsonObject& bar) { return textOf(bar, u"id"); };
    const auto make = [this, idOf](const QJsonObject& bar) {
        const QString id = idOf(bar);
        auto* row = new GlazingBarRow(id);
        connect(row, &GlazingBarRow::editWanted, this, [this, id, idOf] {
            for (const QJsonObject& latest : state_.bars())
                if (idOf(latest) == id)
                    return saveGlazingBarFromDialog(latest);
        });
        connect(row, &GlazingBarRow::defaultWanted, this,
            [this, id](bool isWanted) { state_.toggleDefaultGlazingBar(id, isWanted); });
        return row;
    };
    rows_->show(rowsOf(state_.bars(), idOf, make, [this, idOf](GlazingBarRow* row, const QJsonObject& bar) {
        row->refresh(bar, state_.isChangingDefault(idOf(bar)));
    }));
}

void GlazingBarCatalogScreen::saveGlazingBarFromDialog(const QJsonObject& bar)
{
    openDialog(*this, new GlazingBarDialog(bar, state_.savingOf(textOf(bar, u"id"))));
}
