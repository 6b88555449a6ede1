#pragma once

#include <QJsonObject>

#include <optional>

// What a new record has become whose answer got lost: one that was not in the list before and carries all that was
// sent. Without this the next press would make a second one.
std::optional<QJsonObject> createdRecord(
    const QList<QJsonObject>& before, const QList<QJsonObject>& now, const QJsonObject& sent);
