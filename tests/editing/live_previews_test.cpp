#include "editing/live_previews.h"

#include "catalog_data/position_previews.h"
#include "core/clock.h"
#include "editing/edited_position.h"
#include "editing/position_status.h"
#include "order_data/orders_page.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/editing/facts_of.h"
#include "tests/support/signed_in_client.h"

#include <QTest>

#include <gtest/gtest.h>

namespace live_previews_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

const QString kitPath = u"/api/constructor/hardware-preview"_s;
const QString openingsPath = u"/api/constructor/opening-applicability"_s;

Construction turnWindow(double width = 900)
{
    Construction construction = window(width, 1400, sash(u"A"_s, OpeningType::turn));
    construction.hardwareSelection = HardwareSelection();
    return construction;
}

class LivePreviewsTest : public testing::Test {
protected:
    LivePreviewsTest()
    {
        previewPause = 20ms;
        orderId_ = textOf(finished(fetchOrdersPage(api_, {})).items.first(), u"id");
        statusPath_ = u"/api/orders/%1/items/preview-position-status"_s.arg(orderId_);
        module_.id = u"one"_s;
        module_.construction = turnWindow();
        service_.forgetRequests();
    }
    ~LivePreviewsTest() override
    {
        previewPause = 300ms;
        previewPatience = 15s;
        currentTime = &QDateTime::currentDateTimeUtc;
    }

    void update()
    {
        PositionFacts facts = factsOf(module_.construction);
        facts.opened = turnWindow();
        facts.host.orderId = orderId_;
        facts.host.staticsSettingsVersion = settingsVersion_;
        facts.draft.modules = {module_};
        previews_.update(facts);
    }
    PreviewAnswers answers() const { return previews_.answersFor(module_); }
    bool isSettled() const
    {
        const PreviewAnswers now = answers();
        return !now.hardware.isLoading && !now.status.isLoading && !now.applicability.isLoading;
    }
    void settle()
    {
        update();
        ASSERT_TRUE(waitFor([this] { return isSettled(); }));
    }
    qsizetype kitRequests() const { return service_.requests("POST", kitPath).size(); }

    DemoService service_;
    SignedInClient api_{service_};
    QString orderId_;
    QString statusPath_;
    AssemblyModule module_;
    int settingsVersion_ = 0;
    LivePreviews previews_{api_};
};

} // namespace

TEST_F(LivePreviewsTest, aBurstOfEditsAsksOnceAndAnUnchangedOneNever)
{
    for (int width = 901; width < 920; ++width) {
        module_.construction.width = width;
        update();
        update();
    }
    settle();
    update();
    QTest::qWait(60);
    EXPECT_EQ(service_.requests().size(), 3);
    EXPECT_EQ(service_.requests("POST", statusPath_).value(0).json().value("width_mm"_L1), 919);
    EXPECT_TRUE(answers().hardware.isCurrent);
    EXPECT_EQ(answers().sashHardware.handleHeightsBySash.size(), 1);
}

TEST_F(LivePreviewsTest, onlyWhoTypesIsWaitedFor)
{
    previewPause = 1h;
    settle(); // nobody has changed it yet
    module_.construction.width = 950;
    update();
    QTest::qWait(60);
    EXPECT_TRUE(answers().status.isLoading);
    EXPECT_EQ(service_.requests().size(), 3);
}

TEST_F(LivePreviewsTest, answersKnowTheirConstruction)
{
    settle();
    const Construction before = module_.construction;
    module_.construction.hardwareSelection->microvent = true;
    EXPECT_FALSE(answers().hardware.isCurrent);
    EXPECT_TRUE(answers().hardware.knowsSizes()) << "an option moves no frame";
    module_.construction.width = 1000;
    EXPECT_FALSE(answers().hardware.knowsSizes());
    update();
    EXPECT_TRUE(answers().status.isLoading);
    EXPECT_FALSE(answers().status.value.isEmpty()) << "the last word stays until the next";

    module_.construction = before; // undone before the question went out
    update();
    EXPECT_TRUE(isSettled());
    EXPECT_TRUE(answers().hardware.isCurrent);
    QTest::qWait(60);
    EXPECT_EQ(kitRequests(), 1);
}

TEST_F(LivePreviewsTest, aLateAnswerNeverReplacesANewerOne)
{
    const auto late = service_.hold("POST", kitPath);
    update();
    ASSERT_TRUE(waitFor([&] { return late->hasArrived(); }));
    module_.construction.hardwareSelection->systemCode = u"futuruss-v1"_s;
    settle();
    late->letGo();
    QTest::qWait(30);
    EXPECT_EQ(textOf(answers().hardware.value, u"system_code"), "futuruss-v1");
}

TEST_F(LivePreviewsTest, aFailureWaitsForTheNextEditOrForTheMember)
{
    service_.answer("POST", statusPath_, DemoReply::failure(500, u"Расчёт временно недоступен"_s));
    settle();
    EXPECT_EQ(answers().status.error, u"Расчёт временно недоступен"_s);
    update();
    QTest::qWait(60);
    EXPECT_EQ(service_.requests("POST", statusPath_).size(), 1);
    previews_.retry();
    settle();
    EXPECT_EQ(answers().status.error, QString());
    EXPECT_EQ(service_.requests("POST", statusPath_).size(), 2);

    previewPatience = 500ms; // long enough for the request to arrive
    const auto silent = service_.hold("POST", openingsPath);
    module_.construction.width = 1000;
    settle();
    EXPECT_FALSE(answers().applicability.error.isEmpty());
    module_.construction.width = 1010;
    previewPatience = 15s;
    settle();
    EXPECT_EQ(answers().applicability.error, QString());
}

TEST_F(LivePreviewsTest, newStaticsSettingsConcernTheStatusOnly)
{
    settle();
    ++settingsVersion_;
    update();
    EXPECT_TRUE(answers().status.isLoading);
    EXPECT_FALSE(answers().hardware.isLoading);
    settle();
    EXPECT_EQ(service_.requests().size(), 4);
}

TEST_F(LivePreviewsTest, aModuleKeepsItsKitForFiveMinutes)
{
    settle();
    const AssemblyModule first = module_;
    module_.id = u"two"_s;
    module_.construction = turnWindow(700);
    settle();
    EXPECT_TRUE(previews_.hardwareOf(first));
    AssemblyModule changed = first;
    changed.construction.width = 1200;
    EXPECT_FALSE(previews_.hardwareOf(changed));

    const AssemblyModule second = std::exchange(module_, first);
    update();
    EXPECT_TRUE(isSettled());
    currentTime = [] { return QDateTime::currentDateTimeUtc().addSecs(6 * 60); };
    update();
    EXPECT_TRUE(isSettled()) << "nobody has opened it anew";
    module_ = second;
    update();
    EXPECT_TRUE(answers().hardware.isLoading);
    EXPECT_FALSE(answers().hardware.value.isEmpty());
    settle();
    EXPECT_EQ(kitRequests(), 3);
}

TEST_F(LivePreviewsTest, aKitThatNobodyLooksAtIsNotAwaited)
{
    PositionFacts facts = factsOf(module_.construction);
    facts.awaited.isOnItsWay = true; // its profiles are loading
    previews_.update(facts);
    const AssemblyModule& window = facts.draft.activeModule();
    EXPECT_TRUE(previews_.answersFor(window).hardware.isLoading);
    facts.progress.step = SpecStep::frame;
    previews_.update(facts);
    EXPECT_FALSE(previews_.answersFor(window).hardware.isLoading);
    EXPECT_TRUE(previews_.answersFor(window).status.isLoading);
}

TEST(PreviewNeeds, theConstructionDecidesWhatIsAsked)
{
    using enum PreviewNeed;
    struct Case {
        const char* about;
        PositionFacts facts;
        PreviewNeed hardware, status, applicability;
    };
    Construction without = turnWindow();
    without.hardwareApplicability = ConfigApplicability::notApplicable;
    PositionFacts deferred = factsOf(window(900, 1400, sash(u"A"_s, OpeningType::turn)));
    deferred.host.isHardwareDeferred = true;
    PositionFacts noOrder = factsOf(turnWindow());
    noOrder.host.orderId.clear();
    const QList<Case> cases{
        {"a window", factsOf(turnWindow()), ask, ask, ask},
        {"its frame", factsOf(turnWindow(), SpecStep::frame), keep, ask, ask},
        {"a door", factsOf(sampleConstruction(u"office-door")), clear, ask, clear},
        {"a fixed pane", factsOf(window(900, 1400, fixedPane(u"A"_s))), notApplicable, ask, ask},
        {"no hardware", factsOf(without), notApplicable, ask, ask},
        {"chosen later", deferred, clear, ask, ask},
        {"no order", noOrder, ask, clear, ask},
    };
    for (const Case& one : cases) {
        const PreviewNeeds needs = previewNeedsOf(one.facts);
        SCOPED_TRACE(one.about);
        EXPECT_EQ(needs.hardware, one.hardware);
        EXPECT_EQ(needs.status, one.status);
        EXPECT_EQ(needs.applicability, one.applicability);
    }
}

TEST_F(LivePreviewsTest, aDragAsksAtItsEnd)
{
    EditedPosition position(api_);
    position.open(singlePositionDraft(turnWindow()));
    position.setHost({.orderId = orderId_, .productionId = u"production-1"_s, .isExisting = true});
    position.setProgress({.step = SpecStep::hardware});
    const auto kit = [&]() -> const PreviewAnswer& { return position.facts().answers.hardware; };
    ASSERT_TRUE(waitFor([&] { return kit().isCurrent; }));
    service_.forgetRequests();
    for (int width = 900; width < 910; ++width) {
        position.store().editFurther(u"Изменение ширины"_s, [&](Construction window) {
            window.width = width;
            return window;
        });
        QTest::qWait(10);
    }
    EXPECT_FALSE(kit().isCurrent);
    EXPECT_EQ(service_.requests("POST").size(), 0); // the drawings of profiles come when they like
    position.store().endStep();
    ASSERT_TRUE(waitFor([&] { return kit().isCurrent; }));
    EXPECT_EQ(kitRequests(), 1);
}

TEST_F(LivePreviewsTest, whoMayOnlyLookSeesTheKitTheStaticsAndTheSavedStatus)
{
    EditedPosition position(api_);
    position.setHost(
        {.orderId = orderId_, .savedStatus = {{u"status"_s, u"blocked"_s}}, .isExisting = true, .isViewOnly = true});
    position.open(singlePositionDraft(turnWindow()));
    const PreviewAnswers& answers = position.facts().answers;
    EXPECT_TRUE(waitFor([&] { return !answers.sashHardware.handleHeightsBySash.isEmpty(); }));
    EXPECT_TRUE(waitFor([&] { return !staticsAnalysisOf(answers.status.value).isEmpty(); }));
    EXPECT_EQ(textOf(effectivePositionStatus(position.facts()), u"status"), "blocked");
    EXPECT_EQ(service_.requests("POST").size(), 2);
}

} // namespace live_previews_test
