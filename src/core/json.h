#pragma once

#include <QJsonArray>
#include <QJsonObject>
#include <QJsonValue>
#include <QStringList>

#include <optional>
#include <stdexcept>

// Lenient readers of server JSON: what is absent or malformed takes the default. They never insert a missing key.

// A text that is no JSON, or JSON of another kind than the reader needs.
class FormatError : public std::runtime_error {
public:
    explicit FormatError(const QString& text) : std::runtime_error(text.toStdString()) { }
};

// A value as people would write it: 5 rather than 5.0, lists in brackets, objects in braces; empty for null.
QString textOf(const QJsonValue& value);
QString textOf(const QJsonObject& json, QStringView key);
QString textOr(const QJsonValue& value, const QString& fallback); // for an absent value and null
QString trimmedTextOf(const QJsonObject& json, QStringView key);

// Trimmed, or nothing when absent or blank.
std::optional<QString> trimmedOrNull(const QJsonValue& value);
std::optional<QString> trimmedOrNull(const QJsonObject& json, QStringView key);

// Numbers come as numbers or as texts with a decimal comma. `parseNumeric` takes only these two kinds,
// `parseNumericText` the text form of anything.
std::optional<double> parseNumeric(const QJsonValue& value);
std::optional<double> parseNumericText(const QJsonValue& value);
std::optional<double> parseNumericText(QStringView text);
double numberOf(const QJsonObject& json, QStringView key, double fallback = 0);
// A whole number, also as text; a fraction or a word gives nothing.
std::optional<qint64> parseInteger(const QJsonValue& value);
std::optional<int> parseInt(const QJsonValue& value); // the same; nothing also for what an int cannot hold
std::optional<qint64> parseLooseInt(const QJsonValue& value); // the same, but cuts a number's fraction off
int integerOf(const QJsonObject& json, QStringView key, int fallback = 0);

// Only JSON true counts as true.
bool isTrue(const QJsonObject& json, QStringView key);
bool boolOf(const QJsonObject& json, QStringView key, bool fallback);

// The first of these members that is there and not null, for values that have had several names.
QJsonValue firstOf(const QJsonObject& json, std::initializer_list<QLatin1StringView> keys);
// The first that holds a number.
std::optional<double> firstNumber(const QJsonObject& json, std::initializer_list<QLatin1StringView> keys);

QJsonObject objectOf(const QJsonObject& json, QStringView key);
QJsonArray listOf(const QJsonObject& json, QStringView key);
QStringList textsOf(const QJsonArray& list); // trimmed, without the blank ones
QList<QJsonObject> objectsOf(const QJsonArray& list); // without everything else in it

// Reads the objects of a list and skips everything else in it.
template <typename Record> QList<Record> recordsOf(const QJsonArray& list)
{
    QList<Record> records;
    records.reserve(list.size());
    for (const QJsonValue& value : list)
        if (value.isObject())
            records.append(Record::fromJson(value.toObject()));
    return records;
}

// The record of an object; nothing for any other value.
template <typename Record> std::optional<Record> recordOf(const QJsonValue& value)
{
    return value.isObject() ? std::optional(Record::fromJson(value.toObject())) : std::nullopt;
}

inline QJsonValue textOrNull(const QString& text)
{
    return text.isEmpty() ? QJsonValue() : QJsonValue(text);
}

inline QJsonValue numberOrNull(std::optional<double> number)
{
    return number ? QJsonValue(*number) : QJsonValue();
}

// Leave the key out when there is no value.
inline void insertIfSet(QJsonObject& json, QStringView key, const QString& text)
{
    if (!text.isEmpty())
        json.insert(key, text);
}
template <typename Value> void insertIfSet(QJsonObject& json, QStringView key, const std::optional<Value>& value)
{
    if constexpr (requires { value->toJson(); }) {
        if (value)
            json.insert(key, value->toJson());
    } else if (value) {
        json.insert(key, *value);
    }
}

// Writes texts, numbers, and records with a `toJson`.
template <typename List> QJsonArray listToJson(const List& values)
{
    QJsonArray list;
    for (const auto& value : values) {
        if constexpr (requires { value.toJson(); })
            list.append(value.toJson());
        else
            list.append(value);
    }
    return list;
}

QByteArray encodeJson(const QJsonValue& value);
QJsonValue decodeJson(const QByteArray& text); // throws FormatError

// Objects keep their keys sorted here, so equal content always gives equal text: request signatures and change
// checks compare it.
inline QByteArray canonicalJsonText(const QJsonValue& value)
{
    return encodeJson(value);
}
