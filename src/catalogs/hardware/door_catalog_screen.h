#pragma once

#include "catalogs/hardware/door_catalog_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class ChoiceChip;
class DoorHardwareCatalogRow;
class DoorSupplierFilterButton;
class LazyRows;
class LoadView;
class QBoxLayout;
class StatePanel;

class DoorHardwareCatalogScreen : public Page {
    Q_OBJECT

public:
    explicit DoorHardwareCatalogScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* buildHeader();
    QWidget* buildFilters();
    DoorHardwareCatalogRow* buildRow(const QString& id);
    void refresh();
    void refreshRows(const QList<QJsonObject>& components);
    void saveDoorComponent(const QJsonObject& component); // an empty one: a new part

    ScreenNotices notices_{*this};
    ScreenDialogs dialogs_{*this};
    DoorHardwareCatalogState state_;
    Button* add_;
    QBoxLayout* heading_ = nullptr; // the button beside the texts, or below them
    QList<std::pair<QString, ChoiceChip*>> groups_;
    DoorSupplierFilterButton* supplier_;
    StatePanel* empty_;
    LoadView* view_; // of the filters; the list follows it
    LazyRows* rows_;
};
