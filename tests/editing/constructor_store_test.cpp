#include "editing/constructor_store.h"

#include "construction/edits/divisions.h"
#include "construction/edits/frame_edits.h"
#include "tests/support/wait_for.h"

#include <gtest/gtest.h>

namespace constructor_store_test {

using namespace Qt::StringLiterals;

namespace {

Construction dividedWindow()
{
    return {.rootSection = initSectionNode(
                {.splitDirection = SplitDirection::vertical, .splitRatios = {0.5}, .children = {{}, {}}})};
}

ConstructorStore::Change widthOf(double mm)
{
    return [mm](Construction window) {
        window.width = mm;
        return window;
    };
}

} // namespace

TEST(ConstructorStore, aStepIsWhatTheMemberDid)
{
    const Construction opened = dividedWindow();
    ConstructorStore store;
    store.open(singlePositionDraft(opened));
    EXPECT_TRUE(store.edit(u"Изменение ширины"_s, widthOf(900)));
    EXPECT_FALSE(store.edit(u"Изменение ширины"_s, widthOf(900)));
    EXPECT_EQ(store.undoLabel(), u"Изменение ширины"_s);
    EXPECT_TRUE(store.isChanged());

    EXPECT_TRUE(store.undoEdit());
    EXPECT_EQ(store.construction(), opened);
    EXPECT_FALSE(store.isChanged());
    EXPECT_FALSE(store.undoEdit());
    EXPECT_TRUE(store.redoEdit());
    EXPECT_EQ(store.construction().width, 900);
    store.undoEdit();
    store.edit(u"Изменение ширины"_s, widthOf(1100));
    EXPECT_FALSE(store.redoEdit()) << "It would replace what was drawn since";
    EXPECT_EQ(store.construction().width, 1100);

    for (int width = 1000; width < 1025; ++width)
        store.edit(u"Изменение ширины"_s, widthOf(width));
    int steps = 0;
    while (store.undoEdit())
        ++steps;
    EXPECT_EQ(steps, 20);
    EXPECT_EQ(store.construction().width, 1004);
    EXPECT_TRUE(store.isChanged()) << "The way back to what was opened has been forgotten";
}

TEST(ConstructorStore, whiteThatIsChosenForgetsTheColourThatWasLost)
{
    Construction turnedWhite = dividedWindow();
    turnedWhite.setAside.color = {LaminationColor::anthracite, LaminationType::both};
    ConstructorStore store;
    store.open(singlePositionDraft(turnedWhite));
    store.edit(u"Цвет"_s, [](Construction window) { return setLaminationColor(std::move(window), {}, {}); });
    EXPECT_EQ(store.construction().setAside.color, FrameColor());
    EXPECT_FALSE(store.canUndo());
}

TEST(ConstructorStore, aDragIsOneStepAndSettlesAtItsEnd)
{
    ConstructorStore store;
    store.open(singlePositionDraft(dividedWindow()));
    int settlings = 0;
    store.setConsequences([&](const AssemblyModule& module) {
        ++settlings;
        return module.construction;
    });
    settlings = 0;
    const DivisionKey mullion{.nodeId = store.construction().rootSection.paneId};
    const auto moveTo = [&](double mm) {
        store.editFurther(
            u"Перемещение импоста"_s, [&](const Construction& window) { return moveDivision(window, mullion, mm); });
    };
    const Construction before = store.construction();
    for (double at : {400.0, 500.0, 550.0})
        moveTo(at);
    EXPECT_EQ(settlings, 0);
    EXPECT_FALSE(store.canUndo());
    store.endStep();
    EXPECT_EQ(settlings, 1);
    EXPECT_NE(store.construction(), before);
    store.undoEdit();
    EXPECT_EQ(store.construction(), before);

    moveTo(500);
    moveTo(placeOf(before, mullion)->positionMm()); // back to where it stood
    store.endStep();
    EXPECT_FALSE(store.canUndo());
    EXPECT_TRUE(store.canRedo()) << "Nothing was changed, so nothing is forgotten";
}

TEST(ConstructorStore, undoShowsTheModuleThatItChanges)
{
    PositionDraft draft = singlePositionDraft(dividedWindow());
    draft.isAssembly = true;
    draft.modules.append(draft.modules.first());
    draft.modules.last().moduleIndex = 2;
    ConstructorStore store;
    store.open(draft);
    store.edit(u"Изменение ширины"_s, widthOf(900));
    store.activate(2);
    EXPECT_EQ(store.construction().width, 1300);
    store.undoEdit();
    EXPECT_EQ(store.draft().activeModuleIndex, 1);
    store.activate(2);
    store.redoEdit();
    EXPECT_EQ(store.draft().activeModuleIndex, 1);
    EXPECT_EQ(store.construction().width, 900);
    EXPECT_EQ(store.draft().module(2)->construction.width, 1300);
}

TEST(ConstructorStore, aRefusedDistributionIsTakenBackWhole)
{
    Construction window = dividedWindow();
    window.rootSection.splitRatios = {0.3};
    window.rootSection.children[0].openingType = OpeningType::turnTilt; // its hardware is still to be chosen
    ConstructorStore store;
    store.open(singlePositionDraft(window));
    store.edit(u"Изменение ширины"_s, widthOf(1500));
    const Construction before = store.construction();
    const QJsonObject kept = store.storeConfiguration();

    using enum ConstructorMullionDistributionResult;
    EXPECT_EQ(store.distributeRootMullions(ConstructorMullionDistribution::equalAxis, {}), applied);
    EXPECT_EQ(store.distributeRootMullions(ConstructorMullionDistribution::equalAxis, {}), unchanged);
    store.restoreStoreConfiguration(kept);
    EXPECT_EQ(store.construction(), before);
    EXPECT_EQ(store.undoLabel(), u"Изменение ширины"_s);
    EXPECT_FALSE(store.canRedo());
}

} // namespace constructor_store_test
