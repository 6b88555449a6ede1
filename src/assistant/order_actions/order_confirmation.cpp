#include "assistant/order_actions/order_confirmation.h"

#include "core/clock.h"

#include <QUuid>

#include <algorithm>

using namespace std::chrono_literals;

static QString newKey()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

OrderConfirmation::OrderConfirmation(QObject* parent) : State(parent), key_(newKey())
{
    expiry_.setSingleShot(true);
    connect(&expiry_, &QTimer::timeout, this, &OrderConfirmation::checkExpiry);
}

void OrderConfirmation::renewKey()
{
    if (!isOpen())
        key_ = newKey();
}

void OrderConfirmation::hold(const QString& token, const QDateTime& expiresAt)
{
    if (isOpen())
        return;
    token_ = token;
    expiresAt_ = std::max(expiresAt, currentTime().addMSecs(leastTimeToConfirm.count()));
    enter(ConfirmationStage::ready);
}

void OrderConfirmation::drop()
{
    if (!isOpen())
        enter(ConfirmationStage::none);
}

void OrderConfirmation::expire()
{
    if (stage_ == ConfirmationStage::ready)
        enter(ConfirmationStage::expired);
}

void OrderConfirmation::enter(ConfirmationStage stage)
{
    stage_ = stage;
    refusal_.reset();
    checkExpiry();
    touch();
}

// What was sent does not expire: the server knows its key.
void OrderConfirmation::checkExpiry()
{
    expiry_.stop();
    if (stage_ != ConfirmationStage::ready)
        return;
    const std::chrono::milliseconds left(currentTime().msecsTo(expiresAt_));
    if (left > 0ms)
        return expiry_.start(std::min<std::chrono::milliseconds>(left, 24h)); // a timer counts no more than 24 days
    stage_ = ConfirmationStage::expired;
    touch();
}

// To something sent again only what concerns the order itself is an answer: that a right has gone, or that too much is
// asked for, does not say what became of the first one.
bool OrderConfirmation::isRefusal(const std::exception& failure, bool isRepeated)
{
    if (!isRefusedByServer(failure))
        return false;
    constexpr int aboutTheOrder[] = {400, 409, 410, 412, 422};
    const int status = static_cast<const ApiException&>(failure).statusCode;
    return !isRepeated || std::ranges::find(aboutTheOrder, status) != std::end(aboutTheOrder);
}
