#include "documents/blocked_positions.h"

#include "documents/print_dialog/print_requests.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "ui/dialogs/questions.h"

using namespace Qt::StringLiterals;

static QJsonObject statusOf(const QJsonObject& item)
{
    return objectOf(item, u"position_status");
}

QList<QJsonObject> blockedPositionsOf(QList<QJsonObject> items)
{
    items.removeIf([](const QJsonObject& item) {
        const QString status = textOf(statusOf(item), u"status");
        return status != "blocked"_L1 && status != "input_required"_L1; // as a door without its lock
    });
    return items;
}

static bool isAllReady(const QJsonObject& printState)
{
    const std::optional<int> ready = parseInt(printState.value("ready_positions"_L1));
    return ready && ready == parseInt(printState.value("total_positions"_L1));
}

Task<QList<QJsonObject>> fetchBlockedPositions(ApiClient& api, QString orderId)
{
    const PrintRequest request{presetPrintOptionsFor(DocumentType::productionSpecification)};
    QJsonObject printState;
    try {
        printState = co_await fetchPrintDialogState(api, orderId, printRequestBody(request, orderId));
    } catch (const std::exception&) { // the order itself tells
    }
    if (isAllReady(printState))
        co_return {};
    try {
        co_return blockedPositionsOf(orderItemsOf(co_await fetchOrderFull(api, orderId)));
    } catch (const std::exception&) { // whatever comes next tells what is wrong
    }
    co_return {};
}

static QString lineOf(const QJsonObject& item)
{
    const QString reasons = textsOf(listOf(statusOf(item), u"reasons")).join(u"; "_s);
    return u"Позиция "_s + shownNumberOf(item) + u": "_s + (reasons.isEmpty() ? u"не поддерживается"_s : reasons);
}

Task<bool> confirmBlockedPositions(QWidget& screen, QList<QJsonObject> items, QString deed, QString orderNumber)
{
    constexpr qsizetype mostNamed = 6;
    const QList<QJsonObject> blocked = blockedPositionsOf(items);
    if (blocked.isEmpty())
        co_return true;
    QStringList lines;
    if (!orderNumber.isEmpty())
        lines << u"Заказ "_s + orderNumber;
    for (const QJsonObject& item : blocked.first(std::min(mostNamed, blocked.size())))
        lines << lineOf(item);
    if (const qsizetype others = blocked.size() - mostNamed; others > 0)
        lines << u"и ещё: %1"_s.arg(others);
    co_return co_await confirmDialog(screen,
        {.title = u"Не всё можно изготовить"_s,
            .text = lines.join(u'\n'),
            .confirmText = deed,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true}); // one Enter too many orders nothing that can't be made
}
