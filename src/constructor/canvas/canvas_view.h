#pragma once

#include "construction/edits/area_actions.h"
#include "construction/geometry/division_key.h"
#include "drawing/positions/assembly_layout.h"
#include "editing/position_facts.h"

// What the canvas shows, made anew after each change. What is pressed is looked up in the very layout that was painted.
struct CanvasView {
    ConstructionDrawing drawing; // of the construction on the canvas, the active module of an assembly
    DrawingLayout layout;
    std::optional<AssemblyCanvasLayout> assembly;
    QSizeF size;
};

CanvasView canvasView(const PositionFacts& facts, QSizeF size, const DrawingColors& colors);
void paintCanvas(QPainter& painter, const CanvasView& view);

enum class CanvasHitKind {
    connector,
    moduleCaption,
    module, // another one than that on the canvas
    cornerJoint,
    frameSide,
    dimension,
    division,
    glassCell,
    leaf,
};

struct CanvasHit {
    CanvasHitKind kind = CanvasHitKind::leaf;
    QRectF rect; // on the canvas, as it is drawn
    DivisionKey division = {};
    SplitDirection direction = SplitDirection::vertical; // of the division: an upright one moves sideways
    AreaTarget area = {}; // of a cell or leaf
    AdditionalProfileSide side = AdditionalProfileSide::top; // of the frame
    qsizetype index = -1; // of a dimension in the layout, a module or connector in the assembly's
};

// Everything under the point, the uppermost first. Each gesture takes the first that it knows.
QList<CanvasHit> hitsAt(const CanvasView& view, QPointF point);

std::optional<CanvasHit> firstHit(const QList<CanvasHit>& hits, CanvasHitKind kind);
