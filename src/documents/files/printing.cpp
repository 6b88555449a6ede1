#include "documents/files/printing.h"

#include "core/files.h"
#include "documents/files/pdf_file.h"
#include "documents/platform/desktop.h"
#include "ui/dialogs/system_dialog.h"

#include <QPainter>
#include <QPrintDialog>
#include <QPrinter>
#include <QtConcurrentRun>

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

static void checkPrintedFile(const QString& path)
{
    QFile file(path);
    constexpr int endLength = 64;
    if (!file.open(QIODevice::ReadOnly) || !file.seek(std::max<qint64>(file.size() - endLength, 0))
        || !file.readAll().contains("%%EOF"))
        throw FileError(u"диск не принял весь файл"_s);
}

// Page by page: a whole document of pictures would not fit into the memory.
static void printPages(const QByteArray& pdf, const std::shared_ptr<QPrinter>& printer)
{
    constexpr double dotsPerPoint = 300 / 72.0;
    PdfFile file(pdf);
    const QPageLayout::Orientation usual = printer->pageLayout().orientation();
    const QPageLayout::Orientation turned =
        usual == QPageLayout::Portrait ? QPageLayout::Landscape : QPageLayout::Portrait;
    QPainter painter;
    for (const int page : chosenPages(*printer, int(file.pageSizes().size()))) {
        const QSizeF size = file.pageSizes()[page];
        printer->setPageOrientation(isWide(size) == isWide(file.pageSizes().first()) ? usual : turned);
        if (painter.isActive() ? !printer->newPage() : !painter.begin(printer.get()))
            throw FileError(u"принтер не принял документ"_s);
        painter.setRenderHint(QPainter::LosslessImageRendering); // else letters get a grey haze
        painter.drawImage(placeOnSheet(size, printer->paperRect(QPrinter::DevicePixel)),
            file.picture(page, (size * dotsPerPoint).toSize()));
    }
    if (painter.isActive() && !painter.end())
        throw FileError(u"принтер прервал печать"_s);
    if (!printer->outputFileName().isEmpty())
        checkPrintedFile(printer->outputFileName());
}

Task<bool> printPdfDocument(QWidget& screen, QByteArray pdf, PrintJob job)
{
    const QList<QSizeF> pages = co_await QtConcurrent::run(pageSizesOf, pdf);
    if (!hasPrinter())
        throw FileError(u"на компьютере нет ни одного принтера"_s);
    const auto printer = std::make_shared<QPrinter>(QPrinter::HighResolution);
    printer->setDocName(job.name);
    printer->setFullPage(true);
    printer->setPageSize(QPageSize(job.paper));
    printer->setPageOrientation(isWide(pages.first()) ? QPageLayout::Landscape : QPageLayout::Portrait);

    auto* dialog = new QPrintDialog(printer.get(), &screen);
    dialog->setOption(QAbstractPrintDialog::PrintPageRange);
    dialog->setMinMax(1, int(pages.size()));
    const auto isAccepted = co_await openSystemDialog<bool>(dialog, [printer] { return true; });
    if (!isAccepted)
        co_return false;
    co_await QtConcurrent::run(printPages, pdf, printer);
    co_return true;
}
