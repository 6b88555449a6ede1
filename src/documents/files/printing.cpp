#include "documents/files/printing.h"

#include "core/files.h"
#include "documents/files/pdf_file.h"
#include "documents/platform/desktop.h"
#include "ui/dialogs/system_dialog.h"
#include "ui/overlays/overlay_host.h"

#include <QDir>
#include <QPainter>
#include <QPrintDialog>
#include <QPrinter>
#include <QtConcurrentRun>
#include <QTemporaryFile>

#include <algorithm>

using namespace Qt::StringLiterals;

static bool isWide(QSizeF page)
{
    return page.width() > page.height();
}

static QList<QSizeF> pageSizesOf(const QByteArray& pdf)
{
    const PdfFile file(pdf);
    if (!file.isReadable())
        throw FileError(u"документ повреждён"_s);
    return file.pageSizes();
}

static QList<int> chosenPages(const QPrinter& printer, int count)
{
    QList<int> pages;
    for (int page = 0; page < count; ++page)
        if (printer.printRange() == QPrinter::AllPages || printer.pageRanges().contains(page + 1))
            pages << page;
    if (printer.pageOrder() == QPrinter::LastPageFirst)
        std::ranges::reverse(pages);
    const int copies = printer.supportsMultipleCopies() ? 1 : printer.copyCount();
    QList<int> all;
    for (int copy = 0; copy < copies; ++copy)
        all << pages;
    return all;
}

// As large as the sheet allows, in its middle. The document has margins of its own.
static QRectF placeOnSheet(QSizeF page, const QRectF& sheet)
{
    QRectF place({}, page.scaled(sheet.size(), Qt::KeepAspectRatio));
    place.moveCenter(sheet.center());
    return place;
}

// Page by page: a whole document of pictures would not fit into the memory. False: the member has cancelled.
static bool printPages(const QByteArray& pdf, QPrinter& printer)
{
    constexpr double dotsPerPoint = 300 / 72.0;
    PdfFile file(pdf);
    const QPageLayout::Orientation usual = printer.pageLayout().orientation();
    const QPageLayout::Orientation turned =
        usual == QPageLayout::Portrait ? QPageLayout::Landscape : QPageLayout::Portrait;
    const QList<int> pages = chosenPages(printer, int(file.pageSizes().size()));
    if (pages.isEmpty())
        throw FileError(u"в документе нет выбранных страниц"_s);
    QPainter painter;
    for (const int page : pages) {
        const QSizeF size = file.pageSizes()[page];
        printer.setPageOrientation(isWide(size) == isWide(file.pageSizes().first()) ? usual : turned);
        const bool isFirst = !painter.isActive();
        if (isFirst && !painter.begin(&printer) && asksForFile(printer))
            return false; // he gave no name; a name that cannot be used is refused where he is asked
        if (isFirst ? !painter.isActive() : !printer.newPage())
            throw FileError(u"принтер не принял документ"_s);
        painter.setRenderHint(QPainter::LosslessImageRendering); // else letters get a grey haze
        painter.drawImage(placeOnSheet(size, printer.paperRect(QPrinter::DevicePixel)),
            file.picture(page, PdfFile::affordable(size * dotsPerPoint)));
    }
    if (!painter.end())
        throw FileError(u"принтер прервал печать"_s);
    return true;
}

// The toolkit prints into a file without a look at what the disk says, over whatever lies there. So it prints into one
// of ours, and only a whole one reaches the member.
static void printIntoFile(const QByteArray& pdf, QPrinter& printer)
{
    const QString path = printer.outputFileName();
    QTemporaryFile printed(QDir::tempPath() + u"/XXXXXX.pdf"_s);
    if (!printed.open())
        throw FileError(u"на диске не хватает места"_s);
    printer.setOutputFileName(printed.fileName());
    printPages(pdf, printer);
    replaceFile(path, printed.readAll());
}

static bool print(const QByteArray& pdf, const std::shared_ptr<QPrinter>& printer)
{
    if (printer->outputFormat() != QPrinter::PdfFormat)
        return printPages(pdf, *printer);
    printIntoFile(pdf, *printer);
    return true;
}

Task<bool> printPdfDocument(QWidget& screen, QByteArray pdf, PrintJob job)
{
    const QList<QSizeF> pages = co_await QtConcurrent::run(pageSizesOf, pdf);
    const auto printer = std::make_shared<QPrinter>(QPrinter::HighResolution);
    if (!canChoosePrinter(*printer))
        throw FileError(u"на компьютере нет доступного принтера. Подключите его и повторите."_s);
    printer->setDocName(job.name);
    printer->setFullPage(true);
    printer->setPageMargins(QMarginsF()); // they would move the page on the sheet all the same
    printer->setPageSize(QPageSize(job.paper));
    printer->setPageOrientation(isWide(pages.first()) ? QPageLayout::Landscape : QPageLayout::Portrait);

    // Not the screen's child: on Windows it blocks here, and the screen may go meanwhile.
    auto* dialog = new QPrintDialog(printer.get(), OverlayHost::of(&screen));
    dialog->setOption(QAbstractPrintDialog::PrintPageRange);
    dialog->setMinMax(1, int(pages.size()));
    dialog->setFromTo(1, int(pages.size()));
    const auto isAccepted = co_await openSystemDialog<bool>(dialog, [printer] { return true; });
    if (!isAccepted)
        co_return false;
    co_return co_await QtConcurrent::run(print, pdf, printer);
}
