/*
 * Checks how text takes its place in a given width: the height follows the lines really used, a
 * cut is reported only where text is left over, and a scrolling page hands the wrapped height on
 * through nested layouts.
 */
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

#include <gtest/gtest.h>
#include <QTest>

namespace elided_label_test {

using namespace Qt::StringLiterals;

static const QString longText = u"Стеклопакет двухкамерный с мультифункциональным стеклом, аргоном и тёплой рамкой"_s;

TEST(ElidedLabel, takesOnlyTheLinesItNeedsAndCutsAfterTheLastOne)
{
    struct Case {
        int lines, width, expectedLines;
        bool isCut;
    };
    // Heights are counted in lines of 20 pixels. A limit above the need reserves nothing: 4
    // allowed lines at width 420 give 2, so 40 pixels. A limit of 0 is no limit: width 150 then
    // gives 5 lines, 100 pixels, and no cut.
    for (const auto& [lines, width, expectedLines, isCut] : {
             Case{1, 2000, 1, false},
             Case{1, 150, 1, true},
             Case{2, 2000, 1, false},
             Case{2, 150, 2, true},
             Case{4, 420, 2, false},
             Case{0, 150, 5, false},
         }) {
        ElidedLabel label(longText, {.lines = lines});
        EXPECT_EQ(label.heightForWidth(width), expectedLines * 20) << lines << " lines in " << width;
        label.resize(width, label.heightForWidth(width));
        EXPECT_EQ(label.isCut(), isCut) << lines << " lines in " << width;
    }
}

TEST(ElidedLabel, hasNoEmptyLineBeforeTheCut)
{
    // The words are short for 500 pixels, so the line breaks alone make three lines, one more than
    // the limit of 2.
    TextLines lines;
    lines.layOut(u"Рама\nСтворка\nШтапик"_s, QFont(), 500, 2);
    EXPECT_TRUE(lines.isCut());
    EXPECT_EQ(lines.count(), 2);
}

TEST(ScrollPage, aTextThatWrapsGetsItsWholeHeight)
{
    ScrollPage page({.padding = {}, .gap = 0});
    auto* inner = new QWidget; // heights must also come through nested layouts
    auto* text = new ElidedLabel(longText, {.lines = 0});
    columnIn(inner, 0)->addWidget(text);
    page.content()->addWidget(inner);
    page.resize(170, 50);
    page.show();
    QCoreApplication::processEvents();
    EXPECT_EQ(text->height(), text->heightForWidth(text->width()));
    // More than three lines of 20, so the text has really wrapped and the check above is not met
    // by a single line.
    EXPECT_GT(text->height(), 60);
}

} // namespace elided_label_test
