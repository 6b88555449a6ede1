#include "documents/platform/desktop.h"

#include <QDir>
#include <QPrinterInfo>
#include <QProcess>

using namespace Qt::StringLiterals;

// The quotes belong here: without them a comma in the name ("окно 1,5 м.pdf") would end the path.
bool showInFolder(const QString& path)
{
    QProcess explorer;
    explorer.setProgram(u"explorer.exe"_s);
    explorer.setNativeArguments(u"/select,\"%1\""_s.arg(QDir::toNativeSeparators(QDir::cleanPath(path))));
    return explorer.startDetached();
}

QString temporaryDocumentsFolder()
{
    return QDir::tempPath() + u"/Rivton/preview"_s;
}

// 255 letters.
bool isShortEnough(const QString& fileName)
{
    return fileName.size() <= 230;
}

bool hasPrinter()
{
    return !QPrinterInfo::availablePrinterNames().isEmpty();
}
