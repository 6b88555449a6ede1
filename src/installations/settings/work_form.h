/*
 * Declares the dialog for one work of the price list, which tells unsaved work by comparing its
 * fields with the values it opened with.
 */
#pragma once

#include "installations/settings/work_fields.h"
#include "ui/dialogs/record_dialog.h"

class NumberField;
class SwitchRow;

// A work of the price list.
class WorkForm : public RecordDialog {
    Q_OBJECT

public:
    WorkForm(const std::optional<InstallationCatalogItem>& work, Send send); // nothing: a new one

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build();
    void fill();
    WorkFields typed() const;
    void submitTyped();

    // Const, since both the comparison and the price check rely on it.
    const WorkFields opened_;
    TextField *name_, *description_, *unit_;
    NumberField *salePrice_, *costPrice_, *sortOrder_;
    SwitchRow* isActive_;
};
