#pragma once

#include <QHash>
#include <QJsonObject>

#include <optional>

// The eight stages that an order goes through, in the order of the work. Each company names and colours them, puts them
// in its own order and adds substatuses. Records keep a stage's code: a server may know others.
enum class OrderStage { measurement, calculation, inWork, production, ready, onInstallation, completed, cancelled };
QString codeOf(OrderStage stage); // "in_work"
std::optional<OrderStage> orderStageNamed(QStringView code); // nothing: one that we don't know yet
std::optional<OrderStage> orderStageOf(const QJsonObject& order); // nothing: none, or one that we don't know yet

using Argb = quint32; // 0xAARRGGBB, as the server writes colours

constexpr Argb unknownStatusColor = 0xFF9E9E9E;
constexpr Argb defaultSubstatusColor = 0xFF78909C;

struct OrderSystemStatus {
    QString statusCode;
    QString label;
    Argb color = unknownStatusColor;

    bool operator==(const OrderSystemStatus&) const = default;
};

struct OrderSubstatus {
    QString id; // empty: not saved yet
    QString systemStatus; // the stage that it belongs to
    QString label;
    Argb color = defaultSubstatusColor;
    int sortOrder = 0;
    bool isActive = true;

    bool operator==(const OrderSubstatus&) const = default;
};

enum class OrderStatusTransitionKind { forward, rollback, cancel };
QString nameOf(OrderStatusTransitionKind kind); // "forward"

// A change of stage that the server allows for an order.
struct OrderStatusTransition {
    QString status; // where it leads
    OrderStatusTransitionKind kind = OrderStatusTransitionKind::forward;
    bool requiresReason = false;
    QString warning; // shown before the change; may be empty

    bool operator==(const OrderStatusTransition&) const = default;
};

const QList<OrderSystemStatus>& builtInOrderStatuses(); // in the order of the work

// The stages and substatuses of the member's company.
struct OrderStatusCatalog {
    // Always all eight, in the company's order. Those that the server leaves out follow as they are built in.
    QList<OrderSystemStatus> systemStatuses = builtInOrderStatuses();
    QList<OrderSubstatus> substatuses; // active ones only
};

bool isSystemOrderStatus(QStringView code);
// The first that is there decides: the company's colour, the code, a Russian word for the stage ("Готово к монтажу").
Argb orderStatusColor(const QString& code, std::optional<Argb> explicitColor = {}, const QString& statusWord = {});

// Without a catalog these answer what is built in, for screens that load none.
QString orderStatusLabelOf(const QString& code, const OrderStatusCatalog& catalog = {});
Argb orderStatusColorOf(const QString& code, const OrderStatusCatalog& catalog = {}, const QString& statusWord = {});
QHash<QString, QString> orderStatusLabelMap(const OrderStatusCatalog& catalog);
QHash<QString, Argb> orderStatusColorMap(const OrderStatusCatalog& catalog);
QList<OrderSubstatus> activeSubstatusesOf(
    const OrderStatusCatalog& catalog, const QString& stageCode); // in their order
// The status as a card or badge shows it: for a ready order with "С монтажом", "Без монтажа" or "Сценарий не выбран".
QString readyScenarioLabel(std::optional<bool> installationRequired);

OrderSystemStatus parseOrderSystemStatus(const QJsonObject& json);
QJsonObject orderSystemStatusToJson(const OrderSystemStatus& status);
OrderSubstatus parseOrderSubstatus(const QJsonObject& json); // throws FormatError when the sort order is no number
OrderStatusCatalog parseOrderStatusCatalog(const QJsonObject& answer); // throws FormatError likewise

// Going to and coming from an installation happens on the installation, never by hand.
bool isOfferedTransition(QStringView currentCode, QStringView targetCode);
QList<OrderStatusTransition> parseStatusTransitions(const QJsonObject& answer);
