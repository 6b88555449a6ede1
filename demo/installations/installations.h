#pragma once

#include "demo/catalogs/catalogs.h"
#include "demo/orders/orders.h"

#include <QDate>

// Installations with something special to see, for tests and for a first look. All but one are planned.
enum class SampleInstallation {
    overdue, // ended on the last working day, and nobody has started it
    acrossMonths, // three days, the first of them the last one of a month
    overlap, // its fitter is somewhere else at that time
    withoutInstaller, // and without hours
    missingPrice, // of a material
    installerLeft, // whoever was to do it can no longer be chosen
    longName, // a client of 80 letters
    cancelled,
};
constexpr int sampleInstallationCount = int(SampleInstallation::cancelled) + 1;
QString sampleInstallationId(SampleInstallation installation);

// A member of the company ("member"), or somebody from outside whom it keeps on a list ("external").
struct DemoInstaller {
    QString kind;
    QString id; // empty: nobody
    QString name; // as it was when he was chosen: he may have left since
    QString phone = {};
    QString organization = {};

    bool operator==(const DemoInstaller& other) const { return id == other.id && kind == other.kind; }
};

// Days and hours as people say them; they have no time zone. No start time: the whole day.
struct DemoSchedule {
    QDate startDate;
    QDate endDate;
    QString startTime; // "09:00"
    QString endTime;
    DemoInstaller installer = {};

    bool operator==(const DemoSchedule&) const = default;
    bool overlaps(const DemoSchedule& other) const; // in time, whoever does it
};

struct DemoInstallation {
    QString id;
    QString orderId;
    int revision = 1; // its own; writes go by that of the order
    QString status = QStringLiteral("planned");
    DemoSchedule schedule;
    QList<QJsonObject> lines = {}; // works and materials, with the prices of their day
    std::optional<SampleInstallation> sample = {};

    // Made when somebody first looks at it; see DemoInstallations::find.
    bool isOpened = false;
    QJsonObject facts = {}; // the other members of its record, as the server keeps them
    QList<QJsonObject> events = {}; // newest last
    QList<QJsonObject> orderHistory = {}; // how a sample has moved its order; others write into the order's own history

    bool isActive() const { return status == u"planned" || status == u"in_progress"; }
};

// The samples, the same in every run but for their dates, which follow today's. There are some 1,800; tests get by with
// the last 200, which cost them a tenth of the time.
QList<DemoInstallation> plannedInstallations(QDate today, int mostFinished = 200);

// Who installs when, for all companies. What an order says about its installation comes from here.
struct DemoInstallations {
    DemoInstallations();
    DemoInstallation* find(const QString& id); // opened, or nothing
    const DemoInstallation* ofOrder(const QString& orderId) const; // the last one, or nothing

    QList<DemoInstallation> installations; // the last one planned stands last
    QList<QJsonObject> externalInstallers; // "company_id" says whose they are, here and below
    QList<QJsonObject> works; // the price list
    QHash<QString, QJsonObject> planning; // when a company works; see planningOf
};

QJsonObject installationStateOf(const DemoInstallation& installation); // as the order tells it

void addInstallationOperations(DemoService& service);
