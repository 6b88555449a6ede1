#include "editing/spec_progress.h"

#include "construction/filling/filling_rules.h"

SpecProgress markSpecTabsReached(SpecProgress progress, bool isExisting)
{
    progress.isFillingReached |= isExisting || progress.step != SpecStep::frame;
    progress.isHardwareReached |= isExisting || progress.step == SpecStep::hardware;
    return progress;
}

SpecProgress progressOfOpened(const Construction& construction, bool isExisting)
{
    const bool isComplete = isExisting && isFillingStepComplete(construction);
    return markSpecTabsReached({.step = isComplete ? SpecStep::hardware : SpecStep::frame,
                                   .isHardwareConfirmed = isComplete
                                       || construction.hardwareApplicability == ConfigApplicability::notApplicable},
        isExisting);
}
