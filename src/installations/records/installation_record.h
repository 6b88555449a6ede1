#pragma once

#include "installations/records/installation_line.h"
#include "installations/records/schedule_choice.h"

#include <QDateTime>

// An installation as lists, the calendar and the head of its card show it.
struct InstallationSummary {
    QString id = {};
    QString orderId = {};
    std::optional<int> orderRevision = {}; // the one that this was read with; installations have none of their own
    QString productionId = {};
    QString orderNumber = QStringLiteral("Без номера");
    QString clientName = QStringLiteral("Клиент не указан");
    QString clientPhone = {};
    QString address = QStringLiteral("Адрес не указан"); // these four: the installation's own, else the order's
    std::optional<int> floor = {};
    std::optional<bool> hasElevator = {};
    QString contactPhone = {};
    ScheduleChoice schedule = {};
    QString assigneeName = {};
    QString status = QStringLiteral("planned");
    double totalSale = 0; // roubles
    double totalCost = 0;
    bool isTaskConfirmed = false;
    bool areMaterialsConfirmed = false;
    bool isPricingComplete = true;
    int unpricedLineCount = 0;
    int conflictWarningCount = 0; // other installations of the same installer at the same time
    QJsonObject raw = {}; // as it was read: the order's products stand there only

    InstallationAssignee assignee() const; // without an id: nobody
};
InstallationSummary parseInstallationSummary(const QJsonObject& json);

// One entry of an installation's history.
struct InstallationEvent {
    QString label; // "Монтаж перенесён"
    QString actorName; // may be empty
    QJsonObject payload;
    std::optional<QDateTime> time; // local
};
InstallationEvent parseInstallationEvent(const QJsonObject& json);
QString installationEventLabel(const QString& code);

// An installation as its card opens it. What overrides the order's data is empty where the order's count.
struct InstallationRecord {
    InstallationSummary summary = {};
    QString addressOverride = {};
    std::optional<int> floorOverride = {};
    std::optional<bool> hasElevatorOverride = {};
    QString contactPhoneOverride = {};
    QJsonObject technicalAssignment{{QStringLiteral("version"), 1}}; // whole: see technical_assignment.h
    QString notes = {};
    QList<InstallationLine> lines = {};
    QList<InstallationEvent> events = {}; // the oldest first
};
InstallationRecord parseInstallation(const QJsonObject& answer);

// What counts where the installation says nothing of its own. Empty: not known.
struct SiteOfOrder {
    QString address;
    std::optional<int> floor;
    QString phone;
};
SiteOfOrder siteOfOrder(const InstallationRecord& record);
