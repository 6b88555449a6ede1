#pragma once

#include "core/task.h"

#include <QHash>
#include <QString>

// The operating system's place for secrets. Calls take effect in their order.
class CredentialStore {
public:
    virtual ~CredentialStore() = default;
    // Empty when there is no such entry, `unanswered` when nobody tells whether there is one.
    virtual Task<QString> read(QString key, QString unanswered = {}) = 0;
    // An empty secret removes the entry. False: the secret is there, but only until the program ends.
    virtual Task<bool> write(QString key, QString secret) = 0;
};

// For tests: secrets last as long as the program.
class MemoryCredentialStore : public CredentialStore {
public:
    Task<QString> read(QString key, QString unanswered = {}) override
    {
        co_return isSilent ? unanswered : secrets_.value(key);
    }
    Task<bool> write(QString key, QString secret) override
    {
        if (secret.isEmpty())
            secrets_.remove(key);
        else
            secrets_.insert(key, secret);
        co_return true;
    }

    bool isSilent = false; // as a key ring that has gone

private:
    QHash<QString, QString> secrets_;
};
