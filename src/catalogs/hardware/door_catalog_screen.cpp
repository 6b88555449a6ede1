#include "catalogs/hardware/door_catalog_screen.h"

#include "catalogs/hardware/door_catalog_row.h"
#include "catalogs/hardware/door_component_editor.h"
#include "catalogs/hardware/door_supplier_filter.h"
#include "ui/controls/choice_chip.h"
#include "ui/display/section_heading.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/catalog_section_bar.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/page_head.h"
#include "ui/pages/shell_menu.h"
#include "ui/theme/theme.h"

using namespace Qt::StringLiterals;

DoorHardwareCatalogScreen::DoorHardwareCatalogScreen(const Services& services)
    : state_(services.api, services.session, notices_, dialogs_),
      add_(new Button({.text = u"Добавить комплектующую"_s, .icon = u"add"_s, .kind = ButtonKind::filled})),
      supplier_(new DoorSupplierFilterButton),
      empty_(new StatePanel({.icon = u"door_front"_s,
          .title = u"Нет артикулов в выбранной группе"_s,
          .text = u"Добавьте ручки, замки, петли или дополнительные элементы."_s})),
      view_(new LoadView(buildFilters(), Reload::keepsContentUntilFailure)),
      rows_(new LazyRows({.padding = {24, 8, 24, 24}, .gap = 12, .usualHeight = 120}))
{
    auto* bar = new PageBar(u"Дверная фурнитура"_s);
    bar->setLeading(buildShellMenuButton());
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    addPageHead(column)->addWidget(new CatalogSectionBar(services.navigation, CatalogSection::doorHardware));
    column->addWidget(rows_, 1);
    rows_->setHeader(buildHeader());
    view_->setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить дверную фурнитуру"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s,
        .isMainButton = true});

    connect(add_, &Button::clicked, this, [this] { saveDoorComponent({}); });
    connect(supplier_, &DoorSupplierFilterButton::chosen, &state_, &DoorHardwareCatalogState::chooseSupplier);
    connect(view_, &LoadView::retried, &state_, &DoorHardwareCatalogState::loadDoorHardwareCatalog);
    connect(&state_, &DoorHardwareCatalogState::changed, this, &DoorHardwareCatalogScreen::refresh);
    connect(&services.session, &SessionController::changed, this, &DoorHardwareCatalogScreen::refresh);
    connect(&services.theme, &ThemeController::changed, this, &DoorHardwareCatalogScreen::refresh);
    state_.loadDoorHardwareCatalog();
    refresh();
}

QWidget* DoorHardwareCatalogScreen::buildHeader()
{
    auto* header = new QWidget;
    QVBoxLayout* column = columnIn(header, 16, {0, 0, 0, 4});
    heading_ = addRow(column, 16);
    heading_->addWidget(new SectionHeading({}, u"Дверная фурнитура"_s,
                            u"Master-каталог артикулов. Здесь включаются и выключаются элементы; производство хранит "
                            "только правила."_s),
        1);
    heading_->addWidget(add_, 0, Qt::AlignLeft | Qt::AlignVCenter);
    column->addWidget(view_);
    return header;
}

QWidget* DoorHardwareCatalogScreen::buildFilters()
{
    auto* filters = new QWidget;
    QVBoxLayout* column = columnIn(filters, 0);
    auto* line = new QWidget;
    auto* chips = new FlowLayout(line);
    for (const QString& group : {u"handle"_s, u"lock"_s, u"hinge"_s, u"closer"_s, u"other"_s}) {
        auto* chip = new ChoiceChip({.text = doorComponentGroupLabel(group)});
        connect(chip, &ChoiceChip::clicked, this, [this, group] { state_.chooseGroup(group); });
        chips->addWidget(chip);
        groups_.append({group, chip});
    }
    chips->addWidget(supplier_);
    column->addWidget(line);
    column->addWidget(empty_);
    return filters;
}

void DoorHardwareCatalogScreen::resizeEvent(QResizeEvent* event)
{
    Page::resizeEvent(event);
    constexpr int leastWideHeading = 680;
    const bool isWide = width() >= leastWideHeading;
    heading_->setDirection(isWide ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    heading_->setSpacing(isWide ? 16 : 12);
}

void DoorHardwareCatalogScreen::refresh()
{
    const QList<QJsonObject> components = state_.visibleDoorCatalogComponents();
    add_->setVisible(state_.sessionMayManageMasterCatalog());
    add_->setEnabled(state_.hasLoaded());
    for (const auto& [group, chip] : std::as_const(groups_))
        chip->setChecked(group == state_.group());
    supplier_->show(state_.suppliers(), state_.supplier());
    empty_->setVisible(components.isEmpty());
    view_->show(state_.isLoading(), state_.errorText());
    refreshRows(state_.errorText().isEmpty() ? components : QList<QJsonObject>());
}

void DoorHardwareCatalogScreen::refreshRows(const QList<QJsonObject>& components)
{
    const auto idOf = [](const QJsonObject& component) { return textOf(component, u"id"); };
    rows_->show(rowsOf(
        components, idOf, [this, idOf](const QJsonObject& component) { return buildRow(idOf(component)); },
        [this, idOf](DoorHardwareCatalogRow* row, const QJsonObject& component) {
            row->refresh(component, state_.sessionMayManageMasterCatalog(), state_.isBusy(idOf(component)));
        }));
}

DoorHardwareCatalogRow* DoorHardwareCatalogScreen::buildRow(const QString& id)
{
    auto* row = new DoorHardwareCatalogRow(id);
    connect(
        row, &DoorHardwareCatalogRow::editWanted, this, [this, id] { saveDoorComponent(state_.componentWithId(id)); });
    connect(row, &DoorHardwareCatalogRow::activeWanted, this,
        [this, id](bool isActive) { state_.setDoorComponentActive(id, isActive); });
    connect(row, &DoorHardwareCatalogRow::deletionWanted, this, [this, id] { state_.deleteDoorComponent(id); });
    return row;
}

void DoorHardwareCatalogScreen::saveDoorComponent(const QJsonObject& component)
{
    const auto save = state_.savingOf(textOf(component, u"id"));
    openDialog(*this, new DoorComponentEditor(state_.systems(), component, save));
}
