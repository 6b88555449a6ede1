#include "specification/hardware/hardware_section_model.h"

#include "construction/hardware/hardware_summary.h"
#include "construction/hardware/patio.h"
#include "core/json.h"
#include "editing/opening_blockers.h"
#include "editing/position_status.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

QList<HardwareSystemChoice> systemChoices(const QList<QJsonObject>& systems, const QString& selected)
{
    QStringList codes;
    for (const QJsonObject& entry : systems)
        codes.append(trimmedTextOf(unwrapHardwareSystem(entry), u"system_code"));
    codes.removeAll(QString());
    codes.removeDuplicates();
    if (codes.isEmpty())
        codes.append(selected.isEmpty() ? u"accado-v1"_s : selected);

    QList<HardwareSystemChoice> choices;
    for (const QString& code : std::as_const(codes))
        choices.append({code, hardwareSystemDisplayName(code, systems), hardwareLogoSpec(code, systems)});
    if (!selected.isEmpty() && !codes.contains(selected)) // the position keeps it until somebody chooses
        choices.append({selected, noLongerOffered(hardwareSystemDisplayName(selected, systems)),
            hardwareLogoSpec(selected, systems)});
    choices.append({withoutHardwareCode, u"Без фурнитуры"_s, {}});
    return choices;
}

// To choose from; nothing where there is no choice. `chosen` stays in sight, also when it isn't offered any more.
QList<HingeCoverFinish> coverFinishChoices(QList<HingeCoverFinish> allowed, const QString& chosen)
{
    if (std::ranges::find(allowed, chosen, &HingeCoverFinish::code) == allowed.end())
        if (const QString label = coverFinishLabel(chosen, {}); !label.isEmpty())
            allowed.append({.code = chosen, .label = noLongerOffered(label)});
    return allowed.size() > 1 ? allowed : QList<HingeCoverFinish>();
}

// Who may only look can do nothing about a kit that he is refused.
bool isKitShown(const PositionFacts& facts)
{
    const PreviewAnswer& kit = facts.answers.hardware;
    const bool isTold = !kit.error.isEmpty() ? !kit.isRefused : !kit.value.isEmpty();
    return !facts.host.isViewOnly || kit.isLoading || isTold;
}

QString firstError(const PreviewAnswers& answers)
{
    for (const PreviewAnswer* answer : {&answers.hardware, &answers.applicability, &answers.status})
        if (!answer->error.isEmpty())
            return answer->error;
    return {};
}

} // namespace

HardwareSectionModel hardwareSectionModel(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    HardwareSectionModel model{.hasOpeningLeaf = hasOpeningLeaf(construction),
        .isDoor = isDoorConstruction(construction),
        .mode = hardwareSelectionMode(facts)};
    if (!model.hasOpeningLeaf)
        return model;
    if (model.isDoor) {
        model.door = doorHardwareModel(construction, facts.production.doorParts);
        if (facts.host.isViewOnly) { // he chooses nothing from the catalog
            model.door.error.clear();
            model.door.isCatalogEmpty = false;
            for (DoorSlotModel& card : model.door.cards) {
                card.offered.clear();
                card.isEditable = false;
            }
        }
        return model;
    }

    const HardwareOffer offer = hardwareOfferOf(facts);
    const HardwareSelection selection = shownHardwareSelection(construction, offer);
    const QList<QJsonObject> systems = applicableHardwareSystems(offer.systems);
    const QJsonObject& preview = facts.answers.hardware.value;
    const bool isWithout = model.mode == HardwareSelectionMode::withoutHardware;
    model.systems = systemChoices(systems, isWithout ? QString() : selection.systemCode);
    model.shownSystem = isWithout ? withoutHardwareCode : selection.systemCode;
    model.areSystemsLoading = facts.production.hardwareSystems.isLoading();
    if (const QString& error = facts.production.hardwareSystems.error();
        !isToldByStatus(facts, error) && !facts.host.isViewOnly)
        model.systemsError = error;
    if (isWithout)
        return model;
    if (!construction.hardwareSelection && !facts.production.hardwareSystems.get()) { // nobody knows the usual one yet
        model.systems = {};
        model.shownSystem.clear();
        return model;
    }

    const QList<HingeCoverFinish> finishes =
        allowedHingeCoverFinishes(offer.hingeCoverFinishes, construction.lamination);
    model.patio = patioKitOf(facts);
    model.blockers = openingApplicabilityBlockers(facts);
    model.options = hardwareOptionRows(construction, offer, preview);
    if (selection.systemCode == "accado-v1"_L1)
        model.coverFinishes = coverFinishChoices(finishes, selection.hingeCoverFinish);
    model.coverFinish = selection.hingeCoverFinish;
    model.isKitShown = isKitShown(facts);
    model.kit = {.systemTitle = hardwareSystemDisplayName(selection.systemCode, systems),
        .brand = hardwareLogoSpec(selection.systemCode, systems),
        .preview = preview,
        .sashLabels = sashLabelsByIndex(construction.rootSection),
        .isLoading = facts.answers.hardware.isLoading,
        .errorText = firstError(facts.answers),
        .hingeCoverFinishLabel = coverFinishLabel(selection.hingeCoverFinish, finishes)};
    return model;
}

PatioKit patioKitOf(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    const QJsonObject preview = objectOf(currentOpeningApplicability(facts), u"patio_slide");
    PatioKit kit{
        .isSelected = construction.hardwareSelection && !construction.hardwareSelection->overlaySelections.isEmpty(),
        .isAvailable = isPatioAvailable(construction, preview)};
    kit.isOffered = !isDoorConstruction(construction) && hardwareSelectionMode(facts) == HardwareSelectionMode::accado
        && detectPatioCandidate(construction) && (!preview.isEmpty() || kit.isSelected);
    for (const QJsonObject& blocker : objectsOf(listOf(preview, u"blockers")))
        if (kit.message.isEmpty())
            kit.message = trimmedTextOf(blocker, u"message");
    const bool isToldNothing = facts.host.isViewOnly && preview.isEmpty(); // who may only look may be refused it
    if (kit.message.isEmpty() && kit.isSelected && !kit.isAvailable && !isToldNothing)
        kit.message = u"Комплект Patio сейчас недоступен. Выбор сохранён, его можно отключить."_s;
    return kit;
}

QString coverFinishLabel(const QString& code, const QList<HingeCoverFinish>& allowed)
{
    for (const QList<HingeCoverFinish>& finishes : {allowed, hingeCoverFinishCatalog()})
        for (const HingeCoverFinish& finish : finishes)
            if (finish.code == code)
                return finish.label;
    return {};
}

std::optional<Brand> hardwareLogoSpec(const QString& systemCode, const QList<QJsonObject>& systems)
{
    std::optional<Brand> brand = resolveHardwareBrand({}, systemCode);
    for (const QJsonObject& entry : systems) {
        const QJsonObject system = unwrapHardwareSystem(entry);
        if (trimmedTextOf(system, u"system_code") == systemCode)
            brand = resolveHardwareBrand(textOf(system, u"brand"), systemCode, textOf(system, u"series"));
    }
    const bool isNamed =
        brand && hardwareSystemDisplayName(systemCode, systems).contains(nameOf(*brand), Qt::CaseInsensitive);
    return isNamed ? std::nullopt : brand;
}
