/*
 * Turns the member's choices about the frame into labelled edits of the position's store. The
 * changes themselves are free functions that take a Construction and return the altered one; the
 * methods here decide whether an edit happens and what goes with it. The specification progress
 * lives in the facts, outside those edits, so it has to be carried along separately. When the
 * outline is reshaped, by the menu or by a step of the store, followOutline swaps three progress
 * flags that are remembered by module and kind.
 */
#include "specification/frame/frame_actions.h"

#include "construction/profiles/chosen_profiles.h"

using namespace Qt::StringLiterals;

static const QString outlineStep = u"Изменение формы изделия"_s;

static Confirmation buildChangeProfileSystemDialog()
{
    return {.title = u"Сменить профильную систему?"_s,
        .text = u"Установленные расширители привязаны к текущей системе и будут удалены. Артикулы другой системы не "
                "подменяются автоматически."_s,
        .confirmText = u"Сменить и удалить стеки"_s,
        .width = 480};
}

FrameActions::FrameActions(EditedPosition& position, Dialogs& dialogs, QObject* parent)
    : QObject(parent), position_(position), dialogs_(dialogs)
{
    // This depends on the facts still holding the draft from before the step while the store holds
    // the new one. Were the facts renewed first, both outlines would be equal and no change would
    // be noticed.
    connect(&position_.store(), &ConstructorStore::stepTaken, this, [this] {
        const AssemblyModule& before = position_.facts().draft.activeModule(); // the facts follow in a moment
        const AssemblyModule& now = position_.store().draft().activeModule();
        // Different ids mean that another module became active, so the two outlines are not a
        // before and after of the same module.
        if (before.id == now.id)
            followOutline(before.construction.outerShape, now.construction.outerShape);
    });
}

// Another kind of outline begins with its filling and hardware anew. When it is taken back, so is that.
void FrameActions::followOutline(const OuterShape& before, const OuterShape& now)
{
    if (!isReshaped(before, now))
        return;
    // Module "a" with an outline of kind 2 gives the key "a 2". Both keys use the module active in
    // the store, so both outlines must belong to it.
    const auto keyOf = [this](const OuterShape& outline) {
        return position_.store().draft().activeModule().id + u' ' + QString::number(int(outline.kind));
    };
    SpecProgress progress = position_.facts().progress;
    // Saved before the lookup below: if both outlines had the same key, the lookup would find this
    // very progress and the flags would stay as they are.
    progressOf_.insert(keyOf(before), progress);
    // A key not met before gives a default SpecProgress. Flags other than the three copied below,
    // isProfileChosen for one, keep their current value.
    const SpecProgress known = progressOf_.value(keyOf(now));
    progress.isFillingReached = known.isFillingReached;
    progress.isHardwareReached = known.isHardwareReached;
    progress.isHardwareConfirmed = known.isHardwareConfirmed;
    position_.setProgress(progress);
}

// The system is taken by value because the coroutine may be suspended at the dialog, and a
// reference could outlive the caller's object.
Task<> FrameActions::changeProfileSystemRemovingExtenders(ConstructorCatalogItem system)
{
    const Construction& before = position_.store().construction();
    const bool hasExtenders = !before.additionalProfiles.items.isEmpty() && system.id != profileSystemIdOf(before);
    if (hasExtenders && !co_await dialogs_.confirm(buildChangeProfileSystemDialog()))
        co_return;
    // Read after the dialog, so that progress made while it was open isn't overwritten by an older
    // copy.
    SpecProgress progress = position_.facts().progress;
    progress.isProfileChosen = true;
    position_.setProgress(progress);
    position_.store().edit(
        hasExtenders ? u"смена профильной системы и удаление расширителей"_s : u"Смена профильной системы"_s,
        [&system](Construction construction) { return applyProfileSystemChange(std::move(construction), system); });
}

void FrameActions::changeOuterShape(const OuterShape& outline)
{
    const OuterShape before = position_.store().construction().outerShape;
    progressOf_.clear(); // what stood on the other side of this step can't be repeated any more
    followOutline(before, outline);
    // The `::` picks the free function; without it the member of the same name would hide it.
    position_.store().edit(outlineStep,
        [&outline](Construction construction) { return ::changeOuterShape(std::move(construction), outline); });
}

void FrameActions::slideOuterShape(const OuterShape& outline)
{
    position_.store().editFurther(outlineStep,
        [&outline](Construction construction) { return ::changeOuterShape(std::move(construction), outline); });
}

void FrameActions::endSliding()
{
    position_.store().endStep();
}

void FrameActions::setLaminationColor(const FinishChoice& film)
{
    position_.store().edit(u"Выбор цвета профиля"_s, [&](Construction construction) {
        return ::setLaminationColor(std::move(construction), film, position_.facts().production.finishes.value);
    });
}

void FrameActions::setProfileFinish(const std::optional<ProfileFinishOption>& finish)
{
    position_.store().edit(u"Выбор покрытия профиля"_s,
        [&finish](Construction construction) { return ::setProfileFinish(std::move(construction), finish); });
}

void FrameActions::setDoorThreshold(DoorThresholdMode mode)
{
    // Leaving here keeps a step without effect out of the store.
    if (!isDoorConstruction(position_.store().construction()))
        return;
    position_.store().edit(u"Выбор порога"_s, [&](Construction construction) {
        return ::setDoorThreshold(std::move(construction), mode, position_.facts().production);
    });
}

void FrameActions::loadProfileDrawing(const ProfileCatalogElement& element)
{
    position_.production().loadDrawing(element, true);
}

void FrameActions::setProfileElement(const ProfileCatalogElement& element, int fillingThicknessMm)
{
    position_.store().edit(u"Замена профиля"_s, [&](Construction construction) {
        return withProfileElement(std::move(construction), element, fillingThicknessMm);
    });
}
