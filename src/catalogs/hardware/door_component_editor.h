#pragma once

#include "catalogs/hardware/door_component_form.h"
#include "ui/dialogs/record_dialog.h"

class DropdownField;
class NumberField;
class SwitchRow;

// One part of a door.
class DoorComponentEditor : public RecordDialog {
    Q_OBJECT

public:
    // An empty component: a new one.
    DoorComponentEditor(const QList<QJsonObject>& systems, const QJsonObject& component, Send send);

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build(const QList<QJsonObject>& systems);
    void addSystemChoice(const QList<QJsonObject>& systems);
    void fill();
    void chooseKind(const QString& kind);
    DoorComponentForm typed() const;
    QString quantityProblem() const;
    void saveTyped();

    const QJsonObject component_;
    const DoorComponentForm opened_;
    DropdownField* system_ = nullptr; // only where there are several
    DropdownField *group_, *kind_;
    TextField *name_, *article_, *manufacturer_, *supplier_;
    NumberField* quantity_;
    TextField* unit_;
    NumberField *backset_, *sortOrder_;
    TextField* notes_;
    SwitchRow* isActive_;
};
