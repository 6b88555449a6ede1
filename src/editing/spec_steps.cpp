#include "editing/spec_steps.h"

#include "construction/filling/filling_rules.h"

using namespace Qt::StringLiterals;

bool canOpenSpecTab(const Construction& construction, SpecStep step)
{
    return step != SpecStep::hardware || isFillingStepComplete(construction);
}

bool canGoToNextStep(const PositionFacts& facts)
{
    const SpecStep step = facts.progress.step;
    return step == SpecStep::frame
        || (step == SpecStep::filling && canOpenSpecTab(facts.construction(), SpecStep::hardware));
}

SpecProgress progressAt(SpecProgress progress, SpecStep step)
{
    progress.step = step;
    progress.isFillingReached |= step != SpecStep::frame;
    progress.isHardwareReached |= step == SpecStep::hardware;
    progress.isHardwareConfirmed |= step == SpecStep::hardware;
    return progress;
}

SpecProgress advanceStepAfterFilling(SpecProgress progress, const Construction& construction)
{
    return canOpenSpecTab(construction, progress.step) ? progress : progressAt(progress, SpecStep::filling);
}

SpecProgress progressOfOpened(const Construction& construction, bool isExisting)
{
    SpecProgress progress;
    if (isExisting) {
        if (isFillingStepComplete(construction))
            progress = progressAt(progress, SpecStep::hardware);
        progress.isFillingReached = progress.isHardwareReached = true;
    }
    const auto& hardware = construction.hardwareSelection;
    progress.isHardwareConfirmed |= construction.hardwareApplicability == ConfigApplicability::notApplicable
        || (hardware && hardware->systemCode == "accado-v1"_L1); // the usual system needs no second look
    return progress;
}
