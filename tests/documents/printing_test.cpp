/*
 * Prints small generated PDFs through the system print dialog and reads the result back. The
 * printing task waits while the dialog is open, so a test starts it, finds the dialog, accepts or
 * rejects it, and then takes the outcome through `finished`. The printer writes to a file in a
 * temporary folder, which lets page count, page shape and pixels be compared.
 */
#include "core/files.h"
#include "documents/files/pdf_file.h"
#include "documents/files/printing.h"
#include "tests/documents/sample_pdf.h"
#include "tests/support/finished.h"
#include "tests/support/system_dialogs.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

#include <QPrintDialog>
#include <QPrinter>
#include <QTemporaryDir>

namespace printing_test {

using namespace Qt::StringLiterals;

class Printing : public testing::Test {
protected:
    // Must stand before `path`, which is built from it: members are initialised in the order of
    // declaration.
    const QTemporaryDir folder;
    const QString path = folder.filePath(u"printed.pdf"_s);
    TestWindow window{new QWidget};
};

TEST_F(Printing, TheChosenPagesComeOutInTheirOwnSize)
{
    const auto printing = printPdfDocument(window, samplePdf(5, {3}));
    auto* dialog = openedSystemDialog<QPrintDialog>();
    ASSERT_TRUE(dialog);
    EXPECT_TRUE(dialog->printer()->pageLayout().margins().isNull()); // on Windows they shift what is painted
    dialog->printer()->setOutputFileName(path);
    dialog->printer()->setPrintRange(QPrinter::PageRange);
    // Of five pages the second and third are taken. The third is the wide one, so an upright page
    // must come first and a wide one after it.
    dialog->printer()->setFromTo(2, 3);
    dialog->done(QDialog::Accepted);
    ASSERT_TRUE(finished(printing));

    PdfFile printed(readFile(path, 100'000'000));
    ASSERT_EQ(printed.pageSizes().size(), 2);
    EXPECT_LT(printed.pageSizes()[0].width(), printed.pageSizes()[0].height());
    EXPECT_GT(printed.pageSizes()[1].width(), printed.pageSizes()[1].height()); // the wide one
    // 100 × 141 keeps the proportions of A4. The blue half ends near row 70.5, so rows 69 and 72
    // lie on either side of it, clear of a blended row.
    const QImage page = printed.picture(0, {100, 141});
    EXPECT_EQ(page.pixelColor(1, 1), QColor(Qt::blue)); // up to the edge: nothing was shrunk
    EXPECT_EQ(page.pixelColor(98, 69), QColor(Qt::blue));
    EXPECT_EQ(page.pixelColor(98, 72), QColor(Qt::white));
}

TEST_F(Printing, ACancelledDialogPrintsNothing)
{
    const auto printing = printPdfDocument(window, samplePdf(1));
    openedSystemDialog<QPrintDialog>()->reject();
    // Cancelling is an ordinary result, false, and not an exception.
    EXPECT_FALSE(finished(printing));
}

TEST_F(Printing, BrokenBytesAndAFolderThatIsGoneAreTold)
{
    // Gives the text of a FileError, or an empty string when printing went through. Other
    // exceptions pass on and fail the test.
    const auto reasonOf = [](const Task<bool>& printing) -> QString {
        try {
            finished(printing);
            return {};
        } catch (const FileError& failure) {
            return QString::fromUtf8(failure.what());
        }
    };
    // No dialog is answered here: broken bytes have to end the task before it waits for one.
    EXPECT_EQ(reasonOf(printPdfDocument(window, samplePdf(1).first(100))), u"документ повреждён"_s);

    const auto printing = printPdfDocument(window, samplePdf(1));
    auto* dialog = openedSystemDialog<QPrintDialog>();
    dialog->printer()->setOutputFileName(u"/nowhere/printed.pdf"_s);
    dialog->done(QDialog::Accepted);
    EXPECT_EQ(reasonOf(printing), u"папка «nowhere» недоступна"_s);
}

} // namespace printing_test
