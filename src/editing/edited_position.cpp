#include "editing/edited_position.h"

#include "construction/edits/hardware_option_rows.h"
#include "construction/profiles/choice_rows.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/settled_construction.h"
#include "editing/sashes.h"
#include "editing/spec_steps.h"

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

Construction EditedPosition::settledModule(const AssemblyModule& module)
{
    if (facts_.host.isViewOnly)
        return module.construction;
    const AssemblyModule* opened = store_.opened().moduleWithId(module.id);
    const Construction settled = settledConstruction(module.construction,
        {.production = production_.data(),
            .opened = facts_.host.isExisting && opened ? &opened->construction : nullptr,
            .sashes = sashDescriptors(module.construction, previews_.answersFor(module)),
            .isHardwareDeferred = facts_.host.isHardwareDeferred});
    switchedOff_ += optionsRuledOut(module.construction, settled);
    return settled;
}

void EditedPosition::settle()
{
    const bool isAtRest = !store_.isStepOpen(); // while something is dragged nothing is asked and nothing follows
    if (isAtRest) {
        store_.renewConsequences();
        wantProduction(false);
    }
    renewFacts();
    if (isAtRest && !facts_.host.isViewOnly) {
        facts_.progress = advanceStepAfterFilling(facts_.progress, facts_.construction());
        previews_.update(facts_);
        facts_.answers = previews_.answersFor(facts_.draft.activeModule());
    }
    if (isAtRest && !facts_.host.isLoading && !production_.data().elements.isLoading)
        furtherReads_.start();
    if (isAtRest)
        tellWhatAnEditBroke();
}

void EditedPosition::tellWhatAnEditBroke()
{
    switchedOff_.removeDuplicates();
    const QStringList options = std::exchange(switchedOff_, {});
    const PositionDraft& draft = store_.draft();
    QStringList faults = assemblyFaults(draft.modules, draft.connections);
    const QStringList known = std::exchange(assemblyFaults_, faults);
    faults.removeIf([&known](const QString& fault) { return known.contains(fault); });
    if (!options.isEmpty())
        emit hardwareSwitchedOff(options);
    if (!faults.isEmpty())
        emit assemblyBroken(faults);
}

void EditedPosition::wantProduction(bool isAllWanted)
{
    const Construction& window = store_.construction();
    production_.want({.productionId = facts_.host.productionId,
        .profileSystemId = profileSystemIdOf(window),
        .isDoor = isDoorConstruction(window),
        .isAllWanted = isAllWanted});
}

void EditedPosition::preloadSelectedProfileDrawings()
{
    for (const ProfileChoiceRow& row : buildProfileChoiceRows(store_.draft(), production_.data()))
        if (row.element)
            production_.loadDrawing(*row.element);
}

void EditedPosition::renewFacts()
{
    facts_.draft = store_.draft();
    facts_.production = production_.data();
    facts_.answers = previews_.answersFor(facts_.draft.activeModule());
    facts_.moduleHardware.clear();
    if (facts_.draft.isAssembly)
        for (const AssemblyModule& module : facts_.draft.modules)
            if (const auto hardware = previews_.hardwareOf(module))
                facts_.moduleHardware.insert(module.moduleIndex, *hardware);
    const AssemblyModule* opened = store_.opened().moduleWithId(facts_.draft.activeModule().id);
    facts_.opened = facts_.host.isExisting && opened ? std::optional(opened->construction) : std::nullopt;
}
