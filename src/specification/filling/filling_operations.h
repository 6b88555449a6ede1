#pragma once

#include "construction/filling/filling_rules.h"
#include "construction/geometry/area_keys.h"
#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

// What the member chooses to fill the construction with. A common choice replaces those of single areas: it asks first.
class FillingOperations : public QObject {
    Q_OBJECT

public:
    FillingOperations(EditedPosition& position, Dialogs& dialogs, QObject* parent = nullptr);

    Task<> chooseFilling(std::optional<ConstructorCatalogItem> filling); // nothing: later
    Task<> chooseFillingMode(GlassSelectionMode mode);
    void renewFillings(); // somebody opens the list of all: a customer may wait for one that was just added
    void chooseAreaFilling(const AreaTarget& area, const std::optional<ConstructorCatalogItem>& filling);

private:
    Task<bool> confirmFillingForAllPanes();

    EditedPosition& position_;
    Dialogs& dialogs_;
};
