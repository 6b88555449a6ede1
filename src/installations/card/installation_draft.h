#pragma once

#include "api/api_client.h"
#include "core/merged_changes.h"
#include "installations/records/installation_record.h"

#include <memory>

// What the card shows and the member edits. What differs from the server's record is his change.
struct InstallationDraft {
    QString orderId = {};
    ScheduleChoice schedule = {};
    QString address = {}; // empty, like the next three: as in the order
    QString floor = {}; // as typed
    QString phone = {};
    std::optional<bool> hasElevator = {};
    QString notes = {};
    QJsonObject assignment = {}; // whole, unknown keys too; texts stand under `assignmentTextKeys`
    QList<InstallationLine> lines = {};

    static InstallationDraft of(const InstallationRecord& record);
    bool operator==(const InstallationDraft&) const = default;
};

// What a save writes when a colleague may have saved meanwhile: what `mine` has changed since it was `opened`, on top
// of what stands there `now`.
struct EditedDraft {
    InstallationDraft opened, mine, now;
    QList<InstallationDraft> attempts = {}; // his own, whose answers got lost
};
struct MergedDraft {
    InstallationDraft draft;
    QList<ReplacedValue> replaced; // of the colleague's: the member has to be told first. See `colleaguesText`
};
MergedDraft mergedDraft(EditedDraft versions);

// Where an entry stands that was shown a moment ago; -1: it has gone. One without an id is told by what it says.
qsizetype placeOf(const InstallationLine& line, const QList<InstallationLine>& lines);
qsizetype placeOf(const QJsonObject& item, const QList<QJsonObject>& checklist);

QJsonObject installationToJson(const InstallationDraft& draft, bool isNew, bool allowConflict); // without the lines

// Creates or patches, then replaces the lines if they have changed, also when the card has gone. `saved` moves on with
// each write: when the second one fails, the next attempt patches what the first has made.
Task<InstallationRecord> writeInstallationCard(
    ApiClient& api, std::shared_ptr<InstallationRecord> saved, InstallationDraft draft, bool allowConflict);
