#pragma once

#include "construction/edits/frame_edits.h"
#include "specification/frame/frame_section_model.h"

#include <QWidget>

class AcrylicCoatingChoice;
class AluminiumThresholdToggle;
class DropdownPicker;
class FinishPicker;
class NoteBox;
class QBoxLayout;
class SliderField;

// The step "Каркас": profile system, what only some outlines have, colour, and what a door stands on.
class FrameSection : public QWidget {
    Q_OBJECT

public:
    explicit FrameSection(QWidget* parent = nullptr);

    void show(const FrameSectionModel& model);
    using QWidget::show;

signals:
    void systemChosen(const ConstructorCatalogItem& system);
    void filmChosen(const FinishChoice& film);
    void coatingChosen(const std::optional<ProfileFinishOption>& coating);
    void outlineSlid(const OuterShape& outline); // on every step of the way
    void slidingEnded();
    void thresholdChosen(DoorThresholdMode mode);
    void reloadRequested(); // of the colours

private:
    void addShape(QBoxLayout* column);
    void showSystems();
    void showShape();

    FrameSectionModel model_;
    DropdownPicker* system_;
    QWidget *shapePart_, *coatingPart_, *thresholdPart_;
    NoteBox *arch_, *colorsMissing_;
    SliderField *apex_, *diameter_;
    FinishPicker* film_;
    AcrylicCoatingChoice* coating_;
    AluminiumThresholdToggle* threshold_;
};
