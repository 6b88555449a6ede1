#pragma once

#include "api/api_reply.h"

#include <QHash>

std::optional<int> readRevision(const QJsonObject& json); // its member "revision"

// The highest revision seen of each order. The server refuses a write that names an older one.
class Revisions {
public:
    int remember(const QString& entityKey, int revision); // answers the one now in force: it never goes backwards
    std::optional<int> of(const QString& entityKey) const;
    // Notes the revision of an answer, from the object or else its entity tag, and writes it into an object without
    // one.
    QJsonObject apply(const QString& entityKey, QJsonObject json, const ApiReply* reply = nullptr);
    void forget() { revisions_.clear(); }

private:
    QHash<QString, int> revisions_;
};
