#include "documents/files/file_names.h"

#include <gtest/gtest.h>

namespace file_names_test {

using namespace Qt::StringLiterals;

TEST(FileNames, EverySystemCanKeepTheName)
{
    const QString letters(300, u'x'), cyrillic(300, u'ж');
    const std::vector<std::pair<QString, QString>> cases{
        {u"  C:\\Temp\\Отчёт: КП?.pdf  "_s, u"Отчёт_ КП_.pdf"_s},
        {u"../../.bashrc"_s, u".bashrc"_s},
        {u"a/b/"_s, u"Rivton-document"_s},
        {u" .. "_s, u"Rivton-document"_s},
        {u"report. ."_s, u"report"_s},
        {u"line\nbreak\t.pdf"_s, u"line_break_.pdf"_s},
        {u"LPT1.txt"_s, u"_LPT1.txt"_s},
        {u"com10.pdf"_s, u"com10.pdf"_s},
        {u"nul"_s, u"_nul"_s},
        {u"con.tar.gz"_s, u"con.tar.gz"_s},
        {letters + u".pdf"_s, letters.first(176) + u".pdf"_s},
    };
    for (const auto& [name, safe] : cases)
        EXPECT_EQ(safeFileName(name), safe) << qPrintable(name);

    // A file name may have 255 bytes, and a number or a time comes on top.
    const QString longCyrillic = safeFileName(cyrillic + u".pdf"_s);
    EXPECT_LE(longCyrillic.toUtf8().size(), 230);
    EXPECT_GT(longCyrillic.size(), 100);
    EXPECT_TRUE(longCyrillic.endsWith(u"ж.pdf"_s));
    EXPECT_LE(safeFileName(u"КП. "_s + cyrillic).toUtf8().size(), 230);
}

TEST(FileNames, AnExtensionBeginsAtTheLastDotButNotAtTheFirstLetter)
{
    EXPECT_EQ(fileExtensionOf(u"a.tar.gz"_s), u".gz"_s);
    EXPECT_EQ(fileExtensionOf(u"folder.d/report"_s), u""_s);
    EXPECT_EQ(fileExtensionOf(u".pdf"_s), u""_s);
}

} // namespace file_names_test
