#include "assistant/order_actions/order_confirmation.h"
#include "core/clock.h"
#include "tests/support/finished.h"

#include <QScopedValueRollback>
#include <QTest>

#include <gtest/gtest.h>

namespace order_confirmation_test {

using namespace Qt::StringLiterals;

Task<int> answered(int result)
{
    co_return result;
}

Task<int> refused(int status)
{
    throw ApiException(status, u"Нельзя"_s, {});
    co_return 0;
}

Task<int> lost()
{
    throw ConnectionError(u"lost"_s);
    co_return 0;
}

Task<int> unreachable()
{
    throw ConnectionError(u"nobody there"_s, ConnectionError::Cause::unreachable);
    co_return 0;
}

struct OrderConfirmationTest : testing::Test {
    OrderConfirmation confirmation;

    OrderConfirmationTest() { confirmation.hold(u"token"_s, currentTime().addSecs(600)); }
    template <typename Send> std::optional<int> send(Send answer)
    {
        return finished(confirmation.send<int>([=](const QString& token) {
            EXPECT_EQ(token, u"token"_s);
            return answer();
        }));
    }
};

TEST_F(OrderConfirmationTest, whatWasLostIsSentAgainUntilItIsAnswered)
{
    const QString key = confirmation.key();
    EXPECT_EQ(send(lost), std::nullopt);
    EXPECT_EQ(confirmation.stage(), ConfirmationStage::unanswered);

    confirmation.renewKey();
    confirmation.drop();
    confirmation.hold(u"another token"_s, currentTime().addSecs(600));
    EXPECT_EQ(confirmation.key(), key);
    for (const int noAnswer : {401, 403, 404, 429, 500, 503}) {
        send([=] { return refused(noAnswer); });
        EXPECT_TRUE(confirmation.isOpen()) << noAnswer;
    }
    EXPECT_EQ(send([] { return answered(7); }), 7);
    EXPECT_EQ(confirmation.stage(), ConfirmationStage::none);
}

TEST_F(OrderConfirmationTest, withoutAConnectionNothingIsRefused)
{
    send(unreachable);
    EXPECT_FALSE(confirmation.isRefused());
    EXPECT_TRUE(confirmation.mayBeSent());
}

TEST_F(OrderConfirmationTest, aRefusalLeavesTheWayBackOpen)
{
    for (const int status : {403, 409}) {
        send([=] { return refused(status); });
        EXPECT_TRUE(confirmation.isRefused());
        EXPECT_FALSE(confirmation.mayBeSent()) << "it could only fail again";
        confirmation.hold(u"token"_s, currentTime().addSecs(600));
    }
    send(lost);
    send([] { return refused(410); });
    EXPECT_TRUE(confirmation.isRefused());
    const QString key = confirmation.key();
    confirmation.renewKey();
    EXPECT_NE(confirmation.key(), key);
}

TEST_F(OrderConfirmationTest, aFastClockLeavesTimeToConfirm)
{
    confirmation.hold(u"token"_s, currentTime().addSecs(-120));
    EXPECT_EQ(send([] { return answered(7); }), 7);
}

TEST_F(OrderConfirmationTest, onlyWhatWasNeverSentExpires)
{
    const QScopedValueRollback least(leastTimeToConfirm, {});
    confirmation.hold(u"token"_s, currentTime().addMSecs(20));
    EXPECT_TRUE(QTest::qWaitFor([&] { return confirmation.stage() == ConfirmationStage::expired; }));
    bool wasAsked = false;
    send([&wasAsked] {
        wasAsked = true;
        return answered(1);
    });
    EXPECT_FALSE(wasAsked);

    confirmation.hold(u"token"_s, currentTime().addSecs(600));
    send(lost);
    const auto now = std::exchange(currentTime, [] { return QDateTime::currentDateTimeUtc().addDays(1); });
    EXPECT_EQ(send([] { return answered(7); }), 7);
    currentTime = now;
}

} // namespace order_confirmation_test
