/*
 * Ends a lining-up begun with a tool: the press is resolved to a line or a pane to follow, and one
 * undoable edit moves the waiting bar, or rebuilds the waiting pane's level bars, to match. A
 * press that cannot be used leaves only a notice, and the tool waits on. After a done edit the
 * tool goes and what was lined up is selected.
 */
#include "glazing_bars/editor/alignment.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using AlignmentState = GlazingBarPositionEditorState;

void alignBarTo(
    AlignmentState& state, const QString& barId, const QString& label, double place, const QString& referenceMark)
{
    // The place is one of the whole target. Other bars of the same linked line stay where they
    // are.
    const auto move = [&](const BarDocument& document) {
        return moveBarAxis(state.scene(), document, barId, place, Scope::singlePane);
    };
    if (!state.applyUndoableEdit(label, move))
        return;
    // In this order: setTool clears the selection, so a mark set before it would be lost.
    state.setTool({});
    state.select({.barId = barId, .referenceMark = referenceMark});
}

void alignPickedBar(AlignmentState& state, const GlazingBarCanvasLayout& layout, const QString& barId, QPointF point)
{
    const auto bar = barWithId(state.scene(), state.document(), barId);
    if (!bar)
        return state.setTool({});
    const bool isUpright = bar->axis.orientation == SplitDirection::vertical;
    // A mark of the other target wins over a bar of this one when both are near the press.
    if (const GlazingBarReferenceMark* mark = nearestReferenceMark(layout, point)) {
        if (isUpright)
            return state.tellNotice(u"Вертикальный шпрос нельзя выровнять по горизонтальной оси другой позиции."_s);
        return alignBarTo(state, barId, u"выравнивание по оси другой позиции"_s, mark->heightMm, mark->key);
    }
    const GlazingBarAxisBox* pressed = nearestAxisBox(layout, point);
    const auto model = pressed ? barWithId(state.scene(), state.document(), pressed->barId) : std::nullopt;
    if (!model)
        return state.tellNotice(u"Нажмите на шпрос, по которому нужно выровнять."_s);
    if (model->axis.id == barId)
        return state.tellNotice(u"Выберите другой шпрос."_s);
    if (model->axis.orientation != bar->axis.orientation)
        return state.tellNotice(isUpright ? u"Вертикальный шпрос можно выровнять только по вертикальному."_s
                                          : u"Горизонтальный шпрос можно выровнять только по горизонтальному."_s);
    alignBarTo(state, barId, u"выравнивание по шпросу"_s, model->place, {});
}

void alignPickedPane(AlignmentState& state, const GlazingBarCanvasLayout& layout, PaneRef pane, QPointF point)
{
    const GlazingBarPaneBox* model = paneAtPoint(layout, point);
    if (!model)
        return state.tellNotice(u"Нажмите внутри стеклопакета, по которому нужно выровнять."_s);
    if (model->pane == pane)
        return state.tellNotice(u"Выберите другой стеклопакет."_s);
    const auto align = [&](const BarDocument& document) {
        return alignPaneHorizontals(state.scene(), document, pane, model->pane);
    };
    if (!state.applyUndoableEdit(u"выравнивание горизонталей по стеклопакету"_s, align))
        return;
    state.setTool({});
    state.select({.pane = pane});
}

} // namespace

void alignBars(GlazingBarPositionEditorState& state, const GlazingBarCanvasLayout& layout, QPointF point)
{
    // The id is copied because setTool destroys the tool that holds it, and it is still needed
    // afterwards for the selection.
    if (const auto* bar = state.toolAs<AlignmentState::AligningBar>())
        alignPickedBar(state, layout, QString(bar->barId), point);
    else if (const auto* pane = state.toolAs<AlignmentState::AligningPane>())
        alignPickedPane(state, layout, pane->pane, point);
}
