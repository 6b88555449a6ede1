#pragma once

#include "core/task.h"
#include "ui/controls/card.h"
#include "ui/services.h"

class OfficeDoorThresholdSection;

enum class HardwareProductionMode { window, door };

struct ProductionHardwareArgs {
    HardwareProductionMode mode = HardwareProductionMode::window;
    QString title; // "Оконная фурнитура"
    QString productionId = {}; // empty: the main one of the company
    QString profileSystemId = {}; // whose doors are meant; empty: all of them
};

// What a production does with its hardware: the window systems that it uses, or the thresholds of its office doors. Its
// host makes it once and keeps it; it loads by itself when it is shown.
class ProductionCatalogSectionCard : public Card {
    Q_OBJECT

public:
    ProductionCatalogSectionCard(const Services& services, const ProductionHardwareArgs& args);

    bool hasUnsavedChanges() const; // of thresholds; closing the host loses them
    Task<bool> saveChanges(); // false: they are still unsaved, and the member knows why

signals:
    void catalogChanged(); // something was taken into service: what the production is ready for is another now

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* buildWindowSystems(const Services& services, const ProductionHardwareArgs& args);
    QWidget* buildOfficeDoors(const Services& services, const ProductionHardwareArgs& args);

    OfficeDoorThresholdSection* thresholds_ = nullptr; // of office doors only
};
