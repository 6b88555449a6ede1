#pragma once

#include <QJsonObject>
#include <QString>

// A profile system as its form holds it, with the texts as they were typed.
struct ProfileSystemFields {
    QString brand, series, notes;
    QString type = QStringLiteral("window"); // or "door"
    QString grooveAxis; // "9" or "13", mm; empty: not set
    QString sealThickness; // under strike plates, mm
    bool isActive = true;

    static ProfileSystemFields of(const QJsonObject& system);
    QJsonObject record(const QJsonObject& before) const; // for the server; `before` is empty for a new system
    bool operator==(const ProfileSystemFields&) const = default;
};

// What stands below a field, or nothing.
QString missingTextProblem(const QString& typed);
QString sealThicknessProblem(const QString& typed);
