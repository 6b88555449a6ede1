#include "order_data/lost_write.h"

#include "api/lost_answer.h"
#include "order_data/order_requests.h"

namespace {

// The order, when it holds what was written. Throws while nobody can be asked.
Task<std::optional<QJsonObject>> orderWith(ApiClient& api, QString orderId, std::optional<int> sentUnder,
    std::function<bool(const QJsonObject& order)> isThere)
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
    if (!isThere(order))
        co_return std::nullopt;
    // Further on a colleague has saved as well, and the member has yet to see what.
    if (const std::optional<int> revision = readRevision(order); sentUnder && revision == *sentUnder + 1)
        api.revisions().noteOwnWrite(orderId, sentUnder, revision);
    co_return order;
}

struct Attempt {
    OrderWrite write;
    std::optional<int> sentUnder = {};
};

struct Outcome {
    QJsonObject answer;
    std::shared_ptr<const Attempt> found = {}; // no answer came, but the order holds this one
};

struct UnansweredWrites {
    QHash<QString, std::shared_ptr<Unanswered<Outcome>>> inOrder;
};

Task<Outcome> answerOf(QObject& /*owner*/, std::shared_ptr<Attempt> attempt, std::optional<int> revision)
{
    attempt->sentUnder = revision;
    co_return Outcome{co_await attempt->write.send(revision)};
}

Task<std::optional<Outcome>> foundInOrder(ApiClient& api, QString orderId, std::shared_ptr<const Attempt> attempt)
{
    const auto order = co_await orderWith(api, orderId, attempt->sentUnder, attempt->write.isThere);
    co_return order ? std::optional(Outcome{*order, attempt}) : std::nullopt;
}

} // namespace

Task<QJsonObject> writeOnce(QObject& owner, ApiClient& api, QString orderId, std::optional<int> shown, OrderWrite write)
{
    auto& known = api.memory<UnansweredWrites>()->inOrder[orderId];
    if (!known)
        known = std::make_shared<Unanswered<Outcome>>();
    const auto earlier = known;
    const auto attempt = std::make_shared<Attempt>(write);
    for (;;) {
        const Outcome outcome = co_await answerOrFound<Outcome>(
            owner, earlier,
            [&, attempt] { return answerOf(owner, attempt, api.revisions().afterOwnWrites(orderId, shown)); },
            [&api, orderId, attempt] { return foundInOrder(api, orderId, attempt); });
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
        const auto order = co_await orderWith(api, orderId, sentUnder, isThere);
        co_return order ? LostWrite::arrived : LostWrite::notArrived;
    } catch (const std::exception&) {
        co_return LostWrite::unknown;
    }
}
