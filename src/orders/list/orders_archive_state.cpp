#include "orders/list/orders_archive_state.h"

#include "api/lost_answer.h"
#include "api/session_controller.h"
#include "order_data/lost_write.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/order_status.h"
#include "orders/orders_rights.h"
#include "orders/statuses/reopen_order_prompt.h"

using namespace Qt::StringLiterals;

static QString numberOf(const QJsonObject& order)
{
    return textOr(order.value("order_number_display"_L1), u"?"_s);
}

static bool isOutOfArchive(const QJsonObject& order)
{
    return !isArchivedOrder(order) && orderStageOf(order) != OrderStage::cancelled;
}

static Task<std::optional<QJsonObject>> whenItHasGone(ApiClient& api, QString orderId)
{
    try {
        co_await fetchOrder(api, orderId);
    } catch (const ApiException& failure) {
        if (failure.statusCode != 404)
            throw;
        co_return QJsonObject();
    }
    co_return std::nullopt;
}

bool OrdersArchiveState::mayDelete() const
{
    return canDeleteFromArchive(session_.state());
}

BusyGuard OrdersArchiveState::markBusy(const QString& orderId)
{
    busyIds_.insert(orderId);
    touch();
    return BusyGuard(this, [this, orderId] {
        busyIds_.remove(orderId);
        touch();
    });
}

static QString toldOf(const std::exception& failure, const QString& whatFailed)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && refusal->hasServersWords ? u"Ошибка: "_s + refusal->message : whatFailed + failureText(failure);
}

Task<> OrdersArchiveState::restoreArchivedOrder(QJsonObject order)
{
    const bool isSure = co_await dialogs_.confirm({.title = u"Восстановить заказ?"_s,
        .text = u"Заказ "_s + numberOf(order) + u" вернётся в основной список."_s,
        .confirmText = u"Восстановить"_s});
    if (!isSure)
        co_return;
    const BusyGuard busy = markBusy(orderIdOf(order));
    try {
        co_await writeOnce(*this, api(), orderIdOf(order), {},
            {.send =
                    [this, order](std::optional<int> revision) {
                        return withEmptyAnswer(postOrderRestore(api(), orderIdOf(order), revision));
                    },
                .isThere = isOutOfArchive});
    } catch (const std::exception& failure) {
        notices_.tell(toldOf(failure, u"Не удалось восстановить заказ: "_s), TopToastType::error);
        loadOrdersListPage(); // a colleague was faster
        co_return;
    }
    notices_.tell(u"Заказ восстановлен"_s, TopToastType::success);
    loadOrdersListPage();
}

Task<> OrdersArchiveState::reopenArchivedOrder(QJsonObject order)
{
    co_await dialogs_.prompt(reopenOrderPrompt(
        orderNumberOf(order, u"?"_s), {[=, this](QString reason) { return sendReopening(order, reason); }}));
}

Task<bool> OrdersArchiveState::sendReopening(QJsonObject order, QString reason)
{
    const BusyGuard busy = markBusy(orderIdOf(order));
    QJsonObject reopened;
    try {
        reopened = co_await writeOnce(*this, api(), orderIdOf(order), {},
            {.send =
                    [=, this](std::optional<int> revision) {
                        return postOrderReopen(api(), orderIdOf(order), reason, revision);
                    },
                .isThere = isOutOfArchive});
    } catch (const std::exception& failure) {
        notices_.tell(messageOf(failure, u"Не удалось вернуть заказ в работу"_s), TopToastType::error);
        loadOrdersListPage(); // it may have changed, and with it what can be done
        co_return false;
    }
    const QString stage = textOr(reopened.value("status"_L1), codeOf(OrderStage::measurement));
    notices_.tell(u"Заказ возвращён: "_s + orderStatusLabelOf(stage), TopToastType::success);
    loadOrdersListPage();
    co_return true;
}

Task<> OrdersArchiveState::deleteArchivedOrder(QJsonObject order)
{
    if (!mayDelete()) {
        notices_.tell(
            u"Удаление из архива доступно только администратору, руководителю или разработчику"_s, TopToastType::error);
        co_return;
    }
    const bool isSure = co_await dialogs_.confirm({.title = u"Удалить заказ из архива?"_s,
        .text = u"Заказ "_s + numberOf(order)
            + u" будет удалён без возможности восстановления. Связанные позиции и документы тоже будут удалены."_s,
        .confirmText = u"Удалить навсегда"_s,
        .isDestructive = true});
    if (!isSure)
        co_return;
    const BusyGuard busy = markBusy(orderIdOf(order));
    try {
        co_await answerOrFound(*this, withEmptyAnswer(deleteArchivedOrderRequest(api(), orderIdOf(order))),
            [this, id = orderIdOf(order)] { return whenItHasGone(api(), id); });
    } catch (const std::exception& failure) {
        notices_.tell(toldOf(failure, u"Не удалось удалить заказ из архива: "_s), TopToastType::error);
        loadOrdersListPage(); // else the next attempt names the same old revision
        co_return;
    }
    notices_.tell(u"Заказ удалён из архива"_s, TopToastType::success);
    loadOrdersListPage();
}
