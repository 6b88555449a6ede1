#include "installations/records/technical_assignment.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

static constexpr std::array formerAssignmentKeys{"summary"_L1, "preparation"_L1, "requirements"_L1, "safety"_L1,
    "acceptance"_L1}; // in the order of the present ones

QJsonObject withPresentKeys(QJsonObject assignment)
{
    for (std::size_t i = 0; i < assignmentTextKeys.size(); ++i) {
        const QJsonValue former = assignment.take(formerAssignmentKeys[i]);
        const QJsonValue present = std::as_const(assignment).value(assignmentTextKeys[i]);
        if ((present.isUndefined() || present.isNull()) && former.isString())
            assignment.insert(assignmentTextKeys[i], former);
    }
    return assignment;
}

QJsonObject technicalAssignmentToJson(QJsonObject assignment)
{
    assignment = withPresentKeys(assignment);
    assignment.insert("version"_L1, 1);
    for (const QLatin1StringView key : assignmentTextKeys) {
        const QJsonValue value = std::as_const(assignment).value(key);
        if (!value.isString())
            continue;
        const QString text = value.toString().trimmed();
        if (text.isEmpty())
            assignment.remove(key);
        else
            assignment.insert(key, text);
    }
    return assignment;
}

QList<QJsonObject> checklistOf(const QJsonObject& assignment)
{
    return objectsOf(listOf(assignment, u"checklist"));
}
