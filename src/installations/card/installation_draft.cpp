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

bool savesTheSame(const InstallationLine& a, const InstallationLine& b)
{
    const auto bodyOf = [](InstallationLine line) {
        line.id.clear();
        return installationLineToJson(line, 0);
    };
    return bodyOf(a) == bodyOf(b);
}

namespace {

template <typename Value> Value newestUnlessChanged(const Value& mine, const Value& newest, const Value& shown)
{
    return mine == shown ? newest : mine;
}

// How the entries of a list are told apart. Those that the server has not seen yet may have no id.
template <typename Entry> struct EntryRules {
    QString (*idOf)(const Entry& entry);
    bool (*saysTheSame)(const Entry& a, const Entry& b);

    auto find(const QList<Entry>& list, const Entry& entry) const
    {
        const QString id = idOf(entry);
        return std::ranges::find_if(
            list, [&](const Entry& other) { return id.isEmpty() ? saysTheSame(entry, other) : idOf(other) == id; });
    }
    bool has(const QList<Entry>& list, const Entry& entry) const { return find(list, entry) != list.end(); }
    qsizetype placeOf(const Entry& entry, const QList<Entry>& list) const
    {
        if (const qsizetype same = list.indexOf(entry); same >= 0) // ids of the server may come twice
            return same;
        return has(list, entry) ? find(list, entry) - list.begin() : -1;
    }
};

// The member's order and changes stay; what a colleague added comes last, what he removed goes unless the member has
// changed it. A new entry whose answer was lost stands among the newest by now and is not added twice.
template <typename Entry>
QList<Entry> mergedList(
    const QList<Entry>& mine, const QList<Entry>& newest, const QList<Entry>& shown, const EntryRules<Entry>& rules)
{
    if (mine == shown)
        return newest;
    QList<Entry> known, added, merged;
    for (const Entry& entry : newest)
        (rules.has(shown, entry) ? known : added).append(entry);
    for (const Entry& entry : mine) {
        const auto before = rules.find(shown, entry);
        const bool isNew = before == shown.end(), isUntouched = !isNew && *before == entry;
        QList<Entry>& place = isNew ? added : known;
        const auto now = rules.find(place, entry);
        if (now == place.end()) {
            if (!isUntouched)
                merged.append(entry);
            continue;
        }
        merged.append(isUntouched || rules.saysTheSame(entry, *now) ? *now : entry);
        place.erase(now);
    }
    return merged + added;
}

const EntryRules<InstallationLine> lineRules{[](const InstallationLine& line) { return line.id; }, savesTheSame};
const EntryRules<QJsonObject> checklistRules{[](const QJsonObject& entry) { return textOf(entry, u"id"); },
    [](const QJsonObject& a, const QJsonObject& b) { return a == b; }};

QList<InstallationLine> mergedLines(
    const QList<InstallationLine>& mine, const QList<InstallationLine>& newest, const QList<InstallationLine>& shown)
{
    QList<InstallationLine> lines = mergedList(mine, newest, shown, lineRules);
    for (InstallationLine& line : lines)
        if (!line.id.isEmpty() && !lineRules.has(newest, line))
            line.id.clear(); // a colleague removed it: the server no longer knows the id
    return lines;
}

// Without a last day it takes one.
std::pair<QDate, QDate> daysOf(const ScheduleChoice& schedule)
{
    return {schedule.startDate, schedule.endDate.isValid() ? schedule.endDate : schedule.startDate};
}

QJsonObject mergedAssignment(const QJsonObject& mine, const QJsonObject& newest, const QJsonObject& shown)
{
    QJsonObject merged = newest;
    for (const QString& key : mine.keys() + shown.keys()) {
        const QJsonValue value = mine.value(key);
        if (value == shown.value(key))
            continue;
        if (value.isUndefined())
            merged.remove(key);
        else
            merged.insert(key, value);
    }
    if (mine.value("checklist"_L1) != shown.value("checklist"_L1))
        merged.insert("checklist"_L1,
            listToJson(mergedList(checklistOf(mine), checklistOf(newest), checklistOf(shown), checklistRules)));
    return merged;
}

} // namespace

qsizetype placeOf(const InstallationLine& line, const QList<InstallationLine>& lines)
{
    return lineRules.placeOf(line, lines);
}

qsizetype placeOf(const QJsonObject& item, const QList<QJsonObject>& checklist)
{
    return checklistRules.placeOf(item, checklist);
}

InstallationDraft InstallationDraft::onTopOf(const InstallationDraft& newest, const InstallationDraft& shown) const
{
    InstallationDraft draft = *this;
    const auto take = [&](auto... members) {
        ((draft.*members = newestUnlessChanged(this->*members, newest.*members, shown.*members)), ...);
    };
    take(&InstallationDraft::orderId, &InstallationDraft::address, &InstallationDraft::floor, &InstallationDraft::phone,
        &InstallationDraft::hasElevator, &InstallationDraft::notes);

    // The first day of one and the last day of the other would make a period that nobody chose.
    const bool keepsDays = daysOf(schedule) != daysOf(shown.schedule) && daysOf(schedule) != daysOf(newest.schedule);
    const ScheduleChoice& days = keepsDays ? schedule : newest.schedule;
    const auto takeTime = [&](auto member) {
        return newestUnlessChanged(schedule.*member, newest.schedule.*member, shown.schedule.*member);
    };
    draft.schedule = {.startDate = days.startDate,
        .endDate = days.endDate,
        .startTime = takeTime(&ScheduleChoice::startTime),
        .endTime = takeTime(&ScheduleChoice::endTime),
        .assignee = takeTime(&ScheduleChoice::assignee)};
    draft.assignment = mergedAssignment(assignment, newest.assignment, shown.assignment);
    draft.lines = mergedLines(lines, newest.lines, shown.lines);
    return draft;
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
    const QJsonObject body = installationToJson(draft, id.isEmpty(), allowConflict);
    const Guard order{draft.orderId, saved->summary.orderRevision};
    const auto first = id.isEmpty() ? createInstallation(api, order, body) : updateInstallation(api, id, order, body);
    const InstallationRecord written = co_await first;
    *saved = written;
    const InstallationRecord whole = co_await replaceInstallationLines(
        api, written.summary.id, {draft.orderId, written.summary.orderRevision}, draft.lines);
    *saved = whole;
    co_return whole;
}
