#pragma once

#include "api/api_client.h"
#include "installations/records/installation_record.h"
#include "ui/dialogs/notices.h"

// What the server can do with installations. Each belongs to an order and is written under that order's revision: a
// write names the order and, from an open form, the revision that it shows (`summary.orderRevision`); without one it
// goes under the highest one seen. Every answer raises it.

struct InstallationsQuery {
    QDate from = {}, to = {}; // null: open
    QString status = {};
    QString search = {};

    bool operator==(const InstallationsQuery&) const = default;
};
Task<QList<InstallationSummary>> fetchInstallations(ApiClient& api, InstallationsQuery query);
Task<InstallationRecord> fetchInstallation(ApiClient& api, QString id);

// The same for an installer, who may see his own only.
Task<QList<InstallationSummary>> fetchMyInstallations(ApiClient& api, InstallationsQuery query); // without a search
Task<InstallationRecord> fetchMyInstallation(ApiClient& api, QString id);

Task<InstallationRecord> createInstallation(ApiClient& api, Guard order, QJsonObject body);
Task<InstallationRecord> updateInstallation(ApiClient& api, QString id, Guard order, QJsonObject body);
Task<InstallationRecord> replaceInstallationLines(
    ApiClient& api, QString id, Guard order, QList<InstallationLine> lines);
Task<InstallationRecord> rescheduleInstallation(
    ApiClient& api, QString id, Guard order, ScheduleChoice schedule, bool allowConflict);
Task<InstallationRecord> refreshInstallationPrices(ApiClient& api, QString id, Guard order);
// "confirm-task", "confirm-materials", "start", "complete", "cancel"
Task<InstallationRecord> postInstallationAction(
    ApiClient& api, QString id, Guard order, QString action, QJsonObject body);
Task<QList<MaterialSuggestion>> fetchMaterialSuggestions(ApiClient& api, QString id); // changes nothing

Task<DownloadedFile> fetchInstallationAssignmentPdf(ApiClient& api, QString id);
Task<DownloadedFile> fetchMyInstallationAssignmentPdf(ApiClient& api, QString id);

// The installer is busy at that time. Any 409 says so but the one that tells of a newer revision of the order.
bool isScheduleOverlap(const std::exception& failure);

// When the schedule overlaps, asks and sends once more. The question's text follows the server's message. Nothing: the
// member thought better of it. `asker` is who owns the dialogs: with it the questions end.
using SendSchedule = std::function<Task<InstallationRecord>(bool allowConflict)>;
Task<std::optional<InstallationRecord>> sendSchedule(
    QObject& asker, Dialogs& dialogs, Confirmation overlap, SendSchedule send);
