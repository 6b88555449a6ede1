#include "api/private_file.h"

#include <QDir>
#include <QFileInfo>

// Windows knows these permissions as "may be written" only; there the person's profile is closed as a whole.
void makePrivate(const QString& path)
{
    constexpr auto readAndWrite = QFile::ReadOwner | QFile::WriteOwner;
    const QString folder = QFileInfo(path).path();
    QDir().mkpath(folder);
    QFile::setPermissions(folder, readAndWrite | QFile::ExeOwner);
    QFile file(path);
    if (!file.exists())
        file.open(QIODevice::NewOnly);
    file.setPermissions(readAndWrite);
}
