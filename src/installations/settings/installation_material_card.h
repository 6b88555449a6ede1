#pragma once

#include "ui/controls/card.h"

class BusyRing;
class ElidedLabel;
class IconButton;
class LabeledValue;
class QJsonObject;
class StatusChip;
class SwitchRow;

// A material in the catalog of its production.
class InstallationMaterialCard : public Card {
    Q_OBJECT

public:
    explicit InstallationMaterialCard(const QString& materialId);

    void refresh(const QJsonObject& material, bool mayEdit, bool isBusy);

signals:
    void editWanted();
    void activeWanted(bool isActive);
    void disableWanted();

private:
    QWidget* buildContent();
    QWidget* buildEnd();

    ElidedLabel *name_, *description_;
    StatusChip* status_;
    LabeledValue *unit_, *rule_, *coefficient_, *waste_, *rounding_;
    QWidget* actions_;
    SwitchRow* active_;
    IconButton *edit_, *disable_;
};
