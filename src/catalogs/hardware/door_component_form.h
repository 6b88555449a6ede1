#pragma once

#include <QJsonObject>
#include <QList>
#include <QString>

// A part of a door as its editor holds it, with the numbers as they were typed.
struct DoorComponentForm {
    QString systemId; // empty: the catalog has no system to choose
    QString group = QStringLiteral("handle");
    QString kind = QStringLiteral("lever_handle_set"); // one of the group's
    QString name, article, manufacturer, supplier;
    QString quantity = QStringLiteral("1"); // for one door
    QString unit = QStringLiteral("шт");
    QString backset; // mm
    QString sortOrder = QStringLiteral("100"); // within its kind
    QString notes;
    bool isActive = true;

    bool operator==(const DoorComponentForm&) const = default;
};

// An empty component: a new one. It belongs to the first system until another one is chosen.
DoorComponentForm initDoorComponentEditor(const QJsonObject& component, const QList<QJsonObject>& systems);

// What goes to the server. A group or kind that the form cannot show goes back as it came in `before`, unless the
// member chose another one.
QJsonObject doorComponentFormToJson(const DoorComponentForm& form, const QJsonObject& before);

QString doorSystemLabel(const QJsonObject& system);

// The kinds of a group that can be chosen, in their order.
QStringList doorKindsOf(const QString& group);
