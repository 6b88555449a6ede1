/*
 * Gathers what the frame step displays from the position's facts, so that the widgets need no
 * rules of their own. frameSectionModel copies the plain values of the construction, then settles
 * the parts that depend on the production: finishes, their error and the aluminium threshold. The
 * lists of finishes and systems are completed with what the position already uses, even when the
 * catalogue lacks it. While the production is still loading, stored values stand in and no blocker
 * is given.
 */
#include "specification/frame/frame_section_model.h"

#include "construction/edits/hardware_option_rows.h"
#include "construction/geometry/frame_geometry.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/finish_choice.h"
#include "construction/profiles/lamination_view_label.h"
#include "construction/profiles/threshold_rules.h"
#include "core/json.h"
#include "editing/position_status.h"

#include <QJsonArray>

#include <algorithm>

using namespace Qt::StringLiterals;

// With the colour that the position has: it keeps it until somebody chooses another one, offered or not.
static QList<ProfileFinishOption> finishChoices(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    const auto& finish = construction.profileFinish;
    QList<ProfileFinishOption> choices = facts.production.finishes.shown();
    // A finish other than film is matched by its code. Film, and a construction with no finish
    // record, is matched by the older pair of colour and side, and both must agree.
    const auto isStored = [&](const ProfileFinishOption& option) {
        return finish && finish->finishType != ProfileFinishType::filmLamination
            ? option.code == finish->code
            : option.legacyLaminationColor == construction.lamination
                && option.legacyLaminationType == construction.laminationType;
    };
    if (!isColored(construction) || std::ranges::any_of(choices, isStored))
        return choices;
    const QString name = finish ? finishColorName(*finish) : laminationColorName(construction.lamination);
    // Missing from a list proves something only when the list has arrived and isn't empty.
    // Otherwise the colour keeps its plain name instead of being marked as no longer offered.
    const bool isKnown = facts.production.finishes.get() && !choices.isEmpty();
    choices.append({
        .code = finish ? finish->code : QString(),
        .label = isKnown ? noLongerOffered(name) : name,
        .finishType = finish ? finish->finishType : ProfileFinishType::filmLamination,
        .side = finish ? finish->side : construction.laminationType,
        .legacyLaminationColor = construction.lamination,
        .legacyLaminationType = construction.laminationType,
    });
    return choices;
}

FrameSectionModel frameSectionModel(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    const auto system = effectiveProfileSystem(construction, facts.production);
    const QString frameId = selectedFrameElementId(construction);
    FrameSectionModel model{
        .system = system,
        .systems = profileSystemChoices(facts),
        .lamination = construction.lamination,
        .laminationType = construction.laminationType,
        .finish = construction.profileFinish,
        .finishes = finishChoices(facts),
        .outline = construction.outerShape,
        .widthMm = construction.width,
        .heightMm = construction.height,
        .areArchRulesLoaded = !archTechnologyMissing(facts) || facts.production.rules.isLoading(),
        .isDoor = isDoorConstruction(construction),
        .threshold = construction.doorThreshold,
    };
    // An error that the status already tells isn't repeated here, and someone who can only view is
    // not shown it.
    if (const QString& error = facts.production.finishes.error();
        !isToldByStatus(facts, error) && !facts.host.isViewOnly)
        model.finishesError = error;
    model.isThresholdOffered = takesAluminumThreshold(construction);
    // The shape is tested before the rules of the system: a door of an unsuitable shape gets this
    // one reason, and its height stays unset.
    if (model.isDoor && !model.isThresholdOffered) {
        model.thresholdBlocker = u"Алюминиевый порог ставится только в прямоугольную дверь."_s;
    } else if (model.isDoor && system) {
        // Returning early keeps the checks below from reporting a missing rule that is merely not
        // loaded. A stored height of 20 is shown as ready; a height of 0 counts as none and leaves
        // the field unset.
        if (facts.host.isLoading && !facts.production.profileSystem(system->id)) { // its rules are on their way
            if (construction.doorThreshold.thresholdHeightMm > 0)
                model.thresholdHeightMm = construction.doorThreshold.thresholdHeightMm;
            model.isThresholdReady = true;
            return model;
        }
        model.thresholdHeightMm = selectedThresholdRule(construction, facts.production);
        model.isThresholdReady = isThresholdReady(*system, frameId);
        // Only the first reason is shown; value(0) gives an empty string when there is none.
        model.thresholdBlocker = thresholdBlockers(*system, frameId).value(0);
    }
    return model;
}

QList<ConstructorCatalogItem> profileSystemChoices(const PositionFacts& facts)
{
    QList<ConstructorCatalogItem> systems = facts.production.catalogs.profileSystems;
    const auto chosen = effectiveProfileSystem(facts.construction(), facts.production);
    if (!chosen)
        return systems;
    // The chosen system is taken out before it is put in front, so it isn't listed twice: A, B, C
    // with B chosen becomes B, A, C. Without an id there is nothing to match by, and the
    // comparison could drop other items that lack one.
    if (!chosen->id.isEmpty())
        systems.removeIf([&chosen](const ConstructorCatalogItem& system) { return system.id == chosen->id; });
    systems.prepend(*chosen);
    return systems;
}

QStringList thresholdBlockers(const ConstructorCatalogItem& system, const QString& frameElementId)
{
    // The reasons are tried in order, since a rule can't be looked up without a frame element. The
    // first two stand alone; after them the rule's own messages are collected, and blank ones are
    // skipped.
    if (frameElementId.trimmed().isEmpty())
        return {u"Сначала выберите профиль рамы."_s};
    const QJsonObject rule = thresholdRulesForFrame(system, frameElementId);
    if (rule.isEmpty())
        return {u"Для выбранного профиля рамы не настроен узел алюминиевого порога."_s};
    QStringList messages;
    for (const QJsonValue& blocker : rule.value(u"blockers").toArray())
        if (const QString message = textOf(blocker.toObject(), u"message").trimmed(); !message.isEmpty())
            messages.append(message);
    // An empty list doesn't mean ready: a rule may name no blockers and still lack the `ready`
    // mark that isThresholdReady reads.
    return messages;
}

bool isThresholdReady(const ConstructorCatalogItem& system, const QString& frameElementId)
{
    // A missing rule or a missing mark reads as false.
    return thresholdRulesForFrame(system, frameElementId).value(u"ready").toBool();
}
