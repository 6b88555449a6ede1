#pragma once

#include "core/task.h"
#include "specification/doors/door_hardware_model.h"
#include "ui/controls/card.h"

class BusyRing;
class DoorHingeConfigurator;
class ElidedLabel;
class IconButton;
class IconView;
class KeyedRows;
class NoteBox;
class StatusChip;

// What is chosen of one kind of parts. A press picks another one.
class DoorHardwareSlotCard : public Card {
    Q_OBJECT

public:
    explicit DoorHardwareSlotCard(const DoorHardwareSlotSpec& spec, QWidget* parent = nullptr);

    void show(const DoorSlotModel& model);
    using QWidget::show;

signals:
    void cleared();

protected:
    void changeEvent(QEvent* event) override;

private:
    void refreshTint();

    IconView* icon_;
    ElidedLabel *status_, *details_, *invalid_;
    IconButton* clear_;
    IconView* chevron_;
    bool isComplete_ = false;
    bool isInvalid_ = false;
};

// The hardware of a door, picked by hand.
class DoorHardwareBlock : public QWidget {
    Q_OBJECT

public:
    explicit DoorHardwareBlock(QWidget* parent = nullptr);

    void show(const DoorHardwareModel& model);
    using QWidget::show;

signals:
    void picked(const QJsonObject& entry); // of the catalog
    void removed(const QStringList& keys);
    void hingeQuantityChosen(const QString& key, double quantity);
    void hingePlacementChosen(const QString& key, const HingePlacement& placement);
    void reloadRequested(); // of the catalog

private:
    class Slot;
    Slot* makeSlot(const DoorSlotModel& model);
    Task<> pickDoorComponentForCategory(DoorSlot category);

    DoorHardwareModel model_;
    QWidget *loading_, *content_;
    NoteBox* note_;
    StatusChip* completeness_;
    ElidedLabel* missing_;
    NoteBox* emptyCatalog_;
    KeyedRows* cards_;
};
