#pragma once

#include "construction/hardware/door_hardware_kinds.h"
#include "ui/controls/card.h"

class FlowLayout;

// A kind of handles or locks, with a picture of it.
class DoorHardwareKindCard : public Card {
    Q_OBJECT

public:
    explicit DoorHardwareKindCard(const DoorHardwareKindOption& option, QWidget* parent = nullptr);
    void setSelected(bool isSelected);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    DoorHardwareKind kind_;
    bool isSelected_ = false;
};

// Cards where there is room for them, chips elsewhere.
class DoorHardwareKindChooser : public QWidget {
    Q_OBJECT

public:
    explicit DoorHardwareKindChooser(const QList<DoorHardwareKindOption>& kinds, QWidget* parent = nullptr);
    void setCurrent(DoorHardwareKind kind);

signals:
    void chosen(DoorHardwareKind kind);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QList<DoorHardwareKindOption> kinds_;
    QWidget *cards_, *chips_;
    QList<DoorHardwareKindCard*> cardOf_;
    QList<QAbstractButton*> chipOf_;
};
