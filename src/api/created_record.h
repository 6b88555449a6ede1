#pragma once

#include "api/api_client.h"
#include "api/lost_answer.h"

#include <functional>
#include <optional>

// Whether a new entry of the list is what was sent: by itself one that carries all of it.
using IsMade = std::function<bool(const QJsonObject& there, const QJsonObject& sent)>;
bool carriesAll(const QJsonObject& there, const QJsonObject& sent);

// What a new record has become whose answer got lost: one that was not in the list before. Without this the next press
// would make a second one.
std::optional<QJsonObject> createdRecord(const QList<QJsonObject>& before, const QList<QJsonObject>& now,
    const QJsonObject& sent, const IsMade& isMade = carriesAll);

// The making of one new record, however many presses it takes.
struct RecordCreation {
    std::function<Task<QJsonObject>(QJsonObject record)> create;
    // For a record that had been made unheard and was typed anew since; without it that makes another one.
    std::function<Task<QJsonObject>(QString id, QJsonObject record)> update = {};
    std::function<Task<QList<QJsonObject>>()> read; // the list, as the server has it now
    QList<QJsonObject> before; // the list without it
    IsMade isMade = carriesAll;
    std::shared_ptr<Unanswered<QJsonObject>> earlier = std::make_shared<Unanswered<QJsonObject>>();
    QList<QJsonObject> sent = {}; // with each attempt: any of them may have made it
    QJsonObject madeFrom = {}; // what was sent for a record that was found later
    QString madeId = {}; // it is changed from now on: what it carries may differ from what was sent first
};

// Answers the record as the server has it, or throws what the server refuses. While an attempt has no answer it looks
// for it before it sends anything. The program stays open meanwhile.
Task<QJsonObject> createOnce(ApiClient& api, std::shared_ptr<RecordCreation> creation, QJsonObject record);
