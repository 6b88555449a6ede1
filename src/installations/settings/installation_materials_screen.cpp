#include "installations/settings/installation_materials_screen.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "catalog_data/productions.h"
#include "core/text.h"
#include "installations/settings/installation_material_card.h"
#include "installations/settings/installation_material_form.h"
#include "ui/beside_or_below.h"
#include "ui/display/section_heading.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/catalog_section_bar.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/page_head.h"
#include "ui/pages/shell_menu.h"

using namespace Qt::StringLiterals;

static StatePanelOptions emptyMaterialsLook(bool mayEdit)
{
    return {.icon = u"construction"_s,
        .title = u"Материалы не добавлены"_s,
        .text = u"Справочник выбранного производства пока пуст."_s,
        .buttonText = mayEdit ? u"Добавить материал"_s : QString(),
        .buttonIcon = u"add"_s};
}

InstallationMaterialsScreen::InstallationMaterialsScreen(const Services& services)
    : session_(services.session), state_(services.api, notices_, dialogs_),
      heading_(new SectionHeading({}, u"Монтажные материалы"_s)),
      add_(new Button({.text = u"Добавить материал"_s, .icon = u"add"_s, .kind = ButtonKind::filled})),
      production_(new DropdownField({.label = u"Производство"_s})),
      noProduction_(new StatePanel({.icon = u"factory"_s,
          .title = u"Нет активного производства"_s,
          .text = u"Сначала добавьте и включите производство."_s})),
      view_(new LoadView(new QWidget)),
      cards_(new LazyRows({.padding = {24, 8, 24, 24}, .gap = 12, .usualHeight = 110}))
{
    auto* bar = new PageBar(u"Монтажные материалы"_s);
    bar->setLeading(buildShellMenuButton());
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    addPageHead(column)->addWidget(new CatalogSectionBar(services.navigation, CatalogSection::installationMaterials));
    column->addWidget(cards_, 1);
    cards_->setHeader(buildHeader());
    view_->setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить справочник"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s,
        .isMainButton = true});

    connect(add_, &Button::clicked, this, [this] { editInstallationMaterial({}); });
    connect(view_, &LoadView::emptyPressed, this, [this] { editInstallationMaterial({}); });
    connect(view_, &LoadView::retried, &state_, [this] {
        if (state_.productionId().isEmpty())
            state_.loadInstallationMaterialsCatalog();
        else
            state_.refreshInstallationMaterials();
    });
    connect(production_, &DropdownField::chosen, &state_, &InstallationMaterialsState::switchMaterialsProduction);
    connect(&state_, &InstallationMaterialsState::changed, this, &InstallationMaterialsScreen::refresh);
    connect(&services.session, &SessionController::changed, this, &InstallationMaterialsScreen::refresh);
    state_.loadInstallationMaterialsCatalog();
    refresh();
}

QWidget* InstallationMaterialsScreen::buildHeader()
{
    auto* header = new QWidget;
    QVBoxLayout* column = columnIn(header, 16, {0, 0, 0, 4});
    auto* title = new QWidget;
    auto* parts = new BesideOrBelow(title, {.leastWidth = 680});
    parts->addWidget(heading_);
    auto* button = new QWidget; // keeps the button at its own width
    rowIn(button)->addWidget(add_, 0, Qt::AlignLeft);
    parts->addWidget(button);
    column->addWidget(title);
    production_->setFixedWidth(360);
    column->addWidget(production_);
    column->addWidget(noProduction_);
    column->addWidget(view_);
    return header;
}

void InstallationMaterialsScreen::refresh()
{
    const bool mayEdit = canManageInstallationMaterials(session_.state());
    add_->parentWidget()->setVisible(mayEdit);
    add_->setEnabled(!state_.productionId().isEmpty());
    showProductions();
    showMaterials(mayEdit);
}

void InstallationMaterialsScreen::showProductions()
{
    const auto& productions = state_.productions();
    QList<Choice> choices;
    for (const QJsonObject& production : productions.value_or(QList<QJsonObject>()))
        choices.append(
            {.key = textOf(production, u"id"), .text = productionDisplayName(production), .icon = u"factory"_s});
    production_->setVisible(!choices.isEmpty());
    noProduction_->setVisible(productions && choices.isEmpty());
    production_->setChoices(choices);
    production_->setCurrent(state_.productionId());
    production_->setEnabled(!state_.isLoading() && !state_.isWriting());
    setElementKey(production_, u"installation-materials-"_s + state_.productionId());
}

void InstallationMaterialsScreen::showMaterials(bool mayEdit)
{
    const QList<QJsonObject> materials = state_.errorText().isEmpty() ? state_.materials() : QList<QJsonObject>();
    const bool isLoading = state_.isLoading() && materials.isEmpty();
    const bool isCounted = !isLoading && state_.errorText().isEmpty() && !state_.productionId().isEmpty();
    heading_->setSubtitle(isCounted ? russianCountPhrase(materials.size(), u"материал", u"материала", u"материалов")
                                    : u" "_s); // nothing moves when the number comes
    view_->setEmpty(emptyMaterialsLook(mayEdit));
    view_->setVisible(materials.isEmpty() && noProduction_->isHidden());
    view_->show(isLoading, state_.errorText(), true);

    const auto idOf = [](const QJsonObject& material) { return textOf(material, u"id"); };
    cards_->show(rowsOf(
        materials, idOf, [this, idOf](const QJsonObject& material) { return buildCard(idOf(material)); },
        [this, idOf, mayEdit](InstallationMaterialCard* card, const QJsonObject& material) {
            card->refresh(material, mayEdit, state_.isBusy(idOf(material)));
        }));
}

InstallationMaterialCard* InstallationMaterialsScreen::buildCard(const QString& id)
{
    auto* card = new InstallationMaterialCard(id);
    connect(card, &InstallationMaterialCard::editWanted, this, [this, id] { editInstallationMaterial(id); });
    connect(card, &InstallationMaterialCard::activeWanted, this,
        [this, id](bool isActive) { state_.setInstallationMaterialActive(id, isActive); });
    connect(
        card, &InstallationMaterialCard::disableWanted, this, [this, id] { state_.disableInstallationMaterial(id); });
    return card;
}

void InstallationMaterialsScreen::editInstallationMaterial(const QString& id)
{
    if (!state_.productionId().isEmpty())
        openDialog(*this, new InstallationMaterialForm(state_.materialWithId(id), state_.savingOf(id)));
}
