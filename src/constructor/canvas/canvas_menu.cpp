#include "constructor/canvas/canvas_targets.h"
#include "constructor/canvas/constructor_canvas.h"
#include "constructor/canvas/dimension_menus.h"
#include "constructor/menus/canvas_menus.h"

CanvasMenuContext ConstructorCanvas::menuContext()
{
    CanvasMenuContext context{.position = position_,
        .notices = notices_,
        .selection = state_.selection(),
        .select = [this](const QSet<DivisionKey>& divisions) { state_.select(divisions); },
        .startMullionAlignPick = [this](const DivisionKey& mullion) { state_.startMullionAlignPick(mullion); },
        .openAreaFillingDialog =
            [this](const AreaTarget& area) { emit areaFillingRequested(area, areaLabel(view_, area)); }};
    if (!position_.facts().host.orderId.isEmpty())
        context.startAssembly = [this](AdditionalProfileSide side) { emit moduleRequested(side); };
    return context;
}

static Task<> openPaneMenu(QWidget& canvas, CanvasMenuContext context, CanvasHit pane, QPoint at)
{
    const SectionNode* leaf = findNode(context.position.facts().construction().rootSection, pane.area.leafId);
    if (leaf && traitsOf(leaf->openingType).isPair())
        return openShtulpHalfAreaMenu(canvas, std::move(context), pane, at);
    return openAreaMenu(canvas, std::move(context), pane, at);
}

static Task<> openDivisionMenu(QWidget& canvas, CanvasMenuContext context, CanvasHit line, QPoint at)
{
    if (line.division.kind == DivisionKind::mullion)
        return openSectionMullionMenu(canvas, std::move(context), line, at);
    if (line.division.nodeId.isEmpty())
        return openShtulpSashMullionMenu(canvas, std::move(context), line, at);
    return openSashMullionMenu(canvas, std::move(context), line, at);
}

void ConstructorCanvas::openMenuAt(QPoint at)
{
    for (const CanvasHit& hit : hitsAt(view_, at))
        if (hasMenu(view_, hit)) {
            openMenu(hit, at);
            return;
        }
}

// What has a menu is highlighted while it is open. One menu after the other: what the first one does at its end, such
// as dropping its selection, must not hit the next one.
Task<> ConstructorCanvas::openMenu(CanvasHit hit, QPoint at)
{
    if (isMenuOpen_) {
        nextMenu_ = at;
        co_return;
    }
    isMenuOpen_ = true;
    nextMenu_.reset();
    state_.ask(hit);
    co_await showMenuOf(hit, at);
    state_.ask(std::nullopt);
    isMenuOpen_ = false;
    if (nextMenu_)
        openMenuAt(*nextMenu_);
}

Task<> ConstructorCanvas::showMenuOf(CanvasHit hit, QPoint at)
{
    switch (hit.kind) {
    case CanvasHitKind::connector: {
        const AssemblyConnectorView& connector = view_.assembly->connectorBoxes[hit.index].connector;
        if (showConnectorMenu)
            co_await showConnectorMenu(connector.fromModuleIndex, connector.toModuleIndex, at);
        break;
    }
    case CanvasHitKind::moduleCaption:
    case CanvasHitKind::module:
        if (showModuleMenu)
            co_await showModuleMenu(int(hit.index), at);
        break;
    case CanvasHitKind::cornerJoint:
        co_await changeCornerJoint(*this, menuContext(), hit.corner);
        break;
    case CanvasHitKind::frameSide:
        co_await showSideFrameMenu(*this, menuContext(), hit.side, at);
        break;
    case CanvasHitKind::dimension:
        if (hit.dimension.kind == DimensionKind::handleHeight)
            co_await showHandleDimensionMenu(*this, state_, at);
        else
            co_await showChainStartMenu(*this, position_, hit.dimension.moved.divisions.first(), at);
        break;
    case CanvasHitKind::division:
        co_await openDivisionMenu(*this, menuContext(), hit, at);
        break;
    case CanvasHitKind::glassCell:
    case CanvasHitKind::leaf:
        co_await openPaneMenu(*this, menuContext(), hit, at);
        break;
    }
}
