#pragma once

#include "assistant/contracts/contract.h"

// The window of a draft as the server's calculator ("Core") sees it.

struct AiCatalogLogo {
    QString assetKey; // "profile_veka"
};

struct AiWorkspaceCatalogSelection {
    QString status; // "selected", "not_selected", "unresolved"
    std::optional<QString> code;
    std::optional<QString> label;
    std::optional<AiCatalogLogo> logo;
};

struct AiWorkspaceIssue {
    QString code;
    QString message;
};

struct AiWorkspaceReadiness {
    QString status; // "ready", "review", "blocked"
    QList<AiWorkspaceIssue> reasons;
};

struct AiWorkspaceOpening {
    QString label;
    std::optional<QString> handleSide; // "left", "right"
};

struct AiWorkspaceElement {
    QString role; // "frame", "sash_reinforcement"; each once
    QString label;
    QString resolutionStatus; // "resolved", "missing", "not_applicable"
    std::optional<QString> article;
    std::optional<QString> name;
};

struct AiWorkspaceSummary {
    int widthMm = 0;
    int heightMm = 0;
    QString constructionType; // "fixed", "single_sash", "double_sash", "triple_sash", "with_transom"
    QString splitScheme;
    QList<AiWorkspaceOpening> openings;
    AiWorkspaceCatalogSelection profile;
    AiWorkspaceCatalogSelection glass;
    AiWorkspaceCatalogSelection hardware;
    AiWorkspaceCatalogSelection finish;
    QList<AiWorkspaceElement> selectedElements; // since version 2
    AiWorkspaceReadiness readiness;
};

template <> QList<Field<AiCatalogLogo>> Contract<AiCatalogLogo>::fields();
template <> QList<Field<AiWorkspaceCatalogSelection>> Contract<AiWorkspaceCatalogSelection>::fields();
template <> QList<Field<AiWorkspaceIssue>> Contract<AiWorkspaceIssue>::fields();
template <> QList<Field<AiWorkspaceReadiness>> Contract<AiWorkspaceReadiness>::fields();
template <> QList<Field<AiWorkspaceOpening>> Contract<AiWorkspaceOpening>::fields();
template <> QList<Field<AiWorkspaceElement>> Contract<AiWorkspaceElement>::fields();
template <> bool Contract<AiWorkspaceElement>::isConsistent(const AiWorkspaceElement& element);
template <> QList<Field<AiWorkspaceSummary>> Contract<AiWorkspaceSummary>::fields();
template <> bool Contract<AiWorkspaceSummary>::isConsistent(const AiWorkspaceSummary& summary);
