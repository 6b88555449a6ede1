#pragma once

#include <QJsonArray>
#include <QString>

// How the values of settings are stored, and how a field shows them.

// The value of the first row with this key: of a profile system's overrides, where a blank one counts as none, and of a
// production's settings, where an empty one counts.
QString settingValueOf(const QJsonArray& overrides, QStringView key, const QString& fallback);
QString keyedSettingValueOf(const QJsonArray& settings, QStringView key, const QString& fallback);
bool parseSettingFlag(const QString& text, bool fallback);

qint64 stockLengthOf(const QJsonValue& stored, qint64 usual); // mm
QString allowanceText(const QJsonValue& stored); // empty: inherited
QString bendingRadiusText(const QString& stored); // empty: no limit
