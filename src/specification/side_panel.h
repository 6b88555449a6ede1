#pragma once

#include "specification/specification_panel.h"

class ElidedLabel;

// The drawer of a narrow editor: the section of the current step under its name, with a cross. The steps stand in the
// bar below the editor there.
class ConstructorSidePanel : public SpecificationPanel {
    Q_OBJECT

public:
    explicit ConstructorSidePanel(
        SpecificationState& state, QSettings* preferences = nullptr, QWidget* parent = nullptr);

signals:
    void closeRequested();

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ElidedLabel* title_;
};
