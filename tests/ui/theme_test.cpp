#include "tests/support/test_window.h"
#include "ui/dialogs/dialog.h"
#include "ui/pages/page_bar.h"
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

// What is read has a contrast of at least 4.5, also in a coloured page bar.
TEST(Theme, everyTextCanBeRead)
{
    using Role = QColor UiColors::*;
    const std::pair<Role, QList<Role>> readOn[] = {
        {&UiColors::text, {&UiColors::page, &UiColors::surface, &UiColors::field}},
        {&UiColors::secondaryText, {&UiColors::page, &UiColors::surface, &UiColors::field}},
        {&UiColors::main, {&UiColors::page, &UiColors::surface}}, {&UiColors::onMain, {&UiColors::main}},
        {&UiColors::accent, {&UiColors::surface}}, {&UiColors::error, {&UiColors::page, &UiColors::surface}},
        {&UiColors::onError, {&UiColors::error}}, {&UiColors::attention, {&UiColors::page, &UiColors::surface}},
        {&UiColors::success, {&UiColors::page, &UiColors::surface}}};
    const auto expectLegible = [](const QColor& text, const QColor& ground) {
        EXPECT_GE(contrastOf(text, ground), 4.5) << qPrintable(text.name()) << " on " << qPrintable(ground.name());
    };
    auto* bar = new PageBar(u"Заказы"_s);
    TestWindow window(bar);
    for (int theme = 0; theme < appThemes().size(); ++theme) {
        SCOPED_TRACE(qPrintable(themeNames()[theme]));
        window.theme.selectTheme(theme);
        const UiColors &colors = appThemes()[theme].colors, &inBar = bar->colors();
        for (const auto& [text, grounds] : readOn)
            for (const Role ground : grounds)
                expectLegible(colors.*text, colors.*ground);
        for (const QColor& color : {colors.main, colors.error, colors.attention, colors.success, QColor(0x4CAF50)})
            expectLegible(legible(color, colors), mixed(colors.surface, color, 0.12)); // a chip
        for (const NavigationColors& navigation : {colors.rail, colors.bottomBar})
            for (const QColor& text : {legible(navigation.other, colors), navigation.chosenText})
                expectLegible(text, navigation.background);
        for (const QColor& text : {inBar.text, inBar.secondaryText, inBar.main})
            expectLegible(text, inBar.surface);
        for (const UiColors& area : {colors, inBar}) {
            const QPalette palette = paletteOf(area);
            expectLegible(palette.color(QPalette::PlaceholderText), area.field);
            EXPECT_LT(contrastOf(palette.color(QPalette::Disabled, QPalette::PlaceholderText), area.field),
                contrastOf(palette.color(QPalette::Disabled, QPalette::Text), area.field))
                << "the hint of an empty field is no value";
        }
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
