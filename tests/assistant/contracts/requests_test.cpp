/*
 * Checks the requests to the AI service against a scripted service: what goes out in the body,
 * which answers are refused because they belong to something else, and when a question is repeated
 * in an older version. A test lines up the answers first, then posts through the client and waits
 * with finished, and finally looks at the requests that the service has recorded. The question and
 * the sample answers have to speak of the same conversation, request, tab and fingerprints, so a
 * test changes just one of these to provoke a refusal. The last two tests need no service and look
 * at how contexts and configurations are built.
 */
#include "answer_samples.h"
#include "assistant/contracts/chat_requests.h"
#include "assistant/contracts/workspace_requests.h"
#include "construction/position_body.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace requests_test {

using namespace Qt::StringLiterals;
namespace samples = answer_samples;

const QString turnPath = u"/api/ai/product-drafts/turn"_s;
// The two fingerprints have to differ, because some tests put the second where the first belongs
// and expect a refusal.
const QString stateFingerprint(64, u'a');
const QString constructionFingerprint(64, u'b');

// The order of the members matters, as they are initialised from top to bottom: the client needs
// the service, and the context needs the tab and the draft. Each test gets a new fixture and so
// begins without recorded requests.
struct RequestsTest : testing::Test {
    DemoService service;
    SignedInClient client{service};

    const AiProductDraft draft = readContract<AiProductDraft>(samples::draft());
    const AiTabCorrelation tab = readContract<AiArtifactOrigin>(samples::origin()).correlation;
    const AiDraftScope scope{u"conversation-1"_s, u"request-1"_s, u"production-1"_s, u"draft-1"_s};
    const AiDraftArtifactContext context =
        buildDraftArtifactContext(tab, draft, stateFingerprint, constructionFingerprint);

    // Returns a new question each time, one that samples::turn() answers correctly. Tests change
    // one member of their copy and leave the rest in agreement.
    AiProductTurnQuestion question() const
    {
        return {.scope = scope,
            .text = u"ширина 1300"_s,
            .history = {{AiConversationRole::assistant, u"Какая ширина?"_s}},
            .currentIntent = draft.intent,
            .selections = draftSelections(draft),
            .context = context};
    }
    // The index counts the POST requests to this path in the order they were sent, so 1 is the
    // second. It is not checked: ask only after the request has been made.
    QJsonObject sent(const QString& path, int index = 0) const { return service.requests("POST", path)[index].json(); }
};

// An older server explains itself like this.
const QJsonObject unknownVersion{{u"detail"_s,
    QJsonArray{QJsonObject{{u"loc"_s, QJsonArray{u"body"_s, u"response_contract_version"_s}},
        {u"type"_s, u"literal_error"_s}, {u"input"_s, u"4"_s}}}}};

TEST_F(RequestsTest, aTurnSendsWhatTheServiceHasToKnow)
{
    // The answer has to be lined up before the question is posted. One answer serves one request,
    // which is why tests that cause two requests line up two.
    service.answer("POST", turnPath, 200, samples::turn());
    const AiProductTurnResponse turn = finished(postProductDraftTurn(client, question()));
    EXPECT_EQ(turn.draft->draftId, u"draft-1"_s);

    const QJsonObject body = sent(turnPath);
    EXPECT_EQ(body.value("response_contract_version"_L1), u"4"_s);
    EXPECT_EQ(body.value("history"_L1)[0]["role"_L1], u"assistant"_s);
    // The intent was read from the sample and written again, so equality shows that nothing is
    // lost on the way there and back.
    EXPECT_EQ(body.value("current_intent"_L1), samples::draft().value("intent"_L1));
    const QJsonObject state = body.value("artifact_context"_L1)["active_state"_L1].toObject();
    EXPECT_EQ(state.value("workspace_fingerprint"_L1), constructionFingerprint);
    EXPECT_EQ(state.value("selections"_L1).toArray().size(), 3);
}

TEST_F(RequestsTest, anAnswerToAnotherQuestionIsRefused)
{
    const auto answerWith = [&](QJsonObject answer) { service.answer("POST", turnPath, 200, answer); };
    AiProductTurnQuestion other = question();
    // The sample still answers request-1, so the answer comes too late or belongs elsewhere.
    other.scope.requestId = u"request-2"_s;
    answerWith(samples::turn());
    EXPECT_THROW(finished(postProductDraftTurn(client, other)), FormatError);

    other = question();
    // The same draft in the same conversation, but the tab has moved on by one generation since
    // the answer was made.
    ++other.context.correlation.workspaceGeneration;
    answerWith(samples::turn());
    EXPECT_THROW(finished(postProductDraftTurn(client, other)), FormatError);
}

TEST_F(RequestsTest, anOlderServerIsAskedOnceMoreForItsOwnVersion)
{
    AiProductTurnQuestion first = question();
    // With a current intent from a draft of version 4 the question would not be repeated in
    // version 3, as the next test shows. Without one there is nothing that the older version
    // cannot say.
    first.currentIntent.reset();
    service.answer("POST", turnPath, 422, unknownVersion);
    service.answer("POST", turnPath, 200, samples::turn());
    finished(postProductDraftTurn(client, first));
    EXPECT_EQ(sent(turnPath, 1).value("response_contract_version"_L1), u"3"_s);

    // When version 3 is refused as well, the error goes to the caller. Two requests here and two
    // above make the four counted below, so there is no third attempt.
    service.answer("POST", turnPath, 422, unknownVersion);
    service.answer("POST", turnPath, 422, unknownVersion);
    EXPECT_THROW(finished(postProductDraftTurn(client, first)), ApiException);
    EXPECT_EQ(service.requests("POST", turnPath).size(), 4);
}

// Its draft would lose what it cannot say.
TEST_F(RequestsTest, anOlderServerGetsNoNewerDraft)
{
    service.answer("POST", turnPath, 422, unknownVersion);
    // Caught by hand instead of with EXPECT_THROW, because the status code matters: the service
    // said 422, but the caller gets 409 from the client side. The single request below shows that
    // nothing was sent a second time.
    try {
        finished(postProductDraftTurn(client, question()));
        ADD_FAILURE();
    } catch (const ApiException& error) {
        EXPECT_EQ(error.statusCode, 409);
    }
    EXPECT_EQ(service.requests("POST", turnPath).size(), 1);
}

TEST_F(RequestsTest, anAnswerAboutAnotherConstructionIsRefused)
{
    const QString replace = u"/api/ai/product-drafts/workspace/replace"_s;
    const QString read = u"/api/ai/product-drafts/workspace/read"_s;
    const auto configuration = workspaceConfigurationFromConstructor(positionBody({}, Construction()));
    service.answer("POST", replace, 200, samples::replacedWorkspace());
    const auto answer = finished(postWorkspaceReplace(client, scope, context, stateFingerprint, configuration));
    // Counts the members of the configuration as sent, so this number has to change along with the
    // set of members.
    EXPECT_EQ(sent(replace).value("replacement"_L1).toObject().size(), 11);
    service.answer("POST", replace, 200, samples::replacedWorkspace());
    EXPECT_THROW(
        finished(postWorkspaceReplace(client, scope, context, constructionFingerprint, configuration)), FormatError);

    AiWorkspaceQuestion question{.scope = scope,
        .context = context,
        .baseFingerprint = stateFingerprint,
        .candidateFingerprint = constructionFingerprint,
        .candidate = answer.candidate,
        .text = u"Что внутри?"_s};
    service.answer("POST", read, 200, samples::hardwarePrices());
    EXPECT_EQ(finished(postWorkspaceRead(client, question)).hardwareBom.lines.size(), 1);
    EXPECT_EQ(sent(read).value("replacement"_L1)["glass_type_id"_L1], u""_s) << "Core's candidate goes back as it came";
    // The service gives the same answer as before, and only the base that the question names is
    // different. The check thus compares the answer with the question and not merely with itself.
    question.baseFingerprint = constructionFingerprint;
    service.answer("POST", read, 200, samples::hardwarePrices());
    EXPECT_THROW(finished(postWorkspaceRead(client, question)), FormatError);
}

TEST_F(RequestsTest, theChatSpeaksOnlyOfWhatIsOpen)
{
    const QString path = u"/api/ai/chat"_s;
    QJsonObject answer = samples::chat();
    AiChatQuestion question{.conversationId = u"conversation-1"_s, .requestId = u"request-1"_s, .text = u"Привет"_s};
    // Captures answer and question by reference, so each call uses them as the test has changed
    // them by then.
    const auto ask = [&] {
        service.answer("POST", path, 200, answer);
        return finished(postSupervisorChat(client, question));
    };
    EXPECT_NO_THROW(ask()) << "an offer that opens is its own origin";
    // Nothing open is sent as an explicit null, whereas an order that is not spoken of is left out
    // altogether.
    EXPECT_TRUE(sent(path).value("active_artifact_context"_L1).isNull());
    EXPECT_FALSE(sent(path).contains("subject_order_id"_L1));

    // Without the block that opens the offer nothing accounts for the origin any more. It is
    // accepted again once the question names the same draft as open, and refused when an offer is
    // open instead, until the origin is that offer's own context.
    answer.insert("blocks"_L1, QJsonArray());
    EXPECT_THROW(ask(), FormatError);
    question.context = context;
    EXPECT_NO_THROW(ask());
    question.context = readContract<AiCommercialArtifact>(samples::frozenArtifact()).context;
    EXPECT_THROW(ask(), FormatError);
    const QJsonValue offer = samples::frozenArtifact().value("context"_L1);
    answer.insert("origin"_L1, offer);
    EXPECT_NO_THROW(ask());
    EXPECT_EQ(service.requests("POST", path).last().json().value("active_artifact_context"_L1), offer)
        << "to the letter: it has a receipt";
}

TEST(DraftContext, namesAStateOnceTheServiceHasConfirmedOne)
{
    const auto draft = readContract<AiProductDraft>(samples::draft());
    const auto stateWith = [&](const QString& state, const QString& construction) {
        return writeContract(buildDraftArtifactContext({}, draft, state, construction)).value("active_state"_L1);
    };
    // Without a state fingerprint there is no active state at all, even if the construction has a
    // fingerprint. The other way round the state is there and only the key of the construction is
    // left out.
    EXPECT_TRUE(stateWith({}, constructionFingerprint).isNull());
    EXPECT_FALSE(stateWith(stateFingerprint, {}).toObject().contains("workspace_fingerprint"_L1));

    AiProductDraft older = draft;
    // The same draft yields three selections in version 4 and one in version 3.
    older.contractVersion = 3;
    EXPECT_EQ(draftSelections(older).size(), 1) << "only what the member named himself";
}

TEST(WorkspaceConfiguration, isTheSameWithAndWithoutNamingAnAbsentMosquitoNet)
{
    QJsonObject payload = positionBody({}, Construction());
    const auto before = workspaceConfigurationFromConstructor(payload);
    QJsonArray sashes = payload.value("sashes"_L1).toArray();
    // Qt's JSON values are copies, so the changed sash has to be put back into the list, and the
    // list back into the payload.
    QJsonObject sash = sashes[0].toObject();
    sash.remove("has_mosquito_net"_L1);
    sashes[0] = sash;
    payload.insert("sashes"_L1, sashes);
    EXPECT_EQ(canonicalWorkspaceJson(workspaceConfigurationFromConstructor(payload)), canonicalWorkspaceJson(before));
    // A missing mosquito net has a default meaning, but a missing list of sashes is not taken for
    // an empty one.
    payload.remove("sashes"_L1);
    EXPECT_THROW(workspaceConfigurationFromConstructor(payload), FormatError);
}

} // namespace requests_test
