#include "documents/screen_outlet.h"

#include <QDesktopServices>
#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>
#include <QUrl>
#include <QWidget>

using namespace Qt::StringLiterals;

static Task<bool> openFrom(QWidget& /*screen*/, DownloadedFile file);

Task<bool> ScreenOutlet::deliver(DocumentAction /*action*/, DownloadedFile file)
{
    return openFrom(screen_, std::move(file));
}

// For now every way ends in the system's own program for PDFs, which shows, prints and saves.
Task<bool> openFrom(QWidget& /*screen*/, DownloadedFile file)
{
    const QDir folder(QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + u"/preview"_s);
    folder.mkpath(u"."_s);
    QSaveFile target(folder.filePath(QFileInfo(file.fileName).fileName()));
    if (!target.open(QIODevice::WriteOnly) || target.write(file.bytes) != file.bytes.size() || !target.commit())
        throw std::runtime_error("Не удалось записать файл");
    if (!QDesktopServices::openUrl(QUrl::fromLocalFile(target.fileName())))
        throw std::runtime_error("Не удалось открыть файл");
    co_return true;
}
