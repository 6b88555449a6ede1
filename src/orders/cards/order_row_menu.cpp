#include "orders/cards/order_row_menu.h"

#include "api/access_rules.h"
#include "core/json.h"
#include "order_data/order_access.h"
#include "order_data/order_record.h"
#include "orders/orders_rights.h"

using namespace Qt::StringLiterals;

QList<MenuEntry<OrderRowAction>> orderRowMenuOf(
    const QJsonObject& order, const OrderStatusCatalog& catalog, const SessionState& session)
{
    using enum OrderRowAction;
    const auto [canEdit, canRestore, canChangeStatus, canReassign] = orderAccessOf(order);
    const std::optional<OrderStage> stage = orderStageOf(order);
    const std::optional<bool> isInstalled = installationRequiredOf(order); // nothing: not decided yet
    const QString installation = textOr(installationStateOf(order).value("status"_L1), u"planned"_s);
    const bool hasInstallation = order.value("installation_state"_L1).isObject() && installation != "cancelled"_L1;
    const bool isPlanned = hasInstallation && installation == "planned"_L1;
    const bool isReady = stage == OrderStage::ready, isCancelled = stage == OrderStage::cancelled;
    const bool isOnInstallation = stage == OrderStage::onInstallation, isCompleted = stage == OrderStage::completed;

    QList<MenuEntry<OrderRowAction>> entries;
    const auto offer = [&](bool isOffered, OrderRowAction action, const QString& text, const QString& icon) {
        if (isOffered)
            entries.append({action, {.text = text, .icon = icon}});
    };
    if (isReady && isInstalled == true && canEdit) {
        offer(!hasInstallation, scheduleInstallation, u"Запланировать монтаж"_s, u"event"_s);
        offer(isPlanned, scheduleInstallation, u"Изменить дату монтажа"_s, u"event"_s);
    }
    offer(hasInstallation && (!isReady || isInstalled == true) && canAccessInstallations(session), openInstallation,
        u"Открыть монтаж"_s, u"build_circle"_s);
    offer(canEdit && isReady && isInstalled == false && canIssueReadyOrders(session), release, u"Выдать заказ"_s,
        u"inventory_2"_s);
    // Also a second time: a wrong click must not keep the order for ever.
    offer(canEdit && isReady && !hasInstallation, chooseReadyScenario, u"Выбрать сценарий"_s, u"alt_route"_s);
    offer(canEdit && !activeSubstatusesOf(catalog, orderStatusOf(order)).isEmpty(), chooseSubstatus,
        u"Изменить подстатус"_s, u"label"_s);
    offer(canEdit && isCompleted && isReleasedOrder(order) && canManageOrders(session), revokeRelease,
        u"Отменить выдачу"_s, u"undo"_s);
    offer(canEdit, edit, u"Редактировать"_s, u"edit"_s);
    offer(canChangeStatus && !isCompleted && !isCancelled && !isOnInstallation, changeStatus, u"Изменить статус"_s,
        u"swap_horiz"_s);
    offer(canChangeStatus && isCancelled, reopen, u"Вернуть в работу"_s, u"restart_alt"_s);
    offer(canEdit && !isOnInstallation && !isCancelled, cancel, u"Удалить"_s, u"delete"_s);
    if (!entries.isEmpty() && entries.last().value == cancel)
        entries.last().row.isDestructive = true;
    if (!canEdit)
        entries.append({none, {.text = u"Только просмотр"_s, .icon = u"visibility"_s, .isEnabled = false}});
    return entries;
}
