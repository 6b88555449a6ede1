#include "specification/view/step_navigation_bar.h"

#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>
#include <QApplication>

namespace step_navigation_bar_test {

using namespace Qt::StringLiterals;

TEST(StepNavigationBar, enterLeadsOnAndNeverBack)
{
    auto* bar = new StepNavigationBar;
    TestWindow window(bar);
    QStringList pressed;
    QObject::connect(bar, &StepNavigationBar::backPressed, [&] { pressed << u"back"_s; });
    QObject::connect(bar, &StepNavigationBar::nextPressed, [&] { pressed << u"next"_s; });
    QObject::connect(bar, &StepNavigationBar::savePressed, [&] { pressed << u"save"_s; });
    const SpecStepBarModel filling{.step = SpecStep::filling, .canGoBack = true, .canGoNext = true};
    bar->show(filling);
    findShown(window, u"Далее"_s)->setFocus();
    press(window, Qt::Key_Return);
    bar->show({.step = SpecStep::hardware, .canGoBack = true}); // it is still being checked
    press(window, Qt::Key_Return);
    bar->show({.step = SpecStep::hardware, .canGoBack = true, .canSave = true});
    press(window, Qt::Key_Return);
    EXPECT_EQ(pressed, (QStringList{u"next"_s, u"save"_s}));

    pressed.clear();
    bar->show(filling);
    click(window, u"Далее"_s);
    bar->show({.step = SpecStep::hardware, .canGoBack = true, .canSave = true});
    press(window, Qt::Key_Return);
    EXPECT_EQ(pressed, QStringList{u"next"_s}) << "who clicks doesn't see where the focus is";
}

TEST(StepNavigationBar, isAsHighWhileItSaves)
{
    auto* bar = new StepNavigationBar;
    TestWindow window(bar);
    SpecStepBarModel offer{.step = SpecStep::hardware, .canGoBack = true, .canSave = true};
    bar->show(offer);
    const int height = bar->sizeHint().height();
    offer.isSaving = true;
    bar->show(offer);
    EXPECT_EQ(bar->sizeHint().height(), height);
}

TEST(StepNavigationBar, saysWhatAnAssemblyLacks)
{
    auto* bar = new StepNavigationBar;
    TestWindow window(bar);
    PositionFacts facts{.draft = {.modules = {{.moduleIndex = 1}, {.moduleIndex = 2}},
                            .connections = {{.fromModuleIndex = 1, .toModuleIndex = 2}},
                            .isAssembly = true}};
    facts.progress.step = SpecStep::hardware;
    const SpecStepBarModel offer = buildSaveUnavailableBanner(facts);
    bar->show(offer);
    EXPECT_FALSE(offer.canComplete);
    EXPECT_TRUE(shows(window, offer.missingConnectorsNotice));
    facts.draft.connections[0].profileSystemElementId = u"connector-20"_s;
    EXPECT_EQ(buildSaveUnavailableBanner(facts).missingConnectorsNotice, QString());
}

} // namespace step_navigation_bar_test
