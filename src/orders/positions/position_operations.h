#pragma once

#include "core/task.h"
#include "order_data/order_item_requests.h"
#include "ui/controls/menu.h"

#include <QJsonObject>

class OrderPageState;

enum class PositionAction { additionalMaterials, duplicate, number, comment, remove };
// Modules of an assembled position cannot be copied or deleted on their own.
QList<MenuEntry<PositionAction>> positionActionMenuEntries(bool isModule);

// What the member can do with one position of the open order, or with all of them. Each operation asks what it needs,
// writes, tells the outcome and loads the order anew.
class PositionOperations : public QObject {
    Q_OBJECT

public:
    PositionOperations(OrderPageState& state, QWidget& screen); // ends with the screen

    void dispatchPositionAction(PositionAction action, const QString& itemId);
    Task<> duplicateOrderItem(QString itemId);
    Task<> deleteOrderItem(QString itemId);
    Task<> deleteAssemblyGroup(QString groupId);
    Task<> saveItemComment(QString itemId);
    Task<> setItemPositionNumber(QString itemId);
    Task<> renumberOrderItems();
    Task<> showAdditionalMaterials(QString itemId);

private:
    std::optional<QJsonObject> itemOf(const QString& itemId) const; // as it is now
    Task<QJsonObject> sendCopy(
        QString itemId, std::function<bool(const QJsonObject& order)> isThere, std::optional<int> revision);
    Task<bool> sendItemComment(QString itemId, QString comment);
    Task<bool> sendItemNumber(QString itemId, PositionNumberChoice choice);
    // Whether an issued offer stands in the way: nothing when the member thinks better of it.
    Task<std::optional<bool>> confirmChangeAfterOffer(bool isRenumbering);
    void finish(const QString& message);

    OrderPageState& state_;
    QWidget& screen_;
};
