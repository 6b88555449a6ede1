#pragma once

#include "catalogs/production/catalog_readiness_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class SectionMenu;

enum class ProductionSettingsSection { glazing, profiles, windowHardware };

// Where a company puts its production into work. One page for all its locations: each is a section of it.
class ProductionSettingsHub : public Page {
    Q_OBJECT

public:
    ProductionSettingsHub(const Services& services, const QString& location);

    void locationChanged(const QString& location, const std::any& extra) override;

protected:
    void showEvent(QShowEvent* event) override;

private:
    QWidget* buildSections(const Services& services);
    void selectProductionSettingsSection(const QString& location);

    Navigation& navigation_;
    ScreenNotices notices_{*this};
    CatalogReadinessState readiness_;
    SectionMenu* menu_;
    QMap<ProductionSettingsSection, QWidget*> sections_;
};
