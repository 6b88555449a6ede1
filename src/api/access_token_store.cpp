#include "api/access_token_store.h"

using namespace Qt::StringLiterals;

namespace {
const QString tokenEntry = u"rivton.auth.access_token.v1"_s;
const QString legacyEntry = u"orvanta_auth_token"_s;
} // namespace

Task<QString> AccessTokenStore::readToken()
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

Task<> AccessTokenStore::writeToken(QString token)
{
    lastWrite_ = replaceToken(lastWrite_, token, std::nullopt);
    return *lastWrite_;
}

Task<> AccessTokenStore::deleteToken(QString token)
{
    lastWrite_ = replaceToken(lastWrite_, {}, token);
    return *lastWrite_;
}

Task<> AccessTokenStore::replaceToken(std::optional<Task<>> previous, QString token, std::optional<QString> expected)
{
    if (previous) {
        try {
            co_await *previous;
        } catch (const std::exception&) { // told to the one who asked for that write
        }
    }
    removeLegacyToken();
    if (!expected || (co_await credentials_.read(tokenEntry)).trimmed() == *expected)
        co_await credentials_.write(tokenEntry, token);
}

QString AccessTokenStore::readLegacyToken() const
{
    return preferences_.value(legacyEntry).toString().trimmed();
}

void AccessTokenStore::removeLegacyToken()
{
    preferences_.remove(legacyEntry);
}
