#include "core/files.h"

#include <QDir>
#include <QFileInfo>
#include <QSaveFile>
#include <QStorageInfo>

using namespace Qt::StringLiterals;

// The toolkit knows the reason in English only, and only on some systems apart from others: so it is looked up.
static QString whyNotWritten(const QString& path, qint64 size, const QString& otherwise)
{
    const QFileInfo file(path);
    if (file.isDir())
        return u"так уже называется папка"_s;
    const QStorageInfo disk(file.path());
    if (disk.isReadOnly())
        return u"диск защищён от записи"_s;
    if (disk.isValid() && disk.bytesAvailable() < std::max<qint64>(size, 1))
        return u"на диске не хватает места"_s;
    return otherwise;
}

// Short, as notices are: the name of a folder, not its whole path.
static QString lacksRight(const QString& folder)
{
    return u"нет права записывать в папку «%1»"_s.arg(QDir(folder).dirName());
}

static QString whyNotOpened(const QString& path, qint64 size)
{
    const QFileInfo file(path);
    if (!QFileInfo(file.path()).isDir())
        return u"папка «%1» недоступна"_s.arg(QDir(file.path()).dirName());
    return whyNotWritten(
        path, size, file.exists() ? u"файл защищён или открыт в другой программе"_s : lacksRight(file.path()));
}

static const QString writingEnded = u"файл записан не полностью"_s;

QByteArray readFile(const QString& path, qint64 mostBytes)
{
    const QString name = QFileInfo(path).fileName();
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        throw FileError(
            (file.exists() ? u"файл «%1» защищён или открыт в другой программе"_s : u"файла «%1» больше нет"_s)
                .arg(name));
    if (file.size() > mostBytes)
        throw FileError(u"файл «%1» больше %2 МБ"_s.arg(name).arg(mostBytes / (1024 * 1024)));
    QByteArray bytes = file.read(mostBytes);
    if (file.error() != QFileDevice::NoError)
        throw FileError(u"файл «%1» не читается"_s.arg(name));
    return bytes;
}

void makeFolder(const QString& path)
{
    if (QDir().mkpath(path))
        return;
    QString nearest = path; // that exists
    while (!QFileInfo::exists(nearest) && QFileInfo(nearest).path() != nearest)
        nearest = QFileInfo(nearest).path();
    throw FileError(whyNotWritten(nearest + u"/new"_s, 0, lacksRight(nearest)));
}

bool writeNewFile(const QString& path, const QByteArray& bytes)
{
    QFile file(path);
    if (!file.open(QIODevice::WriteOnly | QIODevice::NewOnly)) {
        if (QFileInfo(path).isFile())
            return false;
        throw FileError(whyNotOpened(path, bytes.size()));
    }
    const bool isWritten = file.write(bytes) == bytes.size() && file.flush();
    file.close();
    if (isWritten && file.error() == QFileDevice::NoError)
        return true;
    file.remove();
    throw FileError(whyNotWritten(path, bytes.size(), writingEnded));
}

void replaceFile(const QString& path, const QByteArray& bytes)
{
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly))
        throw FileError(whyNotOpened(path, bytes.size()));
    if (file.write(bytes) != bytes.size() || !file.flush()) {
        file.cancelWriting();
        file.commit(); // removes what was written, which would else count as taken room
        throw FileError(whyNotWritten(path, bytes.size(), writingEnded));
    }
    if (!file.commit())
        throw FileError(whyNotOpened(path, bytes.size()));
}
