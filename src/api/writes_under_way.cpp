#include "api/api_client.h"

#include "core/answer.h"
#include "core/pause.h"

#include <QDeadlineTimer>
#include <QPointer>
#include <QTimer>

// Counts one more until nobody holds the answer.
std::shared_ptr<void> ApiClient::counted(int& underWay, void (ApiClient::*ended)())
{
    ++underWay;
    return {nullptr, [self = QPointer(this), &underWay, ended](void*) {
                if (self && --underWay == 0)
                    Q_EMIT(self->*ended)();
            }};
}

std::shared_ptr<void> ApiClient::announceWrite(const QString& order)
{
    ++writesInside_[order];
    const auto asNew = std::make_shared<std::shared_ptr<void>>(counted(newWrites_, &ApiClient::newWritesEnded));
    QTimer::singleShot(patience.changing, this, [asNew] { asNew->reset(); });
    return {nullptr,
        [self = QPointer(this), order, asNew, write = counted(writesUnderWay_, &ApiClient::writesEnded)](void*) {
            asNew->reset();
            if (self)
                --self->writesInside_[order];
        }};
}

static QFuture<std::optional<bool>> comes(
    ApiClient& api, void (ApiClient::*signal)(), std::chrono::milliseconds longest)
{
    const auto ended = std::make_shared<Answer<bool>>();
    QObject::connect(
        &api, signal, &api, [ended] { ended->give(true); }, Qt::SingleShotConnection);
    QTimer::singleShot(longest, &api, [ended] { ended->give(false); });
    return ended->future();
}

Task<> ApiClient::finishWrites()
{
    if (writesUnderWay_ > 0)
        co_await comes(*this, &ApiClient::writesEnded, std::chrono::seconds(3));
}

Task<> ApiClient::finishChanges(QString order)
{
    if (newWrites_ > 0)
        co_await comes(*this, &ApiClient::newWritesEnded, patience.changing);
    const QDeadlineTimer limit(std::chrono::seconds(10));
    while (!order.isEmpty() && writesInside_.value(order) > 0 && !limit.hasExpired())
        co_await pause(std::chrono::milliseconds(50));
}

void ApiClient::afterWrites(QObject* owner, std::function<void()> readAgain)
{
    if (writesUnderWay_ > 0)
        connect(this, &ApiClient::writesEnded, owner, std::move(readAgain),
            Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection));
}
