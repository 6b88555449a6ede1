#include "core/strict_json.h"

#include "core/numbers.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

bool isAbsent(const QJsonValue& value)
{
    return value.isNull() || value.isUndefined();
}

[[noreturn]] void refuse(const QJsonValue& value, QStringView expected)
{
    throw FormatError(u"Вместо «%1» ожидается %2"_s.arg(textOf(value).left(40), expected));
}

} // namespace

QJsonValue valueOf(const QJsonObject& json, QStringView key, QStringView twin)
{
    const QJsonValue value = json.value(key);
    return isAbsent(value) && !twin.isEmpty() ? json.value(twin) : value;
}

QString strictText(const QJsonValue& value, const QString& fallback)
{
    if (!value.isString() && !isAbsent(value))
        refuse(value, u"текст");
    return value.toString(fallback);
}

std::optional<double> strictNumber(const QJsonValue& value)
{
    if (value.isDouble() && std::isfinite(value.toDouble()))
        return value.toDouble();
    if (!isAbsent(value))
        refuse(value, u"число");
    return std::nullopt;
}

std::optional<int> strictWholeNumber(const QJsonValue& value)
{
    const auto number = strictNumber(value);
    return number ? std::optional(wholeNumber(std::round(*number))) : std::nullopt;
}

bool strictBool(const QJsonValue& value, bool fallback)
{
    if (!value.isBool() && !isAbsent(value))
        refuse(value, u"да или нет");
    return value.toBool(fallback);
}

QJsonArray strictList(const QJsonValue& value)
{
    if (!value.isArray() && !isAbsent(value))
        refuse(value, u"список");
    return value.toArray();
}

QList<QJsonObject> strictObjects(const QJsonArray& list)
{
    QList<QJsonObject> objects;
    objects.reserve(list.size());
    for (const QJsonValue& entry : list) {
        if (!entry.isObject())
            refuse(entry, u"запись");
        objects.append(entry.toObject());
    }
    return objects;
}

double requiredNumber(const QJsonObject& json, QStringView key)
{
    if (const auto number = strictNumber(json.value(key)))
        return *number;
    throw FormatError(u"Нет числа «%1»"_s.arg(key));
}
