#pragma once

#include "editing/edited_position.h"
#include "specification/filling/filling_operations.h"
#include "specification/filling/filling_section_model.h"
#include "specification/frame/frame_operations.h"
#include "specification/frame/frame_section_model.h"
#include "specification/hardware/hardware_operations.h"
#include "specification/hardware/hardware_section_model.h"
#include "specification/status/specification_summary.h"
#include "ui/dialogs/notices.h"

// The models of all sections of the specification, made from the facts once per turn, and the actions of its panels,
// which stand in the room of their section. An action asks where it must and then edits through the store.
class SpecificationState : public State {
    Q_OBJECT

public:
    SpecificationState(EditedPosition& position, Notices& notices, Dialogs& dialogs, QObject* parent = nullptr);

    const PositionFacts& facts() const { return position_.facts(); }

    const FrameSectionModel& frame() const { return frame_; }
    const FillingSectionModel& filling() const { return filling_; }
    const HardwareSectionModel& hardware() const { return hardware_; }
    FrameOperations& frameActions() { return frameActions_; }
    FillingOperations& fillingActions() { return fillingActions_; }
    HardwareOperations& hardwareActions() { return hardwareActions_; }

    const SpecificationSummary& summary() const { return summary_; }
    const QJsonObject& status() const { return status_; } // of the position, as the current step shows it

    void checkAgain(); // what the server could not tell

    bool canOpen(SpecStep step) const;
    void open(SpecStep step);
    void openAt(SpecStep step, const QString& place); // with this element of the step in sight

signals:
    void placeWanted(const QString& place);
    void staticsSettingsRequested(); // they belong to the order: its page opens them

protected:
    void settle() override;

private:
    EditedPosition& position_;
    Notices& notices_;
    Dialogs& dialogs_;
    FrameOperations frameActions_;
    FillingOperations fillingActions_;
    HardwareOperations hardwareActions_;
    FillingOffer fillingOffer_;
    FrameSectionModel frame_;
    FillingSectionModel filling_;
    SpecificationSummary summary_;
    QJsonObject status_;
    HardwareSectionModel hardware_;
    QString wantedPlace_; // in a step that isn't shown yet
};
