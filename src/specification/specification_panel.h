#pragma once

#include "specification/constructor_colors.h"
#include "specification/specification_state.h"

class FillingSection;
class FrameSection;
class Hairline;
class PositionStatusCard;
class StaticsCardView;
class HardwareSection;
class QScrollArea;
class QSettings;
class QVBoxLayout;
class SpecificationStepBar;

// The column beside the canvas: the steps, the section of the current one, what the server says about the position.
// The narrow layout shows it in a drawer.
class SpecificationPanel : public ConstructorSurface {
    Q_OBJECT

public:
    explicit SpecificationPanel(SpecificationState& state, QSettings* preferences = nullptr, QWidget* parent = nullptr);

protected:
    void resizeEvent(QResizeEvent* event) override;
    void setHead(QWidget* head); // in place of the steps

private:
    void addFrame();
    void addFilling(QSettings* preferences);
    void addStatus();
    void addHardware();
    void refresh();
    void showStatus();
    void holdStill(bool isCheckUnderWay);

    SpecificationState& state_;
    SpecificationStepBar* steps_;
    QVBoxLayout* sections_;
    QScrollArea* area_;
    QHash<SpecStep, QWidget*> sectionOf_;
    FrameSection* frame_;
    FillingSection* filling_;
    HardwareSection* hardware_;
    QVBoxLayout* foot_; // stays in sight below the section
    Hairline* statusLine_;
    PositionStatusCard* status_;
    StaticsCardView* statics_;
    bool isCheckUnderWay_ = false;
};
