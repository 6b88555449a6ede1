#pragma once

#include "ui/controls/card.h"

class DoorSupplierBadge;
class ElidedLabel;
class IconButton;
class QBoxLayout;
class QJsonObject;
class QVBoxLayout;
class StatusChip;
class SwitchRow;

// A part of doors in its catalog.
class DoorHardwareCatalogRow : public Card {
    Q_OBJECT

public:
    explicit DoorHardwareCatalogRow(const QString& componentId);

    void refresh(const QJsonObject& component, bool mayManage, bool isBusy);

signals:
    void editWanted();
    void activeWanted(bool isActive);
    void deletionWanted();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void build();
    void showChips(const QJsonObject& component);
    void showDetails(const QJsonObject& component);

    QBoxLayout* parts_; // side by side, or below each other where there is little room
    QVBoxLayout* texts_;
    ElidedLabel *name_, *article_;
    StatusChip *group_, *kind_, *quantity_, *status_;
    ElidedLabel *makers_, *backset_, *notes_;
    DoorSupplierBadge* supplier_;
    QWidget* actions_;
    SwitchRow* active_;
    IconButton *edit_, *delete_;
};

// A quantity or a length for people, with two decimals at most; 1 for what is no number.
QString formatDoorComponentNumber(const QJsonValue& value);
