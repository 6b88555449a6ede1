#pragma once

#include "installations/card/line_fields.h"
#include "ui/dialogs/dialog.h"

class DropdownField;
class NumberField;
class SegmentedChoice;
class TextField;

// One work or material of an installation. It answers the line; the card keeps it until it is saved.
class LineForm : public DialogOf<InstallationLine> {
    Q_OBJECT

public:
    LineForm(const std::optional<InstallationLine>& line, QList<InstallationCatalogItem> offered); // nothing: a new one

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build();
    void show(const LineFields& fields);
    using QWidget::show;
    LineFields typed() const;
    void chooseItem(const QString& id);
    void chooseKind(const QString& code);
    void showItems(const LineFields& fields);
    void setMissingMaterial(bool isMissing);
    void apply();

    const InstallationLine before_;
    const QList<InstallationCatalogItem> offered_;
    const LineFields opened_;
    InstallationLineKind kind_ = InstallationLineKind::work;
    QString itemId_;

    DropdownField* item_;
    IconButton* unlink_;
    SegmentedChoice* kindChoice_;
    ElidedLabel *missing_, *preview_;
    TextField *name_, *description_, *unit_, *notes_;
    NumberField *quantity_, *salePrice_, *costPrice_;
};
