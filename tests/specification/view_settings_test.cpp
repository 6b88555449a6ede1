#include "specification/view/view_settings_dialog.h"

#include "specification/view/constructor_live_sample.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace view_settings_test {

using namespace Qt::StringLiterals;

TEST(ViewSettings, whatIsStoredIsReadGenerously)
{
    TestPreferences preferences;
    QSettings& stored = preferences.settings;
    const QString key = u"constructor.view_settings.v1.7"_s;
    const std::pair<QString, bool> cases[] = {{u""_s, true}, {u"null"_s, true}, {u"42"_s, true}, {u"[]"_s, true},
        {u"{\"show_statics\": \"false\"}"_s, true}, {u"{\"show_statics\": false}"_s, false}};
    for (const auto& [text, isShown] : cases) {
        stored.setValue(key, text);
        const auto settings = loadConstructorViewSettings(stored, u"7"_s);
        ASSERT_TRUE(settings) << qPrintable(text);
        EXPECT_EQ(*settings, ConstructorViewSettings{.showStatics = isShown}) << qPrintable(text);
    }
    EXPECT_TRUE(saveViewSettings(stored, u"7"_s, {.showPositionStatus = false}));
    EXPECT_EQ(loadConstructorViewSettings(stored, u"7"_s), ConstructorViewSettings{.showPositionStatus = false});
    EXPECT_EQ(loadConstructorViewSettings(stored, u"8"_s), ConstructorViewSettings()) << "Each member has his own";
    EXPECT_FALSE(loadConstructorViewSettings(stored, {}));
}

TEST(ViewSettings, partsOfTheStatusComeAndGoWithIt)
{
    ConstructorViewSettings settings = togglePreviewBlock({}, PreviewBlockKind::diagnosticCodes);
    settings = togglePreviewBlock(settings, PreviewBlockKind::positionStatus);
    EXPECT_EQ(togglePreviewBlock(settings, PreviewBlockKind::informationMessages), settings);
    EXPECT_FALSE(liveSampleDescription(settings).contains(u"информационные сообщения"_s));
    settings = togglePreviewBlock(settings, PreviewBlockKind::positionStatus);
    EXPECT_EQ(settings, ConstructorViewSettings{.showDiagnosticCodes = false});
}

TEST(ViewSettings, listAndSampleChangeTheSameSettings)
{
    auto* page = new QWidget;
    TestWindow window(page);
    auto* dialog = new ViewSettingsDialog({});
    const auto answer = openDialog(*page, dialog);
    click(window, u"constructor-view-setting-statics"_s);
    click(window, u"constructor-view-preview-toggle-selected-profiles"_s);
    click(window, u"constructor-view-setting-position-status"_s);
    EXPECT_FALSE(findShown(window, u"constructor-view-preview-statics"_s));
    EXPECT_TRUE(shows(window, u"constructor-view-preview-position-preview"_s));
    click(window, u"Применить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    const ConstructorViewSettings expected{
        .showSelectedProfiles = false, .showPositionStatus = false, .showStatics = false};
    EXPECT_EQ(answer.result(), expected);
}

} // namespace view_settings_test
