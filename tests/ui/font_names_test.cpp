/*
 * Puts another family name into the fonts of the program's resources and checks that they stay
 * sound. Each font is renamed by renamedFont(), loaded by QRawFont to see the new name, then
 * summed up as a whole and table by table against the sums that the file itself carries.
 */
#include "ui/theme/font_names.h"

#include <gtest/gtest.h>
#include <QFile>
#include <QRawFont>
#include <QtEndian>

namespace font_names_test {

using namespace Qt::StringLiterals;

// Windows checks these sums, and without the font there would be neither texts nor pictograms.
TEST(FontNames, aRenamedFontIsSound)
{
    for (const auto& [file, family, ownName] : {std::tuple(u":/fonts/text-400.ttf"_s, "Roboto", "Rivton"),
             std::tuple(u":/fonts/text-500.ttf"_s, "Roboto", "Rivton"),
             std::tuple(u":/fonts/icons.ttf"_s, "Material Icons", "Rivton Symbols")}) {
        QFile resource(file);
        ASSERT_TRUE(resource.open(QFile::ReadOnly));
        QByteArray font = renamedFont(resource.readAll(), family, ownName);
        EXPECT_TRUE(QRawFont(font, 14).familyName().startsWith(QLatin1StringView(ownName)));
        EXPECT_EQ(fontChecksum(font), 0xB1B0AFBA) << qPrintable(file);

        const auto numberAt = [&](qsizetype at) { return qFromBigEndian<quint32>(font.constData() + at); };
        // The table directory starts at byte 12, the number of its entries stands at byte 4, and
        // an entry of 16 bytes holds tag, sum, offset and length, 4 bytes each.
        for (int entry = 12; entry < 12 + 16 * qFromBigEndian<quint16>(font.constData() + 4); entry += 16)
            if (const QByteArray table = font.mid(entry, 4); table != "head") // which holds the file's own sum
                EXPECT_EQ(fontChecksum(font.mid(numberAt(entry + 8), numberAt(entry + 12))), numberAt(entry + 4))
                    << table.constData();
    }
    // Bytes that are no font come back unchanged.
    EXPECT_EQ(renamedFont("no font", "Roboto", "Rivton"), "no font");
}

} // namespace font_names_test
