#pragma once

#include "api/api_client.h"

#include <functional>

// A list of which the server answers only a part at a time.
struct LongList {
    QString name; // of the request within the program
    int partSize; // that is asked for
    std::function<Task<QList<QJsonObject>>(int skip)> readPart;
    std::function<void(QList<QJsonObject> entries)> showFirstPart = {}; // while the others are on their way
};

Task<QList<QJsonObject>> getAllParts(ApiClient& api, LongList list);

// Whether the last read had to end after the first part, because the server answers no other: there may be more, and
// whoever shows the list says so.
bool isListCut(ApiClient& api, const QString& name);

void addSkip(QUrlQuery& query, int skip); // the first part is asked for without one
