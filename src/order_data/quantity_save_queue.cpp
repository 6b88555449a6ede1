#include "order_data/quantity_save_queue.h"

#include "order_data/lost_write.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_record.h"

#include <QTimer>

#include <algorithm>

using namespace Qt::StringLiterals;

QuantitySaveQueue::QuantitySaveQueue(ApiClient& api, QString orderId)
    : QObject(&api), api_(api), orderId_(std::move(orderId)), generation_(api.authContextGeneration())
{
    // Whoever signs in next must not write what this member clicked.
    connect(&api, &ApiClient::sessionBegan, this, &QuantitySaveQueue::forget);
}

QuantitySaveQueue::Wanted* QuantitySaveQueue::wantedOf(const QString& itemId)
{
    const auto found = std::ranges::find(wanted_, itemId, &Wanted::itemId);
    return found == wanted_.end() ? nullptr : &*found;
}

std::optional<int> QuantitySaveQueue::pendingQuantityOf(const QString& itemId) const
{
    const auto found = std::ranges::find(wanted_, itemId, &Wanted::itemId);
    return found == wanted_.end() ? std::nullopt : std::optional(found->quantity);
}

void QuantitySaveQueue::scheduleQuantitySave(const QString& itemId, int quantity, std::optional<int> shownRevision)
{
    if (isClosed_ || generation_ != api_.authContextGeneration())
        return;
    if (!announcedWrite_)
        announcedWrite_ = api_.announceWrite();
    const int change = ++changes_;
    const Wanted wanted{.itemId = itemId, .quantity = quantity, .shownRevision = shownRevision, .change = change};
    if (Wanted* earlier = wantedOf(itemId))
        *earlier = wanted;
    else
        wanted_.append(wanted);
    QTimer::singleShot(debounceDelay, this, [this, itemId, change] { makeDue(itemId, change); });
}

void QuantitySaveQueue::makeDue(const QString& itemId, int change)
{
    Wanted* wanted = wantedOf(itemId);
    if (!wanted || wanted->change != change)
        return; // clicked again
    wanted->isDue = true;
    startWriting();
}

void QuantitySaveQueue::startWriting()
{
    if (!writing_ || writing_->isReady())
        writing_ = writeDueQuantities();
}

Task<> QuantitySaveQueue::writeDueQuantities()
{
    for (;;) {
        const auto next = std::ranges::find(wanted_, true, &Wanted::isDue);
        if (next == wanted_.end())
            co_return;
        co_await write(*next);
    }
}

Task<> QuantitySaveQueue::write(Wanted sent)
{
    try {
        const QJsonObject answer = co_await sendQuantity(sent);
        const Wanted* wanted = wantedOf(sent.itemId);
        const bool isStillWanted = wanted && wanted->quantity == sent.quantity;
        settle(sent);
        emit saved(sent.itemId, quantityOf(answer).value_or(sent.quantity), isStillWanted);
    } catch (const std::exception& failure) {
        const Wanted* wanted = wantedOf(sent.itemId);
        const bool isStillWanted = wanted && wanted->quantity == sent.quantity;
        settle(sent);
        if (!isStillWanted)
            co_return; // the newer number goes out next
        ++lostQuantities_;
        emit failed(sent.itemId, sent.quantity, failure);
    }
}

// A number that was clicked while this one was on its way has waited long enough.
void QuantitySaveQueue::settle(const Wanted& sent)
{
    Wanted* wanted = wantedOf(sent.itemId);
    if (wanted && wanted->quantity != sent.quantity)
        wanted->isDue = true;
    else
        wanted_.removeIf([&](const Wanted& one) { return one.itemId == sent.itemId; });
    if (wanted_.isEmpty())
        announcedWrite_.reset();
}

Task<QJsonObject> QuantitySaveQueue::sendQuantity(const Wanted& sent)
{
    const QPointer queue = this;
    return writeOnce(*this, api_, orderId_, sent.shownRevision,
        {.send =
                [this, sent](std::optional<int> revision) {
                    return updateOrderItem(api_, orderId_, sent.itemId, {{u"quantity"_s, sent.quantity}}, revision);
                },
            .isThere =
                [sent](const QJsonObject& order) { return storedItemQuantity(order, sent.itemId) == sent.quantity; },
            .arrivedLate =
                [queue, sent] {
                    if (queue)
                        emit queue->saved(sent.itemId, sent.quantity, !queue->wantedOf(sent.itemId));
                }});
}

Task<bool> QuantitySaveQueue::flushAllQuantitySaves()
{
    const int lostBefore = lostQuantities_;
    while (!wanted_.isEmpty()) {
        for (Wanted& wanted : wanted_)
            wanted.isDue = true;
        startWriting();
        co_await *writing_;
    }
    co_return lostQuantities_ == lostBefore;
}

void QuantitySaveQueue::closeQuantitySaveQueue()
{
    if (std::exchange(isClosed_, true))
        return;
    blockSignals(true);
    endWhenWritten();
}

Task<> QuantitySaveQueue::endWhenWritten()
{
    if (!co_await flushAllQuantitySaves())
        emit api_.workLost(
            u"Не удалось сохранить количество в заказе %1. Откройте заказ и проверьте количество."_s.arg(orderNumber));
    deleteLater();
}

void QuantitySaveQueue::forget()
{
    wanted_.clear();
    announcedWrite_.reset();
    if (isClosed_)
        deleteLater(); // the answer that it waits for reaches nobody any more
}
