#include "documents/files/pdf_preview_dialog.h"
#include "documents/files/pdf_view.h"
#include "documents/wide_dialog.h"
#include "tests/documents/sample_pdf.h"
#include "tests/support/finished.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

#include <QScrollBar>

namespace pdf_preview_test {

using namespace Qt::StringLiterals;

TEST(PdfPreview, APageIsDrawnAndGrowsAroundItsMiddle)
{
    TestWindow window(new QWidget);
    const auto preview = showPdfPreview(window, {samplePdf(5), u"КП без расширения"_s});
    ASSERT_TRUE(shows(window, u"КП без расширения"_s));
    auto* view = window.findChild<PdfView*>();
    const auto colorAt = [&](QPoint place) { return view->viewport()->grab().toImage().pixelColor(place); };
    const QPoint middle = view->viewport()->rect().center();
    EXPECT_TRUE(waitFor([&] { return colorAt({middle.x(), 100}) == QColor(Qt::blue); }));

    // The edge between blue and white of the third page stays where it is.
    const auto edgeIsInTheMiddle = [&] {
        return colorAt(middle - QPoint(0, 12)) == QColor(Qt::blue) && colorAt(middle + QPoint(0, 12)) == Qt::white;
    };
    view->verticalScrollBar()->setValue((view->verticalScrollBar()->maximum()) / 2);
    EXPECT_TRUE(waitFor(edgeIsInTheMiddle));
    const double before = view->zoom();
    click(window, u"Увеличить масштаб"_s);
    EXPECT_GT(view->zoom(), before);
    EXPECT_TRUE(waitFor(edgeIsInTheMiddle));

    click(window, u"Закрыть"_s);
    finished(preview);
}

TEST(PdfPreview, BrokenBytesAreSaidToBeBroken)
{
    TestWindow window(new QWidget);
    showPdfPreview(window, {samplePdf(1).first(300), u"КП.pdf"_s});
    EXPECT_TRUE(shows(window, u"Документ не открывается"_s));
    EXPECT_FALSE(findShown(window, u"Печать"_s));
}

TEST(WideDialog, KeepsAwayFromTheEdgesAndStaysBelowItsLargestSize)
{
    for (const auto& [window, dialog] : {std::pair(QSize(1920, 1080), QRect(400, 90, 1120, 900)),
             std::pair(QSize(1024, 700), QRect(24, 24, 976, 652))}) {
        TestWindow shown(new QWidget, window);
        auto* content = new QWidget;
        showDialog(shown, buildWideDialog<bool>(content));
        EXPECT_TRUE(waitFor([&] { return QRect(content->mapTo(&shown, QPoint()), content->size()) == dialog; }));
    }
}

} // namespace pdf_preview_test
