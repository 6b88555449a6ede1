#pragma once

#include <QColor>
#include <QJsonObject>
#include <QStringList>

// What people read of a position's status.
struct PositionStatusText {
    QString line; // "Нужна проверка"; empty when nothing is known
    QColor color;
    QStringList reasons; // that stop the position, or want to be looked at
    QStringList messages; // that stop nothing
    QStringList codes; // for support
};

struct PositionStatusParts {
    bool hasMessages = true;
    bool hasCodes = true;
    bool isWhole = true; // else there are steps that nobody has come to yet
};
PositionStatusText positionStatusText(const QJsonObject& status, PositionStatusParts parts = {});

// Who only has not chosen yet did nothing wrong: "blocked" becomes "input_required" then.
QString blockedAsInputRequired(const QString& status, const QStringList& reasons);
