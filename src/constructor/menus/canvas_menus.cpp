/*
 * Runs the canvas's context menus as coroutines: the entries are built from the position's facts,
 * the task waits for a pick, and the pick becomes a labelled edit of the store or a call back into
 * the editor. Area menus yield an AreaCommand, which runAreaAction carries out. Mullion menus
 * yield a string key, which has to match the one set in menu_entries.cpp. The divisions to edit
 * are held in a local copy, so the selection on the canvas can be cleared before the edit runs.
 */
#include "constructor/menus/canvas_menus.h"

#include "construction/edits/distribution.h"
#include "construction/edits/divisions.h"
#include "constructor/menus/cut_adjustment_dialog.h"
#include "constructor/menus/menu_entries.h"

using namespace Qt::StringLiterals;

namespace {

// A long menu would rather be dense than scroll.
int menuRowHeight(const QWidget& canvas)
{
    // The height is that of the top-level window, not of the canvas: 859 gives rows of 36, 860
    // gives 48.
    return canvas.window()->height() < 860 ? 36 : 48;
}

// Called inside the edit lambdas, not before the menu opens, so that an edit uses the rules as
// they stand when it runs.
const NonstandardProductionRules& rulesOf(const CanvasMenuContext& editor)
{
    return editor.position.facts().production.rules.shown().nonstandard;
}

void runAreaAction(const CanvasMenuContext& editor, const AreaTarget& area, AreaCommand command)
{
    if (command == AreaCommand::chooseFilling) {
        editor.openAreaFillingDialog(area);
        return;
    }
    // The menu offers the door only when it is available, but the production data may have changed
    // while the menu was open, so it is asked again here.
    if (command == AreaCommand::openOfficeDoor && !officeDoorAvailable(editor.position.facts().production)) {
        editor.notices.tell(
            u"Офисная дверь недоступна: в этой профильной системе нет дверной створки."_s, TopToastType::warning);
        return;
    }
    ConstructorStore& store = editor.position.store();
    const SectionNode* leaf = findNode(store.construction().rootSection, area.leafId);
    if (!leaf)
        return; // an undo has taken it while the menu was open
    // The action works on the store's whole draft, so the construction handed to the lambda stays
    // unused. The label is made from the leaf before the edit changes it.
    const bool isDone = store.edit(historyLabelOf(command, *leaf), [&](const Construction& /*window*/) {
        return applyAreaMenuAction(store.draft(), area, command, rulesOf(editor));
    });
    // Of the commands that can come back without an edit, only the two section splits are
    // explained to the user; the others end silently.
    if (!isDone && (command == AreaCommand::splitIntoRows || command == AreaCommand::splitIntoColumns))
        editor.notices.tell(u"Разделение заблокировано: у трапеции получится вырожденная секция у скошенной стороны"_s,
            TopToastType::warning);
}

// Keeps the imposts alone. A result smaller than the input tells selectMullionForMenu that
// something else was selected too.
QSet<DivisionKey> imposts(const QSet<DivisionKey>& selection)
{
    QSet<DivisionKey> found;
    for (const DivisionKey& division : selection)
        if (division.kind == DivisionKind::impost)
            found.insert(division);
    return found;
}

// The selection with which the menu of an impost works: imposts are never selected together with mullions.
QSet<DivisionKey> selectMullionForMenu(const CanvasMenuContext& editor, const DivisionKey& impost)
{
    // A click on an impost that is already selected keeps the whole group, so that the menu can
    // act on all of it.
    if (editor.selection.contains(impost))
        return editor.selection;
    QSet<DivisionKey> selection = imposts(editor.selection);
    // One division of another kind drops the whole selection: with two imposts and a mullion
    // selected, a click on a third impost leaves just that third one. If only imposts were
    // selected, the clicked one joins them.
    if (selection.size() != editor.selection.size())
        selection.clear();
    selection.insert(impost);
    editor.select(selection);
    return selection;
}

void deleteAll(const CanvasMenuContext& editor, const QSet<DivisionKey>& divisions, const QString& label)
{
    // Cleared first, so that the canvas does not go on selecting divisions that the edit has
    // removed.
    editor.select({});
    editor.position.store().edit(
        label, [&](const Construction& window) { return deleteDivisions(window, divisions.values()); });
}

void center(const CanvasMenuContext& editor, const DivisionKey& division, const QString& label)
{
    editor.position.store().edit(
        label, [&](const Construction& window) { return centerMullion(window, division, rulesOf(editor)); });
}

// Serves both the plain sash and the half of a shtulp pair. The context, key and point come by
// value, so they live in the coroutine's frame while the menu is open.
Task<> openImpostMenu(QWidget& canvas, CanvasMenuContext editor, DivisionKey impost, QPoint at, bool isInShtulpHalf)
{
    const QSet<DivisionKey> selection = selectMullionForMenu(editor, impost);
    // In a shtulp half only imposts of the same leaf and sash count. With two selected in the
    // clicked half and one in the other, the menu is built for 2; in a plain sash it is built for
    // 3.
    const auto isBeside = [&](const DivisionKey& other) {
        return !isInShtulpHalf || (other.leafId == impost.leafId && other.sash == impost.sash);
    };
    const KeyedMenu entries = sashMullionMenuEntries(std::ranges::count_if(selection, isBeside), isInShtulpHalf);
    // A menu closed without a pick gives an empty key, which matches no branch below.
    const QString key = (co_await showMenuAt(canvas, at, entries, menuRowHeight(canvas))).value_or(QString());
    if (key == "equal"_L1) {
        editor.select({});
        editor.position.store().edit(u"Равное по стёклам"_s,
            [&](const Construction& window) { return distributeEqualGlassInSashes(window, selection.values()); });
    } else if (key == "center"_L1) {
        center(
            editor, impost, isInShtulpHalf ? u"Импост в середине створки штульпа"_s : u"Импост в середине створки"_s);
    } else if (key == "delete"_L1 && isInShtulpHalf) {
        // In a shtulp half only the clicked impost goes, however many are selected.
        deleteAll(editor, {impost}, u"Удаление импоста в створке штульпа"_s);
    } else if (key == "delete"_L1) {
        const bool isOne = selection.size() == 1;
        deleteAll(editor, selection, isOne ? u"Удаление импоста из створки"_s : deletionLabel(selection.size()));
    }
}

} // namespace

Task<> openAreaMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit area, QPoint at)
{
    // No entries, as when the leaf can't be found, means that no menu opens at all.
    const AreaMenu entries = areaMenuEntries(editor.position.facts(), area.area);
    if (entries.isEmpty())
        co_return;
    if (const auto command = co_await showMenuAt(canvas, at, entries, menuRowHeight(canvas)))
        runAreaAction(editor, area.area, *command);
}

Task<> openShtulpHalfAreaMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit area, QPoint at)
{
    // Only the list of entries differs from openAreaMenu; the chosen command takes the same path.
    const AreaMenu entries = shtulpHalfMenuEntries(editor.position.facts(), area.area);
    if (entries.isEmpty())
        co_return;
    if (const auto command = co_await showMenuAt(canvas, at, entries, menuRowHeight(canvas)))
        runAreaAction(editor, area.area, *command);
}

Task<> openSectionMullionMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit mullion, QPoint at)
{
    const DivisionKey division = mullion.division;
    QSet<DivisionKey> selection = editor.selection;
    // Unlike an impost in a sash, an unselected division never joins the selection here: it
    // replaces it.
    if (!selection.contains(division)) {
        selection = {division};
        editor.select(selection);
    }
    const KeyedMenu entries =
        sectionMullionMenuEntries(editor.position.facts().construction(), division, selection.size());
    const QString key = (co_await showMenuAt(canvas, at, entries, menuRowHeight(canvas))).value_or(QString());

    ConstructorStore& store = editor.position.store();
    // Runs even when the menu was closed without a pick, so the selection is gone either way. The
    // edits below use the local copy.
    editor.select({});
    if (key == "equal_glass"_L1) {
        store.edit(u"Равное по стёклам"_s, [&](const Construction& window) {
            return distributeEqualGlass(window, selection.values(), rulesOf(editor));
        });
    } else if (key == "equal_axis"_L1) {
        store.edit(u"Равное по оси"_s, [&](const Construction& window) {
            return distributeEqualAxis(window, selection.values(), rulesOf(editor));
        });
    } else if (key == "align"_L1) {
        editor.startMullionAlignPick(division);
    } else if (key == "center"_L1) {
        center(editor, division, u"Импост по середине"_s);
    } else if (key == "remove_impost"_L1) {
        // Only the clicked division goes, even when several are selected. Of these actions, the
        // two equal distributions alone use the whole selection.
        deleteAll(editor, {division}, u"Удаление импоста"_s);
    } else if (key == "cut_length_adjustment"_L1) {
        // Read after the menu has closed, so the dialog starts from the value the store holds now.
        // The answer is tested as an optional: 0 is an answer and is stored, while a cancelled
        // dialog makes no edit.
        const int current = mullionCutAdjustment(store.construction(), division);
        if (const auto adjustment = co_await editMullionCutAdjustment(canvas, current))
            store.edit(u"Корректировка длины реза импоста"_s,
                [&](const Construction& window) { return withMullionCutAdjustment(window, division, *adjustment); });
    }
}

Task<> openSashMullionMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit impost, QPoint at)
{
    // This is no coroutine itself. The context is moved into the frame of openImpostMenu, so the
    // returned task refers to nothing local to this function.
    return openImpostMenu(canvas, std::move(editor), impost.division, at, false);
}

Task<> openShtulpSashMullionMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit impost, QPoint at)
{
    return openImpostMenu(canvas, std::move(editor), impost.division, at, true);
}
