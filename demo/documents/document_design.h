#pragma once

#include "demo/demo_service.h"
#include "demo/documents/demo_paper.h"

// How the documents of a company look: its record as the operations answer it, with the logo itself as `logo_png`.
// Offers keep the one that they were issued with.
QJsonObject documentDesignOf(DemoService& service, const QString& companyId);
QJsonObject firstDocumentDesignOf(DemoService& service, const QString& companyId); // before anybody changed it
DemoPaperDesign paperDesignOf(const QJsonObject& design);
