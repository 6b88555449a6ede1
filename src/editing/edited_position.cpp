#include "editing/edited_position.h"

#include "construction/edits/hardware_option_rows.h"
#include "construction/edits/module_edits.h"
#include "construction/position_summary.h"
#include "construction/profiles/choice_rows.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
#include "construction/profiles/threshold_rules.h"
#include "construction/settled_construction.h"
#include "editing/position_payload.h"
#include "editing/position_status.h"
#include "editing/sashes.h"
#include "editing/spec_steps.h"

#include <algorithm>

// What a member chose and an edit has ruled out. Defaults come and go with the sashes.
static QStringList optionsRuledOut(const Construction& edited, const Construction& settled)
{
    if (!edited.hardwareSelection || !settled.hardwareSetAside.chosen)
        return {};
    return optionsLeftOut(*edited.hardwareSelection, settled.hardwareSelection.value_or(HardwareSelection()));
}

EditedPosition::EditedPosition(ApiClient& api, QObject* parent) : State(parent), production_(api), previews_(api)
{
    store_.setConsequences([this](const AssemblyModule& module) { return settledModule(module); });
    connect(&store_, &State::changed, this, [this] { touch(); });
    connect(&store_, &ConstructorStore::stepTaken, this, &EditedPosition::renewFacts); // told when it was edited
    connect(&production_, &State::changed, this, [this] { touch(); });
    connect(&previews_, &State::changed, this, [this] { touch(); });
    // Six requests go to a server at a time: these come after what the page and its checks wait for.
    furtherReads_.setSingleShot(true);
    connect(&furtherReads_, &QTimer::timeout, this, [this] {
        wantProduction(true);
        preloadSelectedProfileDrawings();
    });
    renewFacts();
}

void EditedPosition::open(PositionDraft draft)
{
    assemblyFaults_ = assemblyFaults(draft.modules, draft.connections);
    store_.open(std::move(draft));
    facts_.progress = progressOfOpened(store_.construction(), facts_.host.isExisting);
    renewFacts();
}

bool EditedPosition::takeDraft(const QString& label, const PositionDraft& draft)
{
    const bool isChanged = store_.editDraft(label, [&draft](const PositionDraft&) { return draft; });
    renewFacts();
    return isChanged;
}

PositionDraft EditedPosition::opened() const
{
    PositionDraft draft = store_.opened();
    for (AssemblyModule& module : draft.modules)
        module.construction = withThresholdOfProduction(module.construction, production_.data());
    return draft;
}

PositionDraft EditedPosition::openedAndSettled() const
{
    PositionDraft draft = store_.opened();
    for (AssemblyModule& module : draft.modules) {
        const Construction opened = module.construction;
        module.construction = renewedConstruction(opened,
            {.production = production_.data(),
                .opened = &opened,
                .isHardwareDeferred = facts_.host.isHardwareDeferred});
    }
    return draft;
}

void EditedPosition::setHost(const PositionHost& host)
{
    if (host.isExisting != facts_.host.isExisting)
        facts_.progress = progressOfOpened(store_.construction(), host.isExisting);
    facts_.host = host;
    touch();
}

void EditedPosition::setProgress(const SpecProgress& progress)
{
    if (progress == facts_.progress)
        return;
    facts_.progress = progress;
    touch();
}

// A copy is judged by what it was made from: what is sold no longer stays in it, too.
const Construction* EditedPosition::openedFor(const AssemblyModule& module) const
{
    if (!facts_.host.isExisting)
        return nullptr;
    const AssemblyModule* opened = store_.opened().moduleWithId(module.id);
    if (!opened)
        opened = store_.opened().moduleWithId(module.copiedFrom);
    return opened ? &opened->construction : nullptr;
}

SettlingFacts EditedPosition::settlingFactsFor(const AssemblyModule& module) const
{
    SettlingFacts facts{.production = production_.data(),
        .opened = openedFor(module),
        .isCopy = !store_.opened().moduleWithId(module.id),
        .sashes = sashDescriptors(module.construction, previews_.answersFor(module)),
        .isHardwareDeferred = facts_.host.isHardwareDeferred};
    if (facts_.host.isExisting && store_.draft().isAssembly)
        for (const AssemblyModule& other : store_.opened().modules)
            facts.openedBeside.append(other.construction);
    return facts;
}

// The production's usual one follows from the sashes, also in a window that was saved with it. Both are settled before
// they are compared: not every record names the covers of its hinges.
bool EditedPosition::hasChosenHardware(const AssemblyModule& module) const
{
    SettlingFacts facts = settlingFactsFor(module);
    facts.opened = nullptr;
    Construction unchosen = module.construction;
    unchosen.hardwareSelection.reset();
    unchosen.hardwareSetAside = {};
    return module.construction.hardwareSelection
        && settledConstruction(module.construction, facts).hardwareSelection
        != settledConstruction(unchosen, facts).hardwareSelection;
}

// What opens only now has the hardware that was chosen for the windows beside it, for the next one if that has any.
Construction EditedPosition::withHardwareBeside(const AssemblyModule& module) const
{
    const PositionDraft& draft = store_.draft();
    Construction construction = module.construction;
    const AssemblyModule* before = store_.opened().moduleWithId(module.id);
    const ProductionData& production = production_.data();
    const bool isUsualKnown = // as far as it can be: a list that was lost holds nobody up who has hardware beside
        production.rules.get() && (production.hardwareSystems.get() || production.hardwareSystems.hasFailed());
    if (construction.hardwareSelection || construction.hardwareSetAside.chosen || !hasOpeningLeaf(construction)
        || (before && hasOpeningLeaf(before->construction)) || !isUsualKnown)
        return construction;
    const auto isJoined = [&](const AssemblyModule& other) {
        return findConnection(draft, {other.moduleIndex, module.moduleIndex})
            || findConnection(draft, {module.moduleIndex, other.moduleIndex});
    };
    const AssemblyModule* model = nullptr;
    for (const AssemblyModule& other : draft.modules)
        if ((!model || (isJoined(other) && !isJoined(*model))) && hasChosenHardware(other))
            model = &other;
    if (model)
        construction.hardwareSelection = copyHardwareSelection(
            *model->construction.hardwareSelection, {.overlaySelections = QList<OverlaySelection>()});
    return construction;
}

Construction EditedPosition::settledModule(const AssemblyModule& module)
{
    if (facts_.host.isViewOnly)
        return withThresholdOfProduction(module.construction, production_.data());
    const Construction settled = settledConstruction(withHardwareBeside(module), settlingFactsFor(module));
    switchedOff_ += optionsRuledOut(module.construction, settled);
    if (opensOtherThanWanted(settled) && !opensOtherThanWanted(module.construction))
        turnedDoor_ = !isOutwardDoorSashElement(*settled.profileSnapshot->sashElement);
    if (isColored(module.construction) && !isColored(settled))
        lostColor_ = colorWords(module.construction);
    return settled;
}

// May only look at a position of an order, and has no work in it from when he could do more.
static bool isReader(const PositionHost& host)
{
    return host.isViewOnly && !host.orderId.isEmpty() && !host.mayEditAgain;
}

PreviewAnswers EditedPosition::answers() const
{
    PreviewAnswers answers = previews_.answersFor(facts_.draft.activeModule());
    if (isReader(facts_.host)) // can do nothing about a check that is under way or failed
        answers.status = {.value = savedStatusWithStatics(facts_, staticsAnalysisOf(answers.status.value))};
    return answers;
}

void EditedPosition::settle()
{
    const PositionDraft before = facts_.draft;
    const bool isAtRest = !store_.isStepOpen(); // while something is dragged nothing is asked and nothing follows
    if (isAtRest) {
        store_.renewConsequences();
        wantProduction(!facts_.host.isExisting); // a new window chooses everything by it
    }
    renewFacts();
    if (isAtRest && !facts_.host.isViewOnly)
        facts_.progress = advanceStepAfterFilling(facts_.progress, facts_.construction());
    if (isAtRest && (!facts_.host.isViewOnly || isReader(facts_.host))) {
        previews_.update(facts_);
        facts_.answers = answers();
    }
    if (isAtRest && !facts_.host.isLoading && !production_.data().elements.isLoading())
        furtherReads_.start();
    if (settling_ && hasFollowed())
        settling_->give(true);
    if (isAtRest)
        tellWhatAnEditBroke(before);
}

void EditedPosition::tellWhatAnEditBroke(const PositionDraft& before)
{
    switchedOff_.removeDuplicates();
    const QStringList options = std::exchange(switchedOff_, {});
    const PositionDraft& draft = store_.draft();
    QStringList faults = assemblyFaults(draft.modules, draft.connections);
    const QStringList known = std::exchange(assemblyFaults_, faults);
    faults.removeIf([&known](const QString& fault) { return known.contains(fault); });
    if (!options.isEmpty())
        emit hardwareSwitchedOff(options);
    if (const auto isInward = std::exchange(turnedDoor_, {}))
        emit doorTurned(*isInward);
    if (const QString color = std::exchange(lostColor_, {}); !color.isEmpty())
        emit colorLost(color);
    QString left;
    for (const AssemblyModule& module : draft.modules)
        if (const AssemblyModule* same = before.moduleWithId(module.id); same && left.isEmpty())
            left = partsLeftInColor(same->construction, module.construction);
    if (!left.isEmpty())
        emit leftInColor(left);
    if (!faults.isEmpty())
        emit assemblyBroken(faults);
}

bool EditedPosition::hasFollowed() const
{
    return !facts_.awaited.isOnItsWay && facts_.draft == store_.draft();
}

Task<bool> EditedPosition::becomeSettled(std::chrono::milliseconds patience)
{
    if (hasFollowed() && !isSettled(facts_)) { // what could not be read before is asked for once more
        production_.retry();
        renewFacts();
    }
    if (!hasFollowed()) {
        if (!settling_)
            settling_ = std::make_shared<Answer<bool>>();
        QTimer::singleShot(patience, this, [waited = std::weak_ptr(settling_)] {
            if (const auto late = waited.lock())
                late->give(false);
        });
        co_await settling_->future();
        settling_.reset();
    }
    co_return hasFollowed() && isSettled(facts_);
}

void EditedPosition::wantProduction(bool isAllWanted)
{
    const Construction& window = store_.construction();
    production_.want({.productionId = facts_.host.productionId,
        .profileSystemId = profileSystemIdOf(window),
        .isDoor = isDoorConstruction(window),
        .hasWindows = std::ranges::any_of(store_.draft().modules,
            [](const AssemblyModule& module) { return !isDoorConstruction(module.construction); }),
        .isAllWanted = isAllWanted});
}

void EditedPosition::preloadSelectedProfileDrawings()
{
    for (const ProfileChoiceRow& row : buildProfileChoiceRows(store_.draft(), production_.data()))
        if (row.element)
            production_.loadDrawing(*row.element);
}

AwaitedData EditedPosition::awaitedData() const
{
    AwaitedData all;
    if (facts_.host.isViewOnly)
        return all;
    for (const AssemblyModule& module : store_.draft().modules) {
        if (profileSystemIdOf(module.construction) != profileSystemIdOf(store_.construction()))
            continue; // it takes over this one's system before anything is saved
        const AwaitedData awaited = awaitedBy(module.construction, settlingFactsFor(module));
        all.isOnItsWay |= awaited.isOnItsWay;
        all.isLacking |= awaited.isLacking;
        for (const QString& failure : awaited.failures)
            if (!all.failures.contains(failure))
                all.failures.append(failure);
    }
    return all;
}

void EditedPosition::renewFacts()
{
    facts_.draft = store_.draft();
    facts_.production = production_.data();
    facts_.awaited = awaitedData();
    facts_.answers = answers();
    facts_.moduleHardware.clear();
    if (facts_.draft.isAssembly)
        for (const AssemblyModule& module : facts_.draft.modules)
            if (const auto hardware = previews_.hardwareOf(module))
                facts_.moduleHardware.insert(module.moduleIndex, *hardware);
    const AssemblyModule* opened = store_.opened().moduleWithId(facts_.draft.activeModule().id);
    facts_.opened.reset();
    if (facts_.host.isExisting && opened)
        facts_.opened = withThresholdOfProduction(opened->construction, production_.data());
}
