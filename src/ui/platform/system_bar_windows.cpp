/*
 * Passes the theme's bar colours to the desktop window manager as three separate attributes of the
 * window's native handle.
 */
#include "ui/platform/system_bar.h"
#include "ui/theme/colors.h"

#include <qt_windows.h>
#include <QWidget>

#include <dwmapi.h>

// By their numbers: older headers do not name them, and older systems ignore them.
static constexpr DWORD usesLightButtons = 20, captionColor = 35, captionTextColor = 36;

// A COLORREF has red in its lowest byte, unlike the number inside a QColor, so the channels are
// put together one by one; the alpha is dropped.
static COLORREF native(const QColor& color)
{
    return RGB(color.red(), color.green(), color.blue());
}

void applySystemBarStyle(QWidget& window, const UiColors& colors)
{
    // Asking for winId() makes the native window if there is none yet, so there is a handle even
    // before the first show.
    const auto handle = reinterpret_cast<HWND>(window.winId());
    const BOOL isDark = colors.bar.lightnessF() < 0.5F;
    const COLORREF bar = native(colors.bar), text = native(colors.onBar);
    DwmSetWindowAttribute(handle, usesLightButtons, &isDark, sizeof isDark);
    DwmSetWindowAttribute(handle, captionColor, &bar, sizeof bar);
    DwmSetWindowAttribute(handle, captionTextColor, &text, sizeof text);
}
