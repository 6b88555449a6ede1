#include "api/access_token_store.h"
#include "api/keychain_credential_store.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QTemporaryDir>

namespace token_store_test {

using namespace Qt::StringLiterals;

namespace {

const QString tokenEntry = u"rivton.auth.access_token.v1"_s;
const QString oldEntry = u"orvanta_auth_token"_s;

} // namespace

TEST(AccessTokenStore, movesTheTokenOfEarlierClientsOnce)
{
    const struct {
        QString kept, old, read;
        bool oldStays;
    } cases[] = {
        {u""_s, u""_s, u""_s, false},
        {u" new "_s, u"old"_s, u"new"_s, true},
        {u"  "_s, u" old "_s, u"old"_s, false},
    };
    for (const auto& [kept, old, read, oldStays] : cases) {
        const QTemporaryDir folder;
        QSettings preferences(folder.filePath(u"preferences.ini"_s), QSettings::IniFormat);
        MemoryCredentialStore credentials;
        finished(credentials.write(tokenEntry, kept));
        if (!old.isEmpty())
            preferences.setValue(oldEntry, old);
        AccessTokenStore store(credentials, preferences);
        EXPECT_EQ(finished(store.readToken()), read);
        EXPECT_EQ(preferences.contains(oldEntry), oldStays);
        finished(store.deleteToken(StoredSession::any));
        EXPECT_FALSE(preferences.contains(oldEntry));
        EXPECT_EQ(finished(store.readToken()), u""_s);
    }
}

// What the member has signed in with lasts as long as the program then.
TEST(KeychainCredentialStore, worksWithoutAKeyRing)
{
#ifdef Q_OS_WIN
    GTEST_SKIP() << "Windows always has one";
#endif
    KeychainCredentialStore credentials(std::chrono::milliseconds(200));
    const QTemporaryDir folder;
    QSettings preferences(folder.filePath(u"preferences.ini"_s), QSettings::IniFormat);
    preferences.setValue(oldEntry, u"old"_s);
    AccessTokenStore store(credentials, preferences);
    EXPECT_EQ(finished(store.readToken()), u"old"_s);
    EXPECT_TRUE(preferences.contains(oldEntry)) << "the token was dropped although nothing keeps it";

    finished(store.writeToken(u"new"_s, StoredSession::any));
    EXPECT_FALSE(preferences.contains(oldEntry));
    EXPECT_EQ(finished(store.readToken()), u"new"_s);
    finished(store.deleteToken(StoredSession::any));
    EXPECT_EQ(finished(store.readToken()), u""_s);
    EXPECT_EQ(finished(credentials.read(u"another"_s, u"unanswered"_s)), u"unanswered"_s);
}

} // namespace token_store_test
