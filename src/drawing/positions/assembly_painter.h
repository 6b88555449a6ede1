#pragma once

#include "drawing/positions/assembly_layout.h"

class QPainter;

// An assembled position as it was laid out.
struct AssemblyLayoutPainter {
    AssemblyCanvasLayout layout;
    // How modules are drawn. The construction, its place and its scale come from the layout; selected areas, handles
    // and hardware are those of the active module. Without an active one all modules are drawn alike.
    ConstructionDrawing drawing;
    bool highlightActiveModule = true;
    bool showModuleLabels = true;
    bool showDimensions = true;
    bool fadeInactiveModules = true;
    bool useModuleHardwareStates = false; // the others show the hardware that their last preview gave
    const DrawingLayout* activeModule = nullptr; // where it is laid out already

    void paint(QPainter& painter) const;
    // In two parts, for whoever changes the active module only.
    void paintNeighbours(QPainter& painter) const; // below
    void paintActiveModule(QPainter& painter) const; // with all captions and dimensions
};
