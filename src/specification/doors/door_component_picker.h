#pragma once

#include "construction/hardware/door_hardware_kinds.h"
#include "ui/dialogs/dialog.h"

#include <QJsonObject>

class DoorHardwareKindChooser;
class LazyRows;
class NoteBox;
class SupplierChip;
class SupplierFilterButton;

// One part of a door, picked from those that the production has of its kind.
class DoorComponentPicker : public DialogOf<QJsonObject> {
    Q_OBJECT

public:
    DoorComponentPicker(
        DoorHardwarePresentationSlot category, const QList<QJsonObject>& components, const QStringList& chosenIds);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void buildHeader();
    QWidget* buildContent();
    void refresh();
    QList<QJsonObject> ofKind() const;
    void chooseSupplier(const QString& supplier);

    const QList<DoorHardwareKindOption> kinds_; // none for most categories
    QList<QJsonObject> components_;
    const QStringList chosenIds_;
    std::optional<DoorHardwareKind> kind_;
    QString supplier_; // as chosen; kept while the shown kind has none of its parts
    DoorHardwareKindChooser* kindChooser_ = nullptr;
    SupplierChip *headChip_, *chip_; // the supplier in force: in the header, or below it where that is narrow
    SupplierFilterButton* filter_;
    LazyRows* rows_;
    NoteBox* empty_;
};

// The kind that the picker opens with: the first one of which there is a part.
std::optional<DoorHardwareKind> initialDoorHardwareKind(
    DoorHardwarePresentationSlot category, const QList<QJsonObject>& components);

// Answers the chosen entry of the catalog.
QFuture<std::optional<QJsonObject>> showDoorComponentPicker(QWidget& page, DoorHardwarePresentationSlot category,
    const QList<QJsonObject>& components, const QStringList& chosenIds);
