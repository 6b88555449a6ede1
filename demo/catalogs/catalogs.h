#pragma once

#include "demo/demo_service.h"
#include "demo/records.h"

// The price list of a supplier that was confirmed for a profile or hardware system: only what he delivers is offered.
struct DemoAssortment {
    QJsonObject attachment; // what members see of it
    QSet<QString> delivered; // ids of profile elements, or articles of hardware
};

// What the sample company builds with, as the server keeps it. Everything that names a profile, a filling or a part
// answers from here. What the samples are made of is among it, or every sample order would open with lost profiles; one
// filling is missing on purpose.
struct DemoCatalogs {
    DemoCatalogs();
    // A new company's production: nothing is in service there, but it can draw its first window.
    void equip(const QString& companyId, const QString& productionId);

    QList<QJsonObject> productions; // of all companies, the main one of each first
    QList<QJsonObject> glazingBars;
    QList<QJsonObject> profileSystems; // "production_ids" says who works with them
    QList<QJsonObject> elements; // of all systems
    QList<QJsonObject> elementLinks; // which reinforcement and which components go with an element
    // What a production decided about a profile system, element or link, by "production|id".
    QHash<QString, QJsonObject> productionRows;
    // What a company has set otherwise for a profile system, by "company|system": settings by their keys.
    QHash<QString, QJsonObject> profileOverrides;
    QList<QJsonObject> finishes; // every system comes in them
    QList<QJsonObject> fillings;
    QList<QJsonObject> fillingTypes; // the company's own ones among them
    QList<QJsonObject> fillingColors; // of panels
    QList<QJsonObject> hardwareSystems; // for windows: an entry for each system and production
    QList<QJsonObject> doorHardwareSystems; // the master catalog's: each part belongs to one
    QHash<QString, QJsonObject> decidedHardware; // what was saved about a hardware system, by "production|system"
    QList<QJsonObject> doorParts;
    QList<QJsonObject> installationMaterials; // of all productions
    QHash<QString, std::optional<double>> installationMarkups; // on all of them, in percent, by production
    QHash<QString, DemoAssortment> assortments; // by "production|system"
    QHash<QString, std::optional<double>> purchasePrices; // as members wrote them, by "production|id"
    QHash<QString, int> priceRevisions; // of a production: each write raises it
    QJsonObject settings; // lists of {key, value} by section
};

const DemoCatalogs& demoCatalogsAtFirst(); // as every company has them before anybody changes something

extern const QString demoMainProduction;
extern const QString demoDoorProduction;
extern const QString demoNewProduction; // of the new company: nothing is in service there
extern const QString demoUnpricedSash; // a sample order is incomplete for want of its purchase price

QString mainProductionOf(const DemoCatalogs& catalogs, const QString& companyId); // empty: there is none
// The one that is asked for, else the main one of the member's company.
QString productionOf(const DemoCatalogs& catalogs, const DemoRequest& request);

// The 70 mm system is the one of the samples: its articles are plain, those of the others name their system.
QString demoArticle(const QString& article, int depthMm);

void addProfileCatalog(DemoService& service); // the operations that change them
void addProfileElements(DemoService& service);
void addProfileSettings(DemoService& service); // of the production, of a profile system, and its strike plates
QList<QJsonObject> demoProfileSystems();
QList<QJsonObject> demoElementsOf(const QJsonObject& profileSystem);
QList<QJsonObject> demoElementLinks(const QList<QJsonObject>& elements);
// The elements of a system as the constructor gets them for this production.
QList<QJsonObject> offeredElements(const DemoCatalogs& catalogs, const QString& systemId, const QString& productionId);
bool isElementUsed(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& element);
QList<QJsonObject> demoFinishes();
QList<QJsonObject> demoFillings(int count); // about 300 is usual, 5,000 is what a client has to bear
// What the formula of a glass unit tells, as that of `demoFillings` or "4-16Ar-4И": "feature_tags" and "thickness_mm".
QJsonObject demoGlassFeatures(const QString& formula);
QList<QJsonObject> demoFillingTypes();
QList<QJsonObject> demoFillingColors();
QList<QJsonObject> demoHardwareSystems(const QString& productionId = demoMainProduction); // for windows
QList<QJsonObject> hardwareOf(const DemoCatalogs& catalogs, const QString& productionId); // its entries
QList<QJsonObject> demoDoorHardwareSystems();
QList<QJsonObject> demoDoorParts();
QList<QJsonObject> demoInstallationMaterials();
QByteArray demoSectionDrawing(const QJsonObject& element); // SVG
void addSectionDrawing(QJsonObject& element); // as the master catalog sends it: mostly SVG, some PNG, broken or missing

// What the server adds to a filling that is written: the names of its type and colour.
void completeFilling(const DemoCatalogs& catalogs, QJsonObject& filling);

// The record of a profile system carries how its doors stand on an aluminium threshold: "threshold_settings" as the
// production has written them, and "aluminum_threshold_node", which the constructor reads.
void addDemoThresholds(QJsonObject& profileSystem);

void addCatalogOperations(DemoService& service);
void addThresholdCatalog(DemoService& service);
void addCatalogReadiness(DemoService& service);
void addFillingCatalog(DemoService& service);
void addGlazingBarCatalog(DemoService& service);
void addHardwareSystems(DemoService& service);
void addFillingWrites(DemoService& service);
void addDoorPartCatalog(DemoService& service);
void addCommissioning(DemoService& service);

// A supplier's price list, made of lines "formula;thickness;supplier": adds what the catalog lacks.
DemoReply importFillings(DemoCatalogs& catalogs, const QByteArray& file, const QString& productionId);
