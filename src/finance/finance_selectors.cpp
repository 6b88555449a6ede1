#include "finance/finance_selectors.h"

#include "catalog_data/hardware_systems.h"
#include "catalog_data/productions.h"
#include "finance/finance_screen_state.h"
#include "finance/supplier_requests/supplier_filter.h"
#include "ui/display/wordmark.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/flow_layout.h"
#include "ui/pages/state_panel.h"

#include <QEvent>

using namespace Qt::StringLiterals;

static const QString missingOnly = u"missing"_s, everything = u"all"_s;

// Brand and series; what the system lacks is left out.
static QString profileSystemLabel(const QJsonObject& system)
{
    QStringList words{textOf(system, u"brand"), textOf(system, u"series")};
    words.removeAll(QString());
    return words.join(u' ');
}

static Choice productionDropdownItem(const QJsonObject& production)
{
    return {.key = textOf(production, u"id"), .text = productionDisplayName(production)};
}

static Choice profileSystemDropdownItem(const QJsonObject& system, const QWidget& place)
{
    const QString label = profileSystemLabel(system);
    return {.key = textOf(system, u"id"),
        .text = label,
        .picture = wordmarkPicture(resolveProfileBrandLogo(label, textOf(system, u"brand")), place)};
}

static Choice hardwareSystemDropdownItem(const QJsonObject& entry)
{
    return {.key = hardwareSystemIdOfEntry(entry), .text = hardwareSystemLabel(entry)};
}

FinanceSelectors::FinanceSelectors(FinanceScreenState& state)
    : state_(state), noProduction_(new StatePanel({.icon = u"factory"_s,
                         .title = u"Нет активного производства"_s,
                         .text = u"Сначала добавьте и включите производство."_s}))
{
    setLayout(new FlowLayout(nullptr, {.gap = 12, .lineGap = 12}));
    production_ = addField(u"Производство"_s, 360);
    profileSystem_ = addField(u"Профильная система"_s, 360);
    hardwareSystem_ = addField({}, 360);
    supplier_ = addField(u"Поставщик"_s, 280);
    coverage_ = addField(u"Показать"_s, 220);
    layout()->addWidget(noProduction_);
    coverage_->setChoices({{everything, u"Все позиции"_s}, {missingOnly, u"Без цены"_s}});
    connect(production_, &DropdownField::chosen, &state, &FinanceScreenState::selectFinanceProduction);
    connect(profileSystem_, &DropdownField::chosen, &state, &FinanceScreenState::selectFinanceProfileSystem);
    connect(hardwareSystem_, &DropdownField::chosen, &state, &FinanceScreenState::selectFinanceHardwareSystem);
    connect(supplier_, &DropdownField::chosen, &state, &FinanceScreenState::selectHardwareSupplierFilter);
    connect(coverage_, &DropdownField::chosen, &state, [&state](const QString& key) {
        state.selectHardwareCoverageMode(
            key == missingOnly ? HardwarePriceCoverageMode::missing : HardwarePriceCoverageMode::all);
    });
    connect(&state, &FinanceScreenState::changed, this, &FinanceSelectors::refresh);
    refresh();
}

DropdownField* FinanceSelectors::addField(const QString& label, int width)
{
    auto* field = new DropdownField({.label = label});
    field->setFixedWidth(width);
    layout()->addWidget(field);
    return field;
}

void FinanceSelectors::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    if (event->type() == QEvent::PaletteChange) // logos are pictures in the theme's colours
        refresh();
}

void FinanceSelectors::refresh()
{
    const FinanceChoice& choice = state_.choice();
    const bool isOfMaterials = choice.tab == FinancePriceTab::installationMaterials;
    const bool isOfHardware = choice.tab == FinancePriceTab::hardware;
    const bool isOfDoors = isOfHardware && choice.hardwareScope == FinanceHardwareScope::door;
    production_->setVisible(isOfMaterials && !state_.productions().isEmpty());
    noProduction_->setVisible(isOfMaterials && state_.productions().isEmpty());
    profileSystem_->setVisible(choice.tab == FinancePriceTab::profiles);
    hardwareSystem_->setVisible(isOfHardware);
    supplier_->setVisible(isOfDoors);
    coverage_->setVisible(isOfDoors);
    showProduction();
    showProfileSystem();
    showHardwareSystem();
    showHardwareFilters();
}

void FinanceSelectors::showProduction()
{
    QList<Choice> choices;
    for (const QJsonObject& production : state_.productions())
        choices.append(productionDropdownItem(production));
    production_->setChoices(choices);
    production_->setCurrent(state_.choice().productionId);
    production_->setEnabled(!state_.isLoadingCoverage() && state_.prices().savingPrices().isEmpty());
    setElementKey(production_, u"finance-installation-"_s + state_.choice().productionId);
}

void FinanceSelectors::showProfileSystem()
{
    QList<Choice> choices;
    for (const QJsonObject& system : state_.profileSystems())
        choices.append(profileSystemDropdownItem(system, *this));
    profileSystem_->setChoices(choices);
    profileSystem_->setCurrent(state_.choice().profileSystemId);
    setElementKey(profileSystem_, u"profile-system-"_s + state_.choice().profileSystemId);
}

void FinanceSelectors::showHardwareSystem()
{
    QList<Choice> choices;
    for (const QJsonObject& entry : state_.hardwareSystemsInScope())
        choices.append(hardwareSystemDropdownItem(entry));
    const bool isOfDoors = state_.choice().hardwareScope == FinanceHardwareScope::door;
    hardwareSystem_->setLabel(state_.isLoadingHardwareSystems() ? u"Система фурнитуры..."_s
            : isOfDoors                                         ? u"Система дверной фурнитуры"_s
                        : u"Система оконной фурнитуры"_s);
    hardwareSystem_->setChoices(choices);
    hardwareSystem_->setCurrent(state_.choice().hardwareSystemId);
    setElementKey(hardwareSystem_, u"hardware-system-"_s + state_.choice().hardwareSystemId);
}

void FinanceSelectors::showHardwareFilters()
{
    if (state_.choice().tab != FinancePriceTab::hardware)
        return;
    supplier_->setChoices(QList<Choice>{{allHardwareSuppliers, u"Все поставщики"_s}}
            + collectSuppliers(state_.prices().rows(), missingHardwareSupplier),
        allHardwareSuppliers);
    supplier_->setCurrent(state_.choice().hardwareSupplier);
    coverage_->setCurrent(
        state_.choice().hardwareCoverage == HardwarePriceCoverageMode::missing ? missingOnly : everything);
}
