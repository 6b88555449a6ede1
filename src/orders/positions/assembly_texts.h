#pragma once

#include <QColor>
#include <QJsonObject>
#include <QString>

#include <functional>
#include <optional>

// What the list of an order's positions says about an assembled one. Its own quantity counts; without one, that of its
// modules does, as far as they agree.

using ShownQuantity = std::function<int(const QJsonObject& item)>; // with clicks that are not written yet

QString assemblyTitle(const QJsonObject& group, int displayNumber); // "4 · ОК-2"
QString moduleLabelOf(const QJsonObject& module); // "Модуль 2", or the position's own label
QString connectorLabelOf(const QJsonObject& connection); // "Соединитель H, С-30, 30 мм, длина 1400 мм"
QString assemblySizesText(const QJsonObject& group); // "3200 × 1400"
QString assemblyPartsText(const QJsonObject& group); // "3 мод. · 2 соед."

std::optional<int> moduleQuantityOf(const QJsonObject& module, const ShownQuantity& shown);
std::optional<int> assemblyCommonQuantity(const QJsonObject& group, const ShownQuantity& shown);
bool assemblyHasMixedQuantities(const QJsonObject& group, const ShownQuantity& shown);
QString assemblyQuantityLabel(const QJsonObject& group, const ShownQuantity& shown); // "2 шт", "разное"

bool hasConfirmedPrice(const QJsonObject& group); // an old one that a calculation has found no more doesn't count
// Where other positions show their price: the price, or why there is none.
struct AssemblyStatus {
    QString note = {}; // empty: it is priced
    QColor color = {}; // of the note; invalid: the theme's colour for errors
};
AssemblyStatus assemblyStatusLine(const QJsonObject& group);
