#include "installations/card/installation_draft.h"

#include "installations/records/days_and_hours.h"
#include "installations/records/installation_requests.h"
#include "installations/records/technical_assignment.h"

#include <algorithm>

using namespace Qt::StringLiterals;

InstallationDraft InstallationDraft::of(const InstallationRecord& record)
{
    return {.orderId = record.summary.orderId,
        .schedule = record.summary.schedule,
        .address = record.addressOverride,
        .floor = record.floorOverride ? QString::number(*record.floorOverride) : QString(),
        .phone = record.contactPhoneOverride,
        .hasElevator = record.hasElevatorOverride,
        .notes = record.notes,
        .assignment = withPresentKeys(record.technicalAssignment),
        .lines = record.lines};
}

namespace {

bool savesTheSame(const InstallationLine& a, const InstallationLine& b) // whatever their ids
{
    const auto bodyOf = [](InstallationLine line) {
        line.id.clear();
        return installationLineToJson(line, 0);
    };
    return bodyOf(a) == bodyOf(b);
}

// With the prices of materials: a colleague may have had them read anew.
QJsonObject fieldsOf(const InstallationLine& line)
{
    QJsonObject fields = installationLineToJson(line, 0);
    insertIfSet(fields, u"unit_sale_price", line.unitSalePrice);
    insertIfSet(fields, u"unit_cost_price", line.unitCostPrice);
    return fields;
}

QJsonObject fieldsOf(const InstallationDraft& draft)
{
    QJsonObject fields = fieldsOf(draft.schedule);
    fields.insert("order_id"_L1, draft.orderId);
    fields.insert("address"_L1, draft.address);
    fields.insert("floor"_L1, draft.floor);
    fields.insert("phone"_L1, draft.phone);
    fields.insert("has_elevator"_L1, draft.hasElevator ? QJsonValue(*draft.hasElevator) : QJsonValue());
    fields.insert("notes"_L1, draft.notes);
    fields.insert("assignment"_L1, draft.assignment);
    QJsonArray lines;
    for (const InstallationLine& line : draft.lines)
        lines.append(fieldsOf(line));
    fields.insert("lines"_L1, lines);
    return fields;
}

const InstallationLine* lineWithId(const QList<InstallationLine>& lines, const QString& id)
{
    const auto found = std::ranges::find(lines, id, &InstallationLine::id);
    return id.isEmpty() || found == lines.end() ? nullptr : &*found;
}

bool areOneMaterial(const InstallationLine& one, const InstallationLine& other)
{
    using enum InstallationLineKind;
    return one.kind == material && other.kind == material && !one.catalogItemId.isEmpty()
        && one.catalogItemId == other.catalogItemId;
}

// A new line whose answer got lost stands among the newest by now: it is that one, and not a second one like it. So is
// a material that a colleague has added meanwhile.
void recogniseNewLines(QList<InstallationLine>& lines, const QList<InstallationLine>& newest)
{
    for (InstallationLine& line : lines) {
        const auto isIt = [&](const InstallationLine& one) {
            return !lineWithId(lines, one.id) && (savesTheSame(one, line) || areOneMaterial(one, line));
        };
        if (const auto found = std::ranges::find_if(newest, isIt); line.id.isEmpty() && found != newest.end())
            line.id = found->id;
    }
}

// Each as it stands in one of both versions; some may be made of both.
QList<InstallationLine> linesWith(const QJsonArray& merged, const EditedDraft& versions)
{
    const QList<InstallationLine>& newest = versions.now.lines;
    QList<InstallationLine> whole = newest + versions.mine.lines, lines;
    for (const QJsonObject& fields : objectsOf(merged)) {
        const auto same = std::ranges::find(whole, fields, [](const InstallationLine& line) { return fieldsOf(line); });
        if (same != whole.end()) {
            lines.append(*same);
            whole.erase(same); // two may say the same
        } else {
            const InstallationLine line = parseInstallationLine(fields);
            const InstallationLine* now = lineWithId(newest, line.id);
            lines.append(now ? withSums(line, *now) : line);
        }
        if (!lineWithId(newest, lines.last().id))
            lines.last().id.clear(); // a colleague removed it: the server no longer knows the id
    }
    return lines;
}

} // namespace

MergedDraft mergedDraft(EditedDraft versions)
{
    const QList<InstallationLine>& newest = versions.now.lines;
    recogniseNewLines(versions.mine.lines, newest);
    recogniseNewLines(versions.opened.lines, newest);
    EditedVersions documents{.opened = fieldsOf(versions.opened),
        .mine = fieldsOf(versions.mine),
        .now = fieldsOf(versions.now),
        .idKeys = {u"id"_s, u"label"_s}}; // entries of a checklist need not have an id
    for (InstallationDraft& attempt : versions.attempts) {
        recogniseNewLines(attempt.lines, newest);
        documents.attempts.append(fieldsOf(attempt));
    }
    const auto [fields, replaced] = mergedChanges(documents);
    const QJsonValue hasElevator = fields.value("has_elevator"_L1);
    return {{.orderId = textOf(fields, u"order_id"),
                .schedule = scheduleWith(fields, versions.now.schedule, versions.mine.schedule),
                .address = textOf(fields, u"address"),
                .floor = textOf(fields, u"floor"),
                .phone = textOf(fields, u"phone"),
                .hasElevator = hasElevator.isBool() ? std::optional(hasElevator.toBool()) : std::nullopt,
                .notes = textOf(fields, u"notes"),
                .assignment = objectOf(fields, u"assignment"),
                .lines = linesWith(listOf(fields, u"lines"), versions)},
        replaced};
}

// Where an entry stands: as it is, for ids of the server may come twice; else the one with its id; one without an id is
// told by what it says.
template <typename Entry, typename IdOf, typename SaysTheSame>
static qsizetype placeIn(const QList<Entry>& list, const Entry& entry, IdOf idOf, SaysTheSame saysTheSame)
{
    if (const qsizetype same = list.indexOf(entry); same >= 0)
        return same;
    const QString id = idOf(entry);
    const auto found = std::ranges::find_if(
        list, [&](const Entry& other) { return id.isEmpty() ? saysTheSame(entry, other) : idOf(other) == id; });
    return found == list.end() ? -1 : found - list.begin();
}

qsizetype placeOf(const InstallationLine& line, const QList<InstallationLine>& lines)
{
    return placeIn(
        lines, line, [](const InstallationLine& one) { return one.id; }, savesTheSame);
}

qsizetype placeOf(const QJsonObject& item, const QList<QJsonObject>& checklist)
{
    return placeIn(
        checklist, item, [](const QJsonObject& one) { return textOf(one, u"id"); }, std::equal_to());
}

QJsonObject installationToJson(const InstallationDraft& draft, bool isNew, bool allowConflict)
{
    const auto floor = parseInteger(draft.floor);
    QJsonObject json{{u"assignee"_s, assigneeToJson(draft.schedule.assignee)},
        {u"scheduled_start_date"_s, textOrNull(formatIsoDate(draft.schedule.startDate))},
        {u"scheduled_end_date"_s, textOrNull(formatIsoDate(draft.schedule.endDate))},
        {u"scheduled_start_time"_s, textOrNull(draft.schedule.startTime)},
        {u"scheduled_end_time"_s, textOrNull(draft.schedule.endTime)},
        {u"address_override"_s, textOrNull(draft.address.trimmed())},
        {u"floor_override"_s, floor ? QJsonValue(*floor) : QJsonValue()},
        {u"has_elevator_override"_s, draft.hasElevator ? QJsonValue(*draft.hasElevator) : QJsonValue()},
        {u"contact_phone_override"_s, textOrNull(draft.phone.trimmed())},
        {u"technical_assignment"_s, technicalAssignmentToJson(draft.assignment)},
        {u"notes"_s, textOrNull(draft.notes.trimmed())}, {u"allow_conflict"_s, allowConflict}};
    if (isNew)
        json.insert("order_id"_L1, draft.orderId);
    return json;
}

Task<InstallationRecord> writeInstallationCard(
    ApiClient& api, std::shared_ptr<InstallationRecord> saved, InstallationDraft draft, bool allowConflict)
{
    const auto bothWrites = api.announceWrite();
    const QString id = saved->summary.id;
    const bool haveLinesChanged = installationLinesToJson(draft.lines) != installationLinesToJson(saved->lines);
    const QJsonObject body = installationToJson(draft, id.isEmpty(), allowConflict);
    const Guard order{draft.orderId, saved->summary.orderRevision};
    const auto first = id.isEmpty() ? createInstallation(api, order, body) : updateInstallation(api, id, order, body);
    const InstallationRecord written = co_await first;
    *saved = written;
    if (!haveLinesChanged)
        co_return written;
    const InstallationRecord whole = co_await replaceInstallationLines(
        api, written.summary.id, {draft.orderId, written.summary.orderRevision}, draft.lines);
    *saved = whole;
    co_return whole;
}
