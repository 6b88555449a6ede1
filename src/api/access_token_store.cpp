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

    co_await credentials_.write(tokenEntry, legacy);
    if ((co_await credentials_.read(tokenEntry)).trimmed() != legacy)
        throw std::runtime_error("Не удалось безопасно перенести сессию Rivton");
    removeLegacyToken();
    co_return legacy;
}

Task<> AccessTokenStore::writeToken(QString token)
{
    co_await credentials_.write(tokenEntry, token);
    removeLegacyToken();
}

Task<> AccessTokenStore::deleteToken()
{
    co_await credentials_.write(tokenEntry, {});
    removeLegacyToken();
}

QString AccessTokenStore::readLegacyToken() const
{
    return preferences_.value(legacyEntry).toString().trimmed();
}

void AccessTokenStore::removeLegacyToken()
{
    preferences_.remove(legacyEntry);
}
