#pragma once

#include "catalogs/production/production_profiles_state.h"
#include "ui/controls/card.h"
#include "ui/services.h"

class KeyedRows;
class LoadView;
class ProductionProfileCard;

// The profile systems of the production, each with its settings. It reads them whenever it comes into sight: they are
// switched on and off in the catalog.
class ProductionProfilesPage : public Card {
    Q_OBJECT

public:
    explicit ProductionProfilesPage(const Services& services);

signals:
    void catalogChanged(); // settings were saved

protected:
    void showEvent(QShowEvent* event) override;

private:
    ProductionProfileCard* buildRow(const QJsonObject& entry);
    void refresh();
    Task<> openSystemProductionSettings(QString systemId);

    Services services_;
    ProductionProfilesState state_;
    KeyedRows* rows_;
    LoadView* view_;
};
