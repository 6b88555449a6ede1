#pragma once

#include "construction/edits/area_actions.h"
#include "construction/edits/extenders.h"
#include "drawing/positions/assembly_layout.h"
#include "editing/position_facts.h"

class QPainter;

// What the canvas shows, made anew after each change. What is pressed is looked up in the very layout that was painted.
struct CanvasView {
    ConstructionDrawing drawing; // of the construction on the canvas, the active module of an assembly
    DrawingLayout layout;
    std::optional<AssemblyCanvasLayout> assembly;
    QSizeF size; // an assembly may be wider than the window
    bool isEditable = false;
};

// What belongs to the canvas and not to the position.
struct CanvasLook {
    DrawingColors colors;
    HandleDimensionBase handleDimensionBase = HandleDimensionBase::sashBottom;
};

bool isAccadoKyoHardware(const PositionFacts& facts); // handles in the middle of their sashes

CanvasView canvasView(const PositionFacts& facts, QSizeF viewport, const CanvasLook& look);

// The modules that are not edited, and over them the construction that is.
void paintNeighbours(QPainter& painter, const CanvasView& view);
void paintEdited(QPainter& painter, const CanvasView& view);
QList<QRectF> placesOf(const CanvasView& view); // of all modules

enum class CanvasHitKind {
    connector,
    moduleCaption,
    cornerJoint, // where the extenders of two sides meet
    frameSide,
    dimension,
    division,
    glassCell,
    leaf,
    module, // another one than that on the canvas
};

// One thing on the canvas that can be pointed at.
struct CanvasHit {
    CanvasHitKind kind = CanvasHitKind::leaf;
    QRectF rect; // on the canvas, as it is drawn
    DivisionKey division = {};
    SplitDirection direction = SplitDirection::vertical; // of the division: an upright one moves sideways
    AreaTarget area = {}; // of a cell or leaf
    AdditionalProfileSide side = AdditionalProfileSide::top; // of the frame
    AdditionalProfileCorner corner = AdditionalProfileCorner::topLeft;
    Dimension dimension = {};
    qsizetype index = -1; // the `moduleIndex` of a module, the place of a connector in the assembly's layout
};

// A side of the frame, or a corner where extenders meet, and where it can be pressed.
struct FrameZone {
    QRectF place;
    CanvasHit hit;
};
QList<FrameZone> frameZones(const CanvasView& view);

// Everything under the point, the uppermost first. Each gesture takes the first that it knows.
QList<CanvasHit> hitsAt(const CanvasView& view, QPointF point);

std::optional<CanvasHit> firstHit(const QList<CanvasHit>& hits, std::initializer_list<CanvasHitKind> kinds);
