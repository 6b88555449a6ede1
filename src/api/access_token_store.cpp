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
    removeLegacyToken();
    co_await credentials_.write(tokenEntry, token);
}

Task<> AccessTokenStore::deleteToken(QString token)
{
    removeLegacyToken();
    if ((co_await credentials_.read(tokenEntry)).trimmed() == token.trimmed())
        co_await credentials_.write(tokenEntry, {});
}

QString AccessTokenStore::readLegacyToken() const
{
    return preferences_.value(legacyEntry).toString().trimmed();
}

void AccessTokenStore::removeLegacyToken()
{
    preferences_.remove(legacyEntry);
}
