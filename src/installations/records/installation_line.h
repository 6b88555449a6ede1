#pragma once

#include "core/json.h"

enum class InstallationLineKind { work, material }; // lists show them in this order
InstallationLineKind installationLineKindOf(const QJsonValue& value);
QLatin1StringView codeOf(InstallationLineKind kind); // "work"
QString labelOf(InstallationLineKind kind); // "Работа"

// One work or material of an installation. The server works out what materials cost.
struct InstallationLine {
    QString id = {}; // empty: not saved yet
    QString catalogItemId = {};
    InstallationLineKind kind = InstallationLineKind::work;
    QString unknownKind = {}; // the server's word for one that this client takes for a work
    QString name = QStringLiteral("Строка монтажа");
    QString description = {};
    QString unit = QStringLiteral("шт.");
    double quantity = 1;
    std::optional<double> unitSalePrice = {}; // roubles; nothing: without a price
    std::optional<double> unitCostPrice = {};
    std::optional<double> saleAmount = {}; // the server's own sums, where it sent any
    std::optional<double> costAmount = {};
    QString notes = {};
    int sortOrder = 0;

    bool operator==(const InstallationLine&) const = default;
};
QString quantityText(const InstallationLine& line); // "5 шт.", "баллон: 5"
InstallationLine parseInstallationLine(const QJsonObject& json);
QJsonObject installationLineToJson(const InstallationLine& line, int index);
QJsonArray installationLinesToJson(const QList<InstallationLine>& lines);
// What the line costs now that its quantity or its prices are others than `before`. The server's own sums stay as long
// as nothing has changed that they follow from.
InstallationLine withSums(InstallationLine line, const InstallationLine& before);

// A material that the server proposes for an installation.
struct MaterialSuggestion {
    InstallationLine line; // as it would be added
    QString suggestionRule;
    double presentQuantity = 0; // what the estimate has of it already
};
MaterialSuggestion parseMaterialSuggestion(const QJsonObject& json);
