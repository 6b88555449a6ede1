#pragma once

#include "specification/constructor_colors.h"
#include "specification/specification_state.h"

// The column beside the canvas: the steps, the section of the current one, what the server says about the position.
// The narrow layout shows it in a drawer.
class SpecificationPanel : public ConstructorSurface {
    Q_OBJECT

public:
    explicit SpecificationPanel(SpecificationState& state, QWidget* parent = nullptr);

private:
    void refresh();

    SpecificationState& state_;
};
