/*
 * Coroutines that open a menu or dialog over the canvas, wait for the answer and turn it into an
 * undoable edit of the document. Each selects the pane or bar in question first, so that it is
 * marked while the user decides, and settles the selection again on its way out. The scope menus
 * only choose between the whole linked line and one pane, then hand over to the dialog that asks
 * for the size. The canvas and the state are held by reference across every wait and must outlive
 * the coroutine; panes, bar ids, segments and cells are copies, since the layout may be made anew
 * meanwhile.
 */
#include "glazing_bars/editor/canvas_menus.h"

#include "core/json.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/questions.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

using MenuState = GlazingBarPositionEditorState;

// Marks what a menu is about. Whatever waited for a press on the canvas waits no longer.
void beginMenu(MenuState& state, const MenuState::Selection& about)
{
    // Measuring is the one tool that survives the opening of a menu.
    if (!state.toolAs<MenuState::Measuring>())
        state.setTool({});
    state.tellNotice({});
    state.select(about);
}

// The last two are no edits: alignPane sets a tool and paneOnly opens a second menu. Neither may
// reach editPane, which takes whatever is not an addition for equal cells.
enum class PaneAction { addVertical, addHorizontal, equalVertical, equalHorizontal, alignPane, paneOnly };

constexpr auto uprightBar = "vertical_align_center"_L1, levelBar = "horizontal_rule"_L1, columns = "view_column"_L1,
               rows = "table_rows"_L1, onlyHere = "call_split"_L1;

// A vertical bar needs only the x of the pressed place and a horizontal one only its y, which
// counts up from the target's bottom. The other coordinate is dropped.
void editPane(MenuState& state, PaneAction action, const PaneRef& pane, QPointF placeMm, Scope scope)
{
    using enum PaneAction;
    const bool isUpright = action == addVertical || action == equalVertical;
    const SplitDirection orientation = isUpright ? SplitDirection::vertical : SplitDirection::horizontal;
    if (action == addVertical || action == addHorizontal) {
        state.applyUndoableEdit(
            isUpright ? u"добавление вертикального шпроса"_s : u"добавление горизонтального шпроса"_s,
            [&](const BarDocument& document) {
                return addBarAt(
                    state.scene(), document, pane, orientation, isUpright ? placeMm.x() : placeMm.y(), scope);
            });
        return;
    }
    // The label names the direction in which the cells become equal, not that of the bars:
    // vertical bars are spread to give cells of equal width, hence "по горизонтали".
    state.applyUndoableEdit(isUpright ? u"равные ячейки по горизонтали"_s : u"равные ячейки по вертикали"_s,
        [&](const BarDocument& document) { return equalizeCells(state.scene(), document, pane, orientation, scope); });
}

// Empty when the menu is closed without a choice; the callers then change nothing in the document.
Task<std::optional<Scope>> askScope(QWidget& canvas, QPoint at)
{
    QList<MenuEntry<Scope>> entries{
        {Scope::wholeLinkedLine, {.text = u"Изменить всю связанную линию"_s, .icon = u"linear_scale"_s}},
        {Scope::singlePane, {.text = u"Изменить только в этом стеклопакете"_s, .icon = onlyHere}}};
    co_return co_await showMenuAt<Scope>(canvas, at, std::move(entries));
}

// Which bar moves, as seen from the cell.
QString sideOfBar(const GlazingBarCellDimension& cell)
{
    // Cells counted from the left have the bar that follows them on their right. Counted from the
    // top, the following bar is below; counted from the bottom, it is above, and the comparison
    // covers these four cases at once.
    if (cell.edge == BarEdge::left)
        return cell.barAfterCell ? u"справа"_s : u"слева"_s;
    return cell.barAfterCell == (cell.edge == BarEdge::top) ? u"ниже"_s : u"выше"_s;
}

} // namespace

// Edits from the first menu apply to the whole linked line; the way to a single pane leads through
// its last entry, which opens a second menu with the same four edits.
Task<> showPaneMenu(QWidget& canvas, GlazingBarPositionEditorState& state, PaneRef pane, QPointF placeMm, QPoint at)
{
    using enum PaneAction;
    beginMenu(state, {.pane = pane});
    const auto divider = MenuEntry<PaneAction>{{}, PopupRow::divider()};
    QList<MenuEntry<PaneAction>> entries{{addVertical, {.text = u"Добавить вертикальный шпрос"_s, .icon = uprightBar}},
        {addHorizontal, {.text = u"Добавить горизонтальный шпрос"_s, .icon = levelBar}}, divider,
        {equalVertical, {.text = u"Равные ячейки по горизонтали"_s, .icon = columns}},
        {equalHorizontal, {.text = u"Равные ячейки по вертикали"_s, .icon = rows}}, divider,
        {alignPane, {.text = u"Выровнять горизонтальные шпросы по другому стеклу"_s, .icon = u"compare_arrows"_s}},
        divider, {paneOnly, {.text = u"Только этот стеклопакет…"_s, .icon = onlyHere}}};
    auto action = co_await showMenuAt<PaneAction>(canvas, at, std::move(entries));
    Scope scope = Scope::wholeLinkedLine;
    if (action == paneOnly) {
        scope = Scope::singlePane;
        QList<MenuEntry<PaneAction>> onlyHereEntries{
            {addVertical, {.text = u"Добавить вертикальный только здесь"_s, .icon = uprightBar}},
            {addHorizontal, {.text = u"Добавить горизонтальный только здесь"_s, .icon = levelBar}}, divider,
            {equalVertical, {.text = u"Равные ячейки по горизонтали только здесь"_s, .icon = columns}},
            {equalHorizontal, {.text = u"Равные ячейки по вертикали только здесь"_s, .icon = rows}}};
        // Replaces the first answer, so closing this menu leaves the action empty and ends just as
        // closing the first one does.
        action = co_await showMenuAt<PaneAction>(canvas, at, std::move(onlyHereEntries));
    }
    if (!action)
        co_return state.select({});
    if (action != alignPane)
        co_return editPane(state, *action, pane, placeMm, scope);
    // Nothing is edited yet. The selection is set after the tool, so that the pane is marked while
    // the tool waits, whatever setTool does to the selection.
    state.setTool(MenuState::AligningPane{pane});
    state.select({.pane = pane});
}

Task<> showBarMenu(QWidget& canvas, GlazingBarPositionEditorState& state, QString barId, QPoint at)
{
    enum class Action { align, deleteLine, deleteHere };
    beginMenu(state, {.barId = barId});
    QList<MenuEntry<Action>> entries{{Action::align, {.text = u"Выровнять по другому шпросу"_s, .icon = uprightBar}},
        {{}, PopupRow::divider()},
        {Action::deleteLine, {.text = u"Удалить всю связанную линию"_s, .icon = u"delete_outline"_s}},
        {Action::deleteHere, {.text = u"Удалить только в этом стеклопакете"_s, .icon = onlyHere}}};
    const auto action = co_await showMenuAt<Action>(canvas, at, std::move(entries));
    // An empty answer equals no action: a closed menu passes by both conditions and only clears
    // the selection.
    if (action == Action::align) {
        state.setTool(MenuState::AligningBar{barId});
        co_return state.select({.barId = barId});
    }
    if (action) {
        // Alignment has returned above, so only the two deletions are left to tell apart.
        const Scope scope = action == Action::deleteLine ? Scope::wholeLinkedLine : Scope::singlePane;
        const QString label =
            action == Action::deleteLine ? u"удаление связанной линии"_s : u"удаление шпроса в стеклопакете"_s;
        state.applyUndoableEdit(
            label, [&](const BarDocument& document) { return deleteBar(state.scene(), document, barId, scope); });
    }
    state.select({});
}

// Turns the typed length into a place for the bar's axis and moves the bar there. It does without
// beginMenu, because a waiting tool has to stay and the earlier selection has to come back.
Task<> editChainSegmentSize(
    QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarChainSegment segment, Scope scope)
{
    // Distances between vertical bars run along the width and stand in the top chain, those
    // between horizontal bars in the left one.
    const bool isTop = segment.bar.orientation == SplitDirection::vertical;
    const MenuState::Selection before = state.selection(); // a tool may be waiting
    state.tellNotice({});
    state.select({.barId = segment.bar.barId});
    const auto text = co_await promptDialog(canvas,
        {.title = isTop ? u"Размер верхней цепочки"_s : u"Размер левой цепочки"_s,
            .help = u"Граница сегмента проходит по центру шпроса. Изменение передвинет соответствующую линию."_s,
            .value = formatWholeMm(segment.lengthMm),
            .suffix = u"мм"_s,
            .isWholeNumber = true,
            .confirmText = u"Изменить"_s,
            .fieldKey = u"spross-position-editor-dimension-input"_s,
            .confirmKey = u"spross-position-editor-dimension-save"_s});
    // Put back before the answer is looked at, so that a cancelled dialog, a wrong entry and an
    // edit all find the earlier selection.
    state.select(before);
    if (!text)
        co_return;
    const auto length = parseNumericText(QStringView(*text));
    if (!length)
        co_return state.tellNotice(u"Введите размер целым числом, например 631 мм."_s);
    state.applyUndoableEdit(u"изменение размера шпроса"_s, [&](const BarDocument& document) {
        // Rounded to whole millimetres first: 630.6 moves the bar as 631 does.
        const double to = chainSegmentAxisOffset(segment, std::round(*length));
        return moveBarAxis(state.scene(), document, segment.bar.barId, to, scope);
    });
}

Task<> showChainSegmentScopeMenu(
    QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarChainSegment segment, QPoint at)
{
    const MenuState::Selection before = state.selection();
    state.tellNotice({});
    state.select({.barId = segment.bar.barId});
    const auto scope = co_await askScope(canvas, at);
    // Has to precede the dialog: editChainSegmentSize remembers the selection it finds and would
    // otherwise bring back this bar instead of what was selected before the menu.
    state.select(before);
    if (scope)
        co_await editChainSegmentSize(canvas, state, segment, *scope);
}

// The size is the clear glass, so cellSizeToAxisOffset has to turn it into a place for the bar's
// axis. Entries that change nothing return early and leave no step to undo.
Task<> editCellSize(QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarCellDimension cell, Scope scope)
{
    beginMenu(state, {.barId = cell.bar.barId});
    const QString shown = formatWholeMm(cell.sizeMm);
    const auto text = co_await promptDialog(canvas,
        {.title = cell.edge == BarEdge::left ? u"Ширина ячейки"_s : u"Высота ячейки"_s,
            .help = u"Чистый видимый размер между границами ячейки. Ширина шпроса учитывается автоматически. "
                    u"Сдвинется шпрос %1. "_s.arg(sideOfBar(cell))
                + (scope == Scope::wholeLinkedLine ? u"Вместе с ним сдвинутся все связанные участки линии."_s
                                                   : u"Изменится только этот стеклопакет."_s),
            .value = shown,
            .suffix = u"мм"_s,
            .isWholeNumber = true,
            .confirmText = u"Изменить"_s,
            .fieldKey = u"spross-position-editor-cell-dimension-input"_s,
            .confirmKey = u"spross-position-editor-cell-dimension-save"_s});
    state.select({});
    // The field shows whole millimetres while the cell may have a fraction. If 312.4 is shown as
    // 312, confirming it untouched must not shift the bar by 0.4 mm.
    if (!text || *text == shown)
        co_return;
    // Text that is no number becomes 0 and gets the same notice as zero, a negative size or 0.4,
    // which rounds to 0.
    const double size = std::round(parseNumericText(QStringView(*text)).value_or(0));
    if (size <= 0)
        co_return state.tellNotice(u"Введите положительный размер, например 300 мм."_s);
    // Catches the shown size written differently, which the comparison of the texts above lets
    // through.
    if (formatWholeMm(size) == shown)
        co_return;
    // Offsets are computed in floating point, so a bar exactly at its limit may come out a hair
    // beyond it. With a limit of 800, 800.0000001 passes and 800.01 is refused.
    constexpr double tolerance = 1e-6;
    const double to = cellSizeToAxisOffset(cell, size);
    if (to < cell.minOffsetMm - tolerance || to > cell.maxOffsetMm + tolerance)
        co_return state.tellNotice(u"Такой размер пересекает соседний шпрос или край стеклопакета. "_s
            + placementLimitsText(state.scene().bar));
    state.applyUndoableEdit(u"изменение размера ячейки"_s,
        [&](const BarDocument& document) { return moveBarAxis(state.scene(), document, cell.bar.barId, to, scope); });
}

// Leaves a waiting tool alone while the scope is being chosen; it is dropped only when
// editCellSize begins. That one also clears the selection itself, so the last line here serves the
// closed menu.
Task<> showCellScopeMenu(QWidget& canvas, GlazingBarPositionEditorState& state, GlazingBarCellDimension cell, QPoint at)
{
    state.tellNotice({});
    state.select({.barId = cell.bar.barId});
    if (const auto scope = co_await askScope(canvas, at))
        co_return co_await editCellSize(canvas, state, cell, *scope);
    state.select({});
}
