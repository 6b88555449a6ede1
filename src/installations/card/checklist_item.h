#pragma once

#include "core/task.h"

#include <QJsonObject>

#include <optional>

class QWidget;

// One thing that the installer must check. It stays the object that the server sent: whatever else stands in it is
// kept.
struct ChecklistItem {
    QString label = {};
    bool isRequired = true;
    bool isDone = false;

    static ChecklistItem of(const QJsonObject& item);
    QJsonObject onto(const QJsonObject& item) const; // only what differs; an empty one becomes a new item
};

// Asks for it. An empty object: a new one. Nothing: the member thought better of it.
Task<std::optional<ChecklistItem>> showChecklistItemDialog(QWidget& opener, QJsonObject item);
