#pragma once

#include "ui/overlays/overlay_host.h"
#include "ui/theme/theme.h"

#include <QSettings>
#include <QTemporaryDir>

// Preferences that nobody else sees, in a file that goes with them.
class TestPreferences {
    QTemporaryDir folder_;

public:
    QSettings settings{folder_.filePath(QStringLiteral("preferences.ini")), QSettings::IniFormat};
};

struct TestTheme {
    TestPreferences preferences;
    ThemeController theme{preferences.settings};
};

// A window with a theme and everything that floats over its page, for tests of screens and controls.
//
//     TestWindow window(new ClientsScreen(api));
//     ASSERT_TRUE(shows(window, u"Ольга"_s));
class TestWindow : private TestTheme, public OverlayHost {
public:
    explicit TestWindow(QWidget* page, QSize size = {1280, 800}); // owns the page

    using TestTheme::preferences;
    using TestTheme::theme;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
