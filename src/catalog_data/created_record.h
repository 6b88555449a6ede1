#pragma once

#include "api/api_client.h"

#include <functional>
#include <optional>

// What a new record has become whose answer got lost: one that was not in the list before and carries all that was
// sent. Without this the next press would make a second one.
std::optional<QJsonObject> createdRecord(
    const QList<QJsonObject>& before, const QList<QJsonObject>& now, const QJsonObject& sent);

// The making of one new record, however many presses it takes.
struct RecordCreation {
    std::function<Task<QJsonObject>(QJsonObject record)> create;
    // For a record that had been made unheard and was typed anew since; without it that makes another one.
    std::function<Task<QJsonObject>(QString id, QJsonObject record)> update = {};
    std::function<Task<QList<QJsonObject>>()> read; // the list, as the server has it now
    QList<QJsonObject> before; // the list without it
    QJsonObject unheard = {}; // was sent, and no answer came: nobody knows whether it exists
    QString madeId = {}; // it does, and is changed from now on: what it carries may differ from what was sent first
};

// Answers the record as the server has it, or throws what the server refuses. After a lost answer it looks first. The
// program stays open meanwhile.
Task<QJsonObject> createOnce(ApiClient& api, std::shared_ptr<RecordCreation> creation, QJsonObject record);
