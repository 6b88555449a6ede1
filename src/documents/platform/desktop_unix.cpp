#include "documents/platform/desktop.h"

#include <QDesktopServices>
#include <QFileInfo>
#include <QStandardPaths>
#include <QUrl>

using namespace Qt::StringLiterals;

bool showInFolder(const QString& path)
{
    return QDesktopServices::openUrl(QUrl::fromLocalFile(QFileInfo(path).path()));
}

// The system's temporary folder belongs to everybody here: other people would see the names and could read the prices.
QString temporaryDocumentsFolder()
{
    return QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + u"/preview"_s;
}

// 255 bytes; a Cyrillic letter takes two.
bool isShortEnough(const QString& fileName)
{
    return fileName.toUtf8().size() <= 230;
}

bool canChoosePrinter(const QPrinter& /*printer*/)
{
    return true; // the dialog always offers to print into a file
}

bool asksForFile(const QPrinter& /*printer*/)
{
    return false; // the dialog has asked already
}
