/*
 * Collects findings about a construction from separate checks and reduces them to one status, the
 * heaviest weight found. findingsOf runs the checks of profiles, outline and filling, then those
 * of a door or of window hardware, and ends with the weight. The checks share no state, and an
 * empty list from one means it has nothing to say. positionStatus splits the findings into reasons
 * and plain information and adds the commercial summary.
 */
#include "construction/position_summary.h"
#include "construction/profiles/nonstandard_rules.h"
#include "demo/catalogs/price_lists.h"
#include "demo/checks/checks.h"
#include "demo/documents/workshop_parts.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace Qt::StringLiterals;

// Whether a position can be made as it stands, and if not, why.

namespace {

using enum Finding::Weight;

// Roles that are not set are skipped, so a profile without a mullion or a stulp is not faulted for
// it. The order here is the order of the findings.
QList<ProfileElementSnapshot> chosenElements(const ProfileSnapshot& profile)
{
    QList<ProfileElementSnapshot> elements;
    for (const auto& element :
        {profile.frameElement, profile.sashElement, profile.stulpElement, profile.mullionElement})
        if (element)
            elements.append(*element);
    return elements;
}

QList<Finding> aboutProfiles(
    const DemoCatalogs& catalogs, const Construction& construction, const QString& productionId)
{
    // Leaves at once, because the checks below read the id and the elements of the snapshot.
    if (!construction.profileSnapshot)
        return {{inputRequired, u"profile_system_required"_s, u"Выберите профильную систему."_s}};
    QList<Finding> findings;
    const QJsonObject* system = withId(catalogs.profileSystems, construction.profileSnapshot->id);
    // A system the catalog does not know is reported like one that is not listed for the
    // production.
    if (!system || !listOf(*system, u"production_ids").contains(productionId))
        findings.append({blocked, u"profile_system_disabled"_s,
            u"Профильная система «%1» отключена для производства."_s.arg(construction.profileSnapshot->label)});
    // An element that the catalog does not know gives no finding. The role at the end of the code
    // keeps a frame finding apart from a sash finding.
    for (const ProfileElementSnapshot& element : chosenElements(*construction.profileSnapshot))
        if (const QJsonObject* known = withId(catalogs.elements, element.id); known
            && (isTrue(*known, u"is_outside_assortment")
                || !isDelivered(catalogs, productionId, textOf(*known, u"system_id"), element.id)))
            findings.append({blocked, u"profile_supplier_assortment_"_s + element.role,
                u"Профиля %1 нет в рабочем ассортименте поставщика."_s.arg(element.article)});
    return findings;
}

// Of the sharper upper corner of a trapezoid, degrees.
double sharpestAngle(const Construction& construction)
{
    // The slope meets the taller side at atan(width / rise): a width of 1000 with a rise of 1000
    // gives 45 degrees. Equal sides have no rise and give 90, which also avoids dividing by zero.
    const double rise = std::abs(trapezoidLeftHeight(construction.outerShape, construction.height)
        - trapezoidRightHeight(construction.outerShape, construction.height));
    return rise > 0 ? std::atan(construction.width / rise) * 180 / std::numbers::pi : 90;
}

QList<Finding> aboutOutline(const DemoCatalogs& catalogs, const Construction& construction)
{
    const NonstandardProductionRules rules = parseNonstandardProductionRules(catalogs.settings);
    const bool isTrapezoid = construction.outerShape.kind == OuterShapeKind::trapezoid;
    // The angle is worked out for other shapes too, but counts for a trapezoid alone. Returning
    // here leaves out the size review, which weighs less than a block.
    if (const double angle = sharpestAngle(construction); isTrapezoid && angle < rules.systemMinAcuteAngleDeg)
        return {{blocked, u"nonstandard_trapezoid_angle_too_acute"_s,
            u"Угол рамы %1° острее допустимых %2°."_s.arg(std::round(angle)).arg(rules.systemMinAcuteAngleDeg)}};
    // The longer side decides, and the limit itself still passes: 3200 gives nothing, 3201 asks
    // for a review.
    if (std::max(construction.width, construction.height) > 3200)
        return {{review, u"frame_size_review"_s, u"Рама длиннее 3200 мм: нужна проверка стыков профиля."_s}};
    return {};
}

QList<Finding> aboutFilling(const DemoCatalogs& catalogs, const Construction& construction)
{
    if (construction.glassApplicability == ConfigApplicability::notApplicable)
        return {};
    QList<GlassSnapshot> fillings = construction.fillingOverrides.values();
    if (construction.glassSnapshot)
        fillings.append(*construction.glassSnapshot);
    // A general glass settles the question without counting areas. Without it the overrides must
    // leave no area unfilled, and the wording tells whether there are any overrides.
    if (!construction.glassSnapshot && workshopPartsOf(construction).unfilledAreas > 0)
        return {{inputRequired, u"glass_type_required"_s,
            fillings.isEmpty() ? u"Не выбран стеклопакет."_s : u"Стеклопакет выбран не во всех проёмах."_s}};
    const QString systemId = construction.profileSnapshot ? construction.profileSnapshot->id : QString();
    QList<Finding> findings;
    for (const GlassSnapshot& filling : std::as_const(fillings)) {
        // A bead fits when an element of the chosen profile system lists the thickness of the
        // filling. An unknown thickness is looked up as 0.
        const auto holds = [&](const QJsonObject& element) {
            return element.value("system_id"_L1) == systemId
                && listOf(element, u"glass_unit_thicknesses_mm").contains(filling.thicknessMm.value_or(0));
        };
        const QString words = u"Для стеклопакета %1 мм нет штапика."_s.arg(filling.thicknessMm.value_or(0));
        // The text serves as the key against repeats: two fillings of 24 mm make the same words
        // and are reported once.
        const bool isSaid = std::ranges::any_of(findings, [&](const Finding& said) { return said.text == words; });
        if (!isSaid && std::ranges::none_of(catalogs.elements, holds))
            findings.append({blocked, u"glazing_bead_missing"_s, words});
    }
    return findings;
}

QList<Finding> aboutWindowHardware(const Construction& construction)
{
    if (!hasOpeningLeaf(construction) || construction.hardwareApplicability == ConfigApplicability::notApplicable)
        return {};
    if (!construction.hardwareSelection)
        return {{inputRequired, u"hardware_selection_required"_s, u"Выберите систему фурнитуры."_s}};
    QList<Finding> findings;
    for (const DemoSash& sash : demoSashes(construction)) {
        if (!sash.opens())
            continue;
        // Leaves count from 0 but are shown from 1. Both sashes of a shtulp leaf bear the same
        // number.
        const QString name = u"Створка %1"_s.arg(sash.leafIndex + 1);
        const QString refusal =
            sashRefusal(construction.hardwareSelection->systemCode, sash.opening, sash.klgMm, sash.klyMm);
        // Each opening sash gets one finding at most, and the order ranks them: a slanted sash
        // that is also heavy is reported as slanted, and a refused size hides both.
        if (!refusal.isEmpty())
            findings.append({blocked, u"hardware_sash_size_unsupported"_s,
                u"%1: нет совместимой фурнитуры. %2."_s.arg(name, refusal)});
        else if (sash.isSlanted)
            findings.append({review, u"hardware_slanted_sash"_s, name + u": для косой створки нужна проверка."_s});
        else if (sash.weightKg > heavySashKg)
            findings.append({review, u"hardware_sash_weight"_s,
                u"%1 весит %2 кг: нужна проверка петель."_s.arg(name).arg(sash.weightKg)});
    }
    return findings;
}

QList<Finding> aboutDoor(const DemoCatalogs& catalogs, const Construction& construction)
{
    // Parts are reduced to their slots, so two handles fill one slot and do not stand in for a
    // lock.
    QSet<DoorHardwarePresentationSlot> chosen;
    for (const DoorHardwareComponent& part : construction.doorHardwareComponents)
        chosen.insert(doorHardwareSlot(part.componentGroup, part.componentKind));
    using enum DoorHardwarePresentationSlot;
    QList<Finding> findings;
    // One finding covers the four slots, however many of them are empty.
    if (!chosen.contains(handle) || !chosen.contains(hinge) || !chosen.contains(lock) || !chosen.contains(cylinder))
        findings.append({inputRequired, u"office_door_hardware_required"_s,
            u"Выберите нажимной гарнитур или ручку, петли, замок и вставку замка."_s});
    const auto& profile = construction.profileSnapshot;
    const QJsonObject* system = profile ? withId(catalogs.profileSystems, profile->id) : nullptr;
    // The order of the conditions matters: system is set only when there is a profile, so the
    // frame element is not read without one. Other thresholds need no rule and end the check here.
    if (construction.doorThreshold.mode != DoorThresholdMode::aluminum || !system || !profile->frameElement)
        return findings;
    const QJsonObject node = objectOf(*system, u"aluminum_threshold_node");
    const QJsonObject rule = objectOf(objectOf(node, u"rules_by_frame_element_id"), profile->frameElement->id);
    // The rule is found by the id of the frame element, so another frame in the same system can
    // have a different answer.
    if (!isTrue(rule, u"ready"))
        findings.append({blocked, u"aluminum_threshold_not_ready"_s,
            u"Алюминиевый порог для рамы %1 не настроен."_s.arg(profile->frameElement->article)});
    return findings;
}

QJsonObject summaryOf(const Construction& construction)
{
    const auto block = [](const SummaryBlock& lines) {
        return QJsonObject{{u"title"_s, lines.title}, {u"lines"_s, QJsonArray::fromStringList(lines.lines)}};
    };
    const PositionSummary summary = buildPositionSummary(construction);
    QJsonObject json{{u"title"_s, summary.title}, {u"construction_line"_s, summary.constructionLine}};
    // Blocks that the summary lacks are left out of the object instead of being written as null.
    if (summary.glass)
        json.insert("glass"_L1, block(*summary.glass));
    if (summary.hardware)
        json.insert("hardware"_L1, block(*summary.hardware));
    return json;
}

} // namespace

QList<Finding> findingsOf(const DemoCatalogs& catalogs, const Construction& construction, const QString& productionId)
{
    // The order of this sum is the order in which positionStatus lists the reasons.
    QList<Finding> findings = aboutProfiles(catalogs, construction, productionId) + aboutOutline(catalogs, construction)
        + aboutFilling(catalogs, construction);
    findings +=
        isDoorConstruction(construction) ? aboutDoor(catalogs, construction) : aboutWindowHardware(construction);
    // Fixed leaves count too, as demoSashes gives an entry for them.
    double weight = 0;
    for (const DemoSash& sash : demoSashes(construction))
        weight += sash.weightKg;
    findings.append({information, u"position_weight"_s, u"Масса изделия около %1 кг."_s.arg(weight)});
    return findings;
}

QJsonObject positionStatus(const DemoCatalogs& catalogs, const Construction& construction, const QString& productionId)
{
    // The weight is used as an index, so the values of Finding::Weight must run from 0 in the
    // order of these words. std::max below relies on the same order.
    static const QStringList words{u"ready"_s, u"review"_s, u"input_required"_s, u"blocked"_s};
    // Information is the starting point, so a position with nothing but its weight to report is
    // ready.
    Finding::Weight heaviest = information;
    QJsonArray reasons, codes, messages, messageCodes;
    for (const Finding& finding : findingsOf(catalogs, construction, productionId)) {
        // One blocked finding among several reviews makes the whole position blocked, while the
        // texts of the reviews stay in the reasons.
        heaviest = std::max(heaviest, finding.weight);
        (finding.weight == information ? messages : reasons).append(finding.text);
        (finding.weight == information ? messageCodes : codes).append(finding.code);
    }
    return {{u"status"_s, words[heaviest]}, {u"reasons"_s, reasons}, {u"reason_codes"_s, codes},
        {u"info_messages"_s, messages}, {u"info_codes"_s, messageCodes},
        {u"commercial_preview"_s, summaryOf(construction)}};
}
