#pragma once

#include "core/task.h"

#include <QHash>
#include <QString>

// The operating system's place for secrets. Both fail with a std::exception when there is none.
class CredentialStore {
public:
    virtual ~CredentialStore() = default;
    virtual Task<QString> read(QString key) = 0; // empty when there is no such entry
    virtual Task<> write(QString key, QString secret) = 0; // an empty secret removes the entry
};

// For tests, and for a session on a machine without a key ring: secrets last as long as the program.
class MemoryCredentialStore : public CredentialStore {
public:
    Task<QString> read(QString key) override { co_return secrets_.value(key); }
    Task<> write(QString key, QString secret) override
    {
        if (secret.isEmpty())
            secrets_.remove(key);
        else
            secrets_.insert(key, secret);
        co_return;
    }

private:
    QHash<QString, QString> secrets_;
};
