/*
 * Turns the bytes of a price list into lines of cells, parted by semicolons. Foreign formats are
 * refused first, then the text is decoded as UTF-8 or Windows-1251 and split in one pass over its
 * characters.
 */
#include "demo/catalogs/price_lists.h"

#include <QStringDecoder>

using namespace Qt::StringLiterals;

namespace {

// Office programs still write Windows-1251.
QString textOfFile(const QByteArray& file)
{
    QStringDecoder utf8(QStringDecoder::Utf8);
    const QString text = utf8(file);
    if (!utf8.hasError())
        return text;
    // Windows-1251 keeps А to я in one run from 0xc0 to 0xff, so 0xc1 becomes Б; Ё and ё lie
    // outside it. The no-break space 0xa0 is the same in Latin-1 and stays.
    QString cyrillic = QString::fromLatin1(file);
    for (QChar& letter : cyrillic)
        if (letter >= QChar(0xc0))
            letter = QChar(u'А' + letter.unicode() - 0xc0);
        else if (letter == QChar(0xa8) || letter == QChar(0xb8))
            letter = letter == QChar(0xa8) ? u'Ё' : u'ё';
    return cyrillic;
}

} // namespace

std::optional<QList<QStringList>> readPriceList(const QByteArray& file)
{
    if (file.startsWith("PK") || file.startsWith("%PDF") || file.startsWith("\xd0\xcf\x11\xe0"))
        return std::nullopt;
    const QStringList emptyLine(1, QString());
    QList<QStringList> lines(1, emptyLine);
    bool isQuoted = false;
    const QString text = textOfFile(file);
    for (qsizetype i = 0; i < text.size(); ++i) {
        const QChar letter = text[i];
        QString& cell = lines.last().last();
        // A doubled quote inside quotes stands for one quote, so this is tested before the quote
        // that closes the cell.
        if (isQuoted && letter == u'"' && text.mid(i + 1, 1) == u"\"")
            cell += text[++i];
        else if (letter == u'"' && (isQuoted || cell.isEmpty())) // one inside a cell means inches
            isQuoted = !isQuoted;
        else if (letter == u';' && !isQuoted)
            lines.last().append(QString());
        else if (letter == u'\n' && !isQuoted)
            lines.append(emptyLine);
        else if (letter != u'\r')
            cell += letter;
    }
    return lines;
}

DemoReply unreadablePriceList()
{
    return DemoReply::failure(422, u"Этот файл не читается. Сохраните прайс как CSV с точкой с запятой."_s);
}
