#include "editing/live_previews.h"

#include "catalog_data/position_previews.h"
#include "construction/position_body.h"
#include "construction/profiles/chosen_profiles.h"
#include "editing/position_payload.h"
#include "editing/sash_hardware_reading.h"
#include "editing/sashes.h"

using namespace Qt::StringLiterals;

namespace {

QJsonObject notApplicableKit(const Construction& construction)
{
    return {{u"status"_s, u"not_applicable"_s},
        {u"system_code"_s, construction.hardwareSelection.value_or(HardwareSelection()).systemCode},
        {u"sashes"_s, QJsonArray()}, {u"warnings"_s, QJsonArray()}, {u"blockers"_s, QJsonArray()}};
}

PreviewNeed hardwareNeed(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    if (facts.progress.step != SpecStep::hardware)
        return PreviewNeed::keep; // nobody looks at the kit
    if (isDoorConstruction(construction))
        return PreviewNeed::clear;
    if (!hasOpeningLeaf(construction) || construction.hardwareApplicability == ConfigApplicability::notApplicable)
        return PreviewNeed::notApplicable;
    return hardwareSelectionMode(facts) == HardwareSelectionMode::accado ? PreviewNeed::ask : PreviewNeed::clear;
}

} // namespace

PreviewNeeds previewNeedsOf(const PositionFacts& facts)
{
    if (facts.awaited.isLacking && !facts.awaited.isOnItsWay) // there is nothing yet to ask about
        return {.hardware = PreviewNeed::clear, .status = PreviewNeed::clear, .applicability = PreviewNeed::clear};
    if (facts.host.isViewOnly)
        return {.hardware = hardwareNeed(facts), .status = PreviewNeed::ask}; // the statics come with it
    return {.hardware = hardwareNeed(facts),
        .status = facts.host.orderId.isEmpty() ? PreviewNeed::clear : PreviewNeed::ask,
        .applicability = isDoorConstruction(facts.construction()) ? PreviewNeed::clear : PreviewNeed::ask};
}

LivePreviews::OfModule::OfModule(ApiClient& api)
    : hardware([&api](const PreviewQuestion& asked, const QObject* asker) {
          return postHardwarePreview(api, asked.body, asked.place, asker);
      }),
      status([&api](const PreviewQuestion& asked, const QObject* asker) {
          return postPositionStatusPreview(api, asked.place, asked.body, asker);
      }),
      applicability([&api](const PreviewQuestion& asked, const QObject* asker) {
          return postOpeningApplicability(api, asked.body, asked.place, asker);
      })
{
}

LivePreviews::LivePreviews(ApiClient& api, QObject* parent) : State(parent), api_(api) { }

LivePreviews::OfModule& LivePreviews::startModule(const QString& id)
{
    std::unique_ptr<OfModule>& module = modules_[id];
    if (!module) {
        module = std::make_unique<OfModule>(api_);
        OfModule* made = module.get();
        connect(&made->hardware, &LivePreview::answered, this, [made] {
            if (const Construction* subject = made->hardware.subject())
                made->sashHardware =
                    deriveHardwarePreviewState(*subject, made->hardware.answerFor(*subject).value, made->offer);
        });
        for (LivePreview* preview : {&made->hardware, &made->status, &made->applicability})
            connect(preview, &LivePreview::answered, this, [this] { touch(); });
    }
    return *module;
}

// Without a body the construction is not complete yet: what is asked has to wait.
void LivePreviews::renewQuestion(OfModule& module, const PositionFacts& facts)
{
    const AssemblyModule& edited = facts.draft.activeModule();
    PreviewQuestion& question = module.question;
    if (question.body.isEmpty() || question.construction != edited.construction || module.storedItem != edited.item) {
        question.construction = edited.construction;
        // A new window gets its profile system with the catalogs.
        const bool isBare = facts.host.isLoading && profileSystemIdOf(edited.construction).isEmpty();
        question.body = isBare ? QJsonObject() : hardwarePreviewPayload(facts).value_or(QJsonObject());
        module.storedItem = edited.item;
    }
    question.place = facts.host.productionId;
}

void LivePreviews::serve(
    LivePreview& preview, PreviewNeed need, const PreviewQuestion& question, std::chrono::milliseconds pause)
{
    if (need == PreviewNeed::keep)
        preview.keep();
    else if (need == PreviewNeed::clear)
        preview.clear();
    else if (need == PreviewNeed::notApplicable)
        preview.answerHere(question, notApplicableKit(question.construction));
    else if (need == PreviewNeed::ask && question.body.isEmpty())
        preview.wait();
    else if (need == PreviewNeed::ask)
        preview.ask(question, pause);
}

void LivePreviews::update(const PositionFacts& facts)
{
    const QString& id = facts.draft.activeModule().id;
    OfModule& module = startModule(id);
    if (std::exchange(shownId_, id) != id)
        for (LivePreview* preview : {&module.hardware, &module.status, &module.applicability})
            preview->renewIfOld();

    renewQuestion(module, facts);
    const PreviewNeeds needs = previewNeedsOf(facts);
    if (needs.hardware == PreviewNeed::ask)
        module.offer = hardwareOfferOf(facts);
    // Who has only opened a position isn't typing: there is no quiet to wait for.
    const auto pause = facts.opened == module.question.construction ? std::chrono::milliseconds(0) : previewPause;
    serve(module.applicability, needs.applicability, module.question, pause);
    serve(module.hardware, needs.hardware, module.question, pause);
    PreviewQuestion ofOrder = module.question;
    ofOrder.place = facts.host.orderId;
    ofOrder.settingsVersion = facts.host.staticsSettingsVersion;
    serve(module.status, needs.status, ofOrder, pause);
}

void LivePreviews::retry()
{
    const auto module = modules_.find(shownId_);
    if (module == modules_.end())
        return;
    for (LivePreview* preview : {&module->second->hardware, &module->second->status, &module->second->applicability})
        preview->askAgain();
    touch();
}

PreviewAnswers LivePreviews::answersFor(const AssemblyModule& module) const
{
    const auto found = modules_.find(module.id);
    if (found == modules_.end())
        return {};
    const OfModule& previews = *found->second;
    const Construction& construction = module.construction;
    PreviewAnswers answers{.hardware = previews.hardware.answerFor(construction),
        .status = previews.status.answerFor(construction),
        .applicability = previews.applicability.answerFor(construction)};
    // Marks stay while a size changes or an option, not when their sashes have become other ones.
    const Construction* subject = previews.hardware.subject();
    if (subject && buildSashList(subject->rootSection) == buildSashList(construction.rootSection))
        answers.sashHardware = previews.sashHardware;
    return answers;
}

std::optional<SashHardware> LivePreviews::hardwareOf(const AssemblyModule& module) const
{
    const auto found = modules_.find(module.id);
    const Construction* subject = found == modules_.end() ? nullptr : found->second->hardware.subject();
    return subject && *subject == module.construction ? std::optional(found->second->sashHardware) : std::nullopt;
}
