#include "installations/records/installation_assignee.h"

#include "installations/records/lenient_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

QJsonValue assigneeToJson(const AssigneeRef& assignee)
{
    return assignee.id.isEmpty() ? QJsonValue() : QJsonObject{{u"kind"_s, assignee.kind}, {u"id"_s, assignee.id}};
}

InstallationAssignee parseAssignee(const QJsonObject& json)
{
    QJsonObject person = json;
    const QJsonObject user = firstMap(json, {"user"_L1});
    for (auto field = user.begin(); field != user.end(); ++field)
        person.insert(field.key(), field.value());
    const InstallationAssignee usual;
    return {.id = firstText(person, {"id"_L1, "user_id"_L1, "installer_id"_L1}),
        .name = firstTextOr(person, {"full_name"_L1, "name"_L1, "display_name"_L1, "installer_name"_L1}, usual.name),
        .phone = firstText(person, {"phone"_L1}),
        .kind = firstTextOr(person, {"kind"_L1}, usual.kind),
        .organization = firstText(person, {"organization"_L1}),
        .isActive = boolOf(person, u"is_active", true)};
}

QList<InstallationAssignee> installerChoices(QList<InstallationAssignee> known, const InstallationAssignee& present)
{
    known.removeIf([&](const InstallationAssignee& one) { return !one.isActive && one.id != present.id; });
    if (!present.id.isEmpty() && std::ranges::find(known, present.id, &InstallationAssignee::id) == known.end())
        known.append(present);
    return known;
}
