/*
 * Draws the sashes of each leaf from the bottom layer up: body, texts, opening symbol, then
 * hardware. A CaptionSpace links the steps: the areas that texts must avoid are entered first, the
 * captions are placed next, and the opening lines are then cut where texts stand. Doors and
 * windows part ways twice, once for the captions and once for the hardware, and both times the
 * same helpers supply the positions, so that texts and marks agree.
 */
#include "drawing/sashes/opening_leaf.h"

#include "construction/hardware/patio.h"
#include "drawing/sashes/door_hardware_captions.h"
#include "drawing/sashes/opening_symbol.h"
#include "drawing/sashes/sash_body.h"
#include "drawing/sashes/sash_captions.h"
#include "drawing/sashes/shtulp_marks.h"
#include "drawing/sashes/window_handle.h"

#include <algorithm>

namespace {

// Of several door leaves only the first one carries the hardware.
DoorHardwareBySlot doorHardwareForLeaf(const DrawingContext& context, const LeafArea& leaf)
{
    const auto& leaves = context.panes.leaves;
    const auto first =
        std::find_if(leaves.begin(), leaves.end(), [](const LeafArea& other) { return isOfficeDoorLeaf(other.node); });
    // Leaves are compared by pane id. If there is no office door leaf at all, nothing is turned
    // away here and the leaf asked about gets the components.
    if (first != leaves.end() && first->node.paneId != leaf.node.paneId)
        return {};
    return groupDoorHardwareBySlot(context.construction().doorHardwareComponents);
}

// The opening lines meet there, so texts keep away.
QRectF apexBox(const SashArea& sash)
{
    // On rectangular glass this is the point where openingLines lets the turning lines meet,
    // halfway up the handle's side.
    const double y = sash.visibleGlass.center().y();
    const double x = sash.isHandleLeft ? sash.visibleGlass.left() : sash.visibleGlass.right();
    return {x - 6, y - 5, 12, 10};
}

bool hasGlass(const SashArea& sash)
{
    return sash.visibleGlass.width() > 0 && sash.visibleGlass.height() > 0;
}

std::optional<PatioSlideDirection> slideDirection(const DrawingContext& context, const LeafArea& leaf)
{
    const auto patio = activePatioOverlay(context.construction());
    return patio && patio->targetPaneId == leaf.node.paneId ? std::optional(patio->slideDirection) : std::nullopt;
}

void drawSymbol(const DrawingContext& context, const LeafArea& leaf, const SashArea& sash, const CaptionSpace& texts)
{
    // The arrow replaces the lines only on the pane that the patio overlay targets; other leaves
    // keep their opening lines.
    if (const auto direction = slideDirection(context, leaf))
        drawSlideArrow(context, sash.visibleGlass, *direction == PatioSlideDirection::right);
    else
        drawOpeningSymbol(context, sash, texts);
}

bool hasHandle(const SashArea& sash) // else only a newer client knows what it has
{
    return traitsOf(sash.openingType).hasHandle();
}

bool isDoor(const LeafArea& leaf)
{
    return leaf.node.profileUsage == SectionProfileUsage::officeDoor;
}

HandlePlace handleOf(const DrawingContext& context, const LeafArea& leaf, const SashArea& sash)
{
    // Used for the captions and for the mark itself. Working the place out separately would let a
    // text land on the handle.
    return handlePlace(sash, context.handleHeight(leaf), context.drawing.centerHandles, context.scale);
}

void placeDoorTexts(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& texts)
{
    const SashArea& sash = leaf.sashes[index];
    const DoorHardwareBySlot hardware = doorHardwareForLeaf(context, leaf);
    // The lever and the apex are entered before the captions look for room, as later entries could
    // not move a text already placed.
    texts.keepOff(doorLeverBox(context, sash, hardware));
    texts.keepOff(apexBox(sash));
    drawGlassCaptions(context, leaf, index, texts);
    drawDoorHardwareCaptions(context, sash, hardware, texts);
}

void placeWindowTexts(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& texts)
{
    const SashArea& sash = leaf.sashes[index];
    if (!hasHandle(sash)) {
        drawGlassCaptions(context, leaf, index, texts);
        // Without a known handle there is no place to reserve or to caption, so the sash gets the
        // caption for an unknown opening instead.
        return drawUnknownOpeningCaption(context, sash, texts);
    }
    const HandlePlace handle = handleOf(context, leaf, sash);
    if (!traitsOf(sash.openingType).hasHandleOnTop())
        texts.keepOff(apexBox(sash));
    // A passive half carries bolts where the other one has its handle, so its texts keep off the
    // bolts.
    if (!sash.isPassive)
        texts.keepOff(handle.box());
    else
        for (const QRectF& bolt : boltBoxes(context, sash))
            texts.keepOff(bolt);
    drawGlassCaptions(context, leaf, index, texts);
    drawHardwareCaptions(context, sash, handle, texts);
}

void placeTexts(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& texts)
{
    const SashArea& sash = leaf.sashes[index];
    // Compact drawings leave the space empty, so drawSash has no texts to draw for them.
    if (context.drawing.compact)
        return;
    for (const MullionBand& impost : sash.imposts)
        texts.keepOff(impost.rect);
    for (const QRectF& bar : context.bars)
        texts.keepOff(bar);
    if (slideDirection(context, leaf))
        texts.keepOff(slideArrowBox(context, sash.visibleGlass));
    if (!context.drawing.showHardware)
        drawGlassCaptions(context, leaf, index, texts);
    else if (isDoor(leaf) && hasHandle(sash))
        placeDoorTexts(context, leaf, index, texts);
    else
        placeWindowTexts(context, leaf, index, texts);
}

void drawSash(const DrawingContext& drawing, const LeafArea& leaf, int index)
{
    const SashArea& sash = leaf.sashes[index];
    // Without visible glass the whole sash is skipped, its band included.
    if (!hasGlass(sash))
        return;
    const DrawingContext context = contextOfPane(drawing, leaf, index);
    drawSashBody(context, leaf, index);
    CaptionSpace texts;
    // Texts are placed before the symbol is drawn, because its lines need to know where to break.
    // The body comes earlier still, since its fills would cover both.
    placeTexts(context, leaf, index, texts);
    texts.draw(context.canvas);
    drawSymbol(context, leaf, sash, texts);
    if (!context.drawing.showHardware || !hasHandle(sash))
        return;
    // Door hardware has its own hinges and handle, so the window marks below must not be added to
    // it.
    if (isDoor(leaf))
        return drawDoorHardware(context, sash, doorHardwareForLeaf(context, leaf));
    drawHingeMarks(context, sash);
    if (sash.isPassive)
        drawPassiveLeafBolts(context, sash);
    else
        drawHandleMark(context, handleOf(context, leaf, sash));
}

} // namespace

void drawOpeningLeaves(const DrawingContext& context)
{
    for (const LeafArea& leaf : context.panes.leaves) {
        // The gap is drawn before either half, so the sashes lie over it.
        if (leaf.sashes.size() == 2)
            drawShtulpGap(context, leaf);
        // The leading half lies over the passive one.
        for (bool isPassive : {true, false})
            for (int i = 0; i < leaf.sashes.size(); ++i)
                if (leaf.sashes[i].isPassive == isPassive)
                    drawSash(context, leaf, i);
    }
}
