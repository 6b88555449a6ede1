#include "api/cache_file.h"
#include "api/private_file.h"

#include <gtest/gtest.h>
#include <QDir>
#include <QSettings>
#include <QTemporaryDir>

namespace private_file_test {

using namespace Qt::StringLiterals;

static bool isOpenToOthers(const QString& path)
{
    constexpr auto others =
        QFile::ReadGroup | QFile::WriteGroup | QFile::ExeGroup | QFile::ReadOther | QFile::WriteOther | QFile::ExeOther;
    return QFile::permissions(path) & others;
}

// On a computer that several people use: answers of the server lie in the cache, a session's token may in the settings.
TEST(PrivateFile, cacheAndSettingsAreClosedToOtherPeople)
{
#ifdef Q_OS_WIN
    GTEST_SKIP() << "the profile is closed as a whole";
#endif
    const QTemporaryDir home;
    const QString folder = home.filePath(u"Rivton"_s), settings = folder + u"/settings.ini"_s;
    QDir().mkpath(folder); // as earlier clients left them
    QFile old(settings);
    ASSERT_TRUE(old.open(QIODevice::WriteOnly));
    old.write("[General]\norvanta_auth_token=old\n");
    old.close();
    ASSERT_TRUE(isOpenToOthers(folder) && isOpenToOthers(settings));

    makePrivate(settings);
    QSettings preferences(settings, QSettings::IniFormat);
    EXPECT_EQ(preferences.value("orvanta_auth_token"), u"old"_s);
    preferences.setValue("theme_index", 1);
    preferences.sync();
    CacheFile cache(folder);
    cache.write({.key = u"key"_s, .owner = {u"user"_s, u"company"_s}, .body = {.text = "{}"}});
    const QFileInfoList files = QDir(folder).entryInfoList(QDir::Files);
    EXPECT_GE(files.size(), 2);
    for (const QFileInfo& file : files)
        EXPECT_FALSE(isOpenToOthers(file.filePath())) << qPrintable(file.fileName());
    EXPECT_FALSE(isOpenToOthers(folder));
    cache.close();
}

TEST(PrivateFile, theCacheMakesItsFolder)
{
    const QTemporaryDir home;
    CacheFile cache(home.filePath(u"Local/Rivton"_s));
    const CacheOwner owner{u"user"_s, u"company"_s};
    cache.write({.key = u"key"_s,
        .cacheNamespace = u"catalog:glass"_s,
        .owner = owner,
        .body = {.text = "{}"},
        .cachedAt = QDateTime::currentDateTimeUtc()});
    EXPECT_TRUE(cache.read(u"key"_s, owner));
    cache.close();
}

} // namespace private_file_test
