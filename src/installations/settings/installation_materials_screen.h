#pragma once

#include "installations/settings/installation_materials_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class DropdownField;
class InstallationMaterialCard;
class LazyRows;
class LoadView;
class SectionHeading;
class StatePanel;

class InstallationMaterialsScreen : public Page {
    Q_OBJECT

public:
    explicit InstallationMaterialsScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

private:
    QWidget* buildHeader();
    InstallationMaterialCard* buildCard(const QString& id);
    void refresh();
    void showProductions();
    void showMaterials(bool mayEdit);
    void editInstallationMaterial(const QString& id); // an empty one: a new material

    const SessionController& session_;
    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    InstallationMaterialsState state_;
    SectionHeading* heading_;
    Button* add_;
    DropdownField* production_;
    StatePanel* noProduction_;
    LoadView* view_; // in place of the materials, while there are none to show
    LazyRows* cards_;
};
