#include "core/json.h"

#include <QJsonDocument>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QString numberText(double number)
{
    if (number == std::floor(number) && std::abs(number) < 1e15)
        return QString::number(qint64(number));
    return QString::number(number, 'g', QLocale::FloatingPointShortest);
}

} // namespace

QString textOf(const QJsonValue& value)
{
    switch (value.type()) {
    case QJsonValue::Bool:
        return value.toBool() ? u"true"_s : u"false"_s;
    case QJsonValue::Double:
        return numberText(value.toDouble());
    case QJsonValue::String:
        return value.toString();
    case QJsonValue::Array: {
        QStringList parts;
        for (const QJsonValue& item : value.toArray())
            parts.append(item.isNull() ? u"null"_s : textOf(item));
        return u'[' + parts.join(u", "_s) + u']';
    }
    case QJsonValue::Object: {
        QStringList parts;
        const QJsonObject object = value.toObject();
        for (auto member = object.begin(); member != object.end(); ++member)
            parts.append(member.key() + u": "_s + (member->isNull() ? u"null"_s : textOf(*member)));
        return u'{' + parts.join(u", "_s) + u'}';
    }
    default:
        return {};
    }
}

QString textOf(const QJsonObject& json, QStringView key)
{
    return textOf(json.value(key));
}

QString textOr(const QJsonValue& value, const QString& fallback)
{
    return value.isNull() || value.isUndefined() ? fallback : textOf(value);
}

QString trimmedTextOf(const QJsonObject& json, QStringView key)
{
    return textOf(json.value(key)).trimmed();
}

std::optional<QString> trimmedOrNull(const QJsonValue& value)
{
    const QString text = textOf(value).trimmed();
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

std::optional<QString> trimmedOrNull(const QJsonObject& json, QStringView key)
{
    return trimmedOrNull(json.value(key));
}

std::optional<double> parseNumericText(QStringView text)
{
    QString written = text.trimmed().toString();
    written.replace(u',', u'.');
    bool isNumber = false;
    const double number = written.toDouble(&isNumber);
    return isNumber && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

std::optional<double> parseNumericText(const QJsonValue& value)
{
    if (value.isDouble())
        return value.toDouble();
    return parseNumericText(QStringView(textOf(value)));
}

std::optional<double> parseNumeric(const QJsonValue& value)
{
    return value.isDouble() || value.isString() ? parseNumericText(value) : std::nullopt;
}

double numberOf(const QJsonObject& json, QStringView key, double fallback)
{
    return parseNumeric(json.value(key)).value_or(fallback);
}

std::optional<qint64> parseInteger(const QJsonValue& value)
{
    if (value.isDouble()) {
        const double number = value.toDouble();
        const bool isWhole = number == std::floor(number) && std::abs(number) < 9e15;
        return isWhole ? std::optional(qint64(number)) : std::nullopt;
    }
    bool isNumber = false;
    const qint64 number = textOf(value).trimmed().toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

std::optional<int> parseInt(const QJsonValue& value)
{
    const auto number = parseInteger(value);
    const bool fits = number && int(*number) == *number;
    return fits ? std::optional(int(*number)) : std::nullopt;
}

std::optional<qint64> parseLooseInt(const QJsonValue& value)
{
    return parseInteger(value.isDouble() ? QJsonValue(std::trunc(value.toDouble())) : value);
}

int integerOf(const QJsonObject& json, QStringView key, int fallback)
{
    return parseInt(json.value(key)).value_or(fallback);
}

bool isTrue(const QJsonObject& json, QStringView key)
{
    return json.value(key).toBool(false);
}

bool boolOf(const QJsonObject& json, QStringView key, bool fallback)
{
    return json.value(key).toBool(fallback);
}

QJsonValue firstOf(const QJsonObject& json, std::initializer_list<QLatin1StringView> keys)
{
    for (const QLatin1StringView key : keys)
        if (const QJsonValue value = json.value(key); !value.isUndefined() && !value.isNull())
            return value;
    return QJsonValue::Undefined;
}

std::optional<double> firstNumber(const QJsonObject& json, std::initializer_list<QLatin1StringView> keys)
{
    for (const QLatin1StringView key : keys)
        if (const auto number = parseNumeric(json.value(key)))
            return number;
    return std::nullopt;
}

QJsonObject objectOf(const QJsonObject& json, QStringView key)
{
    return json.value(key).toObject();
}

QJsonArray listOf(const QJsonObject& json, QStringView key)
{
    return json.value(key).toArray();
}

QStringList textsOf(const QJsonArray& list)
{
    QStringList texts;
    for (const QJsonValue& value : list)
        if (const auto text = trimmedOrNull(value))
            texts.append(*text);
    return texts;
}

QList<QJsonObject> objectsOf(const QJsonArray& list)
{
    QList<QJsonObject> objects;
    objects.reserve(list.size());
    for (const QJsonValue& value : list)
        if (value.isObject())
            objects.append(value.toObject());
    return objects;
}

QByteArray encodeJson(const QJsonValue& value)
{
    if (value.isObject())
        return QJsonDocument(value.toObject()).toJson(QJsonDocument::Compact);
    if (value.isArray())
        return QJsonDocument(value.toArray()).toJson(QJsonDocument::Compact);
    // Qt writes only objects and lists: a scalar travels inside a list.
    return QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).sliced(1).chopped(1);
}

QJsonValue decodeJson(const QByteArray& text)
{
    QJsonParseError error;
    QJsonDocument document = QJsonDocument::fromJson(text, &error);
    if (error.error == QJsonParseError::NoError)
        return document.isArray() ? QJsonValue(document.array()) : QJsonValue(document.object());
    document = QJsonDocument::fromJson('[' + text + ']', &error); // a scalar on its own
    if (error.error != QJsonParseError::NoError || document.array().size() != 1)
        throw FormatError(u"Ответ сервера не читается"_s);
    return document.array().first();
}
