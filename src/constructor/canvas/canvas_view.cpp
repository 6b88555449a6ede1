/*
 * Gathers the facts of a position into one value that holds the drawing, its layout and, for an
 * assembly, the layout of the modules, and paints from that value. The painting functions compute
 * no layout of their own: they read the one stored in the view, so the same view has to be passed
 * to both. The neighbours and the edited construction are painted by separate calls, which lets a
 * caller keep the first and repeat the second.
 */
#include "constructor/canvas/canvas_view.h"

#include "construction/filling/filling_rules.h"
#include "drawing/positions/assembly_painter.h"
#include "editing/sashes.h"

#include <QPainter>

bool isAccadoKyoHardware(const PositionFacts& facts)
{
    return hardwareSelectionMode(facts) == HardwareSelectionMode::accado
        && shownHardwareSelection(facts.construction(), hardwareOfferOf(facts)).handleMode == HardwareHandleMode::kyo;
}

// The hardware is shown on its own step only, but for the parts of a door, which belong to its drawing.
static ConstructionDrawing drawingOf(const PositionFacts& facts, const CanvasLook& look)
{
    const Construction& construction = facts.construction();
    const bool isHardwareStep = facts.progress.step == SpecStep::hardware;
    const bool isKitShown = isHardwareStep && hardwareSelectionMode(facts) == HardwareSelectionMode::accado;
    ConstructionDrawing drawing{.construction = construction,
        .glassShown = hasFillingChoice(construction),
        .drawingMetrics = drawingMetricsOf(construction),
        .nonstandardRules = facts.production.rules.shown().nonstandard,
        .showHardware = isKitShown,
        .showHandleDimension = isKitShown && !facts.answers.sashHardware.handleHeightsBySash.isEmpty(),
        .handleDimensionBase = look.handleDimensionBase,
        .centerHandles = isAccadoKyoHardware(facts),
        .colors = look.colors};
    // The heights are given on every step. When the kit is shown, the assignment below replaces
    // the whole hardware, heights included, so the strategy has to be written after it.
    drawing.hardware.handleHeightsBySash = facts.answers.sashHardware.handleHeightsBySash;
    if (isKitShown) {
        drawing.hardware = facts.answers.sashHardware;
        drawing.hardware.shtulpPassiveStrategy =
            construction.hardwareSelection.value_or(HardwareSelection()).shtulpPassiveStrategy;
    }
    return drawing;
}

static QList<AssemblyModuleView> modulesOf(const PositionFacts& facts)
{
    QList<AssemblyModuleView> modules = buildAssemblyModuleViews(facts.draft.modules);
    if (facts.progress.step == SpecStep::hardware)
        for (AssemblyModuleView& module : modules)
            if (const auto hardware = facts.moduleHardware.find(module.moduleIndex);
                hardware != facts.moduleHardware.end())
                module.hardware = *hardware;
    return modules;
}

CanvasView canvasView(const PositionFacts& facts, QSizeF viewport, const CanvasLook& look)
{
    CanvasView view{.drawing = drawingOf(facts, look), .size = viewport, .isEditable = !facts.host.isViewOnly};
    if (facts.draft.isAssembly)
        view.assembly = layoutAssemblyCanvas(facts.draft.activeModule().moduleIndex,
            buildAssemblyConnectorViews(facts.draft.connections), modulesOf(facts), viewport, &view.drawing);
    // The size and the drawing of an assembly have to be replaced before the layout is made,
    // because it is computed from both.
    if (view.assembly) {
        view.size = view.assembly->canvasSize;
        if (const AssemblyModuleBox* active = view.assembly->activeBox())
            view.drawing = drawingOfModule(view.drawing, *active, *view.assembly);
    }
    view.layout = ConstructionPainter(view.drawing).layout(view.size);
    return view;
}

static AssemblyLayoutPainter assemblyPainter(const CanvasView& view)
{
    // Callers check `view.assembly` first. The painter keeps a pointer to the layout inside the
    // view, so it must not outlive it.
    return {.layout = *view.assembly,
        .drawing = view.drawing,
        .useModuleHardwareStates = true,
        .activeModule = &view.layout};
}

void paintNeighbours(QPainter& painter, const CanvasView& view)
{
    if (view.assembly)
        assemblyPainter(view).paintNeighbours(painter);
}

void paintEdited(QPainter& painter, const CanvasView& view)
{
    if (view.assembly)
        assemblyPainter(view).paintActiveModule(painter);
    else
        ConstructionPainter(view.drawing).paint(painter, view.layout);
}

QList<QRectF> placesOf(const CanvasView& view)
{
    // Stays empty for a single construction.
    QList<QRectF> places;
    if (view.assembly)
        for (const AssemblyModuleBox& box : view.assembly->moduleBoxes)
            places.append(box.outerRect);
    return places;
}
