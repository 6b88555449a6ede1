#pragma once

#include "api/credential_store.h"

#include <QSettings>

// Keeps the session's token across runs in the system's credential store. Earlier clients kept it in the plain
// preferences: such a token moves over once and is removed from there on every write.
class AccessTokenStore : public QObject {
public:
    AccessTokenStore(CredentialStore& credentials, QSettings& preferences)
        : credentials_(credentials), preferences_(preferences)
    {
    }

    Task<QString> readToken(); // empty: none
    // Writes are done one by one, in the order of the calls.
    Task<> writeToken(QString token);
    // Does nothing when another one is stored: a second client on this computer may have signed in meanwhile.
    Task<> deleteToken(QString token);

private:
    Task<> replaceToken(std::optional<Task<>> previous, QString token, std::optional<QString> expected);
    QString readLegacyToken() const;
    void removeLegacyToken();

    CredentialStore& credentials_;
    QSettings& preferences_;
    std::optional<Task<>> lastWrite_;
};
