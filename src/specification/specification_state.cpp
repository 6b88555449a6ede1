#include "specification/specification_state.h"

SpecificationState::SpecificationState(EditedPosition& position, Notices& notices, Dialogs& dialogs, QObject* parent)
    : State(parent), position_(position), notices_(notices), dialogs_(dialogs), frameActions_(position, dialogs),
      fillingActions_(position, dialogs)
{
    connect(&position_, &State::changed, this, [this] {
        settle();
        emit changed();
    });
    settle();
}

bool SpecificationState::canOpen(SpecStep step) const
{
    return step != SpecStep::hardware || isFillingStepComplete(facts().construction());
}

void SpecificationState::open(SpecStep step)
{
    if (!canOpen(step))
        return;
    SpecProgress progress = facts().progress;
    progress.step = step;
    progress.isFillingReached |= step >= SpecStep::filling;
    progress.isHardwareReached |= step == SpecStep::hardware;
    progress.isHardwareConfirmed |= step == SpecStep::hardware;
    position_.setProgress(progress);
}

void SpecificationState::settle()
{
    frame_ = frameSectionModel(facts());
    filling_ = fillingSectionModel(facts(), fillingOffer_.update(facts()));
}
