#include "tests/support/test_window.h"
#include "ui/dialogs/dialog.h"
#include "ui/theme/theme.h"

#include <QSettings>
#include <QSignalSpy>

#include <gtest/gtest.h>

namespace theme_test {

using namespace Qt::StringLiterals;

TEST(Theme, aChoiceIsKeptForTheNextStart)
{
    TestPreferences preferences;
    ThemeController theme(preferences.settings);
    EXPECT_EQ(theme.themeIndex(), 0);
    const QSignalSpy changes(&theme, &ThemeController::changed);
    theme.selectTheme(4);
    EXPECT_TRUE(theme.colors().isDark);
    theme.selectTheme(5);
    theme.selectTheme(-1);
    EXPECT_EQ(theme.themeIndex(), 4);
    EXPECT_EQ(changes.count(), 1);

    preferences.settings.sync();
    QSettings nextStart(preferences.settings.fileName(), QSettings::IniFormat);
    EXPECT_EQ(ThemeController(nextStart).themeIndex(), 4);
}

TEST(Theme, aBrokenPreferenceGivesTheFirstTheme)
{
    for (const QVariant& broken : {QVariant(u"тёмная"_s), QVariant(7), QVariant(-1), QVariant(u""_s),
             QVariant(QStringList{u"1"_s, u"2"_s}), QVariant(u"2.5"_s)}) {
        TestPreferences preferences;
        preferences.settings.setValue("theme_index", broken);
        EXPECT_EQ(ThemeController(preferences.settings).themeIndex(), 0) << broken.toString().toStdString();
    }
}

TEST(Theme, aSwitchReachesWhatIsOpen)
{
    auto* page = new QWidget;
    TestWindow window(page);
    showDialog(*page, new DialogOf<bool>({.title = u"Диалог"_s}));
    const QPoint inside = window.rect().center();
    for (const int index : {4, 1}) {
        window.theme.selectTheme(index);
        QCoreApplication::processEvents();
        EXPECT_EQ(window.grab().toImage().pixelColor(inside), appThemes()[index].colors.surface);
    }
}

} // namespace theme_test
