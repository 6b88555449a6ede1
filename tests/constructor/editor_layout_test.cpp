#include "constructor/canvas/constructor_canvas.h"
#include "constructor/constructor_editor.h"
#include "constructor/outline_picker.h"
#include "constructor/quick_estimate_cards.h"
#include "samples/sample_constructions.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/finished.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace editor_layout_test {

using namespace Qt::StringLiterals;

namespace {

struct Editor {
    explicit Editor(QSize size, const PositionHost& host = {})
    {
        position.open(singlePositionDraft(sampleConstruction(u"two-parts")));
        position.setHost(host);
        window = std::make_unique<TestWindow>(new ConstructorEditor(position), size);
    }

    ApiClient api{u"http://127.0.0.1:1"_s};
    EditedPosition position{api};
    std::unique_ptr<TestWindow> window;
};

} // namespace

TEST(EditorLayout, aNarrowEditorHasTheSpecificationInADrawer)
{
    const Editor wide({1280, 800});
    EXPECT_TRUE(shows(*wide.window, u"Ламинация пленкой"_s));
    const Editor tooNarrow({350, 700});
    EXPECT_TRUE(shows(*tooNarrow.window,
        u"Увеличьте размеры окна для корректного отображения. Конструктор доступен при ширине от 360 px."_s));

    const Editor narrow({640, 700});
    EXPECT_TRUE(hides(*narrow.window, u"Ламинация пленкой"_s));
    click(*narrow.window, u"Каркас"_s);
    EXPECT_TRUE(shows(*narrow.window, u"Ламинация пленкой"_s));
    clickAt(*narrow.window, {600, 400}); // beside it
    EXPECT_TRUE(hides(*narrow.window, u"Ламинация пленкой"_s));
}

TEST(EditorLayout, theSummaryMovesUpBeforeAnybodyHasToScroll)
{
    const auto placeIn = [](int height) {
        const Editor editor({1400, height});
        const auto* panel = editor.window->findChild<QWidget*>(u"constructor-position-preview"_s);
        return QRect(panel->mapTo(editor.window.get(), QPoint()), panel->size());
    };
    const QRect usual = placeIn(1000);
    const int least = usual.height() + 60;
    ASSERT_LT(least, usual.bottom());
    EXPECT_LT(placeIn(least).bottom(), least);
}

TEST(EditorLayout, theDrawingHasMostOfALowWindow)
{
    for (const QSize size : {QSize(1024, 584), QSize(1280, 604), QSize(1440, 784)}) {
        const Editor editor(size);
        ASSERT_TRUE(shows(*editor.window, u"constructor-selected-profiles-strip"_s));
        const auto* canvas = editor.window->findChild<ConstructorCanvas*>();
        EXPECT_TRUE(waitFor([&] { return canvas->height() > size.height() * 4 / 5; })) << size.height();
    }
}

TEST(EditorLayout, theCardsOfAQuickEstimateOpenTheirSteps)
{
    const Editor editor({900, 700}, {.isQuickEstimate = true});
    EXPECT_TRUE(shows(*editor.window, u"constructor-quick-estimate-layout"_s));
    click(*editor.window, u"ai-quick-glass-card"_s);
    EXPECT_TRUE(waitFor([&] { return editor.position.facts().progress.step == SpecStep::filling; }));
    EXPECT_TRUE(shows(*editor.window, u"Заполнение"_s));
}

TEST(QuickEstimate, aProfileThatNobodyChoseIsNone)
{
    PositionFacts facts{.draft = singlePositionDraft(sampleConstruction(u"two-parts"))};
    const QString profile = facts.construction().profileSnapshot->label;
    EXPECT_EQ(buildQuickEstimateCards(facts)[0].value, profile);
    facts.host.isProfileOpen = true;
    EXPECT_EQ(buildQuickEstimateCards(facts)[0].value, u"Не выбран"_s);
    facts.progress.isProfileChosen = true;
    EXPECT_EQ(buildQuickEstimateCards(facts)[0].value, profile);

    Construction open = facts.construction();
    open.glassSnapshot.reset();
    facts.draft = singlePositionDraft(open);
    EXPECT_EQ(buildQuickEstimateCards(facts)[1].value, u"Не выбран"_s);
    EXPECT_FALSE(buildQuickEstimateCards(facts)[2].canOpen) << "Hardware comes after the filling";
}

TEST(OutlinePicker, anOutlineStartsFromThePresentOne)
{
    const auto picked = [](const Construction& construction, QList<int> answers) {
        AnsweredDialogs dialogs;
        for (const int answer : answers)
            dialogs.answers.enqueue(answer);
        return finished(pickOuterShape(dialogs, singlePositionDraft(construction)));
    };
    const Construction window{.width = 1300, .height = 1400};
    EXPECT_EQ(picked(window, {0}), OuterShape());
    EXPECT_EQ(trapezoidRightHeight(*picked(window, {1}), 1400), 0.78 * 1400);
    EXPECT_TRUE(isArchWithLegs(*picked(window, {2, 0})));
    EXPECT_FALSE(picked(window, {2}));
    EXPECT_EQ(triangleApexRatio(*picked(sampleConstruction(u"triangle"), {3})), 0.3);
    EXPECT_EQ(circleDiameterMm(*picked(window, {4}), 0), 1300);
    EXPECT_FALSE(picked(window, {}));
}

} // namespace editor_layout_test
