/*
 * Renames a font directly in its bytes: walks the list of tables, replaces the family in "name",
 * renews that table's sum and finally the number in "head" that completes the sum of the whole.
 * Data too short for a header comes back unchanged.
 */
#include "ui/theme/font_names.h"

#include <QtEndian>

static quint32 fontNumberAt(QByteArrayView font, qsizetype at)
{
    // Numbers are big-endian; one that would reach past the end reads as 0, and writing one there
    // does nothing.
    return at + 4 <= font.size() ? qFromBigEndian<quint32>(font.data() + at) : 0;
}

static void putFontNumber(QByteArray& font, qsizetype at, quint32 number)
{
    if (at + 4 <= font.size())
        qToBigEndian(number, font.data() + at);
}

quint32 fontChecksum(QByteArrayView bytes)
{
    quint32 sum = 0;
    qsizetype at = 0;
    for (; at + 4 <= bytes.size(); at += 4)
        sum += fontNumberAt(bytes, at);
    // Leftover bytes fill a number from its top: a single 0x41 counts as 0x41000000. Sums wrap at
    // 32 bits.
    for (int shift = 24; at < bytes.size(); ++at, shift -= 8) // the last number is filled up with zeros
        sum += quint32(uchar(bytes[at])) << shift;
    return sum;
}

QByteArray renamedFont(QByteArray font, const QByteArray& family, const QByteArray& ownName)
{
    // Two bytes per letter, high byte first, which is right for plain ASCII names only.
    const auto wide = [](const QByteArray& name) {
        QByteArray letters;
        for (const char letter : name)
            letters.append('\0').append(letter);
        return letters;
    };
    // A list of tables: name, sum, place, length. The whole file has a sum, too, which one number in "head" completes.
    constexpr int headerSize = 12, entrySize = 16;
    constexpr quint32 sumOfFile = 0xB1B0AFBA;
    qsizetype completion = -1;
    const int tables = font.size() < headerSize ? 0 : qFromBigEndian<quint16>(font.constData() + 4);
    for (qsizetype entry = headerSize; entry < headerSize + tables * entrySize; entry += entrySize) {
        const QByteArray table = font.mid(entry, 4);
        const qsizetype place = fontNumberAt(font, entry + 8), length = fontNumberAt(font, entry + 12);
        if (table == "head") {
            completion = place + 8;
        } else if (table == "name") {
            QByteArray names = font.mid(place, length); // in both ways in which a font writes them
            names.replace(family, ownName).replace(wide(family), wide(ownName));
            // Names of equal length keep the table's size, so the places of all other tables stay
            // valid.
            font.replace(place, names.size(), names);
            putFontNumber(font, entry + 4, fontChecksum(names));
        }
    }
    // This comes after the loop because the renamed table and its new sum count towards the whole.
    if (completion >= 0) {
        // The sum is taken with this number at zero; the difference written next then brings the
        // wrapped total to sumOfFile.
        putFontNumber(font, completion, 0);
        putFontNumber(font, completion, sumOfFile - fontChecksum(font));
    }
    return font;
}
