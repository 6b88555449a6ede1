/*
 * Applies the member's choices about the frame as labelled edits of the position's store, and
 * reports by signals what an edit changed on the side. A new kind of outline resets the filling
 * and hardware flags of the progress, which the store's own steps don't carry. The old progress
 * therefore goes onto one of two stacks, and followStep moves entries between them as steps are
 * undone and repeated. Choices that would change nothing, such as the same film or the same
 * coating, return before an edit is made.
 */
#include "specification/frame/frame_operations.h"

#include "construction/geometry/glazing_bars.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"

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

FrameOperations::FrameOperations(EditedPosition& position, Dialogs& dialogs, QObject* parent)
    : QObject(parent), position_(position), dialogs_(dialogs)
{
    connect(&position_.store(), &ConstructorStore::stepTaken, this,
        [this](const QString&, const PositionDraft& before, bool isUndone) { followStep(before, isUndone); });
}

// Another kind of outline begins with its filling and hardware anew. When it is taken back, so is that.
void FrameOperations::followStep(const PositionDraft& before, bool isUndone)
{
    // The earlier draft is searched for the module that is active now, so a module that didn't
    // exist before the step gives null and is left alone.
    const AssemblyModule& now = position_.store().draft().activeModule();
    const AssemblyModule* former = before.moduleWithId(now.id);
    // An undone step takes from what was saved before the reshaping, a repeated one from what was
    // saved when it was undone.
    QList<SpecProgress>& known = isUndone ? progressBefore_ : progressAfter_;
    // Leaving before the append below matters: with nothing to take, neither list may grow.
    if (!former || !isReshaped(former->construction.outerShape, now.construction.outerShape) || known.isEmpty())
        return;
    // The current progress goes onto the opposite list before the flags are replaced. With
    // progressBefore_ holding P1 and the member now at P2, an undo leaves progressBefore_ empty,
    // progressAfter_ holding P2 and the flags of P1 in force; repeating the step takes P2 back.
    SpecProgress progress = position_.facts().progress;
    (isUndone ? progressAfter_ : progressBefore_).append(progress);
    const SpecProgress there = known.takeLast();
    progress.isFillingReached = there.isFillingReached;
    progress.isHardwareReached = there.isHardwareReached;
    progress.isHardwareConfirmed = there.isHardwareConfirmed;
    position_.setProgress(progress);
}

Task<> FrameOperations::changeProfileSystemRemovingExtenders(ConstructorCatalogItem system)
{
    const Construction& before = position_.store().construction();
    // Picking the same system again removes nothing here, so it needs no question even when
    // extenders are fitted. The answer is kept because it also chooses the label of the step.
    const bool hasExtenders = !before.additionalProfiles.items.isEmpty() && system.id != profileSystemIdOf(before);
    if (hasExtenders && !co_await dialogs_.confirm(buildChangeProfileSystemDialog()))
        co_return;
    SpecProgress progress = position_.facts().progress;
    progress.isProfileChosen = true;
    position_.setProgress(progress);
    position_.store().edit(
        hasExtenders ? u"смена профильной системы и удаление расширителей"_s : u"Смена профильной системы"_s,
        [&system](Construction construction) { return applyProfileSystemChange(std::move(construction), system); });
}

void FrameOperations::changeOuterShape(const OuterShape& outline)
{
    // Reads the store anew at each call, since the answer before the edit is compared with the one
    // after it.
    const auto hasExtenders = [this] { return !position_.store().construction().additionalProfiles.items.isEmpty(); };
    const bool hadExtenders = hasExtenders();
    // The progress is saved while it still describes the old outline. Only the three flags are
    // cleared; the rest of the progress stays.
    if (isReshaped(position_.store().construction().outerShape, outline)) {
        SpecProgress progress = position_.facts().progress;
        progressBefore_.append(progress);
        progress.isFillingReached = progress.isHardwareReached = progress.isHardwareConfirmed = false;
        position_.setProgress(progress);
    }
    position_.store().edit(outlineStep,
        [&outline](Construction construction) { return ::changeOuterShape(std::move(construction), outline); });
    // Whether extenders survive is decided inside the edit, so their loss can be told only by
    // comparing.
    if (hadExtenders && !hasExtenders())
        emit extendersRemoved();
}

void FrameOperations::slideOuterShape(const OuterShape& outline)
{
    position_.store().editFurther(outlineStep,
        [&outline](Construction construction) { return ::changeOuterShape(std::move(construction), outline); });
}

void FrameOperations::endSliding()
{
    position_.store().endStep();
}

void FrameOperations::setLaminationColor(const FinishChoice& film)
{
    const Construction& now = position_.store().construction();
    // A frame without a finish is compared by an empty code, so a film that carries a code still
    // counts as a different choice.
    const QString code = now.profileFinish ? now.profileFinish->code : QString();
    if (isColored(now) && film.color == now.lamination && film.side == now.laminationType && film.code == code)
        return; // chosen once more: what is sold no longer stays so
    position_.store().edit(u"Выбор цвета профиля"_s, [&](Construction construction) {
        return ::setLaminationColor(std::move(construction), film, position_.facts().production.finishes.shown());
    });
}

void FrameOperations::setProfileFinish(const std::optional<ProfileFinishOption>& finish)
{
    const auto& now = position_.store().construction().profileFinish;
    // Taking the finish away passes this test, because an empty `finish` equals no code; it makes
    // a step even when there was none to remove.
    if (finish && now && finish->code == now->code)
        return;
    // Worked out before the edit, because `now` refers to the store's construction, which the edit
    // is about to change.
    const bool wasCoated = now && now->finishType == ProfileFinishType::acrylicCoating;
    position_.store().edit(u"Выбор покрытия профиля"_s,
        [&finish](Construction construction) { return ::setProfileFinish(std::move(construction), finish); });
    // The bars are looked at after the edit. Going from one acrylic coating to another stays
    // silent, as the frame was already coated.
    if (finish && !wasCoated && followsFrame(position_.store().construction().decorativeBars))
        emit barsLeftWhite();
}

void FrameOperations::setDoorThreshold(DoorThresholdMode mode)
{
    if (!isDoorConstruction(position_.store().construction()))
        return;
    position_.store().edit(u"Выбор порога"_s, [&](Construction construction) {
        return ::setDoorThreshold(std::move(construction), mode, position_.facts().production);
    });
}

void FrameOperations::loadProfileDrawing(const ProfileCatalogElement& element)
{
    position_.production().loadDrawing(element, true);
}

void FrameOperations::setProfileElement(const ProfileCatalogElement& element, int fillingThicknessMm)
{
    position_.store().edit(u"Замена профиля"_s, [&](Construction construction) {
        return withProfileElement(std::move(construction), element, fillingThicknessMm);
    });
}
