#pragma once

#include "core/task.h"

#include <QHash>
#include <QString>

// The operating system's place for secrets. Calls take effect in their order.
class CredentialStore {
public:
    virtual ~CredentialStore() = default;
    virtual Task<QString> read(QString key) = 0; // empty when there is no such entry
    // An empty secret removes the entry. False: the secret is there, but only until the program ends.
    virtual Task<bool> write(QString key, QString secret) = 0;
};

// For tests: secrets last as long as the program.
class MemoryCredentialStore : public CredentialStore {
public:
    Task<QString> read(QString key) override { co_return secrets_.value(key); }
    Task<bool> write(QString key, QString secret) override
    {
        if (secret.isEmpty())
            secrets_.remove(key);
        else
            secrets_.insert(key, secret);
        co_return true;
    }

private:
    QHash<QString, QString> secrets_;
};
