#pragma once

#include "demo/demo_service.h"
#include "demo/documents/demo_paper.h"

// How the documents of a company look: its record as the operations answer it, with the logo itself as `logo_png`.
// Offers keep the one that they were issued with.
QJsonObject documentDesignOf(DemoService& service, const QString& companyId);
QJsonObject firstDocumentDesignOf(DemoService& service, const QString& companyId); // before anybody changed it
QJsonObject defaultDocumentDesignOf(DemoService& service, const QString& companyId); // its name and nothing else
void changeDocumentDesign(DemoService& service, const QString& companyId, const QJsonObject& design);
DemoPaperDesign paperDesignOf(const QJsonObject& design);

void addDocumentDesignOperations(DemoService& service);
