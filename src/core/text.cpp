#include "core/text.h"

#include <QLocale>
#include <QUrl>

#include <cmath>

using namespace Qt::StringLiterals;

int parseIntOrZero(QStringView text)
{
    return text.toInt();
}

QString capitalized(const QString& text)
{
    return text.left(1).toUpper() + text.mid(1);
}

QString uncapitalized(const QString& text)
{
    return text.left(1).toLower() + text.mid(1);
}

QString searchKeyOf(const QString& text)
{
    static constexpr QStringView latin = u"abcehkmoptxy", cyrillic = u"авсенкмортху"; // as capitals they look alike
    QString key = text.toLower();
    for (QChar& letter : key)
        if (const qsizetype at = latin.indexOf(letter); at >= 0)
            letter = cyrillic[at];
    return key.replace(u'ё', u'е');
}

QString normalizeStatusWord(QStringView word)
{
    return word.trimmed().toString().toLower().replace(u'ё', u'е');
}

std::optional<QDateTime> tryParseDateTime(QStringView text)
{
    const QDateTime time = QDateTime::fromString(text.trimmed().toString(), Qt::ISODateWithMs);
    return time.isValid() ? std::optional(time) : std::nullopt;
}

std::optional<QUrl> tryParseUri(const QString& text)
{
    const QUrl uri(text);
    return uri.isValid() ? std::optional(uri) : std::nullopt;
}

QString formatNumber(double value, int least, int most, bool isGrouped)
{
    if (!std::isfinite(value))
        return u"—"_s;
    most = std::max(least, most);
    // Half away from zero: printf rounds the binary value, so that 0.125 and 2.675 would surprise people. What lifts
    // them over the half must not lift a large number to the next one.
    const double scale = std::pow(10.0, most);
    const double scaled = std::abs(value) * scale;
    const double rounded =
        scaled < 1e15 ? std::floor(scaled + std::min(scaled * 1e-14, 0.25) + 0.5) / scale : std::abs(value);

    QString digits = QString::number(rounded, 'f', most);
    const auto point = digits.indexOf(u'.');
    QString whole = point < 0 ? digits : digits.left(point);
    QString decimals = point < 0 ? QString() : digits.sliced(point + 1);
    while (decimals.size() > least && decimals.endsWith(u'0'))
        decimals.chop(1);
    if (isGrouped)
        for (auto at = whole.size() - 3; at > 0; at -= 3)
            whole.insert(at, QChar::Nbsp);
    if (!decimals.isEmpty())
        whole += u',' + decimals;
    return value < 0 && rounded != 0 ? u'-' + whole : whole;
}

QString formatMoney(double roubles, int least, int most)
{
    return formatNumber(roubles, least, most) + QChar(QChar::Nbsp) + u'₽';
}

QString formatMillimetres(double value)
{
    return formatNumber(value, 0, 2, false);
}

QString formatDate(const QDateTime& time)
{
    return time.toLocalTime().toString(u"dd.MM.yyyy"_s);
}
QString formatDate(QDate day)
{
    return day.toString(u"dd.MM.yyyy"_s);
}
QString formatShortDate(const QDateTime& time)
{
    return time.toLocalTime().toString(u"dd.MM.yy"_s);
}
QString formatDateTime(const QDateTime& time)
{
    return time.toLocalTime().toString(u"dd.MM.yyyy HH:mm"_s);
}

QString russianMonthName(QDate anyDay, bool hasYear)
{
    QString name = QLocale(QLocale::Russian).standaloneMonthName(anyDay.month());
    name[0] = name[0].toUpper();
    return hasYear ? name + u' ' + QString::number(anyDay.year()) : name;
}

QString pluralOf(qint64 count, QStringView one, QStringView few, QStringView many)
{
    const qint64 lastTwo = std::abs(count) % 100;
    const qint64 last = lastTwo % 10;
    if (lastTwo >= 11 && lastTwo <= 14)
        return many.toString();
    return (last == 1 ? one : last >= 2 && last <= 4 ? few : many).toString();
}

QString russianCountPhrase(qint64 count, QStringView one, QStringView few, QStringView many)
{
    return QString::number(count) + u' ' + pluralOf(count, one, few, many);
}
