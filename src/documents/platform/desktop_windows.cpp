#include "documents/platform/desktop.h"

#include <QDir>
#include <QPrinter>
#include <QProcess>
#include <qt_windows.h>

#include <vector>
#include <winspool.h>

using namespace Qt::StringLiterals;

// Its bare name would first be looked for in the current folder, where anybody may have put another program.
static QString explorerPath()
{
    wchar_t folder[MAX_PATH] = {};
    GetSystemWindowsDirectoryW(folder, MAX_PATH);
    return QString::fromWCharArray(folder) + u"\\explorer.exe"_s;
}

// The quotes belong here: without them a comma in the name ("окно 1,5 м.pdf") would end the path.
bool showInFolder(const QString& path)
{
    QProcess explorer;
    explorer.setProgram(explorerPath());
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

// Without a printer that can be opened, the toolkit silently turns to PDF files, for which there is no dialog.
bool canChoosePrinter(const QPrinter& printer)
{
    return printer.outputFormat() == QPrinter::NativeFormat;
}

// "Microsoft Print to PDF" and its like have no port but a question. Any other printer has it when its port is a file,
// or when the dialog was told to print into one.
bool asksForFile(const QPrinter& printer)
{
    if (printer.outputFileName() == "FILE:"_L1)
        return true;
    HANDLE handle = nullptr;
    if (!OpenPrinterW(printer.printerName().toStdWString().data(), &handle, nullptr))
        return false;
    constexpr DWORD withPort = 2;
    DWORD size = 0;
    GetPrinterW(handle, withPort, nullptr, 0, &size);
    std::vector<PRINTER_INFO_2W> facts(size / sizeof(PRINTER_INFO_2W) + 1); // the texts follow the first one
    const bool isKnown = GetPrinterW(handle, withPort, reinterpret_cast<BYTE*>(facts.data()), size, &size);
    ClosePrinter(handle);
    const QString port = isKnown ? QString::fromWCharArray(facts.front().pPortName) : QString();
    return port == "PORTPROMPT:"_L1 || port == "FILE:"_L1;
}
