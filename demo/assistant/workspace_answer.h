#pragma once

#include "demo/assistant/assistant.h"

// What the calculator says when somebody asks about a construction in his own words.

struct DemoWorkspaceQuestion {
    const DemoCatalogs& catalogs;
    const DemoWorkspace& workspace;
    QString productionId;
    bool seesPurchasePrices = false;
    QString text;
};

struct DemoWorkspaceAnswer {
    QString kind; // "technical_summary", "hardware_bom", "unsupported"
    QString outcome = QStringLiteral("answered");
    QString message;
    QJsonObject summary;
    QJsonObject hardware; // with purchase prices, when the question is about them
    QJsonObject materialCosts;
};
DemoWorkspaceAnswer answerAboutWorkspace(const DemoWorkspaceQuestion& question);

// Its parts.
QString demoGlassWords(const Construction& construction); // of all areas; empty: nobody has chosen yet
QJsonObject workspaceSummary(const DemoWorkspaceQuestion& question);
QJsonObject workspaceHardware(const DemoWorkspaceQuestion& question, bool withPrices);
QJsonObject workspaceMaterialCosts(const DemoWorkspaceQuestion& question, bool withPrices);
