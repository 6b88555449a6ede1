#include "editing/save_readiness.h"

#include "construction/filling/filling_rules.h"
#include "core/json.h"
#include "core/text.h"
#include "editing/position_payload.h"
#include "editing/position_status.h"
#include "editing/sashes.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QStringList reasonCodes(const QJsonObject& status)
{
    QStringList codes = textsOf(listOf(status, u"reason_codes"));
    for (QString& code : codes)
        code = code.toLower();
    return codes;
}

bool hasNonstandardReason(const QJsonObject& status)
{
    static const QSet<QString> nonstandardReasonCodes{
        u"nonstandard_trapezoid_angle_too_acute"_s,
        u"nonstandard_trapezoid_side_too_short"_s,
        u"nonstandard_trapezoid_side_too_tall"_s,
        u"nonstandard_system_angle_floor_breached"_s,
        u"nonstandard_mullion_angle_too_acute"_s,
        u"nonstandard_sash_angle_too_acute"_s,
        u"nonstandard_triangle_angle_too_acute"_s,
        u"nonstandard_triangle_apex_out_of_bounds"_s,
        u"nonstandard_circle_diameter_mismatch"_s,
        u"nonstandard_additional_profiles_unsupported"_s,
        u"nonstandard_decorative_bars_unsupported"_s,
        u"outer_shape_trapezoid_geometry_unavailable"_s,
        u"outer_shape_triangle_geometry_unavailable"_s,
        u"outer_shape_circle_geometry_unavailable"_s,
        u"outer_shape_circle_process_unconfigured"_s,
        u"outer_shape_arch_contract_migration_required"_s,
        u"outer_shape_arch_schema_unsupported"_s,
        u"outer_shape_arch_subtype_unsupported"_s,
        u"outer_shape_arch_geometry_unavailable"_s,
        u"nonstandard_arch_dimensions_invalid"_s,
        u"nonstandard_arch_legs_required"_s,
        u"nonstandard_arch_reinforcement_missing"_s,
        u"nonstandard_arch_profile_stock_length_exceeded"_s,
        u"nonstandard_arch_reinforcement_stock_length_exceeded"_s,
        u"outer_shape_unknown_kind"_s,
    };
    return std::ranges::any_of(
        reasonCodes(status), [](const QString& code) { return nonstandardReasonCodes.contains(code); });
}

bool hasSupplierAssortmentReason(const QJsonObject& status)
{
    return std::ranges::any_of(
        reasonCodes(status), [](const QString& code) { return code.startsWith("profile_supplier_assortment_"_L1); });
}

bool isSaveAllowedByStatus(const PositionFacts& facts)
{
    const PreviewAnswer& check = facts.answers.status;
    if (!check.error.isEmpty() || archTechnologyMissing(facts) || facts.awaited.isLacking)
        return false;
    const QJsonObject status = positionStatusWithBlockers(facts);
    return !hasNonstandardReason(status) && !hasSupplierAssortmentReason(status);
}

bool editorReadyForCompletion(const PositionFacts& facts)
{
    return isSettled(facts) && facts.awaited.failures.isEmpty() && isFillingStepComplete(facts.construction())
        && positionStatusReady(facts) && hardwareReadyForSave(facts);
}

bool positionStatusReady(const PositionFacts& facts)
{
    const PreviewAnswer& check = facts.answers.status;
    return !check.isLoading && check.error.isEmpty()
        && textOf(positionStatusWithBlockers(facts), u"status") == "ready"_L1;
}

bool hardwareReadyForSave(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    if (!hasOpeningLeaf(construction))
        return true;
    if (isDoorConstruction(construction) || facts.progress.step != SpecStep::hardware)
        return false;
    const HardwareSelectionMode mode = hardwareSelectionMode(facts);
    if (mode != HardwareSelectionMode::accado)
        return mode == HardwareSelectionMode::withoutHardware;
    const PreviewAnswer& kit = facts.answers.hardware;
    return !kit.isLoading && kit.error.isEmpty() && textOf(kit.value, u"status") == "ready"_L1;
}

bool assemblyConnectorsComplete(const PositionDraft& draft)
{
    return draft.isAssembly && draft.modules.size() >= 2 && draft.connections.size() >= draft.modules.size() - 1
        && std::ranges::all_of(draft.connections,
            [](const AssemblyConnection& connection) { return isNonBlank(connection.profileSystemElementId); });
}
