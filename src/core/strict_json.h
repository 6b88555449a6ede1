#pragma once

#include "core/json.h"

// Readers that refuse a value of another kind (they throw FormatError) instead of guessing what was meant. An absent
// value, and null, takes the default.

// The value of `key`, or of its older spelling `twin` when `key` is absent or null.
QJsonValue valueOf(const QJsonObject& json, QStringView key, QStringView twin = {});

QString strictText(const QJsonValue& value, const QString& fallback = {});
std::optional<double> strictNumber(const QJsonValue& value); // never NaN or infinite
std::optional<int> strictWholeNumber(const QJsonValue& value); // rounded and kept within the range of int
bool strictBool(const QJsonValue& value, bool fallback);
QJsonArray strictList(const QJsonValue& value);
QList<QJsonObject> strictObjects(const QJsonArray& list); // every entry has to be one
double requiredNumber(const QJsonObject& json, QStringView key);
