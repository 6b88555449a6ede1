/*
 * Two menus that ask from which edge sizes are measured. Both mark the current choice and change
 * nothing when closed without an answer. The base for handles goes into the canvas state, while
 * the start of a chain is written into the construction through an edit of the position.
 */
#include "constructor/canvas/dimension_menus.h"

#include "ui/controls/menu.h"

using namespace Qt::StringLiterals;

Task<> showHandleDimensionMenu(QWidget& canvas, CanvasState& state, QPoint at)
{
    using enum HandleDimensionBase;
    const HandleDimensionBase base = state.handleDimensionBase();
    const auto chosen = co_await showMenuAt<HandleDimensionBase>(canvas, at,
        {
            {{}, PopupRow::heading(u"Размер ручки"_s)},
            {sashBottom, {.text = u"От низа створки"_s, .key = u"handle_dim_sash"_s, .isCurrent = base == sashBottom}},
            {frameBottom, {.text = u"От низа рамы"_s, .key = u"handle_dim_frame"_s, .isCurrent = base == frameBottom}},
        },
        denseMenuRow);
    if (chosen)
        state.setHandleDimensionBase(*chosen);
}

// "frame" or "sash", as the construction stores it.
static QString* chainStartOf(Construction& construction, const DivisionKey& division)
{
    // The result points into the construction that was passed in and is valid only as long as that
    // is. A shtulp leaf has a mode for each sash, other leaves have one.
    SectionNode* leaf = findNode(construction.rootSection, division.leafId);
    if (!leaf)
        return nullptr;
    if (leaf->openingType != OpeningType::shtulp)
        return &leaf->innerDimMode;
    return division.sash == 0 ? &leaf->shtulpLeftInnerDimMode : &leaf->shtulpRightInnerDimMode;
}

Task<> showChainStartMenu(QWidget& canvas, EditedPosition& position, DivisionKey division, QPoint at)
{
    Construction construction = position.facts().construction();
    const QString* start = chainStartOf(construction, division);
    if (!start)
        co_return;
    // Any value other than "frame" is shown as the sash.
    const bool isFromFrame = *start == "frame"_L1;
    const auto chosen = co_await showMenuAt<QString>(canvas, at,
        {
            {{}, PopupRow::heading(u"Крайний размер от..."_s)},
            {u"frame"_s, {.text = u"От края рамы"_s, .isCurrent = isFromFrame}},
            {u"sash"_s, {.text = u"От края створки"_s, .isCurrent = !isFromFrame}},
        },
        denseMenuRow);
    if (!chosen)
        co_return;
    // The leaf is looked up again, because the construction may have changed while the menu was
    // open. If it has gone, the construction is returned as it came.
    position.store().edit(u"Изменение крайнего размера"_s, [&](Construction window) {
        if (QString* mode = chainStartOf(window, division))
            *mode = *chosen;
        return window;
    });
}
