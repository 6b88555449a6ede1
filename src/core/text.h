#pragma once

#include <QDateTime>
#include <QString>

#include <optional>

class QUrl;

// How the client writes numbers, money and dates for people, and the small readers of texts.

inline bool isNonBlank(QStringView text)
{
    return !text.trimmed().isEmpty();
}
int parseIntOrZero(QStringView text);
QString capitalized(const QString& text); // for a reason that stands alone
QString uncapitalized(const QString& text); // for a text that follows a colon
// For finding what people typed with the other keyboard: "4M1" is one text with Latin and with Cyrillic letters.
QString searchKeyOf(const QString& text);
QString normalizeStatusWord(QStringView word); // for comparing what people wrote: " Отменён" and "отменен" are one word
std::optional<QDateTime> tryParseDateTime(QStringView text); // ISO 8601; without a zone it is local time
std::optional<QUrl> tryParseUri(const QString& text); // also without a scheme; nothing when it is no address

// Russian grouping (a no-break space) and decimal comma. `least` decimals are always shown, more up to `most` as
// needed.
QString formatNumber(double value, int least = 0, int most = 0, bool isGrouped = true);
QString formatMoney(double roubles, int least = 0, int most = 0); // "12 500 ₽"
QString formatMillimetres(double value); // no grouping, no trailing zeros, at most two decimals

QString formatDate(const QDateTime& time); // 31.12.2026, local time
QString formatDate(QDate day);
QString formatShortDate(const QDateTime& time); // 31.12.26
QString formatDateTime(const QDateTime& time); // 31.12.2026 14:05
QString russianMonthName(QDate anyDay, bool hasYear = true); // "Декабрь 2026"

// pluralOf(3, u"позиция", u"позиции", u"позиций") gives "позиции".
QString pluralOf(qint64 count, QStringView one, QStringView few, QStringView many);
QString russianCountPhrase(qint64 count, QStringView one, QStringView few, QStringView many); // "3 позиции"
