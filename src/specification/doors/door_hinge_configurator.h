#pragma once

#include "construction/hardware/door_hardware.h"
#include "ui/controls/choice_card.h"

class ElidedLabel;

// One of several ways to hang a door.
class HingeChoiceTile : public ChoiceCard {
    Q_OBJECT

public:
    HingeChoiceTile(const QString& title, const QString& subtitle = {}, QWidget* parent = nullptr);
    void setSubtitle(const QString& subtitle);

private:
    ElidedLabel* subtitle_;
};

// How many hinges a door has, and where three of them hang.
class DoorHingeConfigurator : public QWidget {
    Q_OBJECT

public:
    explicit DoorHingeConfigurator(QWidget* parent = nullptr);

    void show(const DoorHardwareComponent& hinges);
    using QWidget::show;

signals:
    void quantityChosen(const QString& key, double quantity);
    void placementChosen(const QString& key, const HingePlacement& placement);

private:
    QString key_;
    QList<HingeChoiceTile*> quantities_; // 2, 3, 4
    QWidget* placement_;
    HingeChoiceTile *symmetric_, *upperPair_;
};
