#include "order_data/lost_write.h"

#include "api/lost_answer.h"
#include "order_data/order_requests.h"

#include <algorithm>

namespace {

struct Attempt {
    OrderWrite write;
    std::optional<int> sentUnder = {};
};

struct Outcome {
    QJsonObject answer;
    std::shared_ptr<const Attempt> found = {}; // no answer came, but the order holds this one
};

using Attempts = QList<std::shared_ptr<const Attempt>>;

struct UnansweredInOrder : Unanswered<Outcome> {
    Attempts attempts; // one of them may still arrive; then the server refuses the others
};

struct UnansweredWrites {
    QHash<QString, std::shared_ptr<UnansweredInOrder>> inOrder;
};

// The order, when it holds one of them. Throws while nobody can be asked.
Task<std::optional<Outcome>> foundInOrder(ApiClient& api, QString orderId, Attempts attempts)
{
    QJsonObject order;
    try {
        order = co_await fetchOrderFull(api, orderId);
    } catch (const ApiException& refusal) {
        // Only an order that has gone holds nothing. A session that has ended, say, tells nothing of the write.
        if (refusal.statusCode != 403 && refusal.statusCode != 404)
            throw;
        co_return std::nullopt;
    }
    const auto found = std::ranges::find_if(attempts, [&](const auto& one) { return one->write.isThere(order); });
    if (found == attempts.end())
        co_return std::nullopt;
    // Further on a colleague has saved as well, and the member has yet to see what.
    const std::optional<int> sentUnder = (*found)->sentUnder, revision = readRevision(order);
    if (sentUnder && revision == *sentUnder + 1)
        api.revisions().noteOwnWrite(orderId, sentUnder, revision);
    co_return Outcome{order, *found};
}

Task<Outcome> answerOf(QObject& /*owner*/, std::shared_ptr<UnansweredInOrder> earlier, std::shared_ptr<Attempt> attempt,
    std::optional<int> revision)
{
    attempt->sentUnder = revision;
    try {
        const QJsonObject answer = co_await attempt->write.send(revision);
        earlier->attempts.clear();
        co_return Outcome{answer};
    } catch (const std::exception& failure) {
        if (mayHaveArrived(failure))
            earlier->attempts.append(attempt);
        throw;
    }
}

} // namespace

Task<QJsonObject> writeOnce(QObject& owner, ApiClient& api, QString orderId, std::optional<int> shown, OrderWrite write)
{
    auto& known = api.memory<UnansweredWrites>()->inOrder[orderId];
    if (!known)
        known = std::make_shared<UnansweredInOrder>();
    const auto earlier = known;
    const std::weak_ptr<UnansweredInOrder> keeper = earlier; // it keeps what keeps this
    const auto attempt = std::make_shared<Attempt>(write);
    for (;;) {
        const Outcome outcome = co_await answerOrFound<Outcome>(
            owner, earlier,
            [&, attempt] { return answerOf(owner, earlier, attempt, api.revisions().afterOwnWrites(orderId, shown)); },
            [&api, orderId, keeper] { return foundInOrder(api, orderId, keeper.lock()->attempts); });
        if (outcome.found)
            earlier->attempts.clear();
        if (!outcome.found || outcome.found == attempt || write.isThere(outcome.answer))
            co_return outcome.answer;
        if (outcome.found->write.arrivedLate)
            outcome.found->write.arrivedLate();
    }
}

Task<LostWrite> lookForLostWrite(ApiClient& api, QString orderId, std::optional<int> sentUnder,
    std::function<bool(const QJsonObject& order)> isThere)
{
    try {
        const Attempt sent{{.send = {}, .isThere = isThere}, sentUnder};
        const auto found = co_await foundInOrder(api, orderId, {std::make_shared<Attempt>(sent)});
        co_return found ? LostWrite::arrived : LostWrite::notArrived;
    } catch (const std::exception&) {
        co_return LostWrite::unknown;
    }
}
