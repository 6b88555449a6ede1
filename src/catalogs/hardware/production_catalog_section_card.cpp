#include "catalogs/hardware/production_catalog_section_card.h"

#include "catalogs/hardware/window_hardware_readiness_section.h"
#include "catalogs/thresholds/office_door_threshold_section.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

ProductionCatalogSectionCard::ProductionCatalogSectionCard(const Services& services, const ProductionHardwareArgs& args)
{
    QVBoxLayout* column = columnIn(this, 16);
    QVBoxLayout* head = addColumn(column, 4);
    head->addWidget(headingLabel(args.title));
    head->addWidget(new ElidedLabel(
        u"Здесь отображаются только включённые в справочниках системы и задаются правила применения. Артикулы и "
        "включение систем редактируются в справочниках."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    if (args.mode == HardwareProductionMode::window)
        column->addWidget(buildWindowSystems(services, args), 1);
    else
        column->addWidget(buildOfficeDoors(services, args), 1);
}

QWidget* ProductionCatalogSectionCard::buildWindowSystems(const Services& services, const ProductionHardwareArgs& args)
{
    auto* systems = new WindowHardwareReadinessSection(services, args.productionId);
    connect(
        systems, &WindowHardwareReadinessSection::commissioned, this, &ProductionCatalogSectionCard::catalogChanged);
    return systems;
}

QWidget* ProductionCatalogSectionCard::buildOfficeDoors(const Services& services, const ProductionHardwareArgs& args)
{
    thresholds_ = new OfficeDoorThresholdSection(services, args.productionId, args.profileSystemId);
    connect(thresholds_, &OfficeDoorThresholdSection::saved, this, &ProductionCatalogSectionCard::catalogChanged);
    return thresholds_;
}

bool ProductionCatalogSectionCard::hasUnsavedChanges() const
{
    return thresholds_ && thresholds_->hasUnsavedChanges();
}

Task<bool> ProductionCatalogSectionCard::saveChanges()
{
    co_return !hasUnsavedChanges() || co_await thresholds_->saveChanges();
}

void ProductionCatalogSectionCard::resizeEvent(QResizeEvent* event)
{
    constexpr int leastWideCard = 600, furtherPadding = 12;
    const int further = width() >= leastWideCard ? furtherPadding : 0;
    layout()->setContentsMargins(further, further, further, further);
    Card::resizeEvent(event);
}
