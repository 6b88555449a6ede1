#pragma once

#include "specification/filling/filling_picker.h"

class NoteBox;

// The step "Заполнение": what fills all areas, and whether a glazing bead holds it.
class FillingSection : public QWidget {
    Q_OBJECT

public:
    explicit FillingSection(QSettings* preferences, QWidget* parent = nullptr);

    void show(const FillingSectionModel& model);
    using QWidget::show;

signals:
    void picked(const FillingPickerEntry& entry);
    void allOpened();

private:
    FillingPicker* picker_;
    QWidget* beads_;
    NoteBox* beadNote_;
};
