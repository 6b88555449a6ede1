#pragma once

#include "core/json.h"

// Whom an installation is given to.
struct AssigneeRef {
    QString kind = QStringLiteral("member"); // the server's word for it: a member of the company, or somebody outside
    QString id = {}; // empty: nobody

    bool operator==(const AssigneeRef&) const = default;
};
QJsonValue assigneeToJson(const AssigneeRef& assignee); // null for nobody

// A person or a crew that installs.
struct InstallationAssignee {
    QString id = {};
    QString name = QStringLiteral("Монтажник");
    QString phone = {};
    QString kind = QStringLiteral("member");
    QString organization = {};
    bool isActive = true;

    AssigneeRef ref() const { return id.isEmpty() ? AssigneeRef() : AssigneeRef{kind, id}; }
    bool operator==(const InstallationAssignee&) const = default;
};
InstallationAssignee parseAssignee(const QJsonObject& json);

// Those who can be assigned. The present one is always among them, also when he has left or the company's list lacks
// him.
QList<InstallationAssignee> installerChoices(QList<InstallationAssignee> known, const InstallationAssignee& present);
