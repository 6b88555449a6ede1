#pragma once

#include "api/credential_store.h"

#include <QSettings>

// Which stored session a window replaces or removes. Another window may have signed in or out since its own began.
enum class StoredSession { any, ownOnly };

// Keeps the session's token across runs in the system's credential store, one for all windows of the program. Earlier
// clients kept it in the plain preferences: such a token moves over once and is removed from there on every write.
class AccessTokenStore : public QObject {
public:
    AccessTokenStore(CredentialStore& credentials, QSettings& preferences)
        : credentials_(credentials), preferences_(preferences)
    {
    }

    Task<QString> readToken(); // its session is now this window's own; empty: none
    // Writes are done one by one, in the order of the calls. A sign-in takes the place of any session, a sign-out
    // removes any. Another token for the own session is kept only while that one is stored: after a sign-out in another
    // window nothing brings it back. A token that the server refuses goes alone: another window may have a newer one.
    Task<> writeToken(QString token, StoredSession replaced);
    Task<> deleteToken(StoredSession removed);

    // The same in all windows that share the session, whatever tokens the server has given them since.
    QString ownSession() const { return own_.session; }
    Task<bool> isOwnSessionStored(); // also while the credential store doesn't answer

private:
    struct Own {
        QString session, token; // of this window, the token as it last was
    };

    Task<> replaceToken(std::optional<Task<>> previous, QString token, StoredSession replaced, Own own);
    Task<QString> storedToken();
    Task<QString> storedSession(Own unanswered = {});
    QString readLegacyToken() const;
    void removeLegacyToken();

    CredentialStore& credentials_;
    QSettings& preferences_;
    std::optional<Task<>> lastWrite_;
    Own own_;
};
