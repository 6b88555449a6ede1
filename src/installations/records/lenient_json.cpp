#include "installations/records/lenient_json.h"

#include "core/numbers.h"

using namespace Qt::StringLiterals;

QString firstText(const QJsonObject& json, JsonKeys keys)
{
    for (const QLatin1StringView key : keys)
        if (const QString text = textOf(json.value(key)).trimmed(); !text.isEmpty() && text != "null"_L1)
            return text;
    return {};
}

QString firstTextOr(const QJsonObject& json, JsonKeys keys, const QString& fallback)
{
    const QString text = firstText(json, keys);
    return text.isEmpty() ? fallback : text;
}

std::optional<bool> firstBool(const QJsonObject& json, JsonKeys keys)
{
    for (const QLatin1StringView key : keys) {
        const QString word = textOf(json.value(key)).trimmed().toLower();
        if (word == "true"_L1 || word == "1"_L1)
            return true;
        if (word == "false"_L1 || word == "0"_L1)
            return false;
    }
    return std::nullopt;
}

std::optional<int> firstInt(const QJsonObject& json, JsonKeys keys)
{
    for (const QLatin1StringView key : keys)
        if (const auto number = parseLooseInt(json.value(key)))
            return wholeNumber(double(*number));
    return std::nullopt;
}

double firstNumberOr(const QJsonObject& json, JsonKeys keys, double fallback)
{
    return firstNumber(json, keys).value_or(fallback);
}

QJsonObject firstMap(const QJsonObject& json, JsonKeys keys)
{
    for (const QLatin1StringView key : keys)
        if (const QJsonValue map = json.value(key); map.isObject())
            return map.toObject();
    return {};
}
