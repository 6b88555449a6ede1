#pragma once

#include "demo/catalogs/catalogs.h"
#include "demo/documents/demo_paper.h"
#include "demo/orders/orders.h"

// The printed documents of an order. `options` say which of their parts appear; without options the usual ones.

struct DemoDocument {
    QString name; // of the file, without its ending
    QByteArray pdf;
};

// An order that has been put together for printing: chosen positions only, and as they were when an offer was issued.
struct DemoPrintedOrder {
    DemoOrder order;
    DemoClient client;
    QString managerName;
    QJsonObject design; // of the company's documents
    const DemoOffer* offer = nullptr; // the version that is printed; nothing for the order as it stands
};

double customerDiscountIn(const QJsonObject& options); // in percent
DemoDocument commercialOffer(const DemoPrintedOrder& printed, const QJsonObject& options);
DemoDocument productionSpecification(
    const DemoCatalogs& catalogs, const DemoPrintedOrder& printed, const QJsonObject& options);
DemoDocument glassOrder(const DemoPrintedOrder& printed, const QJsonObject& options);
DemoDocument glazingBarSheet(const DemoPrintedOrder& printed, const QJsonObject& options);
DemoDocument assemblySpecification(const DemoPrintedOrder& printed, const QJsonObject& options);
DemoDocument priceComposition(const DemoPrintedOrder& printed, const QJsonObject& position, const QJsonObject& options);
// What can be chosen of it: its sources, among them the offers of `order`, and its groups of components.
QJsonObject priceCompositionChoices(
    const DemoOrder& order, const DemoPrintedOrder& printed, const QJsonObject& position, const QJsonObject& options);

DemoPrintedOrder printedOrder(DemoService& service, const DemoOrder& order, const DemoOffer* offer = nullptr);
// Heading, client and address, as every document of an order begins.
DemoPaper beginDocument(const DemoPrintedOrder& printed, const QString& title, const QJsonObject& options);
DemoPaperCard cardOf(const QJsonObject& position, const QJsonObject& options); // its sketch and what it is made of
QString nameOfPosition(const QJsonObject& position); // "Окно Система 70"

void addDocumentOperations(DemoService& service);
void addPrintDialogOperations(DemoService& service);
