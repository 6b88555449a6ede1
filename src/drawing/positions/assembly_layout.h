#pragma once

#include "drawing/dimension_layout.h"
#include "drawing/positions/assembly_views.h"

// Where an assembled position lies on a canvas: its modules to one scale, the connectors between them, a caption for
// each module and the dimensions. The painter draws it, the constructor finds in it what was pressed. Canvas units.

enum class AssemblyHeightDimensionSide { left, right };

enum class AssemblyModuleDimensionMode {
    active, // the module that is being edited, with all of its dimensions
    external, // its height stands beside the assembly
    compact, // its height would stand inside of the assembly, so the caption tells its size
};

struct AssemblyModuleBox {
    AssemblyModuleView module;
    QRectF frameRect;
    QRectF outerRect; // with the extenders
    QString caption;
    QRectF labelRect; // of the caption
    bool isLabelInside = false; // over the module: it stands between others and has no free side
    QRectF heightSlotRect; // of the text of its height
    double heightLineX = 0;
    AssemblyHeightDimensionSide side = AssemblyHeightDimensionSide::left; // of that height
    AssemblyModuleDimensionMode mode = AssemblyModuleDimensionMode::external;
    bool isActive = false;
};

struct AssemblyConnectorBox {
    AssemblyConnectorView connector;
    QRectF rect;
    QRectF hitRect; // a little larger, for the pointer
};

// The difference between the lower edges of two modules that stand side by side.
struct AssemblyHeightMarker {
    double x = 0;
    double top = 0;
    double bottom = 0;
    double valueMm = 0;
    bool onLeft = false;
};

struct AssemblyCanvasLayout {
    QSizeF canvasSize; // the viewport's, or larger where the assembly needs it
    double scale = 1; // canvas units per mm
    QList<AssemblyModuleBox> moduleBoxes; // by module index
    qsizetype activeBoxIndex = -1; // none in pictures: there every caption tells a size
    QList<AssemblyConnectorBox> connectorBoxes;
    QList<AssemblyHeightMarker> heightMarkers;
    QRectF bounds; // of all modules with their extenders
    double contentWidthMm = 1;
    double contentHeightMm = 1;
    QRectF activeWidthSlotRect; // of the text of the active module's width
    double activeWidthLineY = 0;
    double overallHeightLineX = 0;
    QList<Dimension> dimensions; // of the assembly, and the size of the active module
    QRectF occupied; // the active module's own dimensions keep off it; seen from the corner of its frame

    const AssemblyModuleBox* activeBox() const { return activeBoxIndex < 0 ? nullptr : &moduleBoxes[activeBoxIndex]; }
};

// For the constructor and for pictures of the whole position. `active` is how the active module is drawn; its
// construction takes the place of the stored one. Nothing without modules or without room.
std::optional<AssemblyCanvasLayout> layoutAssemblyCanvas(std::optional<int> activeModuleIndex,
    const QList<AssemblyConnectorView>& connectors, QList<AssemblyModuleView> modules, QSizeF viewport,
    const ConstructionDrawing* active = nullptr);

// For thumbnails: the modules alone, as large as the box allows.
std::optional<AssemblyCanvasLayout> layoutAssemblyThumbnail(
    const QList<AssemblyConnectorView>& connectors, QList<AssemblyModuleView> modules, QSizeF box);

// Puts every module where its connectors hold it. One that no connector reaches keeps its stored place.
void placeModuleViews(QList<AssemblyModuleView>& modules, const QList<AssemblyConnectorView>& connectors);

// The frame and the extenders of all modules, mm.
QRectF assemblyExtentMm(const QList<AssemblyModuleView>& modules);

// `drawing` with the construction, place and scale of one module. Its own sizes are those of the assembly.
ConstructionDrawing drawingOfModule(
    ConstructionDrawing drawing, const AssemblyModuleBox& box, const AssemblyCanvasLayout& layout);

QRectF assemblyConnectorRect(
    const AssemblyConnectorView& connector, const AssemblyModuleBox& from, const AssemblyModuleBox& to, double scale);
