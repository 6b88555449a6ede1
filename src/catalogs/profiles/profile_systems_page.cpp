#include "catalogs/profiles/profile_systems_page.h"

#include "api/access_rules.h"
#include "catalog_data/profile_elements.h"
#include "catalogs/profiles/companion_tool.h"
#include "catalogs/profiles/profile_system_form.h"
#include "catalogs/profiles/profile_system_row.h"
#include "catalogs/profiles/system_elements_screen.h"
#include "ui/controls/card.h"
#include "ui/controls/menu.h"
#include "ui/controls/note_box.h"
#include "ui/dialogs/toast.h"
#include "ui/display/divider.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/overlays/hint.h"
#include "ui/pages/catalog_section_bar.h"
#include "ui/pages/centred_layout.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/page_head.h"
#include "ui/pages/scroll_page.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

ProfileSystemsPage::ProfileSystemsPage(const Services& services)
    : services_(services), state_(services.api, services.session),
      companion_(new Button({.text = companionToolName, .icon = u"open_in_new"_s, .kind = ButtonKind::text})),
      edit_(new Button({.text = u"Редактировать"_s, .icon = u"edit"_s, .kind = ButtonKind::text})),
      add_(new Button({.text = u"Новая система"_s, .icon = u"add"_s, .kind = ButtonKind::filled})),
      noProduction_(new NoteBox(
          {.text = u"Нет активного производства. Справочник виден, но включение в производство недоступно."_s,
              .icon = u"factory"_s})),
      table_(new Card({.padding = 1})), lines_(new KeyedRows({.gap = 1, .hasDividers = true})),
      cards_(new KeyedRows({.gap = 10})), view_(new LoadView(buildList(), Reload::keepsContentUntilFailure))
{
    auto* bar = new PageBar(u"Профильные системы"_s);
    buildBar(bar);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    addPageHead(column, 0)->addWidget(new CatalogSectionBar(services.navigation, CatalogSection::profileSystems));
    column->addWidget(view_, 1);
    view_->setEmpty({.icon = u"window"_s, .text = u"Нет профильных систем"_s});

    connect(view_, &LoadView::retried, &state_, &ProfileSystemsState::loadProductionProfileSystems);
    connect(&state_, &ProfileSystemsState::changed, this, &ProfileSystemsPage::refresh);
    connect(&services.session, &SessionController::changed, this, &ProfileSystemsPage::refresh);
    connect(&state_, &ProfileSystemsState::told, this, [this](const QString& message, bool isError) {
        showTopToast(*this, message, {.type = isError ? TopToastType::error : TopToastType::success});
    });
    state_.loadProductionProfileSystems();
    refresh();
}

void ProfileSystemsPage::buildBar(PageBar* bar)
{
    bar->setLeading(buildShellMenuButton());
    for (Button* button : {companion_, edit_, add_}) {
        button->setAccessibleName(button->text());
        bar->addAction(button);
    }
    connect(companion_, &Button::clicked, this, [this] { showCompanionToolNotice(*this); });
    connect(edit_, &Button::clicked, this, [this] { openProfileSystemForm(state_.selectedProfileSystemEntry()); });
    connect(add_, &Button::clicked, this, [this] { openProfileSystemForm({}); });
}

QWidget* ProfileSystemsPage::buildList()
{
    auto* list = new ScrollPage({.padding = {24, 12, 24, 24}, .gap = 12});
    list->content()->addWidget(noProduction_);
    QVBoxLayout* table = columnIn(table_, 0, table_->contentsMargins());
    table->addWidget(new ProfileSystemsHeader);
    table->addWidget(new Divider);
    table->addWidget(lines_);
    list->content()->addWidget(table_);
    constexpr int widestCard = 560;
    auto* middle = new QWidget;
    (new CentredLayout(middle, widestCard))->addWidget(cards_);
    list->content()->addWidget(middle);
    list->content()->addStretch(1);
    return list;
}

bool ProfileSystemsPage::mayEdit() const
{
    return isMasterCatalogDeveloper(services_.session.state());
}

bool ProfileSystemsPage::isNarrow() const
{
    return width() < CatalogSectionBar::leastWideWidth;
}

void ProfileSystemsPage::resizeEvent(QResizeEvent* event)
{
    Page::resizeEvent(event);
    if (isNarrow() == cards_->isHidden())
        refresh();
}

void ProfileSystemsPage::refresh()
{
    for (Button* button : {companion_, edit_, add_}) {
        const QString name = button->accessibleName();
        button->setVisible(mayEdit());
        button->setText(isNarrow() ? QString() : name);
        setHint(button, isNarrow() ? name : QString());
    }
    edit_->setEnabled(!state_.selectedProfileSystemEntry().isEmpty());
    noProduction_->setVisible(!state_.hasProduction());
    table_->setVisible(!isNarrow());
    cards_->setVisible(isNarrow());
    refreshRows();
    view_->show(state_.isLoading(), state_.errorText(), state_.systems().isEmpty());
}

void ProfileSystemsPage::refreshRows()
{
    const auto idOf = [](const QJsonObject& system) { return textOf(system, u"id"); };
    const QString selected = idOf(state_.selectedProfileSystemEntry());
    (isNarrow() ? lines_ : cards_)->show(RowSource());
    (isNarrow() ? cards_ : lines_)
        ->show(rowsOf(
            state_.systems(), idOf, [=, this](const QJsonObject& system) { return buildRow(idOf(system)); },
            [=, this](ProfileSystemRow* row, const QJsonObject& system) {
                const QString id = idOf(system);
                row->refresh(system, {.mayEdit = mayEdit(), .maySwitch = state_.maySwitch(system)},
                    !id.isEmpty() && id == selected, state_.isBusy(id));
            }));
}

ProfileSystemRow* ProfileSystemsPage::buildRow(const QString& id)
{
    auto* row = new ProfileSystemRow(id, isNarrow());
    connect(row, &ProfileSystemRow::clicked, this, [this, id] { state_.selectProfileSystem(id); });
    connect(row, &ProfileSystemRow::profilesWanted, this, [this, id] { openSystemElements(state_.systemWithId(id)); });
    connect(row, &ProfileSystemRow::editWanted, this, [this, id] { openProfileSystemForm(state_.systemWithId(id)); });
    connect(row, &ProfileSystemRow::enabledWanted, this,
        [this, id](bool isEnabled) { state_.setProductionProfileSystemEnabled(id, isEnabled); });
    connect(row, &ProfileSystemRow::defaultWanted, this,
        [this, id](bool isDefault) { state_.setProductionProfileSystemDefault(id, isDefault); });
    offerProfileSystemMenu(row, id);
    return row;
}

void ProfileSystemsPage::offerProfileSystemMenu(QWidget* row, const QString& id)
{
    enum class Action { edit, openElements };
    const auto profileSystemMenuItems = [this, id] {
        state_.selectProfileSystem(id); // the row that the menu speaks of
        QList<MenuEntry<Action>> items;
        if (mayEdit())
            items.append({Action::edit, {.text = u"Редактировать систему"_s, .icon = u"edit"_s}});
        items.append({Action::openElements, {.text = u"Открыть профили"_s, .icon = u"layers"_s}});
        return items;
    };
    offerMenu<Action>(*this, row, nullptr, profileSystemMenuItems, [this, id](Action action) {
        if (action == Action::edit)
            openProfileSystemForm(state_.systemWithId(id));
        else
            openSystemElements(state_.systemWithId(id));
    });
}

void ProfileSystemsPage::openSystemElements(const QJsonObject& system)
{
    if (const QString id = textOf(system, u"id"); !id.isEmpty())
        warmUpSystemCatalogCache(services_.api, id);
    services_.navigation.push(new SystemElementsScreen(services_, system, mayEdit()));
}

Task<> ProfileSystemsPage::openProfileSystemForm(QJsonObject system)
{
    const auto save = state_.savingOf(textOf(system, u"id"));
    const auto result = co_await openDialog(*this, new ProfileSystemForm(system, save));
    if (result && result->opensElements && !result->system.isEmpty())
        openSystemElements(result->system);
}
