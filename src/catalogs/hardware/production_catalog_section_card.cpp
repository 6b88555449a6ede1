#include "catalogs/hardware/production_catalog_section_card.h"

#include "catalogs/hardware/office_door_threshold_section.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

ProductionCatalogSectionCard::ProductionCatalogSectionCard(const Services& services, const ProductionHardwareArgs& args)
    : Card({.isRaised = true, .padding = 24}), services_(services), args_(args)
{
    QVBoxLayout* column = columnIn(this, 16, contentsMargins());
    QVBoxLayout* head = addColumn(column, 4);
    head->addWidget(headingLabel(args.title));
    head->addWidget(new ElidedLabel(
        u"Здесь отображаются только включённые в справочниках системы и задаются правила применения. Артикулы и "
        "включение систем редактируются в справочниках."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    column->addWidget(args.mode == HardwareProductionMode::window ? buildWindowSystems() : buildOfficeDoors(), 1);
}

QWidget* ProductionCatalogSectionCard::buildWindowSystems()
{
    return new StatePanel({.icon = u"settings_input_component"_s,
        .title = u"Нет включённых оконных систем фурнитуры"_s,
        .text = u"Включите нужную систему в справочниках — после этого она появится здесь."_s});
}

QWidget* ProductionCatalogSectionCard::buildOfficeDoors()
{
    thresholds_ = new OfficeDoorThresholdSection(services_, args_.productionId, args_.profileSystemId);
    connect(thresholds_, &OfficeDoorThresholdSection::saved, this, &ProductionCatalogSectionCard::catalogChanged);
    return thresholds_;
}

bool ProductionCatalogSectionCard::hasUnsavedChanges() const
{
    return thresholds_ && thresholds_->hasUnsavedChanges();
}
