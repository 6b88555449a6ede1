#pragma once

#include "construction/construction.h"
#include "demo/catalogs/catalogs.h"

#include <QSizeF>

// What the demo service says about a construction. It follows sizes, openings and choices, from tables that are easy to
// foresee: it stands in for a calculation, it is none.

// A moving frame, or a fixed pane, as a position lists them: the halves of a shtulp leaf count both.
struct DemoSash {
    int index = 0;
    int leafIndex = 0;
    QString opening; // "fixed", "turn", "tilt", "turn_tilt"
    QSizeF sizeMm = {}; // its own
    int klgMm = 0; // inside of its rebate, which lies `rebateMm` within its edges
    int klyMm = 0;
    double weightKg = 0;
    bool isPassive = false;
    bool isSlanted = false;

    bool opens() const { return opening != QLatin1StringView("fixed"); }
};
constexpr int rebateMm = 18;
QList<DemoSash> demoSashes(const Construction& construction);

// Why a hardware system has nothing for a sash of this kind and size; empty when it has.
QString sashRefusal(const QString& systemCode, const QString& opening, int klgMm, int klyMm);
constexpr double heavySashKg = 80; // from here on somebody has to look at the hinges

QJsonObject hardwareKit(const DemoSash& sash, const HardwareSelection& selection);
QJsonObject hardwarePreview(const Construction& construction);
QString demoHardwareTypeName(const QString& componentType); // "Угловая передача"
// All that kits of this system are made of, with "article" and "name".
const QList<QJsonObject>& demoHardwareArticles(const QString& systemCode);
void leaveDeliveredArticles(QJsonObject& hardwarePreview, const QSet<QString>& delivered);
// The same with what this production has in its assortment.
QJsonObject hardwarePreview(
    const DemoCatalogs& catalogs, const QString& productionId, const Construction& construction);
QJsonObject openingApplicability(
    const DemoCatalogs& catalogs, const QString& productionId, const Construction& construction);
QJsonObject staticsAnalysis(const Construction& construction, const QJsonObject& settings);

// One thing that is to be said about a position.
struct Finding {
    enum Weight { information, review, inputRequired, blocked };
    Weight weight;
    QString code;
    QString text;
};
QList<Finding> findingsOf(
    const DemoCatalogs& catalogs, const Construction& construction, const QString& productionId = demoMainProduction);
QJsonObject positionStatus(
    const DemoCatalogs& catalogs, const Construction& construction, const QString& productionId = demoMainProduction);

void addCheckOperations(DemoService& service);
