#pragma once

#include "api/api_client.h"
#include "core/replaced_words.h"

#include <functional>

// The change of one record, however many presses it takes. Its form sends whole records, so a colleague's work would be
// written over unseen.
struct RecordChange {
    std::function<Task<QJsonObject>(QJsonObject record)> update;
    std::function<Task<QList<QJsonObject>>()> read; // the list, as the server has it now
    std::function<QJsonObject(QJsonObject stored)> formOf; // what the form would send for it, untouched
    // As the form has them: of all its fields, and of entries in their lists by their ids. Empty for what isn't on the
    // screen; a forgotten one ends the debug build, for the member could not be told what he replaces.
    QHash<QString, QString> labels;
    WordsOfCodes words = {};
    QJsonObject opened; // the record that the form was filled with
    QString idKey = QStringLiteral("id"); // names the record in the list
    QString entryIdKey = QStringLiteral("id"); // names the entries of lists in the record
    QList<QJsonObject> attempts = {}; // what the member has typed and sent
    QList<ReplacedValue> told = {}; // what he was told of since
};

// Tells the member of a colleague's values, each as `replacedText` words it.
QString textOfConflict(const QStringList& theirs);

// What a colleague changed and the member did not touch stays, and so does what nobody touched, also when today's form
// would write it otherwise. Where both changed a field, it throws the colleague's value once, in words; the next press
// writes over it. Answers what the write answered or, when that got lost and the list shows the change, the record. The
// program stays open from the reading on.
Task<QJsonObject> changeKnowingly(ApiClient& api, std::shared_ptr<RecordChange> change, QJsonObject record);
