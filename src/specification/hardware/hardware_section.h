#pragma once

#include "specification/hardware/hardware_section_model.h"

class DoorHardwareBlock;
class DropdownPicker;
class HardwareKitCard;
class HardwareOptionsBlock;
class HardwareSystemPicker;
class NoteBox;
class PatioKitCard;
class SpecSectionPanel;

// The colour of the decorative hinge covers, where the production has several for the colour of the profiles.
class HingeCoverColourBlock : public QWidget {
    Q_OBJECT

public:
    explicit HingeCoverColourBlock(QWidget* parent = nullptr);

    void show(const QList<HingeCoverFinish>& options, const QString& selectedCode);
    using QWidget::show;

signals:
    void chosen(const QString& code);

private:
    DropdownPicker* picker_;
};

// The third step of the specification.
class HardwareSection : public QWidget {
    Q_OBJECT

public:
    explicit HardwareSection(QWidget* parent = nullptr);

    void show(const HardwareSectionModel& model);
    using QWidget::show;
    void setEditable(bool isEditable); // else there is only to read what was chosen

signals:
    void systemChosen(const QString& code); // also `withoutHardwareCode`
    void passiveSashChosen(HardwareShtulpPassiveStrategy strategy);
    void handlePositionChosen(HardwareHandleMode mode);
    void optionSwitched(const HardwareOptionRow& row, bool isOn);
    void coverFinishChosen(const QString& code);
    void patioSwitched(bool isOn);
    void retryRequested(); // of the server's checks
    void reloadRequested(); // of what the production offers
    void doorPartPicked(const QJsonObject& entry);
    void doorPartsRemoved(const QStringList& keys);
    void hingeQuantityChosen(const QString& key, double quantity);
    void hingePlacementChosen(const QString& key, const HingePlacement& placement);

private:
    void showNote(const HardwareSectionModel& model);

    NoteBox* note_; // in place of what does not apply, or above it
    HardwareSystemPicker* system_;
    PatioKitCard* patio_;
    NoteBox* blockers_;
    HardwareOptionsBlock* options_;
    HingeCoverColourBlock* covers_;
    HardwareKitCard* kit_;
    DoorHardwareBlock* door_;
};
