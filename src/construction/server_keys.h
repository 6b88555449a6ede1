#pragma once

#include <QJsonObject>

// The server computes or owns these members of a position. They are never sent back.

bool isServerOnlyKey(const QString& key); // of the position itself
bool isServerOnlyConfigurationKey(const QString& key);
QJsonObject withoutServerKeys(const QJsonObject& configuration);
QJsonObject stripServerOnlyKeys(QJsonObject item); // with those of its configuration
