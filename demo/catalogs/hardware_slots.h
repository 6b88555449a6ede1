#pragma once

#include <QJsonObject>
#include <QList>

// The cases for which a production picks its articles of a hardware system, as the makers' catalogs send them. They are
// made from the constructor's kits for sashes of these sizes: one for each part and length.
QList<QJsonObject> demoHardwareSlots(const QString& systemCode, std::initializer_list<int> edgesMm);

// What was saved about them: `decided` holds their keys and articles.
void takePreferredArticles(QList<QJsonObject>& places, const QJsonArray& decided);
