/*
 * Holds the built-in colour themes, keeps track of the chosen one and turns a set of colours into
 * a QPalette. appThemes builds the list once, and a theme is known by its index in it:
 * ThemeController reads that index from the settings, checks it, stores a new one when it is
 * selected and then emits changed. themeNames and themePreviewSwatches walk the same list in the
 * same order, so their positions are valid indexes too. paletteOf works from the colours alone and
 * knows nothing of the controller.
 */
#include "ui/theme/theme.h"

#include <QSettings>

using namespace Qt::StringLiterals;

static AppTheme lightTheme()
{
    // Colours are written as 0xAARRGGBB. The three at the end are the preview swatches; here they
    // repeat bar, main and the first colour of rail. They are written out by hand, so a change to
    // one of those has to be made twice.
    return {u"Светлая"_s,
        {.page = 0xfffafafa,
            .surface = 0xffffffff,
            .text = 0xff212121,
            .secondaryText = 0xff616161,
            .outline = 0xffe0e0e0,
            .fieldOutline = 0xffa6a6a6,
            .field = 0xffffffff,
            .main = 0xff424242,
            .onMain = 0xffffffff,
            .accent = 0xff2e7d32,
            .onAccent = 0xff000000,
            .error = 0xffb00020,
            .onError = 0xffffffff,
            .attention = 0xffa85f00,
            .success = 0xff2e7d32,
            .bar = 0xffffffff,
            .onBar = 0xff212121,
            .barLine = 0xffe8e8e8,
            .rail = {0xfff5f5f5, 0xffe0e0e0, 0xff212121, 0xff212121, 0xff9e9e9e},
            .bottomBar = {0xffffffff, 0xffe0e0e0, 0xff212121, 0xff212121, 0xff9e9e9e}},
        {0xffffffff, 0xff424242, 0xfff5f5f5}};
}

static AppTheme warmTheme()
{
    return {u"Тёплая"_s,
        {.page = 0xfffaf8f5,
            .surface = 0xfffffbf5,
            .text = 0xff3e2723,
            .secondaryText = 0xff77655d,
            .outline = 0xffe0d5c8,
            .fieldOutline = 0xffb5a497,
            .field = 0xfffffbf5,
            .main = 0xff5d4037,
            .onMain = 0xffffffff,
            .accent = 0xff7b5b3a,
            .onAccent = 0xff000000,
            .error = 0xffb00020,
            .onError = 0xffffffff,
            .attention = 0xffa85f00,
            .success = 0xff2e7d32,
            .bar = 0xfffffbf5,
            .onBar = 0xff3e2723,
            .barLine = 0xffe0d5c8,
            .rail = {0xfff5f0ea, 0xffe0d5c8, 0xff5d4037, 0xff5d4037, 0xffbcaaa4},
            .bottomBar = {0xfffffbf5, 0xffe0d5c8, 0xff5d4037, 0xff5d4037, 0xffbcaaa4}},
        {0xfffffbf5, 0xff5d4037, 0xfff5f0ea}};
}

static AppTheme coolTheme()
{
    // barLine is transparent here and in corporateTheme, where a dark bar already stands out from
    // the light page.
    return {u"Прохладная"_s,
        {.page = 0xfff5f7fa,
            .surface = 0xffffffff,
            .text = 0xff263238,
            .secondaryText = 0xff5c6b73,
            .outline = 0xffcfd8dc,
            .fieldOutline = 0xff9fadb4,
            .field = 0xffffffff,
            .main = 0xff37474f,
            .onMain = 0xffffffff,
            .accent = 0xff1565c0,
            .onAccent = 0xff000000,
            .error = 0xffb00020,
            .onError = 0xffffffff,
            .attention = 0xffa85f00,
            .success = 0xff2e7d32,
            .bar = 0xff455a64,
            .onBar = 0xffffffff,
            .barLine = Qt::transparent,
            .rail = {0xffeceff1, 0xffcfd8dc, 0xff37474f, 0xff37474f, 0xff90a4ae},
            .bottomBar = {0xffeceff1, 0xffcfd8dc, 0xff37474f, 0xff37474f, 0xff90a4ae}},
        {0xff455a64, 0xff37474f, 0xffeceff1}};
}

static AppTheme corporateTheme()
{
    // bar and main are the same colour in this theme, and the middle swatch shows accent instead
    // of main.
    return {u"Корпоративная"_s,
        {.page = 0xfff8f9fa,
            .surface = 0xffffffff,
            .text = 0xff212121,
            .secondaryText = 0xff5f6168,
            .outline = 0xffe0e0e0,
            .fieldOutline = 0xffa4a6b2,
            .field = 0xffffffff,
            .main = 0xff1a237e,
            .onMain = 0xffffffff,
            .accent = 0xff0277bd,
            .onAccent = 0xff000000,
            .error = 0xffb00020,
            .onError = 0xffffffff,
            .attention = 0xffa85f00,
            .success = 0xff2e7d32,
            .bar = 0xff1a237e,
            .onBar = 0xffffffff,
            .barLine = Qt::transparent,
            .rail = {0xfff0f0f8, 0xffe0e0f0, 0xff1a237e, 0xff1a237e, 0xff9e9e9e},
            .bottomBar = {0xfff0f0f8, 0xffe0e0f0, 0xff1a237e, 0xff1a237e, 0xff9e9e9e}},
        {0xff1a237e, 0xff0277bd, 0xfff0f0f8}};
}

static AppTheme darkTheme()
{
    // The one theme that sets isDark. Its swatches are surface, main and page, not bar and rail as
    // in the light ones.
    return {u"Тёмная"_s,
        {.page = 0xff24211e,
            .surface = 0xff2e2a26,
            .text = 0xfff0e8da,
            .secondaryText = 0xffd2c6b7,
            .outline = 0xff514a43,
            .fieldOutline = 0xff766d62,
            .field = 0xff38332e,
            .main = 0xffb7c2a1,
            .onMain = 0xff242a20,
            .accent = 0xffc0a98e,
            .onAccent = 0xff2b241f,
            .error = 0xffe4a29b,
            .onError = 0xff2d1816,
            .attention = 0xffe1b875,
            .success = 0xffa3c98f,
            .bar = 0xff2b2723,
            .onBar = 0xfff0e8da,
            .barLine = 0xff403a34,
            .rail = {0xff27231f, 0xff3a4233, 0xfff0e8da, 0xffb7c2a1, 0xffc3b8a9},
            .bottomBar = {0xff2b2723, 0xff3a4233, 0xfff0e8da, 0xffb7c2a1, 0xffc3b8a9},
            .isDark = true},
        {0xff2e2a26, 0xffb7c2a1, 0xff24211e}};
}

const QList<AppTheme>& appThemes()
{
    // The saved setting is a position in this list. A theme put in anywhere but at the end would
    // shift the choices already saved, and whatever stands first is the fallback when nothing
    // usable is saved.
    static const QList<AppTheme> themes{lightTheme(), warmTheme(), coolTheme(), corporateTheme(), darkTheme()};
    return themes;
}

QStringList themeNames()
{
    QStringList names;
    for (const AppTheme& theme : appThemes())
        names << theme.name;
    return names;
}

QList<std::array<QColor, 3>> themePreviewSwatches()
{
    QList<std::array<QColor, 3>> swatches;
    for (const AppTheme& theme : appThemes())
        swatches << theme.swatches;
    return swatches;
}

static bool isTheme(int index)
{
    return index >= 0 && index < appThemes().size();
}

// The settings are held by reference and have to outlive the controller. Loading emits nothing, as
// no one can be connected yet, so the first theme has to be applied without waiting for the
// signal.
ThemeController::ThemeController(QSettings& preferences, QObject* parent) : QObject(parent), preferences_(preferences)
{
    loadSavedThemeIndex();
}

void ThemeController::loadSavedThemeIndex()
{
    // A missing value, one that is no number and an index outside the list all end at 0; with five
    // themes a saved 7 does. The stored value stays as it is until the next valid selectTheme.
    const int saved = readThemeIndex(preferences_).value_or(0);
    themeIndex_ = isTheme(saved) ? saved : 0;
}

void ThemeController::selectTheme(int index)
{
    // An index outside the list changes nothing: it is not stored and no signal goes out.
    if (!isTheme(index))
        return;
    // The index is set and stored before the signal, so slots already find the new theme.
    // Selecting the current theme again emits as well.
    themeIndex_ = index;
    saveThemeIndex(preferences_, index);
    emit changed();
}

std::optional<int> readThemeIndex(const QSettings& preferences)
{
    bool isNumber = false;
    // toInt fails for an absent key as well as for text that is no number, so both give nullopt.
    // The range is not checked here; the caller has to do it.
    const int index = preferences.value("theme_index").toInt(&isNumber);
    return isNumber ? std::optional(index) : std::nullopt;
}

void saveThemeIndex(QSettings& preferences, int index)
{
    // The key has to stay the same as in readThemeIndex.
    preferences.setValue("theme_index", index);
}

// What a field says while it is empty: as pale as it can be read.
static QColor hintColorOf(const UiColors& colors)
{
    constexpr qreal enough = 4.5;
    // Starts close to the secondary text and moves towards the text colour until the contrast is
    // reached. Each step mixes from the last result with a larger share: 5 %, then 10 % of what is
    // left, together 14.5 %. The bound on share ends the loop even where the contrast cannot be
    // reached.
    QColor color = mixed(colors.field, colors.secondaryText, 0.75);
    for (qreal share = 0.05; contrastOf(color, colors.field) < enough && share < 1; share += 0.05)
        color = mixed(color, colors.text, share);
    return color;
}

QPalette paletteOf(const UiColors& colors)
{
    // This constructor takes surface for Button and Window alike. The next line then gives Window
    // the page colour and leaves Button as it is.
    QPalette palette(colors.text, colors.surface, mixed(colors.surface, Qt::white, 0.3),
        mixed(colors.surface, Qt::black, 0.4), colors.outline, colors.text, colors.field);
    palette.setColor(QPalette::Window, colors.page);
    palette.setColor(QPalette::AlternateBase, mixed(colors.surface, colors.text, 0.03));
    palette.setColor(QPalette::PlaceholderText, hintColorOf(colors));
    // The highlight stays close to the field with 24 % of main in it, so selected text can keep
    // the ordinary text colour.
    palette.setColor(QPalette::Highlight, mixed(colors.field, colors.main, 0.24));
    palette.setColor(QPalette::HighlightedText, colors.text);
    palette.setColor(QPalette::Link, colors.accent);
    // The disabled colours come last: setColor without a group sets a role for all groups and
    // would overwrite a disabled placeholder colour set before it.
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, mixed(colors.surface, colors.text, 0.38));
    palette.setColor(QPalette::Disabled, QPalette::PlaceholderText, mixed(colors.surface, colors.text, 0.24));
    return palette;
}
