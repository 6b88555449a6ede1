#pragma once

#include "installations/settings/installation_material.h"
#include "ui/dialogs/record_dialog.h"

class DropdownField;
class NumberField;
class SwitchRow;

class InstallationMaterialForm : public RecordDialog {
    Q_OBJECT

public:
    InstallationMaterialForm(const QJsonObject& material, Send send); // an empty one: a new material

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build();
    void fill();
    MaterialFields typed() const;
    void submitTyped();

    const MaterialFields opened_;
    TextField *name_, *description_, *unit_;
    DropdownField* rule_;
    NumberField *coefficient_, *wastePercent_, *roundingStep_, *sortOrder_;
    SwitchRow* isActive_;
};
