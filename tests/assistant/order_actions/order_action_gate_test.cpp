#include "assistant/order_actions/order_action_gate.h"

#include <gtest/gtest.h>

namespace order_action_gate_test {

using namespace Qt::StringLiterals;

TEST(OrderActionGateTest, aDraftIsOrderedOnlyOnceCoreHasConfirmedWhatTheMemberSees)
{
    constexpr OrderActionFacts ready{.hasDraft = true, .isDraftComplete = true, .hasConfirmedState = true};
    EXPECT_TRUE(canRunOrderActions(ready));
    EXPECT_TRUE(orderActionBlockReason(ready).isEmpty());

    const QString blocked = u"Устраните блокеры Core перед действием с заказом."_s;
    const QString unconfirmed = u"Дождитесь подтверждения текущей конструкции Core."_s;
    const auto changed = [&](auto change) {
        OrderActionFacts facts = ready;
        change(facts);
        return facts;
    };
    const struct {
        OrderActionFacts facts;
        QString reason;
    } refused[] = {
        {{}, {}}, {changed([](auto& one) { one.isBusy = true; }), {}},
        {changed([](auto& one) { one.isClarificationPending = true; }), {}},
        {changed([](auto& one) { one.hasConfirmedState = false; }), {}},
        {changed([](auto& one) { one.isDraftComplete = false; }), blocked},
        {changed([](auto& one) { one.isDraftComplete = false, one.isBeingConfirmed = true; }), blocked},
        {changed([](auto& one) { one.isBeingConfirmed = true; }), unconfirmed},
        {changed([](auto& one) { one.isBeingConfirmed = true, one.isBlockedByCore = true; }), unconfirmed},
        {changed([](auto& one) { one.isBlockedByCore = true; }), blocked},
        {changed([](auto& one) { one.isDraftExpired = true, one.isDraftComplete = false; }),
            u"Черновик устарел. Создайте новый."_s}, // nothing else helps
    };
    for (const auto& [facts, reason] : refused) {
        SCOPED_TRACE(&facts - &refused[0].facts);
        EXPECT_FALSE(canRunOrderActions(facts));
        EXPECT_EQ(orderActionBlockReason(facts), reason);
    }
}

} // namespace order_action_gate_test
