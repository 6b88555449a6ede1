#pragma once

#include <QJsonObject>
#include <QStringList>

#include <optional>

// A profile that joins two modules of an assembled position, as the server offers it for one side and one finish.
struct ConnectorProfileOption {
    QString id;
    QString article;
    QString name = QStringLiteral("Соединитель");
    std::optional<int> sectionDepthMm;
    std::optional<int> jointGapMm; // between the two frames
    QString finishMode = QStringLiteral("white"); // or "matching_frame"
    std::optional<double> pricePerMeter; // roubles
    QString pricingStatus = QStringLiteral("price_ready"); // "price_incomplete": nobody confirmed the price
    QStringList pricingIssues;
    QString reinforcementStatus; // "not_required", "required", "unconfirmed"
    QString reinforcementArticle;
    QString reinforcementName;
    bool isSelectable = false;
    QStringList blockers; // why it is not

    static ConnectorProfileOption fromJson(const QJsonObject& json); // throws FormatError
    bool isPriceConfirmed() const { return pricePerMeter && pricingStatus != QLatin1StringView("price_incomplete"); }
    bool operator==(const ConnectorProfileOption&) const = default;
};

QString connectorDisplayName(const ConnectorProfileOption& option); // "C-20 · Соединитель 20 мм"
QString connectorReinforcementLabel(const ConnectorProfileOption& option);
