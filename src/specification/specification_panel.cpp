#include "specification/specification_panel.h"

SpecificationPanel::SpecificationPanel(SpecificationState& state, QWidget* parent)
    : ConstructorSurface(parent), state_(state)
{
    connect(&state_, &State::changed, this, &SpecificationPanel::refresh);
    refresh();
}

void SpecificationPanel::refresh() { }
