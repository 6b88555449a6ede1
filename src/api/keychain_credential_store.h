#pragma once

#include "api/credential_store.h"

#include <chrono>

namespace QKeychain {
class Job;
}

// The Windows credential store, or the key ring of a Linux desktop. Where there is none, or where it refuses or hangs,
// secrets stay in memory and the member signs in again next time; it never fails and never keeps anybody waiting long.
class KeychainCredentialStore : public QObject, public CredentialStore {
public:
    explicit KeychainCredentialStore(std::chrono::milliseconds patience = std::chrono::seconds(10))
        : patience_(patience)
    {
    }

    Task<QString> read(QString key, QString unanswered = {}) override;
    Task<bool> write(QString key, QString secret) override;

private:
    struct Reply {
        int error;
        QString secret;
    };
    Task<Reply> ask(QKeychain::Job* job);

    std::chrono::milliseconds patience_; // a locked key ring asks the member for its password meanwhile
    bool isHanging_ = false; // a request is past that time; the key ring takes them one by one
    QHash<QString, QString> unsaved_; // what the key ring has not taken
};
