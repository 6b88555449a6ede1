#include "catalogs/settings/setting_values.h"

#include "construction/catalog_item.h"
#include "construction/profiles/nonstandard_rules.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

static QJsonValue firstRowValue(const QJsonArray& rows, QLatin1StringView nameOfKey, QStringView key)
{
    for (const QJsonValue& row : rows)
        if (textOf(row[nameOfKey]) == key)
            return row["value"_L1];
    return {};
}

QString settingValueOf(const QJsonArray& overrides, QStringView key, const QString& fallback)
{
    return trimmedOrNull(firstRowValue(overrides, "setting_key"_L1, key)).value_or(fallback);
}

QString keyedSettingValueOf(const QJsonArray& settings, QStringView key, const QString& fallback)
{
    return textOr(firstRowValue(settings, "key"_L1, key), fallback);
}

bool parseSettingFlag(const QString& text, bool fallback)
{
    return parseSettingBoolean(text, fallback);
}

qint64 stockLengthOf(const QJsonValue& stored, qint64 usual)
{
    const auto length = parseInteger(stored);
    return length && *length > 0 ? *length : usual;
}

QString allowanceText(const QJsonValue& stored)
{
    const auto allowance = parseNumericText(stored);
    return allowance ? formatTrimmedNumber(*allowance) : QString();
}

QString bendingRadiusText(const QString& stored)
{
    const auto radius = parseNumericText(QStringView(stored));
    return radius && *radius > 0 ? formatTrimmedNumber(*radius) : QString();
}
