#pragma once

#include "specification/hardware/hardware_section_model.h"

class BusyRing;
class DropdownPicker;
class NoteBox;

// Whose hardware the window gets, or that it gets none.
class HardwareSystemPicker : public QWidget {
    Q_OBJECT

public:
    explicit HardwareSystemPicker(QWidget* parent = nullptr);

    void show(const HardwareSectionModel& model);
    using QWidget::show;

signals:
    void chosen(const QString& code); // also `withoutHardwareCode`
    void reloadRequested(); // of the systems

private:
    BusyRing* ring_;
    DropdownPicker* picker_;
    NoteBox* error_;
};
