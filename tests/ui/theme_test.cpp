#include "ui/theme.h"

#include <QSettings>
#include <QSignalSpy>
#include <QTemporaryDir>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

struct Preferences {
    QTemporaryDir folder;
    QSettings settings{folder.filePath(u"preferences.ini"_s), QSettings::IniFormat};
};

TEST(Theme, aChoiceIsKeptForTheNextStart)
{
    Preferences preferences;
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
        Preferences preferences;
        preferences.settings.setValue("theme_index", broken);
        EXPECT_EQ(ThemeController(preferences.settings).themeIndex(), 0) << broken.toString().toStdString();
    }
}
