#pragma once

#include "assistant/contracts/workspace_read.h"
#include "assistant/contracts/workspace_replace.h"
#include "ui/display/wordmark.h"

// The window of a draft as Core has confirmed it, in words. What Core has not said yet reads "Уточняется Core".
struct WorkspaceInfo {
    struct Maker {
        QString text;
        QString initials; // where there is no logo
        std::optional<Brand> logo;
    };
    QString size;
    QString construction; // empty: not known
    QString scheme;
    Maker profile;
    QString glass;
    Maker hardware;
    QString finish;
    QString openings;
    QString readiness;
    QStringList reasons; // why it is not ready
    QString source; // empty: not known
    QString message;
    bool isHardwareKnown = false; // its composition can be asked for
};

WorkspaceInfo workspaceInfoOf(
    const AiWorkspaceReplaceResponse& confirmed, const std::optional<AiWorkspaceReadResponse>& answer);

QString constructionTypeText(const QString& type);
QString hardwareSelectionText(const AiWorkspaceCatalogSelection& hardware); // "Axor · K-3" names both, once
QString openingText(const AiWorkspaceOpening& opening);
QString logoInitials(const QString& name);
std::optional<Brand> profileLogoFor(const std::optional<AiCatalogLogo>& logo);
std::optional<Brand> hardwareLogoFor(const std::optional<AiCatalogLogo>& logo);
