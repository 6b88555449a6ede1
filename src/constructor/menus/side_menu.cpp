#include "construction/profiles/chosen_profiles.h"
#include "constructor/menus/canvas_menus.h"
#include "constructor/menus/corner_joint_dialog.h"
#include "constructor/menus/extender_dialogs.h"
#include "constructor/menus/menu_entries.h"

using namespace Qt::StringLiterals;

namespace {

// Of the chosen system; none while those of another one are still there.
ProfileElements elementsOf(const CanvasMenuContext& editor)
{
    const PositionFacts& facts = editor.position.facts();
    const auto* elements = facts.production.elementsOf(profileSystemIdOf(facts.construction()));
    return elements ? *elements : ProfileElements();
}

// The answers belong to the step that the new extender has begun.
Task<> askCornerJointsForSide(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileSide side, QString step)
{
    ConstructorStore& store = editor.position.store();
    for (AdditionalProfileCorner corner : joinedCorners(store.construction(), side)) {
        const auto policy = co_await showCornerJointDialog(canvas, corner, cornerJoint(store.construction(), corner));
        if (!policy)
            co_return;
        store.editFurther(step, [&](const Construction& window) { return withCornerJoint(window, corner, *policy); });
    }
}

Task<> addSideExtender(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileSide side)
{
    ConstructorStore& store = editor.position.store();
    const auto stackOf = [side](const Construction& window) {
        return additionalProfilesOnSide(window.additionalProfiles, side);
    };
    if (store.construction().outerShape.kind != OuterShapeKind::rect) {
        editor.notices.tell(
            u"Расширительные профили пока доступны только для прямоугольной конструкции"_s, TopToastType::warning);
        co_return;
    }
    if (stackOf(store.construction()).size() >= mostExtendersPerSide) {
        editor.notices.tell(u"На стороне можно установить не более 5 профилей"_s, TopToastType::warning);
        co_return;
    }
    const auto item = co_await showExtenderPicker(canvas, elementsOf(editor), store.construction(), side);
    if (!item)
        co_return;
    const bool isFirst = stackOf(store.construction()).isEmpty();
    const QString step = u"добавлен расширитель "_s + sideName(side).toLower();
    store.endStep();
    store.editFurther(
        step, [&](const Construction& window) { return withExtenders(window, side, stackOf(window) << *item); });
    if (isFirst)
        co_await askCornerJointsForSide(canvas, editor, side, step);
    store.endStep();
}

Task<> manageStack(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileSide side)
{
    ConstructorStore& store = editor.position.store();
    const Construction before = store.construction();
    const auto stack = co_await showExtenderStackDialog(canvas, elementsOf(editor), before, side);
    if (stack && !sameExtenderStack(additionalProfilesOnSide(before.additionalProfiles, side), *stack))
        store.edit(u"изменён стек расширителей "_s + sideName(side).toLower(),
            [&](const Construction& window) { return withExtenders(window, side, *stack); });
}

} // namespace

Task<> showSideFrameMenu(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileSide side, QPoint at)
{
    const KeyedMenu entries = sideFrameMenuEntries(editor.position.facts(), side, bool(editor.startAssembly));
    const QString key = (co_await showMenuAt(canvas, at, entries)).value_or(QString());
    if (key == "connector"_L1)
        editor.startAssembly(side);
    else if (key == "add"_L1)
        co_await addSideExtender(canvas, editor, side);
    else if (key == "manage"_L1)
        co_await manageStack(canvas, editor, side);
}

Task<> changeCornerJoint(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileCorner corner)
{
    ConstructorStore& store = editor.position.store();
    const auto policy = co_await showCornerJointDialog(canvas, corner, cornerJoint(store.construction(), corner));
    if (policy)
        store.edit(u"изменён стык: "_s + cornerName(corner) + u" угол"_s,
            [&](const Construction& window) { return withCornerJoint(window, corner, *policy); });
}
