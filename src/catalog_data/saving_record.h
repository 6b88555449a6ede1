#pragma once

#include "api/api_client.h"
#include "catalog_data/changed_record.h"

#include <functional>

// How the form of one record of a list reaches the server. All of it may outlive the form and its page.
struct RecordSaving {
    std::function<Task<QJsonObject>(QJsonObject record)> create;
    std::function<Task<QJsonObject>(QString id, QJsonObject record)> update;
    std::function<Task<QList<QJsonObject>>()> read; // the list, as the server has it now
    std::function<QJsonObject(QJsonObject stored)> formOf; // what the form would send for it, untouched
    QHash<QString, QString> labels; // these two as in `RecordChange`
    WordsOfCodes words = {};
    QList<QJsonObject> shown; // the list that the form was opened from
};

// Brings the record with this id or, when it is empty, a new one to the server, however many presses that takes: it
// never writes over a colleague's work unseen, and makes one record, also when an answer is lost. Answers the record as
// the server has it, and throws what the server refuses. The program stays open meanwhile.
using SaveRecord = std::function<Task<QJsonObject>(QJsonObject record)>;
SaveRecord savingRecord(ApiClient& api, const QString& id, const RecordSaving& saving);
