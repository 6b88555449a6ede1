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
    if (first != leaves.end() && first->node.paneId != leaf.node.paneId)
        return {};
    return groupDoorHardwareBySlot(context.construction().doorHardwareComponents);
}

// The opening lines meet there, so texts keep away.
QRectF apexBox(const SashArea& sash)
{
    const double y = sash.visibleGlass.center().y();
    const double x = sash.isHandleLeft ? sash.visibleGlass.left() : sash.visibleGlass.right();
    return {x - 6, y - 5, 12, 10};
}

std::optional<PatioSlideDirection> slideDirection(const DrawingContext& context, const LeafArea& leaf)
{
    const auto patio = activePatioOverlay(context.construction());
    return patio && patio->targetPaneId == leaf.node.paneId ? std::optional(patio->slideDirection) : std::nullopt;
}

void drawSymbol(const DrawingContext& context, const LeafArea& leaf, const SashArea& sash, const CaptionSpace& texts)
{
    if (const auto direction = slideDirection(context, leaf))
        drawSlideArrow(context, sash.visibleGlass, *direction == PatioSlideDirection::right);
    else
        drawOpeningSymbol(context, sash, texts);
}

void drawDoorSash(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& texts)
{
    const SashArea& sash = leaf.sashes[index];
    const DoorHardwareBySlot hardware = doorHardwareForLeaf(context, leaf);
    texts.keepOff(doorLeverBox(context, sash, hardware));
    texts.keepOff(apexBox(sash));
    drawGlassCaptions(context, leaf, index, texts);
    drawDoorHardwareCaptions(context, sash, hardware, texts);
    drawSymbol(context, leaf, sash, texts);
    drawDoorHardware(context, sash, hardware);
}

void drawWindowSash(const DrawingContext& context, const LeafArea& leaf, int index, CaptionSpace& texts)
{
    const SashArea& sash = leaf.sashes[index];
    const HandlePlace handle =
        handlePlace(sash, context.handleHeight(leaf), context.drawing.centerHandles, context.scale);
    if (sash.openingType != OpeningType::tilt)
        texts.keepOff(apexBox(sash));
    if (!sash.isPassive)
        texts.keepOff(handle.box());
    else
        for (const QRectF& bolt : boltBoxes(context, sash))
            texts.keepOff(bolt);
    drawGlassCaptions(context, leaf, index, texts);
    drawHardwareCaptions(context, sash, handle, texts);
    drawSymbol(context, leaf, sash, texts);
    drawHingeMarks(context, sash);
    if (sash.isPassive)
        drawPassiveLeafBolts(context, sash);
    else
        drawHandleMark(context, handle);
}

void drawSash(const DrawingContext& context, const LeafArea& leaf, int index)
{
    const SashArea& sash = leaf.sashes[index];
    if (!(sash.visibleGlass.width() > 0 && sash.visibleGlass.height() > 0))
        return;
    drawSashBody(context, leaf, index);

    CaptionSpace texts;
    for (const MullionBand& impost : sash.imposts)
        texts.keepOff(impost.rect);
    for (const QRectF& bar : context.bars)
        texts.keepOff(bar);
    if (slideDirection(context, leaf))
        texts.keepOff(slideArrowBox(sash.visibleGlass));
    if (!context.drawing.showHardware) {
        drawGlassCaptions(context, leaf, index, texts);
        drawSymbol(context, leaf, sash, texts);
    } else if (leaf.node.profileUsage == SectionProfileUsage::officeDoor) {
        drawDoorSash(context, leaf, index, texts);
    } else {
        drawWindowSash(context, leaf, index, texts);
    }
}

} // namespace

void drawOpeningLeaf(const DrawingContext& context, const LeafArea& leaf)
{
    if (leaf.sashes.size() == 2)
        drawShtulpGap(context, leaf);
    // The leading half lies over the passive one.
    for (bool isPassive : {true, false})
        for (int i = 0; i < leaf.sashes.size(); ++i)
            if (leaf.sashes[i].isPassive == isPassive)
                drawSash(context, leaf, i);
}
