#include "editing/constructor_store.h"

#include "construction/edits/distribution.h"
#include "construction/edits/module_edits.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

static constexpr qsizetype mostSteps = 20;

ConstructorStore::ConstructorStore(QObject* parent) : State(parent), draft_(singlePositionDraft(Construction())) { }

void ConstructorStore::open(PositionDraft draft)
{
    opened_ = draft;
    draft_ = std::move(draft);
    undoSteps_.clear();
    redoSteps_.clear();
    openStep_.reset();
    stepsFromOpened_ = 0;
    touch();
}

bool ConstructorStore::edit(const QString& label, const Change& change)
{
    return changeDraft(label, [&](const PositionDraft& draft) {
        return withConnectorsOfColor(
            withConstruction(draft, draft.activeModule().moduleIndex, change(draft.construction())), draft);
    });
}

bool ConstructorStore::editDraft(const QString& label, const DraftChange& change)
{
    return changeDraft(label, change);
}

bool ConstructorStore::changeDraft(const QString& label, const DraftChange& change)
{
    endStep();
    PositionDraft changed = change(draft_);
    if (changed == draft_) {
        draft_ = std::move(changed); // what is set aside may be another
        return false;
    }
    changed = settled(std::move(changed));
    if (changed == draft_)
        return false;
    const int activeBefore = draft_.activeModuleIndex;
    const int activeAfter = changed.activeModuleIndex;
    remember({label, std::exchange(draft_, std::move(changed)), activeBefore, activeAfter});
    noteChange();
    return true;
}

void ConstructorStore::editFurther(const QString& label, const Change& change)
{
    const int index = draft_.activeModule().moduleIndex;
    if (openStep_ && (openStep_->label != label || openStep_->activeBefore != index))
        endStep();
    const PositionDraft changed = withConstruction(draft_, index, change(draft_.construction()));
    if (changed == draft_)
        return;
    if (!openStep_)
        openStep_ = Step{.label = label, .draft = draft_, .activeBefore = index, .activeAfter = index};
    draft_ = changed;
    noteChange();
}

void ConstructorStore::endStep()
{
    if (!openStep_)
        return;
    Step step = *std::exchange(openStep_, std::nullopt);
    if (draft_ != step.draft) { // else it was moved back to where it stood
        draft_ = settled(std::move(draft_));
        remember(std::move(step));
    }
    touch();
}

void ConstructorStore::remember(Step step)
{
    undoSteps_.append(std::move(step));
    if (undoSteps_.size() > mostSteps)
        undoSteps_.removeFirst();
    redoSteps_.clear();
    ++stepsFromOpened_;
}

void ConstructorStore::noteChange()
{
    ++revision_;
    touch();
}

void ConstructorStore::activate(int moduleIndex)
{
    endStep();
    if (moduleIndex == draft_.activeModuleIndex || !draft_.module(moduleIndex))
        return;
    draft_.activeModuleIndex = moduleIndex;
    touch();
}

QString ConstructorStore::undoLabel() const
{
    return canUndo() ? undoSteps_.last().label : QString();
}

QString ConstructorStore::redoLabel() const
{
    return canRedo() ? redoSteps_.last().label : QString();
}

bool ConstructorStore::undoEdit()
{
    endStep();
    if (!canUndo())
        return false;
    Step step = undoSteps_.takeLast();
    std::swap(draft_, step.draft);
    draft_.activeModuleIndex = step.activeBefore; // the change is seen to go
    const QString message = u"↩ Отменено: "_s + step.label;
    const PositionDraft before = step.draft;
    redoSteps_.append(std::move(step));
    --stepsFromOpened_;
    renewConsequences(); // an answer of the server may have come since
    noteChange();
    emit stepTaken(message, before, true);
    return true;
}

bool ConstructorStore::redoEdit()
{
    endStep();
    if (!canRedo())
        return false;
    Step step = redoSteps_.takeLast();
    std::swap(draft_, step.draft);
    draft_.activeModuleIndex = step.activeAfter;
    const QString message = u"↪ Повторено: "_s + step.label;
    const PositionDraft before = step.draft;
    undoSteps_.append(std::move(step));
    ++stepsFromOpened_;
    renewConsequences();
    noteChange();
    emit stepTaken(message, before, false);
    return true;
}

void ConstructorStore::setConsequences(Consequences consequences)
{
    consequences_ = std::move(consequences);
    renewConsequences();
}

PositionDraft ConstructorStore::settled(PositionDraft draft) const
{
    if (!consequences_)
        return draft;
    // Also those that were left before the server's answers came.
    for (const AssemblyModule& module : QList(draft.modules))
        if (const Construction settled = consequences_(module); settled != module.construction)
            draft = withConstruction(std::move(draft), module.moduleIndex, settled);
    return draft;
}

void ConstructorStore::renewConsequences()
{
    if (isStepOpen())
        return;
    PositionDraft renewed = settled(draft_);
    if (renewed == draft_)
        return;
    draft_ = std::move(renewed);
    touch();
}

void ConstructorStore::adopt(const Construction& construction)
{
    draft_ = withConstruction(draft_, draft_.activeModule().moduleIndex, construction);
    opened_ = draft_; // so its choices stay
    touch();
}

QJsonObject ConstructorStore::storeConfiguration() const
{
    return construction().toJson(false); // hardware that nobody chose stays open when this is restored
}

void ConstructorStore::restoreStoreConfiguration(const QJsonObject& configuration)
{
    const Construction restored = Construction::fromJson(configuration);
    endStep();
    if (canUndo()) {
        undoSteps_.removeLast();
        --stepsFromOpened_;
    }
    redoSteps_.clear();
    draft_ = settled(withConstruction(draft_, draft_.activeModule().moduleIndex, restored));
    touch();
}

ConstructorMullionDistributionResult ConstructorStore::distributeRootMullions(
    ConstructorMullionDistribution distribution, const NonstandardProductionRules& rules)
{
    const QList<DivisionKey> divisions = rootDivisions(construction());
    if (divisions.isEmpty())
        return ConstructorMullionDistributionResult::unavailable;
    const bool isGlass = distribution == ConstructorMullionDistribution::equalGlass;
    const bool isChanged = edit(isGlass ? u"Равное по стёклам"_s : u"Равное по оси"_s, [&](const Construction& window) {
        return isGlass ? distributeEqualGlass(window, divisions, rules) : distributeEqualAxis(window, divisions, rules);
    });
    return isChanged ? ConstructorMullionDistributionResult::applied : ConstructorMullionDistributionResult::unchanged;
}
