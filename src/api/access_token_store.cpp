#include "api/access_token_store.h"

#include <QCryptographicHash>

using namespace Qt::StringLiterals;

namespace {
const QString tokenEntry = u"rivton.auth.access_token.v1"_s;
const QString sessionEntry = u"rivton.auth.session.v1"_s; // whose token that is
const QString legacyEntry = u"orvanta_auth_token"_s;

QString sessionBegunWith(const QString& token)
{
    return QString::fromLatin1(QCryptographicHash::hash(token.toUtf8(), QCryptographicHash::Sha256).toHex().left(16));
}
} // namespace

Task<QString> AccessTokenStore::readToken()
{
    const QString before = own_.session;
    const QString token = co_await storedToken();
    const QString session = co_await storedSession();
    if (own_.session == before) // else a member has signed in meanwhile
        own_ = {session, token};
    co_return token;
}

Task<QString> AccessTokenStore::storedToken()
{
    const QString token = (co_await credentials_.read(tokenEntry)).trimmed();
    if (!token.isEmpty())
        co_return token;
    const QString legacy = readLegacyToken();
    if (legacy.isEmpty())
        co_return QString();

    if (!co_await credentials_.write(tokenEntry, legacy))
        co_return legacy; // nothing else would keep it until the next start: it stays where it is
    if ((co_await credentials_.read(tokenEntry)).trimmed() != legacy)
        throw std::runtime_error("Не удалось безопасно перенести сессию Rivton");
    removeLegacyToken();
    co_return legacy;
}

// An earlier client named none.
Task<QString> AccessTokenStore::storedSession(Own unanswered)
{
    const QString token = (co_await credentials_.read(tokenEntry, unanswered.token)).trimmed();
    if (token.isEmpty())
        co_return QString();
    const QString session = co_await credentials_.read(sessionEntry, unanswered.session);
    co_return session.isEmpty() ? sessionBegunWith(token) : session;
}

Task<bool> AccessTokenStore::isOwnSessionStored()
{
    co_return co_await storedSession(own_) == own_.session;
}

Task<> AccessTokenStore::writeToken(QString token, StoredSession replaced)
{
    if (replaced == StoredSession::any)
        own_.session = sessionBegunWith(token);
    own_.token = token;
    lastWrite_ = replaceToken(lastWrite_, token, replaced, own_);
    return *lastWrite_;
}

Task<> AccessTokenStore::deleteToken(StoredSession removed)
{
    lastWrite_ = replaceToken(lastWrite_, {}, removed, own_);
    return *lastWrite_;
}

Task<> AccessTokenStore::replaceToken(std::optional<Task<>> previous, QString token, StoredSession replaced, Own own)
{
    if (previous) {
        try {
            co_await *previous;
        } catch (const std::exception&) { // told to the one who asked for that write
        }
    }
    removeLegacyToken();
    if (replaced == StoredSession::ownOnly) {
        const QString stored = (co_await credentials_.read(tokenEntry)).trimmed();
        const bool isOwn = token.isEmpty() ? stored == own.token : co_await storedSession() == own.session;
        if (!isOwn)
            co_return;
    }
    co_await credentials_.write(tokenEntry, token);
    co_await credentials_.write(sessionEntry, token.isEmpty() ? QString() : own.session);
}

QString AccessTokenStore::readLegacyToken() const
{
    return preferences_.value(legacyEntry).toString().trimmed();
}

void AccessTokenStore::removeLegacyToken()
{
    preferences_.remove(legacyEntry);
}
