#include "api/platform/private_file.h"

#include <QDir>
#include <QFileInfo>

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
