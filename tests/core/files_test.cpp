#include "core/files.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include <csignal>

#ifdef Q_OS_UNIX
#include <sys/resource.h>
#endif

namespace files_test {

using namespace Qt::StringLiterals;

QString reasonOf(const std::function<void()>& work)
{
    try {
        work();
    } catch (const FileError& failure) {
        return QString::fromUtf8(failure.what());
    }
    return {};
}

TEST(Files, ANewFileNeverTakesThePlaceOfAnother)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"КП.pdf"_s);
    EXPECT_TRUE(writeNewFile(path, "first"));
    EXPECT_FALSE(writeNewFile(path, "second"));
    EXPECT_EQ(readFile(path, 100), "first");
    replaceFile(path, "third");
    EXPECT_EQ(readFile(path, 100), "third");
}

TEST(Files, AFileOverTheLimitIsRefused)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"logo.png"_s);
    writeNewFile(path, QByteArray(1024 * 1024, 'x'));
    EXPECT_EQ(readFile(path, 1024 * 1024).size(), 1024 * 1024);
    writeNewFile(folder.filePath(u"large.png"_s), QByteArray(1024 * 1024 + 1, 'x'));
    EXPECT_EQ(
        reasonOf([&] { readFile(folder.filePath(u"large.png"_s), 1024 * 1024); }), u"файл «large.png» больше 1 МБ"_s);
    EXPECT_EQ(reasonOf([&] { readFile(folder.filePath(u"none.png"_s), 1); }), u"файла «none.png» больше нет"_s);
}

#ifdef Q_OS_UNIX

// A disk that takes only the first kilobytes of a file.
class FullDisk {
    rlimit before_{};
    sighandler_t handler_ = std::signal(SIGXFSZ, SIG_IGN);

public:
    FullDisk()
    {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit small{.rlim_cur = 4096, .rlim_max = before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk()
    {
        setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, handler_);
    }
};

TEST(Files, NothingIsLeftOfAFileThatDidNotFit)
{
    const QTemporaryDir folder;
    const QString old = folder.filePath(u"old.pdf"_s);
    writeNewFile(old, "old");
    const QByteArray large(100'000, 'x');
    {
        const FullDisk disk;
        EXPECT_EQ(
            reasonOf([&] { writeNewFile(folder.filePath(u"new.pdf"_s), large); }), u"файл записан не полностью"_s);
        EXPECT_EQ(reasonOf([&] { replaceFile(old, large); }), u"файл записан не полностью"_s);
    }
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files | QDir::Hidden), QStringList{u"old.pdf"_s});
    EXPECT_EQ(readFile(old, 100), "old");
}

#endif

} // namespace files_test
