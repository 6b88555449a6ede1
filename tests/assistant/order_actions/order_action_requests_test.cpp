#include "assistant/contracts/order_action_requests.h"

#include "assistant/contracts/workspace_requests.h"
#include "assistant/order_actions/order_action_scope.h"
#include "construction/position_body.h"
#include "demo/catalogs/catalogs.h"
#include "samples/sample_constructions.h"
#include "tests/assistant/contracts/answer_samples.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

// The demo service, asked through the client's own requests: they refuse whatever does not fit.
namespace order_action_requests_test {

using namespace Qt::StringLiterals;

const QString key = u"e0000000-0000-0000-0000-000000000001"_s;
const AiCustomerInput customer{.name = u"Анна Орлова"_s, .phone = u"+7 900 000-00-00"_s};
const AiOrderDetailsInput details{.address = u"Лесная, 5"_s, .floor = 5, .hasElevator = true};

struct OrderActionRequestsTest : testing::Test {
    DemoService service;
    SignedInClient client{service};
    DemoOrders& orders = service.data<DemoOrders>();
    const qsizetype ordersBefore = orders.orders.size();

    AiWorkspaceActionRequest request(AiWorkspaceOrderOperation operation)
    {
        const QString state(64, u'a');
        AiProductDraft draft = readContract<AiProductDraft>(answer_samples::draft());
        draft.draftId = u"d0000000-0000-0000-0000-000000000001"_s;
        draft.productionId = demoMainProduction;
        const AiTabCorrelation tab = readContract<AiArtifactOrigin>(answer_samples::origin()).correlation;
        const AiDraftArtifactContext context = buildDraftArtifactContext(tab, draft, state, {});
        const auto window = workspaceConfigurationFromConstructor(positionBody({}, sampleConstruction(u"fixed"_s)));
        const AiDraftScope scope{draft.conversationId, u"request-1"_s, draft.productionId, draft.draftId};
        const auto confirmed = finished(postWorkspaceReplace(client, scope, context, state, window));
        return {.operation = operation,
            .conversationId = draft.conversationId,
            .productionId = draft.productionId,
            .draftId = draft.draftId,
            .artifactContext = context,
            .baseFingerprint = confirmed.origin.state->stateFingerprint,
            .candidateFingerprint = confirmed.candidateFingerprint,
            .projectionFingerprint = confirmed.projectionFingerprint,
            .replacement = confirmed.candidate,
            .idempotencyKey = key};
    }
    QString prepared(const AiWorkspaceActionRequest& action)
    {
        const auto answer = finished(postWorkspaceActionPrepare(client, action, u"request-2"_s));
        EXPECT_TRUE(isPreparationReady(answer));
        return answer.confirmationToken.value_or(QString());
    }
};

TEST_F(OrderActionRequestsTest, aConstructionBecomesOneOrderHoweverOftenItIsConfirmed)
{
    AiWorkspaceActionRequest action = request(AiWorkspaceOrderOperation::createOrder);
    EXPECT_THROW(prepared(action), std::logic_error) << "nobody orders it";
    action.customer = customer;
    action.order = details;
    const QString token = prepared(action);
    EXPECT_EQ(orders.orders.size(), ordersBefore);

    const auto held = service.hold("POST", u"/api/ai/product-drafts/workspace/actions/confirm"_s);
    const auto confirming = postWorkspaceActionConfirm(client, action, u"request-3"_s, token);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    EXPECT_EQ(client.writesUnderWay(), 1) << "the program waits for it";
    held->letGo();
    const auto created = finished(confirming);
    const auto again = finished(postWorkspaceActionConfirm(client, action, u"request-4"_s, token));
    EXPECT_EQ(again.status, AiWorkspaceActionStatus::replayed);
    EXPECT_EQ(again.orderId, created.orderId);
    ASSERT_EQ(orders.orders.size(), ordersBefore + 1);
    const DemoOrder& order = orders.orders.first();
    EXPECT_EQ(orders.clients.value(order.clientId).name, customer.name);
    EXPECT_EQ(order.items.size(), 1);
    EXPECT_EQ(client.revisions().of(order.id), order.revision);

    action.idempotencyKey = u"e0000000-0000-0000-0000-000000000002"_s;
    EXPECT_THROW(finished(postWorkspaceActionConfirm(client, action, u"request-5"_s, token)), ApiException);
    EXPECT_EQ(orders.orders.size(), ordersBefore + 1);
}

TEST_F(OrderActionRequestsTest, aConstructionIsAddedToAnOrderThatIsStillDiscussed)
{
    const auto page = finished(fetchEligibleOrders(client, demoMainProduction, u" фп "_s, 0, 20));
    ASSERT_EQ(page.items.size(), 20);
    const AiEligibleOrder& target = page.items.first();
    const qsizetype itemsBefore = orders.find(target.orderId)->items.size();

    AiWorkspaceActionRequest action = request(AiWorkspaceOrderOperation::addToOrder);
    action.targetOrderId = target.orderId;
    action.expectedOrderRevision = target.revision;
    const AiWorkspaceActionPreparation answer = finished(postWorkspaceActionPrepare(client, action, u"request-2"_s));
    EXPECT_TRUE(validateActionPreparation(answer, action, u"request-2"_s));
    AiWorkspaceActionPreparation ofAnother = answer;
    ++ofAnother.target->revision;
    EXPECT_FALSE(validateActionPreparation(ofAnother, action, u"request-2"_s)) << "what it becomes was calculated anew";
    const auto added = finished(postWorkspaceActionConfirm(client, action, u"request-3"_s, *answer.confirmationToken));
    EXPECT_EQ(added.status, AiWorkspaceActionStatus::added);
    EXPECT_EQ(orders.find(target.orderId)->items.size(), itemsBefore + 1);
    EXPECT_EQ(client.revisions().of(target.orderId), target.revision + 1);

    action.idempotencyKey = u"e0000000-0000-0000-0000-000000000002"_s;
    EXPECT_THROW(prepared(action), ApiException) << "the order has changed since";
}

TEST_F(OrderActionRequestsTest, aCalculatedDraftBecomesAnOrder)
{
    const QString tab = u"0b0e3a52-2d0c-4c52-9d6a-3f2f6a1c9a01"_s;
    const AiDraftScope scope{u"conversation-1"_s, u"request-1"_s, demoMainProduction, {}};
    const auto turn = finished(postProductDraftTurn(client,
        {.scope = scope,
            .text = u"окно 1300 на 1400, глухое, белое, профиль VEKA Softline 70, стеклопакет 4М1-16-4М1"_s,
            .context = {.correlation = {.tabId = tab}}}));
    ASSERT_TRUE(turn.draft);
    ASSERT_EQ(turn.draft->status, AiProductDraftStatus::valid) << turn.draft->questionPlan->batch.text.toStdString();
    const AiCreateOrderRequest request{.conversationId = scope.conversationId,
        .productionId = scope.productionId,
        .draftId = turn.draft->draftId,
        .idempotencyKey = key,
        .intent = turn.draft->intent,
        .selections = draftSelections(*turn.draft),
        .customer = customer,
        .order = details};
    const auto answer = finished(postCreateOrderPrepare(client, request, u"request-2"_s));
    ASSERT_TRUE(isCreateOrderPreparationReady(answer));
    EXPECT_EQ(answer.customer, customer);
    EXPECT_EQ(answer.order, details);
    const auto created =
        finished(postCreateOrderConfirm(client, request, u"request-3"_s, answer.confirmationToken.value()));
    EXPECT_TRUE(
        finished(postCreateOrderConfirm(client, request, u"request-4"_s, *answer.confirmationToken)).isReplayed);
    EXPECT_EQ(orders.orders.size(), ordersBefore + 1);
    EXPECT_EQ(orders.find(created.orderId)->displayNumber(), created.orderNumberDisplay);
}

} // namespace order_action_requests_test
