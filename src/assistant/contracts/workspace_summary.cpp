#include "assistant/contracts/workspace_summary.h"

#include "assistant/contracts/contract_table.h"

using namespace Qt::StringLiterals;

template <> QList<Field<AiCatalogLogo>> Contract<AiCatalogLogo>::fields()
{
    using R = AiCatalogLogo;
    return {
        oneOf({"profile_grain"_L1, "profile_veka"_L1, "hardware_accado"_L1, "hardware_maco"_L1, "hardware_futuruss"_L1,
                  "hardware_roto"_L1, "hardware_winkhaus"_L1},
            field("asset_key"_L1, &R::assetKey)),
        checkedOnly<R, QString>("semantic_label"_L1),
    };
}

template <> QList<Field<AiWorkspaceCatalogSelection>> Contract<AiWorkspaceCatalogSelection>::fields()
{
    using R = AiWorkspaceCatalogSelection;
    return {
        oneOf({"selected"_L1, "not_selected"_L1, "unresolved"_L1}, field("status"_L1, &R::status)),
        checkedOnly<R, std::optional<QString>>("id"_L1),
        field("code"_L1, &R::code),
        field("label"_L1, &R::label),
        checkedOnly<R, std::optional<QString>>("brand"_L1),
        checkedOnly<R, std::optional<QString>>("article"_L1),
        field("logo"_L1, &R::logo),
    };
}

template <> QList<Field<AiWorkspaceIssue>> Contract<AiWorkspaceIssue>::fields()
{
    using R = AiWorkspaceIssue;
    return {
        field("code"_L1, &R::code),
        checkedOnly<R, QString>("severity"_L1),
        field("message"_L1, &R::message),
        checkedOnly<R, bool>("blocking"_L1),
        checkedOnly<R, QJsonValue>("related_role"_L1),
    };
}

template <> QList<Field<AiWorkspaceReadiness>> Contract<AiWorkspaceReadiness>::fields()
{
    using R = AiWorkspaceReadiness;
    return {
        oneOf({"ready"_L1, "review"_L1, "blocked"_L1}, field("status"_L1, &R::status)),
        checkedOnly<R, QString>("topology_kind"_L1),
        checkedOnly<R, bool>("supported_topology"_L1),
        checkedOnly<R, bool>("production_sizing_ready"_L1),
        checkedOnly<R, bool>("canonical_inputs_consistent"_L1),
        field("reasons"_L1, &R::reasons),
    };
}

template <> QList<Field<AiWorkspaceOpening>> Contract<AiWorkspaceOpening>::fields()
{
    using R = AiWorkspaceOpening;
    return {
        checkedOnly<R, int>("index"_L1),
        oneOf({"fixed"_L1, "turn"_L1, "tilt"_L1, "turn_tilt"_L1, "turnTilt"_L1, "fanlight"_L1, "shtulp"_L1},
            checkedOnly<R, QString>("opening_type"_L1)),
        field("label"_L1, &R::label),
        oneOf({"left"_L1, "right"_L1}, field("handle_side"_L1, &R::handleSide)),
    };
}

template <> QList<Field<AiWorkspaceElement>> Contract<AiWorkspaceElement>::fields()
{
    using R = AiWorkspaceElement;
    return {
        oneOf({"frame"_L1, "sash"_L1, "mullion"_L1, "glazing_bead"_L1, "frame_reinforcement"_L1,
                  "sash_reinforcement"_L1, "mullion_reinforcement"_L1, "threshold"_L1},
            field("role"_L1, &R::role)),
        field("label"_L1, &R::label),
        oneOf({"resolved"_L1, "missing"_L1, "not_applicable"_L1}, field("resolution_status"_L1, &R::resolutionStatus)),
        field("article"_L1, &R::article),
        field("name"_L1, &R::name),
    };
}

template <> bool Contract<AiWorkspaceElement>::isConsistent(const AiWorkspaceElement& element)
{
    return element.resolutionStatus == "resolved"_L1 ? element.article || element.name : !element.article;
}

template <> QList<Field<AiWorkspaceSummary>> Contract<AiWorkspaceSummary>::fields()
{
    using R = AiWorkspaceSummary;
    return {
        field("width_mm"_L1, &R::widthMm),
        field("height_mm"_L1, &R::heightMm),
        oneOf({"fixed"_L1, "single_sash"_L1, "double_sash"_L1, "triple_sash"_L1, "with_transom"_L1},
            field("construction_type"_L1, &R::constructionType)),
        field("split_scheme"_L1, &R::splitScheme),
        field("openings"_L1, &R::openings),
        field("profile"_L1, &R::profile),
        field("glass"_L1, &R::glass),
        field("hardware"_L1, &R::hardware),
        field("finish"_L1, &R::finish),
        since(2, atMost(16, field("selected_elements"_L1, &R::selectedElements))),
        field("readiness"_L1, &R::readiness),
        checkedOnly<R, QList<AiWorkspaceIssue>>("issues"_L1),
    };
}

template <> bool Contract<AiWorkspaceSummary>::isConsistent(const AiWorkspaceSummary& summary)
{
    return areDistinct(summary.selectedElements, &AiWorkspaceElement::role);
}
