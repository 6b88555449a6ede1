#include "construction/edits/opening_types.h"
#include "construction/profiles/chosen_profiles.h"
#include "demo/assistant/assistant.h"
#include "tests/assistant/assistant_fixture.h"
#include "tests/assistant/contracts/answer_samples.h"

#include <QScopedValueRollback>

namespace core_confirmation_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

const QString turnPath = u"/api/ai/product-drafts/turn"_s;
const QString replacePath = u"/api/ai/product-drafts/workspace/replace"_s;
const QString readPath = u"/api/ai/product-drafts/workspace/read"_s;
const QString notConfirmed = u"Core не подтвердил изменения. Последний подтверждённый черновик сохранён, зависимое "
                             u"действие заблокировано."_s;

// A draft with a window of three parts, after Core has confirmed it.
struct CoreConfirmationTest : AssistantFixture {
    QScopedValueRollback<std::chrono::milliseconds> pause{confirmationPause, 50ms};
    QScopedValueRollback<std::chrono::milliseconds> lostPause{lostConfirmationPause, 200ms};

    CoreConfirmationTest()
    {
        say(u"новое окно 1500 на 1400, три створки"_s);
        EXPECT_TRUE(isAtRest());
        service.forgetRequests();
    }
    AiProductDraftTab& tab() const { return *assistant.activeProductDraftTab(); }
    DraftConstruction& construction() const { return tab().construction(); }
    ConstructorStore& store() const { return construction().position().store(); }
    QString lastText() const { return textOfMessage(assistant.activeTabMessages().last()); }

    bool isAtRest() const // everything is confirmed and described
    {
        return waitFor([&] {
            return construction().confirmedWorkspace() && construction().workspaceAnswer()
                && !construction().hasUnconfirmedEdits() && !construction().isConfirming()
                && !construction().isReading();
        });
    }
    void makeWide(double widthMm) const
    {
        store().edit(u"Ширина"_s, [=](Construction window) {
            window.width = widthMm;
            return window;
        });
    }
    qsizetype replaced() const { return service.requests("POST", replacePath).size(); }
    double confirmedWidth() const { return construction().confirmedWorkspace()->candidate.widthMm; }
};

TEST_F(CoreConfirmationTest, whatTheMemberMakesInOneGoIsConfirmedOnce)
{
    const QString before = construction().confirmedWorkspace()->candidateFingerprint;
    for (const double width : {1510.0, 1520.0, 1530.4})
        makeWide(width);
    EXPECT_TRUE(construction().hasUnconfirmedEdits());
    ASSERT_TRUE(waitFor([&] { return replaced() > 0; }));
    ASSERT_TRUE(isAtRest());
    EXPECT_EQ(replaced(), 1);
    EXPECT_EQ(service.requests("POST", replacePath).first().json().value("base_fingerprint"_L1), before);
    EXPECT_EQ(store().construction().width, 1530) << "Core makes sizes whole";
    EXPECT_TRUE(construction().hasManualEdits());
    EXPECT_EQ(tab().artifactContext().activeState->workspaceFingerprint,
        construction().confirmedWorkspace()->candidateFingerprint);

    store().undoEdit();
    store().undoEdit();
    store().undoEdit();
    EXPECT_FALSE(construction().hasManualEdits());
    ASSERT_TRUE(waitFor([&] { return confirmedWidth() == 1500; }) && isAtRest());
}

TEST_F(CoreConfirmationTest, anEditThatWasTakenBackNeedsNoConfirmation)
{
    makeWide(1600);
    store().undoEdit();
    ASSERT_TRUE(waitFor([&] { return !service.requests("POST", readPath).isEmpty(); }));
    EXPECT_TRUE(isAtRest());
    EXPECT_EQ(replaced(), 0);
}

TEST_F(CoreConfirmationTest, aFailureKeepsWhatWasConfirmedAndNothingStaysBusy)
{
    const auto check = [&](const char* failure, auto script) {
        SCOPED_TRACE(failure);
        const double before = confirmedWidth();
        script();
        makeWide(before + 10);
        EXPECT_TRUE(waitFor([&] { return construction().notice() == notConfirmed; }));
        EXPECT_FALSE(construction().isConfirming());
        EXPECT_FALSE(assistant.isBusy());
        EXPECT_EQ(confirmedWidth(), before);
        EXPECT_TRUE(construction().hasUnconfirmedEdits());
        EXPECT_TRUE(finished(construction().syncConstructorEdits())) << "The same goes out again";
        EXPECT_EQ(confirmedWidth(), before + 10);
        EXPECT_TRUE(isAtRest());
        EXPECT_TRUE(construction().notice().isEmpty());
    };
    check("refused", [&] { service.answer("POST", replacePath, 409, {}); });
    check("lost", [&] { service.breakOff("POST", replacePath); });
    check("malformed", [&] { service.answer("POST", replacePath, 200, QJsonObject{{u"half"_s, 1}}); });
}

TEST_F(CoreConfirmationTest, aLostExchangeIsRepeatedARefusedOneIsNot)
{
    service.breakOff("POST", replacePath);
    makeWide(1600);
    ASSERT_TRUE(waitFor([&] { return confirmedWidth() == 1600; }));
    ASSERT_TRUE(isAtRest());
    service.forgetRequests();

    service.answer("POST", replacePath, 422, {});
    makeWide(1700);
    ASSERT_TRUE(waitFor([&] { return construction().notice() == notConfirmed; }));
    EXPECT_FALSE(waitFor([&] { return replaced() > 1; }, 2 * lostConfirmationPause));
}

TEST_F(CoreConfirmationTest, aNewDraftCountsAsCheckedOnlyOnceCoreHasSeenIt)
{
    const auto held = service.hold("POST", replacePath);
    say(u"новое окно 1600 на 1400, глухое"_s);
    ASSERT_TRUE(waitFor([&] { return construction().hasCatalogs(); }));
    EXPECT_TRUE(construction().isBeingChecked());
    ASSERT_TRUE(waitFor([&] { return replaced() > 0; }));
    held->letGo();
    ASSERT_TRUE(isAtRest());
    EXPECT_FALSE(construction().isBeingChecked());
}

TEST_F(CoreConfirmationTest, anEditOvertakesTheExchangeUnderWayAndItsCorrection)
{
    const auto held = service.hold("POST", replacePath);
    makeWide(1600.4); // Core will correct it
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    makeWide(1700);
    const Task<bool> asked = construction().syncConstructorEdits();
    held->letGo();
    EXPECT_TRUE(finished(asked));
    EXPECT_EQ(confirmedWidth(), 1700);
    EXPECT_EQ(store().construction().width, 1700);
    EXPECT_EQ(replaced(), 2);
}

// A calculator that insists on something that the constructor changes back, and on another width each time.
DemoReply stubbornAnswer(const DemoCatalogs& catalogs, const QJsonObject& question, int width)
{
    const QJsonObject context = objectOf(question, u"artifact_context");
    QJsonObject replacement = objectOf(question, u"replacement");
    QJsonObject configuration = objectOf(replacement, u"configuration");
    configuration.remove("profileSnapshot"_L1);
    configuration.insert("width"_L1, width);
    replacement.insert("configuration"_L1, configuration);
    const DemoWorkspace workspace = demoWorkspace(catalogs, replacement);

    QJsonObject answer = answer_samples::replacedWorkspace(), receipt = objectOf(answer, u"applied_receipt");
    for (const auto key : {"conversation_id"_L1, "request_id"_L1, "production_id"_L1, "draft_id"_L1}) {
        answer.insert(key, question.value(key));
        receipt.insert(key, question.value(key));
    }
    for (const auto key : {"tab_id"_L1, "workspace_generation"_L1})
        receipt.insert(key, context.value("correlation"_L1)[key]);
    receipt.insert("base_fingerprint"_L1, question.value("base_fingerprint"_L1));
    for (QJsonObject* both : {&answer, &receipt})
        both->insert("candidate_fingerprint"_L1, workspace.fingerprint);
    answer.insert("applied_receipt"_L1, receipt);
    answer.insert("candidate"_L1, workspace.candidate);
    answer.insert("origin"_L1, demoWorkspaceOrigin(context, demoFingerprint(width), workspace.fingerprint));
    return {.json = answer};
}

TEST_F(CoreConfirmationTest, bothSidesDoNotCorrectEachOtherForEver)
{
    int width = 1600;
    service.on("POST", replacePath, [&](const DemoRequest& request) {
        return stubbornAnswer(service.data<DemoCatalogs>(), request.json(), ++width);
    });
    makeWide(1550);
    ASSERT_TRUE(waitFor([&] { return replaced() == 3 && !construction().isConfirming(); }));
    EXPECT_FALSE(waitFor([&] { return replaced() > 3; }, 6 * confirmationPause));
    EXPECT_FALSE(construction().hasUnconfirmedEdits());
    EXPECT_EQ(store().construction().width, width);
    makeWide(1550);
    EXPECT_TRUE(waitFor([&] { return replaced() > 3; })) << "The member's next edit counts again";
}

// Orders are built from what Core has confirmed, so nothing else may pass for it.
TEST_F(CoreConfirmationTest, whatCoreHasCorrectedIsNotConfirmedWhenItIsMadeAgain)
{
    for (int times = 0; times < 2; ++times) {
        makeWide(1530.4);
        EXPECT_TRUE(construction().hasUnconfirmedEdits());
        ASSERT_TRUE(isAtRest());
        EXPECT_EQ(store().construction().width, 1530);
    }
}

TEST_F(CoreConfirmationTest, theMakerOfHardwareThatWasSaidWaitsForTheFirstSash)
{
    say(u"новое окно 1300 на 1400, глухое, фурнитура Roto"_s);
    ASSERT_TRUE(isAtRest());
    store().edit(u"Открывание"_s, [](const Construction& window) {
        return withOpeningType(window, window.rootSection.paneId, OpeningType::turn, SectionProfileUsage(), u"right"_s);
    });
    ASSERT_TRUE(waitFor([&] { return construction().hasUnconfirmedEdits(); }) && isAtRest());
    EXPECT_EQ(store().construction().hardwareSelection.value_or(HardwareSelection()).systemCode, u"roto-nx-pvc-v1"_s);
}

TEST_F(CoreConfirmationTest, aDraftIsConfirmedHoweverLateItsProfilesCome)
{
    const QScopedValueRollback patience(constructorPatience, 100ms);
    const QString system = profileSystemIdOf(store().construction());
    const auto held = service.hold("GET", u"/api/constructor/profile-systems/%1/elements"_s.arg(system));
    say(u"новое окно 1300 на 1400, две створки"_s);
    EXPECT_TRUE(waitFor(
        [&] { return construction().notice() == u"Конструктор ещё не готов передать рабочий черновик Core."_s; }));
    held->letGo();
    EXPECT_TRUE(isAtRest());
}

// Else an order would be built from a window without profiles.
TEST_F(CoreConfirmationTest, aDraftWhoseProfilesFailIsNotConfirmedBeforeTheyCome)
{
    const QScopedValueRollback patience(constructorPatience, 300ms);
    const QString system = profileSystemIdOf(store().construction());
    const QString elements = u"/api/constructor/profile-systems/%1/elements"_s.arg(system);
    const auto before = replaced();
    service.answer("GET", elements, 500, QJsonObject{{u"detail"_s, u"Перегружен"_s}});
    service.answer("GET", elements, 500, QJsonObject{{u"detail"_s, u"Перегружен"_s}});
    say(u"новое окно 1300 на 1400, две створки"_s);
    ASSERT_TRUE(waitFor([&] { return construction().notice().endsWith(u"Перегружен"_s); }));
    EXPECT_EQ(replaced(), before);
    makeWide(1510);
    EXPECT_TRUE(isAtRest());
    EXPECT_GT(replaced(), before);
}

TEST_F(CoreConfirmationTest, nobodyWaitsForADraftThatWasClosed)
{
    const QString system = profileSystemIdOf(store().construction());
    const auto held = service.hold("GET", u"/api/constructor/profile-systems/%1/elements"_s.arg(system));
    say(u"новое окно 1300 на 1400, две створки"_s);
    ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
    const Task<bool> asked = construction().syncConstructorEdits();
    assistant.closeWorkspaceTab(tab().id());
    EXPECT_TRUE(waitFor([&] { return asked.isReady(); }, 5s));
}

TEST_F(CoreConfirmationTest, anEditDropsWhatWasUnderWay)
{
    int closed = 0;
    QObject::connect(&tab(), &AiProductDraftTab::dialogsOutdated, &tab(), [&] { ++closed; });
    const int work = tab().begin(DraftWork::calculation);
    makeWide(1600);
    ASSERT_TRUE(waitFor([&] { return !assistant.isBusy(); }));
    EXPECT_FALSE(tab().isCurrent(work));
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(construction().workspaceAnswer());
}

TEST_F(CoreConfirmationTest, aTabThatWasLeftAsksNothingUntilItComesBack)
{
    const QString first = tab().id();
    DraftConstruction& left = construction();
    confirmationPause = 1h; // however long it takes to leave
    makeWide(1600);
    finished(assistant.openNewDraftTab());
    confirmationPause = 50ms;
    say(u"окно 900 на 900, глухое"_s);
    ASSERT_TRUE(isAtRest());
    EXPECT_EQ(replaced(), 1) << "of the second draft";
    EXPECT_TRUE(left.hasUnconfirmedEdits());
    assistant.activateWorkspaceTab(first);
    EXPECT_TRUE(isAtRest());
    EXPECT_EQ(confirmedWidth(), 1600);
    EXPECT_EQ(store().construction().width, 1600);
}

TEST_F(CoreConfirmationTest, aGapThatWasSetMeanwhileIsInWhatIsOrdered)
{
    const auto gapOf = [](const Construction& window) { return window.profileSnapshot.value().drawing.glazingGapMm; };
    EXPECT_NE(gapOf(store().construction()), 8);
    const QString system = profileSystemIdOf(store().construction());
    for (QJsonObject& one : service.data<DemoCatalogs>().profileSystems)
        if (textOf(one, u"id") == system)
            one.insert("glazing_gap_mm"_L1, 8);
    assistant.welcomeActiveTab(); // the member comes back from the catalog
    EXPECT_TRUE(waitFor([&] { return gapOf(store().construction()) == 8; }, 3s));
    makeWide(1600);
    const auto isConfirmed = [&] {
        const auto& confirmed = construction().confirmedWorkspace();
        return gapOf(Construction::fromJson(confirmed->candidate.configuration)) == 8;
    };
    EXPECT_TRUE(waitFor(isConfirmed));
    EXPECT_EQ(store().construction().width, 1600) << "What was drawn stays";
}

TEST_F(CoreConfirmationTest, mullionsMoveByWords)
{
    say(u"равно по стеклу"_s);
    EXPECT_TRUE(lastText().startsWith(u"Готово: импосты распределены так"_s)) << lastText().toStdString();
    EXPECT_FALSE(construction().hasUnconfirmedEdits());
    EXPECT_TRUE(construction().hasManualEdits());
    say(u"равно по стеклу"_s);
    EXPECT_EQ(lastText(), u"Видимые размеры стёкол уже равны."_s);
    ASSERT_TRUE(isAtRest());

    const Construction before = store().construction();
    service.answer("POST", replacePath, 422, {});
    say(u"импосты равно по оси"_s);
    EXPECT_TRUE(lastText().endsWith(u"Предыдущий черновик восстановлен."_s)) << lastText().toStdString();
    EXPECT_EQ(store().construction(), before);
    EXPECT_EQ(store().undoLabel(), u"Равное по стёклам"_s);
    EXPECT_TRUE(construction().notice().isEmpty());
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(CoreConfirmationTest, whoeverGoesOnMeanwhileIsAnsweredAndKeepsHisEdit)
{
    const QString first = tab().id();
    finished(assistant.openNewDraftTab());
    const QString second = tab().id();
    const auto check = [&](const QString& command, bool isEdited, const QString& reply) {
        SCOPED_TRACE(reply.toStdString());
        assistant.activateWorkspaceTab(first);
        ASSERT_TRUE(isAtRest());
        const double width = store().construction().width + 100;
        const auto held = service.hold("POST", command.startsWith(u"какой"_s) ? readPath : replacePath);
        const Task<> asked = assistant.routeAssistantMessage(command);
        ASSERT_TRUE(waitFor([&] { return held->hasArrived(); }));
        if (isEdited)
            makeWide(width);
        else
            assistant.activateWorkspaceTab(second);
        held->letGo();
        finished(asked);
        EXPECT_FALSE(assistant.isBusy());
        assistant.activateWorkspaceTab(first);
        EXPECT_TRUE(lastText().startsWith(reply)) << lastText().toStdString();
        ASSERT_TRUE(isAtRest());
        EXPECT_EQ(confirmedWidth(), isEdited ? width : width - 100);
    };
    check(u"равно по стеклу"_s, false, u"Готово: импосты распределены так"_s);
    check(u"импосты равно по оси"_s, true, u"Импосты распределены, но конструкция с тех пор изменилась."_s);
    check(u"какой профиль выбран?"_s, true, u"Конструкция изменилась, пока Core отвечал."_s);
}

TEST_F(CoreConfirmationTest, questionsAreAnsweredByCore)
{
    makeWide(1600);
    say(u"какой профиль выбран?"_s);
    EXPECT_EQ(confirmedWidth(), 1600) << "It is asked about what stands there";
    const AiConversationMessage reply = assistant.activeTabMessages().last();
    const auto* answer = reply.blocks.first().as<AiWorkspaceReadAnswerBlock>();
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->answer.outcome, u"answered"_s);
    EXPECT_TRUE(service.requests("POST", turnPath).isEmpty());

    ASSERT_TRUE(isAtRest());
    // The views around it ask, too.
    service.on("POST", readPath, [](const DemoRequest&) { return DemoReply::failure(500, {}); });
    say(u"какой профиль выбран?"_s);
    EXPECT_EQ(lastText(), u"Не удалось прочитать подтверждённую конфигурацию Core."_s);
    EXPECT_FALSE(assistant.isBusy());
}

TEST_F(CoreConfirmationTest, wordsGoOnWhenOnlyTheConfirmationFails)
{
    const auto refuses = [](const DemoRequest&) { return DemoReply::failure(503, u"Перегружен"_s); };
    service.on("POST", replacePath, refuses);
    say(u"ширина 1700"_s);
    EXPECT_EQ(tab().draft()->intent.widthMm, 1700);
    say(u"какой профиль выбран?"_s);
    EXPECT_EQ(service.requests("POST", turnPath).size(), 2);
    EXPECT_FALSE(assistant.isBusy());
}

} // namespace core_confirmation_test
