#pragma once

#include "ui/theme/colors.h"

#include <QObject>
#include <QPalette>
#include <QStringList>

#include <array>
#include <optional>

class QSettings;

struct AppTheme {
    QString name;
    UiColors colors;
    std::array<QColor, 3> swatches; // how the theme presents itself where it is chosen
};

const QList<AppTheme>& appThemes();
QStringList themeNames();
QList<std::array<QColor, 3>> themePreviewSwatches();

// The theme that the member chose, kept from one start to the next. One for the whole run.
class ThemeController : public QObject {
    Q_OBJECT

public:
    explicit ThemeController(QSettings& preferences, QObject* parent = nullptr);

    int themeIndex() const { return themeIndex_; }
    const AppTheme& currentAppTheme() const { return appThemes()[themeIndex_]; }
    const UiColors& colors() const { return currentAppTheme().colors; }
    void selectTheme(int index); // an index that no theme has changes nothing

signals:
    void changed();

private:
    void loadSavedThemeIndex();

    QSettings& preferences_;
    int themeIndex_ = 0;
};

std::optional<int> readThemeIndex(const QSettings& preferences);
void saveThemeIndex(QSettings& preferences, int index);

// For Qt's own widgets, and for panels that give everything inside them other colours.
QPalette paletteOf(const UiColors& colors);
