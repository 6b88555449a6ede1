#pragma once

#include "specification/specification_state.h"

#include <QWidget>

class Divider;
class PositionPreviewPanel;
class QBoxLayout;
class QScrollArea;

// The canvas with a summary of the position beside it, or below it where that is narrow.
class CanvasWithSummary : public QWidget {
    Q_OBJECT

public:
    CanvasWithSummary(QWidget* canvas, SpecificationState& specification, QWidget* parent = nullptr);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();

    SpecificationState& specification_;
    QBoxLayout* parts_;
    Divider* line_;
    QScrollArea* area_;
    PositionPreviewPanel* panel_;
};
